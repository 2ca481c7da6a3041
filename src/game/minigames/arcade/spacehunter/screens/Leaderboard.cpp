/*
 * Fills one row of the leaderboard with a player's rank, name and level, and colors it by rank.
 */
#include "game/minigames/arcade/spacehunter/screens/Leaderboard.h"

#include "engine/object/Register.h"

namespace game::arcade::spacehunter {

REGISTER(LeaderboardItemController)

void LeaderboardItemController::OnSetup(int p_rank, const PlayerLeaderboardData& p_player) {
    static const Color COLORS[] = {{1, 0, 0}, {1, 0.92f, 0.016f}, {0, 0, 1}, {0, 1, 0}, {1, 0, 1}};
    object().SetLocalScale(Vector3::ONE);
    usernameTxt->text = Text(p_rank, ". ", WithoutMarks(p_player.Name));
    levelTxt->text = Text("Level: ", p_player.Level);
    // Ranks count from 1, so rank 5 takes COLORS[4]. A rank of 0 or 6 keeps the color the labels
    // already have.
    if (p_rank >= 1 && p_rank <= std::ssize(COLORS)) usernameTxt->color = levelTxt->color = COLORS[p_rank - 1];
}

}  // namespace game::arcade::spacehunter
