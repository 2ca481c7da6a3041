#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Label.h"
#include "game/Engine.h"

namespace game::arcade {

// The index of a result in a list of the best ones: behind those with the same score. -1 if it is not good enough.
template <class Score>
int FindPlace(const std::vector<Score>& p_list, int p_score, std::size_t p_longest = 10, int Score::*p_points = &Score::score) {
    const auto place = std::ranges::find_if(p_list, [&](const Score& p_old) { return p_old.*p_points < p_score; });
    const auto index = place - p_list.begin();
    return index < static_cast<std::ptrdiff_t>(p_longest) ? static_cast<int>(index) : -1;
}

// Inserts a result at that index, and returns it.
template <class Score> int InsertScore(std::vector<Score>& p_list, Score p_new, std::size_t p_longest = 10, int Score::*p_points = &Score::score) {
    const int place = FindPlace(p_list, p_new.*p_points, p_longest, p_points);
    if (place < 0) return -1;
    p_list.insert(p_list.begin() + place, std::move(p_new));
    if (p_list.size() > p_longest) p_list.resize(p_longest);
    return place;
}

// The characters of initials, in the order in which a stick turns through them.
constexpr std::string_view VALID_CHARACTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZ1234567890_!$";

// One line of a score table.
class ScoreRow : public Component {
    EXPOSE(ScoreRow, Component, lblRank, lblName, lblScore, mark)
public:
    Ref<Label> lblRank, lblName, lblScore;
    Ref<SceneObject> mark;  // marks a result that has just been reached
};

// A list of the best results. Names are shown literally, whatever markup they contain.
class ScoreTable : public Component {
    EXPOSE(ScoreTable, Component, HighScoresContainer, rowTemplate)
public:
    struct Line {
        std::string name;
        std::string score;
        bool isNew = false;
        bool isFree = false;  // there is no result yet, so the line is paler
        int caret = -1;       // the index of the character of the name that is being edited
    };

    Ref<SceneObject> HighScoresContainer, rowTemplate;

    void Show(const std::vector<Line>& p_lines);  // replaces the lines
};

}  // namespace game::arcade
