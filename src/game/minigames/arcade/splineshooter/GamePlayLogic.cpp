/*
 * Runs the rules of a round. StartGame resets score, wave and ships, and each wave then goes from
 * WAVE_START, while a routine slides the formation into view, to WAVE_ACTIVE. Hits arrive through
 * MissileHit and PlayerHit. The kill that empties the enemy container starts the next wave, and
 * the loss of the last ship starts DoGameOver, which waits for the enemies to leave before it
 * shows the high scores.
 */
#include "game/minigames/arcade/splineshooter/GamePlayLogic.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"

namespace game::arcade::splineshooter {

REGISTER(GamePlayLogic)

void GamePlayLogic::StartGame(int p_highscore) {
    constexpr int SHIPS = 3;
    highestScore = p_highscore;
    score = 0;
    wave = std::max(1, StartingWave);
    ship_count = SHIPS;
    HighScoreLabelValue->text = ToText(highestScore);
    ScoreLabelValue->text = ToText(score);
    playerLogic->object().SetActive(true);
    ShowShips();
    StartWave();
}

void GamePlayLogic::ShowShips() const {
    int number = 0;
    // The ship in play is not pictured: with a ship_count of 3, pictures 1 and 2 are shown and the
    // third is hidden.
    for (const auto& ship : PlayerShipsLeftContainer->children()) ship->SetActive(++number < ship_count);
}

SceneObject& GamePlayLogic::Spawn(const SceneObject& p_template, const Vector3& p_position) const {
    SceneObject& copy = p_template.Instantiate(p_position, {}, object());
    copy.SetActive(true);
    return copy;
}

// ---- Waves

void GamePlayLogic::StartWave() {
    gameMode = GAME_MODE::WAVE_START;
    WaveLabelValue->text = ToText(wave);
    WaveText->text = Text("WAVE ", wave);
    WaveText->object().SetActive(true);
    EnemiesContainerLogic->Reset();
    object().Get<EnemyLayouts>()->Level1Layout();
    EnemiesContainerLogic->InitContainerValues();
    StartRoutine(DropEnemiesToView());
}

void GamePlayLogic::StartNextWave() {
    ++wave;
    Audio::Play("quorvex_enemyalert");
    StartWave();
}

Routine GamePlayLogic::DropEnemiesToView() {
    constexpr float FIRST_SPEED = 2, LAST_SPEED = 0.95f, SLOWDOWN = 0.95f, FRAME_RATE = 30;  // it slows down with each frame of that rate
    SceneObject& formation = EnemiesContainerLogic->object();
    const Vector3 above = formation.position();
    float speed = FIRST_SPEED;
    // The formation moves from where its container stands to the local origin, so the starting
    // position sets the direction and length of the entry.
    for (float part = 0; part <= 1; part += Clock::delta() * speed) {
        formation.SetPosition(above * (1 - part));
        co_await NextFrame();
        // The exponent makes the slowdown independent of the frame rate: at 60 frames a second it
        // is 0.5, and two frames together give the factor 0.95.
        if (speed > LAST_SPEED) speed *= std::pow(SLOWDOWN, Clock::delta() * FRAME_RATE);
    }
    formation.SetPosition({});  // the same place at any frame rate
    EnemiesContainerLogic->ActivateEnemies(wave);
    gameMode = GAME_MODE::WAVE_ACTIVE;
}

// ---- Hits

void GamePlayLogic::MissileHit(SceneObject& p_hit) {
    if (IsGameOver()) return;
    if (p_hit.tag == "Player") return PlayerHit();
    const auto enemy = p_hit.Get<EnemyLogicController>();
    // A hit for which ReduceLife returns false ends here, without points or a check for the end of
    // the wave.
    if (!enemy || !enemy->isOn() || !enemy->ReduceLife()) return;
    score += enemy->ScoreValue;
    ScoreLabelValue->text = ToText(score);
    HighScoreLabelValue->text = ToText(std::max(score, highestScore));
    EnemiesContainerLogic->UpdateContainerValues(true);
    if (EnemiesContainerLogic->object().children().empty()) StartNextWave();
}

void GamePlayLogic::PlayerHit(Ref<SceneObject> p_rammer) {
    if (playerLogic->IsInvincible || IsGameOver()) return;
    // The ship is taken off before the rammer is handled. With the last ship gone, MissileHit
    // returns at once, so that collision neither scores nor starts another wave.
    if (!GodMode) --ship_count;
    if (p_rammer) MissileHit(*p_rammer);
    playerLogic->PlayerDied();
    ShowShips();
    if (!IsGameOver()) return;
    EventGameOver(score);
    StartRoutine(DoGameOver());
}

Routine GamePlayLogic::DoGameOver() {
    StopRoutine("DropEnemiesToView");  // so that enemies that are still on their way turn round
    // This must read the mode before GAME_OVER replaces it: the routine stopped above would have
    // activated the enemies, and in an active wave that has already happened.
    if (!IsWaveActive()) EnemiesContainerLogic->ActivateEnemies(wave);
    gameMode = GAME_MODE::GAME_OVER;
    playerLogic->object().SetActive(false);
    GameOverText->SetActive(true);
    SceneObject& formation = EnemiesContainerLogic->object();
    for (const Ref<EnemyLogicController>& enemy : formation.GetAllInChildren<EnemyLogicController>()) enemy->FlitAway();
    co_await Until([&formation] { return formation.children().empty(); });
    Highscore->SetActive(true);
}

}  // namespace game::arcade::splineshooter
