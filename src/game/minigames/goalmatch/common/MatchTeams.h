/*
 * Names the sides of a match and tells who leads and who opposes whom.
 */
#pragma once

namespace game::goalmatch {

enum class TEAM_TYPE { NONE, RED_TEAM, BLUE_TEAM };
constexpr TEAM_TYPE LeaderOf(int p_red, int p_blue) {  // NONE for a draw
    return p_red > p_blue ? TEAM_TYPE::RED_TEAM : p_red < p_blue ? TEAM_TYPE::BLUE_TEAM : TEAM_TYPE::NONE;
}
// Anything but RED_TEAM, NONE included, gives RED_TEAM.
constexpr TEAM_TYPE OpponentOf(TEAM_TYPE p_team) { return p_team == TEAM_TYPE::RED_TEAM ? TEAM_TYPE::BLUE_TEAM : TEAM_TYPE::RED_TEAM; }

}  // namespace game::goalmatch
