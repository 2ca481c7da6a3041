#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/object/Expose.h"
#include "game/Engine.h"

namespace game::rhythm {

enum class HIT_RATING { PERFECT, GREAT, GOOD, MISS };

// How close a press must be to its note for each rating, in samples. Any other hit within the hit window is good.
struct HitWindows {
    int perfect = 0, great = 0;
};
HIT_RATING RateHit(int p_distance, const HitWindows& p_windows);
int GetPoints(HIT_RATING p_rating, int p_noteScore);

// The score of one note, with which a flawless play of all notes reaches the maximum.
int GetScorePerNote(float p_maxScore, int p_notes);

// The letter for a whole song: "E", "D", "C", "B", "A", "S" or "SS".
std::string EvaluateOverallRating(int p_score, float p_maxScore);

// The rank, from 1 on. Equal scores share the better rank: 100, 90, 90, 50 are 1, 2, 2, 4.
int GetRanking(int p_score, const std::vector<int>& p_allScores);

// The results of a player in a song.
struct PlayerStats {
    int score = 0;
    int comboCount = 0, highestCombo = 0;  // hits without a miss between them
    int total_perfect = 0, total_great = 0, total_good = 0, total_miss = 0;

    void AddScore(int p_value) { score += p_value; }
    void AddCombo(int p_value);
    void CheckHighestCombo() { highestCombo = std::max(highestCombo, comboCount); }
    void ResetCombo() { comboCount = 0; }
    void IncrementHitRating(HIT_RATING p_rating);
    void ResetValues() { *this = {}; }
};

}  // namespace game::rhythm
