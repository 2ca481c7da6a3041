#pragma once

#include "game/minigames/framework/panels/MinigameEquipmentPanel.h"

namespace game::battle {

class BattleEquipmentItem : public MinigameEquipmentItem {
    EXPOSE(BattleEquipmentItem, MinigameEquipmentItem)
};

// Where players equip themselves before a battle.
class BattleEquipmentPanel : public MinigameEquipmentPanel {
    EXPOSE(BattleEquipmentPanel, MinigameEquipmentPanel)
};

class BattleArenaEquipmentPanel : public BattleEquipmentPanel {
    EXPOSE(BattleArenaEquipmentPanel, BattleEquipmentPanel)
};
class BattleTankEquipmentPanel : public BattleEquipmentPanel {
    EXPOSE(BattleTankEquipmentPanel, BattleEquipmentPanel)
};
class DesertBattleEquipmentPanel : public BattleEquipmentPanel {
    EXPOSE(DesertBattleEquipmentPanel, BattleEquipmentPanel)
};
class ArcticBattleEquipmentPanel : public BattleEquipmentPanel {
    EXPOSE(ArcticBattleEquipmentPanel, BattleEquipmentPanel)
};
class EggHuntEquipmentPanel : public BattleEquipmentPanel {
    EXPOSE(EggHuntEquipmentPanel, BattleEquipmentPanel)
};
class IntroBattleEquipmentPanel : public BattleEquipmentPanel {
    EXPOSE(IntroBattleEquipmentPanel, BattleEquipmentPanel)
};

}  // namespace game::battle
