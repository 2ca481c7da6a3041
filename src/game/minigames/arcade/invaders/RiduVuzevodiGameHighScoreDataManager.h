#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/minigames/arcade/common/ScoreTable.h"

namespace game::arcade::invaders {

struct RiduVuzevodiGameHighScore {
    int caretLoc = -1;  // the index of the initial that is being edited, or -1
    std::string initials;
    int score = 0, wave = 0;

    std::string ToString() const { return Text("Initials ", initials, " | Score: ", score, " | Wave ", wave); }
};

// The ten best results, which all players of the device share. The initials of a new result can be edited character by character, as with a stick.
class RiduVuzevodiGameHighScoreDataManager {
public:
    std::vector<RiduVuzevodiGameHighScore> highScores;  // the best one first

    void Load();  // without a valid file, there are ten low default scores
    void Save() const;
    static std::string GetGameScoreFile();
    bool IsHighScore(int p_score) const;
    int HighScoreIndex(int p_score) const { return FindPlace(highScores, p_score); }  // the index that the score would get, or -1
    int AddScore(const std::string& p_initials, int p_score, int p_wave);             // returns its index, or -1

    void NewScoreNdxDir(int p_step);  // moves to another initial
    void UpdateLetter(int p_step);    // changes the character
    void NewScoreDone();

private:
    static int Wrap(int p_index, std::size_t p_count);

    int newScore = -1;  // the index of the result that is being edited
    int validndx = static_cast<int>(VALID_CHARACTERS.size());
};

}  // namespace game::arcade::invaders
