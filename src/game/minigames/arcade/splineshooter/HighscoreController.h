#pragma once

#include <string>
#include <vector>

#include "game/minigames/arcade/common/ScoreTable.h"

namespace game::arcade::splineshooter {

struct Score {
    std::string Name;
    int Points = 0;
};

// Shows the player's ten best results.
class HighscoreController : public ScoreTable {
    EXPOSE(HighscoreController, ScoreTable)
public:
    static constexpr std::string_view HIGHSCORE_PREF = "quorvex_hs";  // the stored setting, as JSON

    static std::vector<Score> GetScores();  // the best one first
    static int GetHighScore();              // 0 if there are no results
    void SetScore(int p_score);             // adds a result, unless there are no points
    static void SaveHighScore(const std::string& p_json);
    void RefreshHighScores();

    void OnEnable() override { RefreshHighScores(); }

private:
    int newPlace = -1;
};

}  // namespace game::arcade::splineshooter
