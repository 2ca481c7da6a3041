#pragma once

#include <string>
#include <vector>

#include "game/minigames/goalmatch/waterslide/WaterParkGameController.h"

namespace game::waterslide {

// The sled race. Racers who fall go on behind the finish line, and at the end all of them meet again in the arctic egg hunt.
class WaterParkArcticGameController : public WaterParkGameController {
    EXPOSE(WaterParkArcticGameController, WaterParkGameController, equipment, arcticGame)
public:
    std::vector<Shared<AccessoriesVO>> equipment;
    std::string arcticGame = "ArcticBattleGame";

protected:
    void SetupEquipment(WaterParkPlayerBaseController& p_player) override;
    void DoGameOver(const GameActionDAO& p_action) override;
    void DoEndGame(const GameActionDAO& p_action) override;
    void WatchOthers() override {}  // racers who are out go to the goal, where everybody waits

private:
    void RespawnAtGoal();
    void TriggerMinigameAction();
    Vector3 GetRandomPositionOnGoal() const;
};

}  // namespace game::waterslide
