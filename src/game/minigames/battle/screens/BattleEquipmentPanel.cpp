/*
 * Registers the six equipment panels with the engine's object registry; the panels have no other
 * code to define.
 */
#include "game/minigames/battle/screens/BattleEquipmentPanel.h"

#include "engine/object/Register.h"

namespace game::battle {

REGISTER(BattleArenaEquipmentPanel)
REGISTER(BattleTankEquipmentPanel)
REGISTER(DesertBattleEquipmentPanel)
REGISTER(ArcticBattleEquipmentPanel)
REGISTER(EggHuntEquipmentPanel)
REGISTER(IntroBattleEquipmentPanel)

}  // namespace game::battle
