/*
 * Registers the menu panels and keeps the chosen weapon on the previewed player across model
 * loads.
 */
#include "game/minigames/battle/screens/BattleMenuPanels.h"

#include "engine/object/Register.h"

namespace game::battle {

REGISTER(BattlePlayerPreviewPanel)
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
    // The qualified call is needed: this class's EquipItem calls SetWeapon, so an unqualified call
    // would recurse without end.
    MinigamePlayerPreviewPanel::EquipItem(weapon);
}

void BattlePlayerPreviewPanel::LoadCharacter(const Shared<AvatarData>& p_avatar) {
    MinigamePlayerPreviewPanel::LoadCharacter(p_avatar);
    // Equips the stored weapon again after the base has been given the new avatar. It is null if
    // none was chosen yet.
    SetWeapon(weapon);
}

}  // namespace game::battle
