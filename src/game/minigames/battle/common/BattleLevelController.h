#pragma once

#include <string>
#include <vector>

#include "game/combat/agents/AICombatant.h"
#include "game/minigames/battle/common/BattleItems.h"

namespace game {
class AIEnemyHandler;
}

namespace game::battle {

class BattleGameController;

// A playing field, with its start points, pickups and enemies. Only the chosen one is shown.
class BattleLevelController : public Component {
    EXPOSE(BattleLevelController, Component, modeVO, itemsHandler, enemyHandler, level, barrier, teamPositions)
public:
    Shared<MinigameModeVO> modeVO;
    Ref<BattleItemsHandler> itemsHandler;
    Ref<AIEnemyHandler> enemyHandler;  // optional
    Ref<SceneObject> level;            // the visible part
    Ref<SceneObject> barrier;          // optional; keeps the players at their start until the match begins
    std::vector<Ref<SceneObject>> teamPositions;

    Ref<BattleGameController> gameController;
    int totalTarget = 0;  // how many enemies there have been

    virtual void Init() {}  // called when the players exist
    virtual void ShowLevel();
    virtual void HideLevel();
    virtual void ShowBarrier();
    virtual void HideBarrier();
    virtual void SetGameController(BattleGameController& p_controller);
    virtual const std::vector<Ref<SceneObject>>& GetTeamPositions() const { return teamPositions; }
    virtual Ref<AICombatant> GetEnemy(const std::string& p_id) const;
};

}  // namespace game::battle
