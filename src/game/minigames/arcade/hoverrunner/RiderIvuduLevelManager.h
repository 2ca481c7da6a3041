#pragma once

#include "game/minigames/arcade/hoverrunner/RiderIvuduPlayerController.h"

namespace game::arcade::hoverrunner {

enum class Level_State { Prepare, Playing, Paused, PreGameOver, GameOver };

// The rules of a run: points for things that the ship passes, collects and destroys, a new environment and more speed every thirty points, and a sky
// that slowly changes.
class RiderIvuduLevelManager : public Component {
    EXPOSE(RiderIvuduLevelManager, Component, track, playerController, cameraController, scoreManager, skyColors, changeEnvironmentScore,
           minSkyColorLerpTime, maxSkyColorLerpTime)
public:
    static inline int GameCount = 0;  // the runs that have ended since the program started

    Callback<void(Level_State, Level_State)> EventUpdateLevelState;  // carries the new and the old state
    Callback<void()> EventLevelGameOver;
    Callback<void()> EventLevelRestart;  // the ship is at the start again, a moment before the run begins

    Ref<RiderIvuduTrack> track;
    Ref<RiderIvuduPlayerController> playerController;
    Ref<RiderIvuduCameraController> cameraController;
    Ref<ScoreManager> scoreManager;
    std::vector<Color> skyColors;
    int changeEnvironmentScore = 30;
    float minSkyColorLerpTime = 20, maxSkyColorLerpTime = 30;  // seconds from one color to the next

    Level_State currentLevelState() const { return state; }

    void PrepareLevel();
    void StartGame() { SetState(Level_State::Playing); }
    void PauseGame(bool p_isPaused);
    void RestartGame(float p_delay);  // after so many seconds

    void OnFrame() override;

private:
    void SetState(Level_State p_state);
    Routine Restart(float p_delay);
    void GameOver();
    void LerpSkyboxColor();

    Level_State state = Level_State::Prepare;
    std::size_t currentSkyColorIndex = 0;
    float skyTime = 0, skyDuration = 1;  // seconds since the last color, and until the next one
};

}  // namespace game::arcade::hoverrunner
