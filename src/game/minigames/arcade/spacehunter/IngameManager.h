#pragma once

#include <vector>

#include "game/minigames/arcade/spacehunter/EnemyController.h"
#include "game/minigames/arcade/spacehunter/ItemController.h"

namespace game::arcade::spacehunter {

enum class IngameState { Ingame_Playing, Ingame_Pause, Ingame_GameOver, Ingame_CompletedLevel };

// A run: one wave of enemies after the other, until the ship is destroyed. It spawns the enemies, and the items that they drop.
class IngameManager : public Component {
    EXPOSE(IngameManager, Component, testingLevel, listLevelConfig, player, pools, coinManager, enemyControls, items, enemyExplodePrefab,
           coinCollectEffectPrefab)
public:
    static inline Ref<IngameManager> instance;  // the one in the present scene

    Signal<IngameState> GameStateChanged;
    Signal<const std::vector<EnemyParameterData>&> EventWave;  // raised before a wave starts; carries its enemies
    Signal<const EnemyController&> DeathAction;                // raised when an enemy has been destroyed
    Signal<> CollectAction;                                    // raised when a coin has been collected

    int testingLevel = 0;  // for testing: unless it is 0, every wave is like this one
    std::vector<LevelConfig> listLevelConfig;
    Ref<PlayerController> player;
    Ref<ObjectPools> pools;
    Ref<CoinManager> coinManager;
    std::vector<Ref<EnemyController>> enemyControls;  // templates, one for each type
    std::vector<Ref<ItemController>> items;           // templates, one for each type
    Ref<SceneObject> enemyExplodePrefab, coinCollectEffectPrefab;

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

    void PlayGame();  // starts with the first wave
    void PauseGame();
    void UnPauseGame();
    void SetContinueGame();  // continues with a new ship at the place where the last one was destroyed
    void CompletedLevel();   // ends the wave; remaining enemies stay for the next one
    void GameOver();         // ends the run, even if the ship has not been destroyed

    void AddDeadEnemy(const EnemyController& p_enemy);
    void CollectCoin(const Vector3& p_place);

    void OnCreate() override { instance = this; }
    void OnStart() override;
    void OnFrame() override;

private:
    void SetState(IngameState p_state);
    void LoadConfig();  // prepares the wave of savedLevel()
    void HandlePlayerDied();
    void ReleaseEnemy();
    int activeEnemies() const;
    void Drop(const EnemyParameterData& p_data, const Vector3& p_place, float p_reach);
    Vector3 FindPlaceForItem(const Vector3& p_center, float p_reach) const;
    bool IsItemAt(const Vector3& p_place) const;
    void SlowDown();
    void EndSlowMotion();

    IngameState gameState = IngameState::Ingame_GameOver;
    IngameState stateBeforePause = IngameState::Ingame_Playing;
    std::vector<EnemyParameterData> listEnemyParameterData;  // the enemies that are still to come
    int enemiesLeft = 0;                                     // the enemies that are still to come, and those on the screen
    int maxActiveEnemy = 3, healingAmount = 50;
    float untilRelease = 0;  // seconds until the next enemy
    int collectedCoins = 0;
    bool isRevived = false;
};

}  // namespace game::arcade::spacehunter
