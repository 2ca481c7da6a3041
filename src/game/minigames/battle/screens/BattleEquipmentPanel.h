/*
 * Gives each of the six games an equipment panel type of its own. The types add no members, so
 * their behaviour comes from MinigameEquipmentPanel, and a change for one game can go into its
 * class without touching the other five. Each type has a matching REGISTER line in the .cpp.
 */
#pragma once

#include "game/minigames/framework/panels/MinigameEquipmentPanel.h"

namespace game::battle {

// Where players equip themselves before a battle.
class BattleArenaEquipmentPanel : public MinigameEquipmentPanel {
    EXPOSE(BattleArenaEquipmentPanel, MinigameEquipmentPanel)
};
class BattleTankEquipmentPanel : public MinigameEquipmentPanel {
    EXPOSE(BattleTankEquipmentPanel, MinigameEquipmentPanel)
};
class DesertBattleEquipmentPanel : public MinigameEquipmentPanel {
    EXPOSE(DesertBattleEquipmentPanel, MinigameEquipmentPanel)
};
class ArcticBattleEquipmentPanel : public MinigameEquipmentPanel {
    EXPOSE(ArcticBattleEquipmentPanel, MinigameEquipmentPanel)
};
class EggHuntEquipmentPanel : public MinigameEquipmentPanel {
    EXPOSE(EggHuntEquipmentPanel, MinigameEquipmentPanel)
};
class IntroBattleEquipmentPanel : public MinigameEquipmentPanel {
    EXPOSE(IntroBattleEquipmentPanel, MinigameEquipmentPanel)
};

}  // namespace game::battle
