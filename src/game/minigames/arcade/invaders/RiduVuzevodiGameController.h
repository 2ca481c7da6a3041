#pragma once

#include "game/minigames/arcade/common/ArcadeGameController.h"

namespace game::arcade::invaders {

struct RiduVuzevodiGameGlobals {
    static constexpr float SCREEN_CONSTRAINT_X = 7.5f;   // half the width of the field
    static constexpr float ENEMY_LOWEST_POINT = -5;      // an invader at this height ends the round
    static constexpr int MAX_ENEMY_MISSILES = 10;        // the limit for missiles in the air at once
    static constexpr float MISSILE_CONSTRAINT_Y = 5.5f;  // missiles are removed above and below this

    static inline int Wave = 0, Score = 0;  // when the last round was lost; missiles that are still in the air add nothing to them
    static void SetSessionData(int p_wave, int p_score) {
        Wave = p_wave;
        Score = p_score;
    }
};

struct RiduVuzevodiGameSoundConfig {
    static constexpr const char *LASER_SHOOT = "Laser_Shoot18", *LASER_SHOOT2 = "Laser_Shoot28", *TARGET_EXPLOSION = "Explosion2",
                                *MARCH_BEAT1 = "March_Beat1", *MARCH_BEAT2 = "March_Beat2", *MARCH_BEAT3 = "March_Beat3",
                                *GAME_OVER = "veraduvara_gameover", *START_GAME = "veraduvara_startgame", *MUSIC = "veraduvara_music",
                                *BUTTON_SELECT = "veraduvara_ui_select", *BUTTON_TOGGLE = "veraduvara_ui_toggle";

    static void PlayOnce(const char* p_id);  // does nothing while the sound is still playing
};

class RiduVuzevodiGameHandler : public GameGatewayHandler {
    EXPOSE(RiduVuzevodiGameHandler, GameGatewayHandler)
};

// The panels of the game, with the visible part of the field behind them.
class RiduVuzevodiGameViewControl : public ArcadeViewControl {
    EXPOSE(RiduVuzevodiGameViewControl, ArcadeViewControl, GameStartLogicObj, GamePlayLogicObj)
public:
    Ref<SceneObject> GameStartLogicObj, GamePlayLogicObj;

    void OnUIClickReplayGame() override { EventReplayGame(); }  // the round has a sound of its own

protected:
    void ShowOnly(const Ref<SceneObject>& p_panel) override;
};

// The marching invaders. Each round begins when the play logic is switched on, and is reported to the server as a game of its own.
class RiduVuzevodiGameController : public ArcadeGameController {
    EXPOSE(RiduVuzevodiGameController, ArcadeGameController, KillEnemy, OnPauseNow)
public:
    void KillEnemy();                        // for fields without a play manager, where the tenth kill wins
    void OnPauseNow() { Clock::scale = 0; }  // does not show the pause panel

    void ScreenReady() override;

protected:
    void GameReadyToStart() override;
    void OnUIStartGame() override { GameReadyToStart(); }
    void OnUIReplayGame() override { GameReadyToStart(); }

private:
    void CompleteGame();

    int enemyCounter = 0;
};

}  // namespace game::arcade::invaders
