#pragma once

#include <vector>

#include "game/minigames/arcade/spacehunter/EnemyController.h"
#include "game/minigames/arcade/spacehunter/ItemController.h"

namespace game::arcade::spacehunter {

enum class IngameState { Ingame_Playing, Ingame_Pause, Ingame_GameOver, Ingame_CompletedLevel };

// A run: one wave of enemies after the other, until the ship is lost. It releases the enemies, and places what they leave.
class IngameManager : public Component {
    EXPOSE(IngameManager, Component, testingLevel, listLevelConfig, player, pools, coinManager, enemyControls, items, enemyExplode, coinCollectEffect)
public:
    static inline Ref<IngameManager> instance;  // that of the scene

    Signal<IngameState> GameStateChanged;
    Signal<int, const std::vector<EnemyParameterData>&> EventWave;  // its number and its enemies
    Signal<const EnemyController&> EnemyDied;
    Signal<> CoinsCollected;

    int testingLevel = 0;  // every wave is like this one, unless it is 0
    std::vector<LevelConfig> listLevelConfig;
    Ref<PlayerController> player;
    Ref<ObjectPools> pools;
    Ref<CoinManager> coinManager;
    std::vector<Ref<EnemyController>> enemyControls;  // templates, one for each type
    std::vector<Ref<ItemController>> items;           // templates, one for each type
    Ref<SceneObject> enemyExplode, coinCollectEffect;

    IngameState state() const { return gameState; }
    bool isInWave() const { return gameState == IngameState::Ingame_Playing; }
    bool isRunning() const { return isInWave() || gameState == IngameState::Ingame_CompletedLevel; }
    int CollectedCoins() const { return collectedCoins; }
    void SetCollectedCoins(int p_coins) { collectedCoins = p_coins; }
    void AddCollectedCoins(int p_coins) { collectedCoins += p_coins; }
    void RemoveCollectedCoins(int p_coins) { collectedCoins -= p_coins; }
    int HealingAmount() const { return healingAmount; }
    bool IsRevived() const { return isRevived; }
    static StoredNumber savedLevel() { return {.key = "VOSTRIK_SAVED_LEVEL", .byDefault = 1}; }  // the wave of the latest run

    void PlayGame();  // from the first wave
    void PauseGame();
    void UnPauseGame();
    void SetContinueGame();  // with a new ship, where the last one was lost
    void CompletedLevel();   // the wave ends; enemies that are still here stay for the next one
    void GameOver();         // the run ends, also while the ship lives

    void AddDeadEnemy(const EnemyController& p_enemy);
    void CollectCoin(const Vector3& p_place);

    void OnCreate() override { instance = this; }
    void OnStart() override;
    void OnFrame() override;

private:
    void SetState(IngameState p_state);
    void StartWave();
    void HandlePlayerDied();
    void ReleaseEnemy();
    int activeEnemies() const;
    void Drop(const EnemyParameterData& p_data, const Vector3& p_place);
    void SlowDown();
    void EndSlowMotion();

    IngameState gameState = IngameState::Ingame_GameOver;
    IngameState stateBeforePause = IngameState::Ingame_Playing;
    std::vector<EnemyParameterData> listEnemyParameterData;  // still to come
    int enemiesLeft = 0;                                     // these and those that are here
    int maxActiveEnemy = 3, healingAmount = 50;
    float untilRelease = 0;  // seconds
    int collectedCoins = 0;
    bool isRevived = false;
};

}  // namespace game::arcade::spacehunter
