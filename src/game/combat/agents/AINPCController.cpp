/*
 * Builds a dressed human avatar for the object when it starts, unless it already has one. LoadNPC
 * resets the avatar data and picks the character, then GenerateNPC adds looks and outfit, loads
 * the model into its container and adds the speech bubble. Messages and waves are dropped while
 * their handler or the avatar is null.
 */
#include "game/combat/agents/AINPCController.h"

#include "engine/object/Register.h"
#include "game/avatar/Expression.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/core/LayerHelper.h"
#include "game/data/ItemManager.h"

namespace game {

REGISTER(AINPCController)

static constexpr Vector3 BUBBLE_POSITION{0, 2.5f, 2.9f};  // in front of a stall's awning

void AINPCController::OnStart() {
    AIManager::OnStart();
    if (!avatarModel) LoadNPC();
}

void AINPCController::LoadNPC() {
    avatarData->Reset();
    avatarData->customization.bodyType = BodyType::MALE;
    GenerateNPC(ItemManager::GetItem<CharacterVO>("CharacterHuman"));
}

void AINPCController::GenerateNPC(const Shared<CharacterVO>& p_character) {
    // A repeated call replaces the avatar, so the old model has to be destroyed before the
    // reference to it is overwritten.
    if (avatarModel) avatarModel->CallDestroy(true);
    avatarData->character = p_character;
    avatarData->customization.skin = p_character->skin;
    avatarData->customization.hairColor = avatarData->customization.eyebrowColor = p_character->hairColor;
    avatarData->customization.eyesColor = p_character->eyesColor;
    AvatarData::Items replaced;
    // Only LoadNPC resets the data, so a direct call of GenerateNPC adds the outfit to whatever
    // avatarData already holds.
    for (const Shared<AccessoriesVO>& accessory : accessoriesVOs) avatarData->AddItem(accessory, replaced);

    avatarModel = ModelBaseController::LoadAvatar<ModelCharacterController>(avatarData);
    avatarModel->object().SetParent(avatarContainer);
    avatarModel->object().SetLocalPlace({}, {}, Vector3::ONE);
    avatarModel->SwitchLayer(LayerHelper::LAYER_MAIN_PLAYER);
    AddUIHandler()->object().SetLocalPosition(BUBBLE_POSITION);
    ShowName(false);
}

void AINPCController::ShowNPCMessage(const std::string& p_message) const {
    if (uiHandler) uiHandler->ShowMessage(p_message);
}

void AINPCController::AnimateCharacterWave() const {
    if (avatarModel) avatarModel->SetExpression(Expression::WAVE);
}

}  // namespace game
