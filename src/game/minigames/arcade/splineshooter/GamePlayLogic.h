#pragma once

#include <vector>

#include "engine/ui/Label.h"
#include "game/minigames/arcade/splineshooter/EnemyContainerLogic.h"
#include "game/minigames/arcade/splineshooter/PlayerLogicController.h"

namespace game::arcade::splineshooter {

enum class GAME_MODE { WAVE_START, WAVE_ACTIVE, GAME_OVER, COLLECING_SCORE, RESTARTABLE };  // the last two are never entered

// The rules of a round: wave after wave enters the field, more aggressive each time, until the player has lost three ships. All objects of a round
// are below this one.
class GamePlayLogic : public Component {
    EXPOSE(GamePlayLogic, Component, GodMode, StartingWave, EnemiesContainerLogic, playerLogic, ScoreLabelValue, WaveLabelValue, HighScoreLabelValue,
           PlayerShipsLeftContainer, WaveText, GameOverText, Highscore)
public:
    static inline Ref<GamePlayLogic> instance;  // the running game

    bool GodMode = false;  // hits cost no ships
    int StartingWave = 1;
    Ref<EnemyContainerLogic> EnemiesContainerLogic;
    Ref<PlayerLogicController> playerLogic;
    Ref<Label> ScoreLabelValue, WaveLabelValue, HighScoreLabelValue;
    Ref<SceneObject> PlayerShipsLeftContainer;  // has a picture for each ship in reserve
    Ref<Label> WaveText;                        // announces the next wave, and hides itself
    Ref<SceneObject> GameOverText;
    Ref<SceneObject> Highscore;         // shown after the end, once all enemies have left
    Callback<void(int)> EventGameOver;  // carries the score

    int score = 0, wave = 1, ship_count = 3;  // ship_count includes the ship in play
    GAME_MODE gameMode = GAME_MODE::WAVE_START;

    bool IsGameOver() const { return ship_count < 1; }
    bool IsWaveActive() const { return gameMode == GAME_MODE::WAVE_ACTIVE; }

    void StartGame(int p_highscore);
    void MissileHit(SceneObject& p_hit);
    void PlayerHit(Ref<SceneObject> p_rammer = nullptr);
    SceneObject& Spawn(const SceneObject& p_template, const Vector3& p_position) const;  // creates a missile or an effect

    void OnCreate() override { instance = this; }

private:
    void StartWave();
    void StartNextWave();
    Routine DropEnemiesToView();
    Routine DoGameOver();
    void ShowShips() const;

    int highestScore = 0;  // the high score before this round began
};

}  // namespace game::arcade::splineshooter
