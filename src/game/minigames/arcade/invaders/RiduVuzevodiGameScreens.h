#pragma once

#include <string>
#include <vector>

#include "game/minigames/arcade/common/ScoreTable.h"
#include "game/minigames/arcade/invaders/RiduVuzevodiGameHighScoreDataManager.h"
#include "game/minigames/arcade/invaders/RiduVuzevodiGamePlayManager.h"

namespace game::arcade::invaders {

// Shows the ten best results. The initials of a new one can be edited.
class RiduVuzevodiGameHighScoreViewManager : public ScoreTable {
    EXPOSE(RiduVuzevodiGameHighScoreViewManager, ScoreTable, initialsButtons, NewScoreIndexDir, UpdateLetter, NewScoreDone)
public:
    Ref<SceneObject> initialsButtons;  // optional: shown while there is a new result

    bool HasHighscore(int p_score) { return data().IsHighScore(p_score); }
    int StartHighScoreCollection(int p_score, int p_wave, const std::string& p_name);
    void DisplayHighScores();

    // These edit the initials of the new result.
    void NewScoreIndexDir(int p_dir);
    void UpdateLetter(int p_dir);
    void NewScoreDone();

    void OnEnable() override { DisplayHighScores(); }
    void OnDisable() override;

private:
    RiduVuzevodiGameHighScoreDataManager& data();  // loads the results when they are first needed

    RiduVuzevodiGameHighScoreDataManager highScoresData;
    int newHighScoreIndex = -1;
};

// The title screen. It alternates between the best results and three invaders with their points. Releasing the fire button starts a round.
class RiduVuzevodiGameStartManager : public Component {
    EXPOSE(RiduVuzevodiGameStartManager, Component, PlayerAndEnemiesContainer, enemies, Explosion, ScoreValues, HighScoresViewer)
public:
    Ref<SceneObject> PlayerAndEnemiesContainer, Explosion, HighScoresViewer;
    std::vector<Ref<SceneObject>> enemies, ScoreValues;  // in the same order

    void explodeEnemy(std::size_t p_which);  // also shows its points

    void OnEnable() override { StartRoutine(Attract()); }
    void OnFrame() override;

private:
    Routine Attract();
    void ShowDisplay(bool p_isDisplay);
};

// The end of a round. It adds the result to the best ones under the player's name.
class RiduVuzevodiGameOverManager : public Component {
    EXPOSE(RiduVuzevodiGameOverManager, Component, playManager, PlayerScoreLabel, highScoreViewManager)
public:
    Ref<RiduVuzevodiGamePlayManager> playManager;
    Ref<Label> PlayerScoreLabel;
    Ref<RiduVuzevodiGameHighScoreViewManager> highScoreViewManager;

    void OnEnable() override;
};

// For a scene that shows either a container, or how to begin again.
class RiduVuzevodiGameHigHScoreLogicHelper : public Component {
    EXPOSE(RiduVuzevodiGameHigHScoreLogicHelper, Component, container, FireToRestart, showHide)
public:
    Ref<SceneObject> container, FireToRestart;

    void showHide(bool p_isShown);
};

}  // namespace game::arcade::invaders
