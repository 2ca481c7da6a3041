#include "game/minigames/battle/screens/BattleMenuPanels.h"

#include "engine/object/Register.h"
#include "game/core/LayerHelper.h"

namespace game::battle {

REGISTER(BattlePlayerPreviewPanel)
REGISTER(BattleTankPartHolder)
REGISTER(BattleTankPlayerPreviewPanel)
REGISTER(BattleArenaPlayerPreviewPanel)
REGISTER(DesertBattlePlayerPreviewPanel)
REGISTER(ArcticBattlePlayerPreviewPanel)
REGISTER(EggHuntPlayerPreviewPanel)
REGISTER(IntroBattlePlayerPreviewPanel)
REGISTER(BattleArenaRoomPanel)
REGISTER(BattleTankRoomPanel)
REGISTER(DesertBattleRoomPanel)
REGISTER(ArcticBattleRoomPanel)
REGISTER(EggHuntRoomPanel)
REGISTER(IntroBattleRoomPanel)
REGISTER(BattleTankLobbyPanel)
REGISTER(DesertBattleLobbyPanel)
REGISTER(ArcticBattleLobbyPanel)
REGISTER(EggHuntLobbyPanel)
REGISTER(IntroBattleLobbyPanel)

void BattlePlayerPreviewPanel::SetWeapon(const Shared<AccessoriesVO>& p_weapon) {
    weapon = p_weapon;
    if (characterModel && weapon) characterModel->AddPart(weapon);
}

void BattlePlayerPreviewPanel::LoadCharacter(const Shared<AvatarData>& p_avatar) {
    MinigamePlayerPreviewPanel::LoadCharacter(p_avatar);
    SetWeapon(weapon);
}

Ref<SceneObject> BattleTankPartHolder::Show(const Ref<SceneObject>& p_template) const {
    if (!p_template) return nullptr;
    holder->DestroyChildren();
    if (defaultPart) defaultPart->SetActive(false);
    SceneObject& part = p_template->Instantiate(*holder);
    part.SetLocalPlace({}, {}, Vector3::ONE);
    part.SetLayer(holder->layer, SceneObject::Below::ALL);
    return &part;
}

void BattleTankPlayerPreviewPanel::EquipPetItem(const Shared<AccessoriesVO>& p_part) {
    if (!p_part) return;
    for (const BattleTankPartHolder& part : parts)
        if (p_part->IsHasPart(part.type)) part.Show(p_part->GetTemplate(BodyType::NONE));
}

}  // namespace game::battle
