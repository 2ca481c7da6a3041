/*
 * Gives a figure in a scene its avatar and sets up its animation. MakeAvatar starts from a random
 * avatar and overrides what the scene names, and OnCreate loads the model from the result, then
 * sets the state machine and after it the parameters.
 */
#include "game/avatar/AvatarFigure.h"

#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"

namespace game {

REGISTER(AvatarFigure)

void AvatarFigure::OnCreate() {
    model = ModelBaseController::LoadAvatar<ModelCharacterController>(object(), MakeAvatar());
    if (controller) model->animator->controller = controller;
    for (const auto& [name, value] : parameters) model->animator->SetFloat(NameHash(name), value);
}

Shared<AvatarData> AvatarFigure::MakeAvatar() const {
    const Shared<AvatarData> avatar = PlayerManager::GenerateRandomAvatarData();
    // If the random avatar already has this character, its random skin and colors stay.
    if (const auto other = ItemManager::GetItem<CharacterVO>(character); other != avatar->character) {
        avatar->character = other;
        avatar->customization.skin = other->skin;
        avatar->customization.hairColor = avatar->customization.eyebrowColor = other->hairColor;
        avatar->customization.eyesColor = other->eyesColor;
    }
    if (!skin.empty()) {
        avatar->customization.skin = ItemManager::GetItem<AvatarSkinVO>(skin);
        // One color serves hair, eyebrows and eyes.
        avatar->customization.hairColor = avatar->customization.eyebrowColor = avatar->customization.eyesColor = hairColor;
    }
    // Without named items the random clothes stay, and bodyType is not applied.
    if (items.empty()) return avatar;
    avatar->customization.bodyType = bodyType;
    avatar->items.emplace();
    for (const std::string& id : items) avatar->items->push_back(ItemManager::GetItem<AccessoriesVO>(id));
    return avatar;
}

}  // namespace game
