/*
 * Runs the waves of a game as a small state machine whose changes are announced by signals.
 * Loading a wave fills a list of waiting enemies; the frame update releases them one by one while
 * there is room on the screen, and each death lowers the count that ends the wave. A finished wave
 * loads the next one at once, but its enemies wait until the slow motion is over. The death of the
 * player leads to the end of the run, from which it can be continued.
 */
#include "game/minigames/arcade/spacehunter/IngameManager.h"

#include <algorithm>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/minigames/arcade/spacehunter/SoundManager.h"

namespace game::arcade::spacehunter {

REGISTER(IngameManager)

void IngameManager::OnStart() { player->PlayerDied.Add(Call<&IngameManager::HandlePlayerDied>(this)); }

void IngameManager::SetState(IngameState p_state) {
    if (gameState == p_state) return;
    // The new state is stored before the signal, so that listeners who ask for it already get the
    // new one.
    gameState = p_state;
    GameStateChanged(p_state);
}

// ---- Waves

void IngameManager::PlayGame() {
    // This comes before LoadConfig, which reads the saved number to choose the wave.
    savedLevel().Set(1);
    SetCollectedCoins(0);
    isRevived = false;
    player->PlayerLiving();
    SoundManager::PlayMusic();
    LoadConfig();
    SetState(IngameState::Ingame_Playing);
}

void IngameManager::LoadConfig() {
    const LevelConfig& config = FindConfig(listLevelConfig, testingLevel ? testingLevel : savedLevel().Get());
    // Replaces the waiting enemies in the count but keeps those on the screen. With 2 on the
    // screen and 3 waiting, a wave of 10 gives 5 - 3 + 10 = 12.
    enemiesLeft -= static_cast<int>(listEnemyParameterData.size());
    listEnemyParameterData = BuildWave(config);
    enemiesLeft += static_cast<int>(listEnemyParameterData.size());
    maxActiveEnemy = config.maxActiveEnemy;
    healingAmount = config.healingAmount;
    EventWave(listEnemyParameterData);
}

void IngameManager::OnFrame() {
    if (!isInWave()) return;
    if (enemiesLeft <= 0) return CompletedLevel();
    // The timer keeps falling while the screen is full, so a place that becomes free later is
    // filled without another delay.
    untilRelease -= Clock::delta();
    if (untilRelease <= 0 && !listEnemyParameterData.empty() && activeEnemies() < maxActiveEnemy) ReleaseEnemy();
}

int IngameManager::activeEnemies() const {
    int count = 0;
    for (const Ref<EnemyController>& type : enemyControls) count += pools->Of(type->object()).activeCount();
    return count;
}

void IngameManager::ReleaseEnemy() {
    constexpr float INTERVAL = 0.3f;
    untilRelease = INTERVAL;
    const int index = Random::Int(0, static_cast<int>(listEnemyParameterData.size()));
    // This has to be a copy, since the next line erases the element.
    const EnemyParameterData data = listEnemyParameterData[static_cast<std::size_t>(index)];
    listEnemyParameterData.erase(listEnemyParameterData.begin() + index);
    const auto type = std::ranges::find(enemyControls, data.enemyType, [](const Ref<EnemyController>& p_each) { return p_each->enemyType; });
    SceneObject& enemy = pools->Of((*type)->object()).GetFree();
    enemy.SetActive(true);
    enemy.Get<EnemyController>()->OnSetup(data);
}

void IngameManager::AddDeadEnemy(const EnemyController& p_enemy) {
    constexpr float AFTER_EXPLOSION = 0.1f;
    --enemiesLeft;
    const Vector3 place = p_enemy.object().position();
    pools->PlayEffect(*enemyExplodePrefab, place);
    DeathAction(p_enemy);
    // The drop is delayed, so the lambda holds copies of all it needs: by then the enemy's object
    // may already be in use again with other data.
    CallLater(AFTER_EXPLOSION, {this, [this, place, data = p_enemy.enemyParameterData, reach = p_enemy.length()] { Drop(data, place, reach); }});
}

void IngameManager::CompletedLevel() {
    if (!testingLevel) savedLevel().Set(savedLevel().Get() + 1);
    // Leaving the playing state stops OnFrame from releasing the enemies that LoadConfig adds
    // below.
    SetState(IngameState::Ingame_CompletedLevel);
    player->PlayerCompletedLevel();
    SoundManager::PlayOneSound("dorid_enemy_destroyfinal");
    LoadConfig();
    SlowDown();
}

// ---- Items that enemies drop

void IngameManager::Drop(const EnemyParameterData& p_data, const Vector3& p_place, float p_reach) {
    std::vector<ItemType> drops;
    if (Random::Chance(p_data.multipleBulletsFrequency)) drops.push_back(Random::Chance(0.5f) ? ItemType::DOUBLE_BULLET : ItemType::TRIBBLE_BULLET);
    if (Random::Chance(p_data.magnetFrequency)) drops.push_back(ItemType::MAGNET);
    if (Random::Chance(p_data.heartFrequency)) drops.push_back(ItemType::HEART);
    drops.insert(drops.end(), static_cast<std::size_t>(p_data.coinNumber), ItemType::COIN);  // last, since they may fill all the room
    // Items are spawned one at a time, because the search for the next place has to see those
    // already lying there.
    for (const ItemType drop : drops) {
        const auto item = std::ranges::find(items, drop, [](const Ref<ItemController>& p_each) { return p_each->itemType; });
        pools->Spawn((*item)->object(), FindPlaceForItem(p_place, p_reach));
    }
}

// Returns a random place, where the item overlaps no other one if there is room.
Vector3 IngameManager::FindPlaceForItem(const Vector3& p_center, float p_reach) const {
    constexpr int TRIES = 30;
    Vector3 place = p_center;
    // The number of tries is limited, so a crowded area cannot hold up the frame; after the last
    // one the item may overlap another.
    for (int i = 0; i < TRIES; ++i) {
        place = p_center + Random::InSphere().flat() * p_reach;
        if (!IsItemAt(place)) break;
    }
    return place;
}

bool IngameManager::IsItemAt(const Vector3& p_place) const {
    constexpr float ITEM_WIDTH = 2.2f;
    // Inactive copies stay in the pool with their old positions, so they must not count as
    // obstacles.
    const auto isNear = [&](const Ref<SceneObject>& p_item) { return p_item->isActive() && Distance(p_item->position(), p_place) < ITEM_WIDTH; };
    return std::ranges::any_of(items,
                               [&](const Ref<ItemController>& p_kind) { return std::ranges::any_of(pools->Of(p_kind->object()).copies(), isNear); });
}

void IngameManager::CollectCoin(const Vector3& p_place) {
    AddCollectedCoins(1);
    SoundManager::PlayOneSound("dorid_collect_coins");
    pools->PlayEffect(*coinCollectEffectPrefab, p_place);
    CollectAction();
}

// ---- Pauses and the end

void IngameManager::PauseGame() {
    if (!isRunning()) return;
    // A pause can also begin during the celebration of a wave, so the state to return to is
    // remembered.
    stateBeforePause = gameState;
    Clock::scale = 0;
    SetState(IngameState::Ingame_Pause);
}

void IngameManager::UnPauseGame() {
    if (gameState != IngameState::Ingame_Pause) return;
    Clock::scale = 1;
    SetState(stateBeforePause);
}

void IngameManager::HandlePlayerDied() {
    SlowDown();
    GameOver();
}

void IngameManager::GameOver() {
    SoundManager::PlayOneSound("dorid_player_resultscreen");
    SetState(IngameState::Ingame_GameOver);
}

void IngameManager::SetContinueGame() {
    isRevived = true;
    // Restores the ship before play resumes. The waiting enemies, the count and the coins are left
    // as they were.
    player->PlayerLiving();
    SetState(IngameState::Ingame_Playing);
}

void IngameManager::SlowDown() {
    constexpr float SLOW_MOTION = 0.3f, SECONDS = 0.5f;
    Clock::scale = SLOW_MOTION;
    CallLater(SECONDS, Call<&IngameManager::EndSlowMotion>(this));
}

// The next wave begins when the celebration of the last one is over.
void IngameManager::EndSlowMotion() {
    Clock::scale = 1;
    // The check keeps a run that has ended from resuming here, since the death of the player uses
    // the same slow motion.
    if (gameState == IngameState::Ingame_CompletedLevel) SetState(IngameState::Ingame_Playing);
}

}  // namespace game::arcade::spacehunter
