#pragma once

#include <vector>

#include "game/minigames/arcade/common/ArcadeGameController.h"
#include "game/minigames/arcade/common/StoredNumber.h"
#include "game/minigames/arcade/spacefighter/SpaceFighterPlayerController.h"
#include "game/minigames/arcade/spacefighter/SpaceFighterScreens.h"

namespace game::arcade::spacefighter {

// The space fighter: ever stronger enemies appear around the player's ship, until that is destroyed. It is replayed in the same scene.
class SpaceFighterGameController : public ArcadeGameController {
    EXPOSE(SpaceFighterGameController, ArcadeGameController, player, enemyPrefab)
public:
    Ref<SpaceFighterPlayerController> player;
    std::vector<Ref<SceneObject>> enemyPrefab;

    int currentLevel = 1;  // the factor for the health of new enemies
    int currentScore = 0;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override;
    void RequestQuitGame() override;
    void UpdateScore(int p_points);

    void OnFrame() override;

protected:
    void OnUIStartGame() override { StartGame(); }
    void OnUIReplayGame() override { ReplayGame(); }

private:
    static StoredNumber highScore() { return {.key = "SF_Highscore", .isOfProfile = true}; }
    SpaceFighterViewControl& view() const { return dynamic_cast<SpaceFighterViewControl&>(*viewControl); }

    void StartGame();
    void ReplayGame();  // also begins the first round
    void SpawnEnemies();
    Vector3 RandomPosition() const;
    void Spawn(const Vector3& p_position);
    void OnCompleteGame();

    bool isGameStart = false, isQuitting = false;
    bool spawn = false;                    // whether an enemy appears in this frame
    float timer = 0, enemyLevelTimer = 0;  // seconds since the last enemy and the last level
};

}  // namespace game::arcade::spacefighter
