/*
 * Checks how experience turns into levels, progress and badges, and which of several timed boosts
 * is in force. The level test uses the built-in table first and then loads a short one, so its
 * order matters. The boost tests count update events through a listener and move the clock by
 * running frames.
 */
#include "game/progression/ProgressionManager.h"

#include <gtest/gtest.h>

#include "engine/Frame.h"
#include "game/core/EventManager.h"

namespace game::progression_manager_test {

TEST(ProgressionManagerTest, ExperienceMakesLevels) {
    const std::pair<double, int> CASES[]{{0, 1}, {99.9, 1}, {100, 2}, {1'811'939, 299}, {1'811'940, 300}, {1e9, 300}};
    for (const auto& [exp, level] : CASES) EXPECT_EQ(ProgressionManager::GetLevelFromExp(exp), level) << exp;
    // Level 2 starts at 100, so 170 is 70 into it; half way means that the step is 140 wide.
    EXPECT_EQ(ProgressionManager::GetLevelProgress(2, 170), 0.5);
    EXPECT_EQ(ProgressionManager::GetLevelProgress(300, 5e6), 1);
    EXPECT_EQ(ProgressionManager::GetLevelBackground(10), "Badge 1-10");
    EXPECT_EQ(ProgressionManager::GetLevelBackground(11), "Badge 11-20");
    EXPECT_EQ(ProgressionManager::GetLevelBackground(301), "Badge 291-300");

    ProgressionManager::LoadData({{"e", Value::List{0, 10, 30}}});
    // Three thresholds make three levels, and the top one counts as full.
    EXPECT_EQ(ProgressionManager::GetLevelFromExp(30), 3);
    EXPECT_EQ(ProgressionManager::GetLevelProgress(3, 30), 1);
}

class BoostTest : public testing::Test, public Object {
protected:
    BoostTest() { listeners.Add(ProgressionManager::EVENT_UPDATE_BOOST_EXP, Call<&BoostTest::OnUpdate>(this)); }
    static double Current() { return ProgressionManager::boostExpData() ? ProgressionManager::boostExpData()->expMultiplier : 0; }
    // Adds an event with the given start and end, in seconds from now.
    static void Add(const char* p_id, double p_multiplier, float p_start, float p_end) {
        ProgressionManager::AddBoostExp(p_id, p_multiplier, Clock::realTime() + p_start, Clock::realTime() + p_end, "");
    }
    int updates = 0;

private:
    void OnUpdate() { ++updates; }
    EventListeners listeners;
};

TEST_F(BoostTest, TheHighestThatRunsCounts) {
    Add("late", 3, 5, 9);
    Add("old", 9, -5, -1);
    EXPECT_EQ(updates, 0);
    Add("", 2, -1, 20);
    Add("", 1.5, -1, 20);
    Add("equal", 2, -1, 20);
    EXPECT_EQ(Current(), 2);
    EXPECT_EQ(ProgressionManager::boostExpData()->id, "") << "the first of equals";
    EXPECT_EQ(updates, 1);
    for (int i = 0; i < 12; ++i) Frame::Run(0.5f);
    ProgressionManager::ReloadBoostExp(true);
    EXPECT_EQ(Current(), 3);
    // Six seconds have passed, so "late" has about three left: a limit of 4 lets it run out, a
    // limit of 1 removes it.
    ProgressionManager::RemoveBoostExp("late", 4);
    EXPECT_EQ(Current(), 3) << "it ends soon enough by itself";
    ProgressionManager::RemoveBoostExp("late", 1);
    EXPECT_EQ(Current(), 2);
    ProgressionManager::Clear();
    EXPECT_EQ(ProgressionManager::boostExpData()->id, "equal") << "those of events are there for everybody";
    // The four changes are to 2, to 3, back to 2, and to "equal", which counts although the
    // multiplier stays the same.
    EXPECT_EQ(updates, 4);
}

}  // namespace game::progression_manager_test
