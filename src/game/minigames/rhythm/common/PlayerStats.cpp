/*
 * Turns the timing of hits into ratings, points, a final letter and a rank, and keeps a player's
 * combo and rating counts.
 */
#include "game/minigames/rhythm/common/PlayerStats.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/data/EnumTable.h"

namespace game::rhythm {

HIT_RATING RateHit(int p_distance, const HitWindows& p_windows) {
    if (p_distance <= p_windows.perfect) return HIT_RATING::PERFECT;
    // GOOD has no limit of its own, so misses must be sorted out before the call.
    return p_distance <= p_windows.great ? HIT_RATING::GREAT : HIT_RATING::GOOD;
}

// Halves are rounded to the even neighbour.
int GetPoints(HIT_RATING p_rating, int p_noteScore) {
    static constexpr EnumTable<HIT_RATING, float> PARTS({1, 0.8f, 0.5f, 0});
    // A GOOD on a note worth 25 makes 12.5 and gives 12.
    return static_cast<int>(std::nearbyint(static_cast<float>(p_noteScore) * PARTS[p_rating]));
}

// Rounded up so that perfect notes reach the maximum: 1000 over 300 notes gives 4 each. No notes
// give 0.
int GetScorePerNote(float p_maxScore, int p_notes) { return p_notes > 0 ? static_cast<int>(std::ceil(p_maxScore / static_cast<float>(p_notes))) : 0; }

std::string EvaluateOverallRating(int p_score, float p_maxScore) {
    static constexpr std::pair<float, const char*> LETTERS[] = {{0.39f, "E"}, {0.49f, "D"}, {0.69f, "C"}, {0.84f, "B"}, {0.92f, "A"}};
    const auto limit = [p_maxScore](float p_part) { return static_cast<int>(std::nearbyint(p_maxScore * p_part)); };
    for (const auto& [part, letter] : LETTERS)
        if (p_score <= limit(part)) return letter;
    // With a maximum of 1000, 920 is still an A, 979 an S and 980 an SS.
    return p_score < limit(0.98f) ? "S" : "SS";
}

int GetRanking(int p_score, const std::vector<int>& p_allScores) {
    // Equal scores share a rank: 90, 90 and 70 rank 1, 1 and 3.
    return 1 + static_cast<int>(std::ranges::count_if(p_allScores, [p_score](int p_other) { return p_other > p_score; }));
}

void PlayerStats::AddCombo(int p_value) {
    comboCount += p_value;
    CheckHighestCombo();
}

void PlayerStats::IncrementHitRating(HIT_RATING p_rating) {
    // The pointers must follow the order of HIT_RATING.
    const EnumTable<HIT_RATING, int*> counts({&total_perfect, &total_great, &total_good, &total_miss});
    ++*counts[p_rating];
}

}  // namespace game::rhythm
