/*
 * Drives the frame rate overlay by hand-fed frames and checks its toggling and its text.
 */
#include "game/net/FPS.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/Make.h"

namespace game::fps_test {

TEST(FPSTest, IsCreatedHiddenAndShownAgain) {
    FPS::HideOverlay();
    EXPECT_FALSE(FPS::instance());
    for (const bool isShown : {true, false, true}) {
        FPS::ToogleFPSView();
        EXPECT_EQ(FPS::instance()->object().isActive(), isShown);
    }
    FPS::RemoveFPSView();
    EXPECT_FALSE(FPS::instance());
}

TEST(FPSTest, MeasuresOnceASecond) {
    FPS::ShowOverlay();
    RunFrames(21, 0.05f);
    const std::string& statistics = FPS::instance()->text();
    EXPECT_THAT(statistics, testing::StartsWith("Time : 50 ms     Current FPS: 20     AvgFPS: 20\nGPU memory : "));
    // Eleven frames of 0.1 s pass the next full second at 10 FPS; the average of both measurements
    // is (20 + 10) / 2 = 15.
    RunFrames(11, 0.1f);
    EXPECT_THAT(statistics, testing::HasSubstr("Current FPS: 10     AvgFPS: 15\n"));
}

}  // namespace game::fps_test
