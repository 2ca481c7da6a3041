/*
 * Drives a run through its states and lets the ship move only while the state is Playing.
 * PrepareLevel connects the ship's events, then resets ship, track and camera; StartGame sets the
 * run going. While it lasts, OnFrame turns passed track pieces into points and blends the sky. The
 * ship's death comes back through EventPlayerDied to GameOver.
 */
#include "game/minigames/arcade/hoverrunner/RiderIvuduLevelManager.h"

#include <utility>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/render/Daylight.h"
#include "game/core/DbLog.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduSoundConfig.h"

namespace game::arcade::hoverrunner {

REGISTER(RiderIvuduLevelManager)

using Sounds = RiderIvuduSoundConfig;

void RiderIvuduLevelManager::SetState(Level_State p_state) {
    // The new state is stored before the event, so a listener that asks for currentLevelState gets
    // the new one. Setting the same state again raises no event.
    const Level_State old = std::exchange(state, p_state);
    if (old == p_state) return;
    playerController->isMoveOk = p_state == Level_State::Playing;
    EventUpdateLevelState(p_state, old);
}

void RiderIvuduLevelManager::PrepareLevel() {
    SetState(Level_State::Prepare);
    playerController->EventPlayerDied = Call<&RiderIvuduLevelManager::GameOver>(this);
    playerController->EventScore = Call<&ScoreManager::AddScore>(&*scoreManager);
    playerController->RestartPlayer();
    track->Reset();
    cameraController->ResetToStartPos();
    currentSkyColorIndex = static_cast<std::size_t>(Random::Int(0, static_cast<int>(skyColors.size())));
    skyTime = 0;
    LerpSkyboxColor();
}

void RiderIvuduLevelManager::RestartGame(float p_delay) {
    scoreManager->Reset();
    // Ends a restart that is still waiting, so that two quick requests don't start the run twice.
    StopRoutine("Restart");
    StartRoutine(Restart(p_delay));
    DbLog::Log("LevelManager RestartGame");
}

Routine RiderIvuduLevelManager::Restart(float p_delay) {
    co_await Seconds(p_delay);
    PrepareLevel();
    EventLevelRestart();
    co_await Seconds(0.25f);
    StartGame();
}

// Does nothing after a crash, since a pause would otherwise revive the ship.
void RiderIvuduLevelManager::PauseGame(bool p_isPaused) {
    if (state != Level_State::GameOver) SetState(p_isPaused ? Level_State::Paused : Level_State::Playing);
}

void RiderIvuduLevelManager::GameOver() {
    if (!playerController->hasFallen()) cameraController->ShakeCamera();
    Audio::Play(Sounds::GAME_OVER);
    SetState(Level_State::GameOver);
    EventLevelGameOver();
    // Counted after the event, so its listeners still see the number without this run.
    ++GameCount;
}

void RiderIvuduLevelManager::OnFrame() {
    if (state != Level_State::Playing) return;
    LerpSkyboxColor();
    // A fast ship may pass several pieces in one frame, so the loop goes on until the next piece
    // is still ahead, and tests the score after each point.
    for (; track->IsPiecePassed(); track->Advance()) {
        scoreManager->AddScore(1);
        if (scoreManager->Score() % changeEnvironmentScore != 0) continue;
        track->NextEnvironment();
        playerController->IncreaseSpeed();
    }
}

void RiderIvuduLevelManager::LerpSkyboxColor() {
    // A skyTime of 0 marks the start of a blend, which then draws its own length. With 25 seconds
    // drawn, the blend stands at 0.2 after 5 seconds.
    if (skyTime == 0) skyDuration = Random::Float(minSkyColorLerpTime, maxSkyColorLerpTime);
    skyTime += Clock::delta();
    // After the last color comes the first again. skyColors must not be empty, or this would
    // divide by zero.
    const std::size_t next = (currentSkyColorIndex + 1) % skyColors.size();
    const Color color = Lerp(skyColors[currentSkyColorIndex], skyColors[next], skyTime / skyDuration);
    const auto daylight = Daylight::Main();
    daylight->sky->SetColor("_Tint", color);
    daylight->fogColor = color;
    if (skyTime < skyDuration) return;
    skyTime = 0;
    currentSkyColorIndex = next;
}

}  // namespace game::arcade::hoverrunner
