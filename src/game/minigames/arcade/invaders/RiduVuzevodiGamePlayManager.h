#pragma once

#include <vector>

#include "engine/ui/Label.h"
#include "game/minigames/arcade/common/ObjectPool.h"
#include "game/minigames/arcade/invaders/RiduVuzevodiGameController.h"
#include "game/minigames/arcade/invaders/RiduVuzevodiGameEnemyController.h"
#include "game/minigames/arcade/invaders/RiduVuzevodiGamePlayerController.h"

namespace game::arcade::invaders {

enum class GameStates { START, PLAYING, GAME_OVER, GETTING_SCORE };

// The beat of the march: a melody of three notes, which gets faster with the invaders.
class RiduVuzevodiGameMarchingSoundManager : public Component {
    EXPOSE(RiduVuzevodiGameMarchingSoundManager, Component)
public:
    void PlayMarchingBeat();

    void OnEnable() override { beatnum = 1; }

private:
    int beatnum = 1;
};

// The rules of a round, which begins whenever this is enabled: wave after wave marches down and fires, ever faster, until the cannon is hit or the
// invaders reach the ground.
class RiduVuzevodiGamePlayManager : public Component {
    EXPOSE(RiduVuzevodiGamePlayManager, Component, pools, Player, PlayerShields, EnemyMissilePrefab, ScoreLabel, WaveLabel, EnemyFireDelay,
           EnemyFireChance)
public:
    Ref<ObjectPools> pools;
    Ref<RiduVuzevodiGamePlayerController> Player;
    std::vector<Ref<SceneObject>> PlayerShields;  // the parents of the shields' pieces
    Ref<SceneObject> EnemyMissilePrefab;
    Ref<Label> ScoreLabel, WaveLabel;
    float EnemyFireDelay = 1;  // seconds between two shots in the first wave
    int EnemyFireChance = 10;  // per cent, for each invader in each step

    int currentScore = 0, currentWave = 1;
    GameStates gameState = GameStates::START;
    std::vector<Ref<RiduVuzevodiGameEnemyController>> enemiesList;

    bool isPlaying() const { return gameState == GameStates::PLAYING; }
    void EnemyHit(RiduVuzevodiGameEnemyController& p_enemy);
    void DoGameOver();

    void OnEnable() override;
    void OnDisable() override { CancelCalls(); }
    void OnFrame() override;

private:
    ArcadeViewControl& view() const;
    void StartGame();
    void drawEnemies();
    void moveEnemies();
    bool FiresNow() const;
    bool enemyFireMissile(const RiduVuzevodiGameEnemyController& p_enemy);
    void dropEnemies();
    void updateScore(int p_amount);
    void updateWave(int p_amount);
    void GameOverAfterExplosion();

    float enemyUpdateTimer = 0, enemyUpdateTimerMax = 0.5f;  // seconds since the last step, and between two steps
    double lastFireTime = 0;                                 // in game time
};

}  // namespace game::arcade::invaders
