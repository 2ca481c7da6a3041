/*
 * Runs the game from the menu to the result: it connects the player and the panels, spawns
 * enemies, counts points and ends the round. ReplayGame clears the field and resets the score and
 * level; from then on OnFrame spawns enemies, each of which gets the current level and reports its
 * points to UpdateScore. The player's OnGameOver leads to OnCompleteGame, which sets isGameOver
 * and so stops both the spawning and the score.
 */
#include "game/minigames/arcade/spacefighter/SpaceFighterGameController.h"

#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/minigames/arcade/spacefighter/SpaceFighterEnemyController.h"

namespace game::arcade::spacefighter {

REGISTER(SpaceFighterGameController)

void SpaceFighterGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    player->OnGameOver = Call<&SpaceFighterGameController::OnCompleteGame>(this);
    player->OnHealthUpdate = Call<&SpaceFighterPlayPanel::SetHealth>(&view().play());
    Physics::IgnoreLayersInScene(LayerHelper::LAYER_MAIN_PLAYER, LayerHelper::LAYER_BULLET);  // so that no ship is hit by its own side
    Physics::IgnoreLayersInScene(LayerHelper::LAYER_PLAYER, LayerHelper::LAYER_OBJECT);
}

void SpaceFighterGameController::ScreenReady() {
    Parent::ScreenReady();
    view().menu().ShowHighScore(highScore().Get());
    view().menu().OnEventStartGame = Call<&SpaceFighterGameController::StartGame>(this);
    Audio::PlayMusic("spacefight_ambience");
}

void SpaceFighterGameController::StartGame() {
    ReplayGame();
    Audio::Play("spacefight_spaceship_start");
}

void SpaceFighterGameController::ReplayGame() {
    for (const char* tag : {"Enemy", "Bullet", "BLOCK"})
        for (const Ref<SceneObject>& object : SceneObject::FindAllTagged(tag)) object->Destroy();
    isGameStart = true;
    // Has to come before UpdateScore(0), which returns early while the game is over and would
    // leave the old score on the panel.
    isGameOver = false;
    timer = enemyLevelTimer = 0;
    currentLevel = 1;
    currentScore = 0;
    view().ShowPlayPanel();
    UpdateScore(0);
    player->Init();
    InputController::instance->SetAllowInput(true);
}

void SpaceFighterGameController::UpdateScore(int p_points) {
    if (isGameOver) return;  // the last shots are still on their way
    currentScore += p_points;
    view().play().SetScore(currentScore);
}

void SpaceFighterGameController::OnFrame() {
    Parent::OnFrame();
    if (isGameStart && !isGameOver) SpawnEnemies();
}

void SpaceFighterGameController::SpawnEnemies() {
    constexpr float LEVEL_SECONDS = 10, SPAWN_SECONDS = 1.5f, KEPT_FREE = 3;
    enemyLevelTimer += Clock::delta();
    if (enemyLevelTimer >= LEVEL_SECONDS) {
        // Carries the excess into the next level: 10.02 becomes 0.02.
        enemyLevelTimer = std::fmod(enemyLevelTimer, LEVEL_SECONDS);
        ++currentLevel;
    }
    // spawn is set in one frame and acted on in the next, so an enemy follows one frame after the
    // 1.5 seconds are full.
    if (!spawn) {
        timer += Clock::delta();
        spawn = timer >= SPAWN_SECONDS;
        return;
    }
    timer = 0;
    Vector3 place = RandomPosition();
    spawn = Distance(player->object().position(), place) <= KEPT_FREE;  // then another enemy appears in the next frame
    // A place at (2, 2) is 2.83 from a player in the middle and is drawn anew, while (3, 1) at
    // 3.16 is kept.
    if (spawn) place = RandomPosition();
    Spawn(place);
}

Vector3 SpaceFighterGameController::RandomPosition() const {
    return {static_cast<float>(Random::Int(-15, 15)), static_cast<float>(Random::Int(-8, 8)), 0};
}

// Chooses one of seven bright colors.
static Color PickTint() {
    const auto pick = [] { return static_cast<float>(Random::Int(0, 2)); };
    Color tint{pick(), pick(), pick(), 0.78f};
    // Each channel is 0 or 1, which gives eight mixtures. Black becomes green, so seven remain and
    // green is twice as likely as any other.
    if (tint.r + tint.g + tint.b == 0) tint.g = 1;
    return tint;
}

void SpaceFighterGameController::Spawn(const Vector3& p_position) {
    const Ref<SceneObject>& kind = Random::Of(enemyPrefab);
    SceneObject& enemy = kind->Instantiate(p_position, {}, object());
    enemy.SetActive(true);
    // Only the last kind in enemyPrefab is tinted, so the order of that list matters, and it must
    // not be empty.
    if (kind == enemyPrefab.back()) enemy.GetInChildren<MeshRenderer>()->OwnMaterial().color = PickTint();
    const auto controller = enemy.Get<SpaceFighterEnemyController>();
    controller->SetEnemyLevel(currentLevel);
    controller->OnUpdateScore = Call<&SpaceFighterGameController::UpdateScore>(this);
}

void SpaceFighterGameController::OnCompleteGame() {
    isGameOver = true;
    // Raised before it is read below, so that the panel shows a new record.
    highScore().Raise(currentScore);
    gatewayHandler->SendGameComplete();
    InputController::instance->SetAllowInput(false);
    view().ShowCompletePanel();
    view().complete().ShowScores(currentScore, highScore().Get());
    Audio::Play("spacefight_gameover");
}

// Waits until the click has been heard.
void SpaceFighterGameController::RequestQuitGame() {
    constexpr float CLICK_SECONDS = 0.6f;
    // Marks the quit and tests the old value in one step, so that a second click during the delay
    // does nothing.
    if (std::exchange(isQuitting, true)) return;
    Clock::scale = 1;
    Audio::Play("spacefight_ui_select");
    CallLater(CLICK_SECONDS, {this, [this] { Parent::RequestQuitGame(); }});
}

}  // namespace game::arcade::spacefighter
