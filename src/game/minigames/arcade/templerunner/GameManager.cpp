/*
 * Ties a run together: it changes the state of the game, lets the camera follow the runner, and
 * pauses for lessons. Every change of state goes through SetGameState, which switches the runner,
 * the clock and the sound of the fireball before it tells listeners. The runner reports its death
 * by a signal, which ends the run here. The camera sets the runner's isFollowed flag once it takes
 * up the pursuit, and jumps and lessons wait for that flag.
 */
#include "game/minigames/arcade/templerunner/GameManager.h"

#include <utility>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/camera/Shake.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/resources/Scenes.h"
#include "game/core/StorageManager.h"

namespace game::arcade::templerunner {

REGISTER(GameManager)
REGISTER(CameraController)
REGISTER(TutorialController)

// ---- The run

void GameManager::OnStart() {
    scoreManager->Reset();
    playerController->PlayerDied.Add(Call<&GameManager::GameOver>(this));
}

void GameManager::SetGameState(GameState p_state) {
    const GameState old = std::exchange(state, p_state);
    // A repeated state ends here, so listeners hear only of real changes.
    if (old == p_state) return;
    playerController->isMoving = p_state == GameState::Playing;
    Clock::scale = p_state == GameState::Paused ? 0.f : 1.f;
    fireBall->object().Get<AudioSource>()->Pause(p_state == GameState::Paused);
    GameStateChanged(p_state, old);
}

void GameManager::StartGame() {
    SetGameState(GameState::Playing);
    Audio::PlayMusic("background");
}

void GameManager::OnFrame() {
    if (state != GameState::Playing) return;
    path->TakeUpBehind(playerController->object().position());
    if (!fireBall->object().isActive() && fireBall->IsTimeToStart()) fireBall->object().SetActive(true);
}

void GameManager::GameOver() {
    // PlayerDied leads here, and a second call must not count the run twice or repeat the sounds.
    if (state == GameState::GameOver) return;
    Audio::StopMusic();
    Audio::Play("failed");
    Shake::Start(Camera::Main()->object(), Vector3::ONE * 0.3f, 0.4f);
    ++GameCount;
    SetGameState(GameState::GameOver);
}

// GameCount is static, so it outlasts the reload of the scene.
void GameManager::RestartGame() { Scenes::Load(Scenes::active()); }

// ---- The camera

void CameraController::ShowHaze(float p_descent) const {
    rockMaterial->SetFloat("_StartY", originalTopY - p_descent);
    rockMaterial->SetFloat("_EndY", originalBottomY - p_descent);
}

void CameraController::OnLateFrame() {
    constexpr float MIDDLE = 0.5f, UPPER = 0.6f, NO_LIMIT = 1e6f;
    const Vector3 place = object().position(), runner = playerControl->object().position();
    if (!playerControl->isFollowed) {
        const Vector3 seen = object().Get<Camera>()->WorldToViewport(runner);
        // Waits until the runner is at a viewport x of at least 0.5 and a y of at most 0.6.
        if (seen.y > UPPER || seen.x < MIDDLE) return;
        playerControl->isFollowed = true;
        startHeight = playerControl->groundHeight();
        // Measured from the ground and not from the runner's own height, so that jumps do not move
        // the camera.
        originalDistance = place - Vector3{runner.x, startHeight, runner.z};
        lowerHeight = place.y;
    }
    if (playerControl->isDead) return;
    const float height = playerControl->groundHeight();
    const Vector3 goal = Vector3{runner.x, height, runner.z} + originalDistance;
    const Vector3 next = SmoothDamp(place, {goal.x, place.y, goal.z}, velocity, smoothTime, NO_LIMIT, Clock::delta());
    // A descent starts only after the last one has ended, and is spread over goDownSmoothTime: 1
    // unit in 0.5 seconds gives a speed of 2. The camera never rises, since lowerHeight is never
    // above its place.
    if (place.y <= lowerHeight && goal.y < place.y) {
        descentSpeed = (place.y - goal.y) / goDownSmoothTime;
        lowerHeight = goal.y;
    }
    object().SetPosition({next.x, MoveTowards(place.y, lowerHeight, descentSpeed * Clock::delta()), next.z});
    ShowHaze(startHeight + originalDistance.y - object().position().y);
}

// ---- The lessons

void TutorialController::OnLateFrame() {
    constexpr float AHEAD = 0.9f;
    const PlayerController& player = *gameManager->playerController;
    if (!player.isFollowed || gameManager->gameState() != GameState::Playing) return;
    // Both are null in the air, so no lesson interrupts a jump; a gap ahead gives no lesson
    // either.
    const PathPiece *here = player.PieceAhead(0), *next = player.PieceAhead(AHEAD);
    if (!here) return;
    if (here == player.WaitingCorner()) return Teach("zidaraZavidoTutorial_turn", ItemType::LastGround);
    if (!next || here == next) return;
    switch (next->itemType) {
        case ItemType::Ground:
        case ItemType::LastGround:
        case ItemType::Stair: return;
        case ItemType::Obstacle: return Teach("zidaraZavidoTutorial_double_jump", next->itemType);
        default: return Teach("zidaraZavidoTutorial_jump", next->itemType);
    }
}

void TutorialController::ShowTutorial(const SceneObject& p_other, const std::string& p_id, ItemType p_kind) {
    const Ref<ItemController> item = p_other.Get<ItemController>();
    if (item && item->itemType == p_kind) Teach(p_id, p_kind);
}

void TutorialController::Teach(const std::string& p_id, ItemType p_kind) {
    if (StorageManager::GetBool(p_id)) return;
    // Stored before the message goes out, so the same lesson is not given again.
    StorageManager::SetBool(p_id, true);
    if (gameManager->gameState() == GameState::Playing) gameManager->SetGameState(GameState::Paused);
    TutorialEvent(p_kind == ItemType::LastGround ? "Tap the button<keys> or press Space</keys> to change direction!"
                  : p_kind == ItemType::Obstacle ? "Double tap the button<keys> or Space</keys> to do double jump!"
                                                 : "Tap the button<keys> or press Space</keys> to jump!");
}

}  // namespace game::arcade::templerunner
