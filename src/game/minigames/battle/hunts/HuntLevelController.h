#pragma once

#include "game/combat/agents/enemies/AIEnemyHandler.h"
#include "game/minigames/battle/common/BattleLevelController.h"

namespace game {
class VoxelTerrainControl;
}

namespace game::battle {

// The level of an egg hunt: a part of a realm's landscape, with nests and spiders in it.
class HuntLevelController : public BattleLevelController {
    EXPOSE(HuntLevelController, BattleLevelController, terrain, dronePosition)
public:
    Ref<VoxelTerrainControl> terrain;
    Ref<SceneObject> dronePosition;  // where the intro's drone appears

    bool isLoaded() const;  // whether the ground and the enemies' navigation mesh are ready
    Ref<SceneObject> GetDronePosition() const { return dronePosition; }
};

// Fills every second location once: with eggs for all players, which are at other places each time, and with ammunition and the like.
class HuntItemsHandler : public BattleItemsHandler {
    EXPOSE(HuntItemsHandler, BattleItemsHandler)
public:
    int eggsWanted = 1;

    void SpawnInitItems() override;

protected:
    bool IsHeardEverywhere(PICKUP p_type) const override { return p_type != PICKUP::PRIMARY_AMMO; }

private:
    std::vector<int> FindTemplates(bool p_areEggs) const;
};

// ---- Subclasses of each hunt

class DesertBattleLevelController : public HuntLevelController {
    EXPOSE(DesertBattleLevelController, HuntLevelController)
};

class DesertBattleItemsHandler : public HuntItemsHandler {
    EXPOSE(DesertBattleItemsHandler, HuntItemsHandler)
};

class ArcticBattleLevelController : public HuntLevelController {
    EXPOSE(ArcticBattleLevelController, HuntLevelController)
};

class ArcticBattleItemsHandler : public HuntItemsHandler {
    EXPOSE(ArcticBattleItemsHandler, HuntItemsHandler)
};

class EggHuntLevelController : public HuntLevelController {
    EXPOSE(EggHuntLevelController, HuntLevelController)
};

class EggHuntItemsHandler : public HuntItemsHandler {
    EXPOSE(EggHuntItemsHandler, HuntItemsHandler)
};

class IntroBattleLevelController : public HuntLevelController {
    EXPOSE(IntroBattleLevelController, HuntLevelController)
};

class IntroBattleItemsHandler : public HuntItemsHandler {
    EXPOSE(IntroBattleItemsHandler, HuntItemsHandler)
};

class DesertBattleEnemyHandler : public AIEnemyHandler {
    EXPOSE(DesertBattleEnemyHandler, AIEnemyHandler)
};

class ArcticBattleEnemyHandler : public AIEnemyHandler {
    EXPOSE(ArcticBattleEnemyHandler, AIEnemyHandler)
};

class IntroBattleEnemyHandler : public AIEnemyHandler {
    EXPOSE(IntroBattleEnemyHandler, AIEnemyHandler)
};

// Only every third round, beginning with the fourth, has a spider.
class EggHuntEnemyHandler : public AIEnemyHandler {
    EXPOSE(EggHuntEnemyHandler, AIEnemyHandler)
protected:
    void GeneratePatrolEnemies() override;
};

}  // namespace game::battle
