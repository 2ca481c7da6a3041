/*
 * Runs a round of the invaders: waves, score, march, enemy fire and the end. Enabling the object
 * starts a round, and OnFrame then moves the formation one step whenever the interval has passed.
 * Each hit shortens that interval, and the last one of a wave brings the next formation. The round
 * ends through DoGameOver, after which OnFrame does nothing until StartGame runs again.
 */
#include "game/minigames/arcade/invaders/RiduVuzevodiGamePlayManager.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace game::arcade::invaders {

REGISTER(RiduVuzevodiGameMarchingSoundManager)
REGISTER(RiduVuzevodiGamePlayManager)

using Sounds = RiduVuzevodiGameSoundConfig;
using Enemy = RiduVuzevodiGameEnemyController;

void RiduVuzevodiGameMarchingSoundManager::PlayMarchingBeat() {
    const char* beat = beatnum % 2 ? Sounds::MARCH_BEAT2 : Sounds::MARCH_BEAT1;
    // From 2 to 8, the beats are 1, 2, 1, 2, 1, 3, 2. After 8 the count returns to 2, so this
    // pattern of seven repeats.
    if (beatnum % 7 == 0) beat = Sounds::MARCH_BEAT3;
    else if (beatnum % 8 == 0) beat = Sounds::MARCH_BEAT2;
    Audio::Play(beat);
    beatnum = beatnum == 8 ? 2 : beatnum + 1;
}

ArcadeViewControl& RiduVuzevodiGamePlayManager::view() const { return *object().GetInParents<RiduVuzevodiGameController>()->viewControl; }

// ---- A round and its waves

void RiduVuzevodiGamePlayManager::OnEnable() { StartGame(); }

void RiduVuzevodiGamePlayManager::StartGame() {
    // Shows the shield pieces again that were hidden in the last round.
    for (const Ref<SceneObject>& shield : PlayerShields)
        for (const auto& piece : shield->children()) piece->SetActive(true);
    for (const Ref<SceneObject>& missile : pools->Of(*EnemyMissilePrefab).copies()) missile->SetActive(false);
    Player->gameLogicManager = this;
    Player->restart();
    currentScore = currentWave = 0;
    // Adds nothing, but shows the cleared score. The wave goes from 0 to 1 in the same way, and
    // has to do so before drawEnemies, which derives the speed from it.
    updateScore(0);
    updateWave(1);
    RiduVuzevodiGameGlobals::SetSessionData(currentWave, currentScore);
    drawEnemies();
    gameState = GameStates::PLAYING;
    Audio::StopAll(Sounds::GAME_OVER);
    Sounds::PlayOnce(Sounds::START_GAME);
}

void RiduVuzevodiGamePlayManager::drawEnemies() {
    // Each wave starts a little faster: wave 1 has an interval of 0.35 s and steps of 0.1, wave 3
    // has 0.33 s and 0.12.
    const auto further = static_cast<float>(currentWave - 1) * 0.01f;
    enemiesList = object().Get<RiduVuzevodiGameEnemyCreator>()->CreateEnemies();
    for (const Ref<Enemy>& enemy : enemiesList) enemy->gameLogicManager = this;
    enemyUpdateTimerMax = 0.35f - further;
    Enemy::MoveDirection = 1;
    Enemy::MoveVel = 0.1f + further;
}

void RiduVuzevodiGamePlayManager::updateScore(int p_amount) {
    currentScore += p_amount;
    ScoreLabel->text = Text("SCORE\n", currentScore);
}

void RiduVuzevodiGamePlayManager::updateWave(int p_amount) {
    currentWave += p_amount;
    WaveLabel->text = Text("WAVE\n", currentWave);
}

void RiduVuzevodiGamePlayManager::EnemyHit(Enemy& p_enemy) {
    constexpr float FASTER = 0.005f;  // seconds by which the interval gets shorter in each step
    // An invader that is no longer on the list has been hit already, so a second missile neither
    // scores nor shortens the interval again.
    if (std::erase(enemiesList, Ref<Enemy>(&p_enemy)) == 0) return;
    p_enemy.Kill();
    updateScore(p_enemy.ScoreValue);
    enemyUpdateTimerMax -= FASTER;
    if (!enemiesList.empty()) return;
    updateWave(1);
    drawEnemies();
}

void RiduVuzevodiGamePlayManager::DoGameOver() {
    constexpr float EXPLOSION_SECONDS = 0.85f;
    // Several invaders may land or touch the player at once, but only the first call ends the
    // round.
    if (!isPlaying()) return;
    gameState = GameStates::GAME_OVER;
    Player->object().SetActive(false);
    RiduVuzevodiGameGlobals::SetSessionData(currentWave, currentScore);
    view().pausePanel->isRoundOver = true;
    // The results wait until the explosion has been seen.
    CallLater(EXPLOSION_SECONDS, Call<&RiduVuzevodiGamePlayManager::GameOverAfterExplosion>(this));
}

void RiduVuzevodiGamePlayManager::GameOverAfterExplosion() { view().ShowCompletePanel(); }

// ---- The march

void RiduVuzevodiGamePlayManager::OnFrame() {
    if (!isPlaying()) return;
    enemyUpdateTimer += Clock::delta();
    if (enemyUpdateTimer < enemyUpdateTimerMax) return;
    enemyUpdateTimer = 0;
    moveEnemies();
}

void RiduVuzevodiGamePlayManager::moveEnemies() {
    object().Get<RiduVuzevodiGameMarchingSoundManager>()->PlayMarchingBeat();
    bool isAtEdge = false, hasFired = false;
    for (const Ref<Enemy>& enemy : enemiesList) {
        // The assignment always evaluates its right side, so every invader takes its step even
        // after one has reached the edge.
        isAtEdge |= std::abs(enemy->UpdateSprite(true)) >= RiduVuzevodiGameGlobals::SCREEN_CONSTRAINT_X;
        if (!FiresNow() || !enemyFireMissile(*enemy)) continue;
        // Blocks further shots by chance in this step, because FiresNow compares the clock with
        // this time.
        lastFireTime = Clock::time();
        hasFired = true;
    }
    if (hasFired) enemyFireMissile(*Random::Of(enemiesList));  // a random invader fires, too
    if (isAtEdge) dropEnemies();
}

bool RiduVuzevodiGamePlayManager::FiresNow() const {
    // The delay shrinks with the wave, but not below half a second: a delay of 2 s becomes 1 s in
    // wave 2, and stays at 0.5 s from wave 4 on. The inner minimum keeps the lower bound from
    // exceeding the upper one, which std::clamp requires.
    const float delay = std::clamp(EnemyFireDelay / static_cast<float>(currentWave), std::min(0.5f, EnemyFireDelay), EnemyFireDelay);
    // Draws from 0 to 99, so EnemyFireChance is a percentage.
    return Random::Int(0, 100) < EnemyFireChance && Clock::time() > lastFireTime + delay;
}

bool RiduVuzevodiGamePlayManager::enemyFireMissile(const Enemy& p_enemy) {
    ObjectPool& missiles = pools->Of(*EnemyMissilePrefab);
    // At the limit no missile is taken from the pool, and the caller does not count it as a shot.
    if (missiles.activeCount() >= RiduVuzevodiGameGlobals::MAX_ENEMY_MISSILES) return false;
    missiles.GetFree().Get<RiduVuzevodiGameMissileController>()->EnemyFired(p_enemy.object());
    return true;
}

void RiduVuzevodiGamePlayManager::dropEnemies() {
    Enemy::MoveDirection = -Enemy::MoveDirection;
    bool hasLanded = false;
    // The whole formation drops before the result is used, so its rows stay aligned even when the
    // round ends here.
    for (const Ref<Enemy>& enemy : enemiesList) hasLanded |= enemy->dropDownRow() <= RiduVuzevodiGameGlobals::ENEMY_LOWEST_POINT;
    if (hasLanded) DoGameOver();
}

}  // namespace game::arcade::invaders
