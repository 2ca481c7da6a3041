#include "game/minigames/arcade/templerunner/GameManager.h"

#include <utility>

#include "engine/audio/Audio.h"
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
    if (old == p_state) return;
    playerController->isMoving = p_state == GameState::Playing;
    Clock::scale = p_state == GameState::Paused ? 0.f : 1.f;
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
    if (state == GameState::GameOver) return;
    Audio::StopMusic();
    Audio::Play("failed");
    Shake::Start(Camera::Main()->object(), Vector3::ONE * 0.3f, 0.4f);
    ++GameCount;
    SetGameState(GameState::GameOver);
}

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
        if (seen.y > UPPER || seen.x < MIDDLE) return;
        playerControl->isFollowed = true;
        startHeight = playerControl->groundHeight();
        originalDistance = place - Vector3{runner.x, startHeight, runner.z};
    }
    if (playerControl->isDead) return;
    const float height = playerControl->groundHeight();
    const Vector3 goal = Vector3{runner.x, height, runner.z} + originalDistance;
    const Vector3 next = SmoothDamp(place, {goal.x, place.y, goal.z}, velocity, smoothTime, NO_LIMIT, Clock::delta());
    object().SetPosition({next.x, SmoothDamp(place.y, goal.y, downVelocity, goDownSmoothTime, NO_LIMIT, Clock::delta()), next.z});
    ShowHaze(startHeight + originalDistance.y - object().position().y);
}

// ---- The lessons

void TutorialController::OnLateFrame() {
    constexpr Lesson TURN{"zidaraZavidoTutorial_turn", "Tap the button<keys> or press Space</keys> to change direction!"},
        DOUBLE_JUMP{"zidaraZavidoTutorial_double_jump", "Double tap the button<keys> or Space</keys> to do double jump!"},
        JUMP{"zidaraZavidoTutorial_jump", "Tap the button<keys> or press Space</keys> to jump!"};
    constexpr float AHEAD = 0.9f;
    const PlayerController& player = *gameManager->playerController;
    if (gameManager->gameState() != GameState::Playing || !player.isFollowed) return;
    const PathPiece *here = player.PieceAhead(0), *next = player.PieceAhead(AHEAD);
    if (!here) return;
    if (here == player.WaitingCorner()) return ShowTutorial(TURN);
    if (here == next) return;
    switch (next ? next->itemType : ItemType::ThornTrap) {  // a gap is treated like a thorn trap
        case ItemType::Ground:
        case ItemType::LastGround:
        case ItemType::Stair: return;
        case ItemType::Obstacle: return ShowTutorial(DOUBLE_JUMP);
        default: return ShowTutorial(JUMP);
    }
}

void TutorialController::ShowTutorial(const Lesson& p_lesson) {
    if (StorageManager::GetBool(p_lesson.id)) return;
    StorageManager::SetBool(p_lesson.id, true);
    gameManager->SetGameState(GameState::Paused);
    TutorialEvent(p_lesson.message);
}

}  // namespace game::arcade::templerunner
