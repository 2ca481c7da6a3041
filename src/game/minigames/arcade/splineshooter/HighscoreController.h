#pragma once

#include <string>
#include <vector>

#include "game/minigames/arcade/common/ScoreTable.h"

namespace game::arcade::splineshooter {

struct Score {
    std::string Name;
    int Points = 0;

    bool operator==(const Score&) const = default;
};

// Shows the ten best results, which all players of the device share.
class HighscoreController : public ScoreTable {
    EXPOSE(HighscoreController, ScoreTable)
public:
    static constexpr std::string_view HIGHSCORE_PREF = "quorvex_hs";  // the stored setting, as JSON

    static std::vector<Score> GetScores();  // the best one first
    static int GetHighScore();              // 0 if there are no results
    void SetScore(int p_score);             // adds the player's result
    static void SaveHighScore(const std::string& p_json);
    void RefreshHighScores();

    void OnEnable() override { RefreshHighScores(); }

private:
    int newPlace = -1;
};

}  // namespace game::arcade::splineshooter
