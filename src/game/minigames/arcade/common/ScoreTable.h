#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Label.h"
#include "game/Engine.h"

namespace game::arcade {

// Puts a result into a list of the best ones, behind those that have as many points. Returns its place, or -1 when it is none of the best.
template <class Score> int InsertScore(std::vector<Score>& p_list, Score p_new, std::size_t p_longest = 10, int Score::*p_points = &Score::score) {
    const auto place = std::ranges::find_if(p_list, [&](const Score& p_old) { return p_old.*p_points < p_new.*p_points; });
    const auto index = static_cast<std::size_t>(place - p_list.begin());
    if (index >= p_longest) return -1;
    p_list.insert(place, std::move(p_new));
    if (p_list.size() > p_longest) p_list.resize(p_longest);
    return static_cast<int>(index);
}

// What initials are made of, in the order in which a stick turns through it.
constexpr std::string_view INITIALS_SIGNS = "ABCDEFGHIJKLMNOPQRSTUVWXYZ1234567890_!$";

// One line of a score table.
class ScoreRow : public Component {
    EXPOSE(ScoreRow, Component, lblRank, lblName, lblScore, mark)
public:
    Ref<Label> lblRank, lblName, lblScore;
    Ref<SceneObject> mark;  // seen on a result that has just been made
};

// A list of the best results. Names are shown as they are written, whatever is in them.
class ScoreTable : public Component {
    EXPOSE(ScoreTable, Component, container, rowTemplate)
public:
    struct Line {
        std::string name;
        std::string score;
        bool isNew = false;
        bool isFree = false;  // no result yet; shown paler
    };

    Ref<SceneObject> container, rowTemplate;

    void Show(const std::vector<Line>& p_lines);  // in place of those before
};

}  // namespace game::arcade
