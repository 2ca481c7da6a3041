#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "game/Engine.h"

namespace game::arcade::spacehunter {

struct PlayerLeaderboardData {
    std::string Name;
    int Level = 0;

    void SetName(const std::string& p_name) { Name = p_name; }
    void SetLevel(int p_level) { Level = p_level; }
};

// Sorts the highest level first.
struct PlayerLeaderboardDataComparer {
    static int Compare(const PlayerLeaderboardData& p_a, const PlayerLeaderboardData& p_b) {
        return (p_a.Level < p_b.Level) - (p_a.Level > p_b.Level);
    }
};

// A row of the leaderboard. The first five have a color of their own.
class LeaderboardItemController : public Component {
    EXPOSE(LeaderboardItemController, Component, usernameTxt, levelTxt)
public:
    Ref<Label> usernameTxt, levelTxt;

    void OnSetup(int p_rank, const PlayerLeaderboardData& p_player);
};

}  // namespace game::arcade::spacehunter
