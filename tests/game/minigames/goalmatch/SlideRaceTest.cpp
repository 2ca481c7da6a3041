/*
 * Checks the rules of the water slide race on small scenes built by hand, without a session or a
 * whole match. Progress values set on the markers are turned into ranks and a leader, and seeds
 * into the points of a track. Records of actions from other players are accepted or refused by the
 * range of their values. Each scene hangs on one root object, which the code destroys at the end
 * because no fixture clears it.
 */
#include <gtest/gtest.h>

#include "game/minigames/goalmatch/waterslide/WaterParkChannels.h"
#include "game/minigames/goalmatch/waterslide/WaterParkLevelGenerator.h"
#include "game/minigames/goalmatch/waterslide/WaterParkPlayerProgress.h"
#include "support/Records.h"

namespace game::waterslide {

TEST(SlideRaceTest, RanksByProgress) {
    SceneObject& board = SceneObject::Make("Board");
    auto& progress = board.Add<WaterParkPlayerProgress>();
    for (int i = 0; i < 4; ++i) progress.followers.emplace_back(&SceneObject::Make("Marker", board).Add<WaterParkSplineFollower>());
    // Three players take part and the main one has index 1. The fourth marker is left over and
    // must not count in the ranks.
    progress.SetPlayers(3, 1);

    // A rank is the number of players who are at least as far, the player included. For 0.2, 0.2
    // and 0.1 this gives 2, 2 and 3, so nobody is first in a tie for the lead.
    const struct {
        std::array<float, 3> progress;
        int leader;
        std::array<int, 3> ranks;
    } cases[] = {
        {{0, 0, 0}, 0, {3, 3, 3}},  // all players share the lowest rank
        {{0.2f, 0.2f, 0.1f}, 0, {2, 2, 3}}, {{0.2f, 0.5f, 0.1f}, 1, {2, 1, 3}},
        {{0.5f, 0.5f, 0.7f}, 2, {3, 3, 1}}, {{0.7f, 0.5f, 0.7f}, 2, {2, 3, 2}},  // in a tie, the leader keeps the crown
    };
    // The order of the cases matters, since the leader is carried from one to the next. In the
    // last, players 0 and 2 are level at 0.7, and 2 stays in front because it led before.
    for (const auto& [values, leader, ranks] : cases) {
        for (std::size_t i = 0; i < values.size(); ++i) progress.followers[i]->SetProgress(values[i]);
        EXPECT_EQ(progress.GetLeadingPlayer(), leader);
        for (int i = 0; i < 3; ++i) EXPECT_EQ(progress.GetPlayerRank(i), ranks[static_cast<std::size_t>(i)]) << i;
        EXPECT_EQ(progress.GetMainPlayerRank(), ranks[1]);
    }
    board.DestroyNow();
}

std::vector<SplinePoint> PointsFromSeed(int p_seed) {
    SceneObject& track = SceneObject::Make("Track");
    auto& generator = track.Add<WaterParkLevelGenerator>();
    generator.spline = &track.Add<Spline>();
    generator.startPos = &SceneObject::Make("Start", track);
    generator.startPos->SetPosition({30, 40, 50});
    generator.finishLine = "Games/Slides/Pool";
    generator.isProcedurallyGenerated = true;
    // The number of points is set before GenerateLevel, which gives them their places.
    generator.points.resize(30);
    generator.GenerateLevel(p_seed);
    EXPECT_EQ(generator.goalArea->position(), generator.points.back().position);
    // The points are copied because the generator is destroyed together with its track.
    const auto points = generator.points;
    track.DestroyNow();
    return points;
}

TEST(SlideRaceTest, SameSeedMakesSameTrackWithoutTurningBack) {
    const auto points = PointsFromSeed(7), again = PointsFromSeed(7);
    for (std::size_t i = 0; i < points.size(); ++i) EXPECT_EQ(points[i].position, again[i].position) << i;
    EXPECT_NE(points.back().position, PointsFromSeed(8).back().position);

    // Two neighbouring steps are compared, beginning with those from point 1 to 2 and from 2 to 3.
    // Exactly one of them may go straight, with no change in x.
    for (std::size_t i = 3; i < points.size(); ++i) {
        const Vector3 last = points[i - 1].position - points[i - 2].position, next = points[i].position - points[i - 1].position;
        EXPECT_EQ(next.y, -5) << i;
        EXPECT_NE(last.x == 0, next.x == 0) << "straights and curves take turns, at " << i;
    }
}

// The value nan needs a case of its own, since it is neither below a lower limit nor above an
// upper one. The last record has too few fields.
TEST(SlideRaceTest, ActionsFromPeersAreCheckedForRange) {
    const std::pair<const char*, bool> cases[] = {
        {"collision|anna|ben|0|-42.5|0", true}, {"gameover|ben||0|0|1", true},  {"collision|anna|ben|0|900|0", false},
        {"collision|anna|ben|0|nan|0", false},  {"gameover|ben||0|0|2", false}, {"endGoal|anna", false},
    };
    for (const auto& [text, isGood] : cases) ExpectRecord<GameActionDAO>(text, isGood);
}

}  // namespace game::waterslide
