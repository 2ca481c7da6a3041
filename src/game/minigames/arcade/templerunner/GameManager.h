#pragma once

#include "game/minigames/arcade/templerunner/Traps.h"

namespace game::arcade::templerunner {

enum class GameState { Prepare, Playing, Paused, PreGameOver, GameOver };

// A run, from the first step until the runner dies.
class GameManager : public Component {
    EXPOSE(GameManager, Component, playerController, path, fireBall, scoreManager, StartGame, GameOver, RestartGame)
public:
    static inline int GameCount = 0;  // the runs that have ended since the program started

    Signal<GameState, GameState> GameStateChanged;  // carries the new and the old state

    Ref<PlayerController> playerController;
    Ref<PathGenerator> path;
    Ref<FireBallController> fireBall;
    Ref<ScoreManager> scoreManager;

    GameState gameState() const { return state; }
    void SetGameState(GameState p_state);  // also stops the time while the game is paused

    void StartGame();
    void GameOver();
    void RestartGame();  // loads the scene again

    void OnStart() override;
    void OnFrame() override;

private:
    GameState state = GameState::Prepare;
};

// Follows the runner once it has reached the middle of the picture. The haze that hides the depths moves down the stairs with the runner.
class CameraController : public Component {
    EXPOSE(CameraController, Component, playerControl, rockMaterial, originalTopY, originalBottomY, smoothTime, goDownSmoothTime)
public:
    Ref<PlayerController> playerControl;
    Shared<Material> rockMaterial;
    float originalTopY = -5, originalBottomY = -14;    // the heights at which the haze begins, and hides everything
    float smoothTime = 0.1f, goDownSmoothTime = 0.5f;  // seconds

    void OnStart() override { ShowHaze(0); }
    void OnLateFrame() override;

private:
    void ShowHaze(float p_descent) const;

    Vector3 originalDistance, velocity;
    float startHeight = 0;
    float lowerHeight = 0, descentSpeed = 0;  // where the latest descent ends; units per second
};

// Explains the button when a corner, an obstacle or a trap comes for the first time: the run stops, and continues with the required press.
class TutorialController : public Component {
    EXPOSE(TutorialController, Component, gameManager)
public:
    Signal<const std::string&> TutorialEvent;  // carries the message

    Ref<GameManager> gameManager;

    // Explains how to pass an object of this kind, unless the stored flag of that name says that the player knows it.
    void ShowTutorial(const SceneObject& p_other, const std::string& p_id, ItemType p_kind);

    void OnLateFrame() override;

private:
    void Teach(const std::string& p_id, ItemType p_kind);
};

}  // namespace game::arcade::templerunner
