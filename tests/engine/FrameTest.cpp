/*
 * Checks how frames of given lengths turn into physics steps, game time and real time. A component
 * counts its own steps and adds up the durations that Clock reports during them, and the tests
 * compare these sums after running frames by hand. Clock's scale and longest frame are shared
 * settings, which the second test changes as it goes.
 */
#include "engine/Frame.h"

#include <gtest/gtest.h>

#include "engine/object/Register.h"
#include "support/Make.h"

namespace engine {

namespace {

// Counts its steps, and adds up their durations.
class Watch : public Component {
    EXPOSE(Watch, Component)
public:
    void OnPhysicsStep() override {
        ++physicsSteps;
        physicsTime += Clock::delta();
    }
    void OnFrame() override {
        ++frames;
        time += Clock::delta();
        realTime += Clock::realDelta();
    }
    void Ring() { isRung = true; }

    int physicsSteps = 0, frames = 0;
    float physicsTime = 0, time = 0, realTime = 0;
    bool isRung = false;
};
REGISTER(Watch)

TEST(FrameTest, PhysicsUsesAFixedTimestep) {
    auto& watch = SceneObject::Make("Watch").Add<Watch>();
    for (const float frame : {0.005f, 0.005f, 0.005f}) Frame::Run(frame);
    EXPECT_EQ(watch.physicsSteps, 0);
    // A physics step takes 0.02 s: three frames make 0.015 s, and the fourth completes it. The
    // following second adds 50 steps.
    Frame::Run(0.005f);
    EXPECT_EQ(watch.physicsSteps, 1);
    RunFrames(30, 1 / 30.f);
    EXPECT_EQ(watch.physicsSteps, 51);
    EXPECT_NEAR(watch.physicsTime, 1.02f, 1e-4f);
    EXPECT_NEAR(watch.time, 1.02f, 1e-4f);
    EXPECT_EQ(watch.frames, 34);
}

TEST(FrameTest, GameTimeCanRunSlowerAndStand) {
    auto& watch = SceneObject::Make("Watch").Add<Watch>();
    watch.CallLater(0.5f, Call<&Watch::Ring>(&watch));
    Clock::scale = 0;
    RunFrames(10, 0.1f);
    EXPECT_EQ(watch.physicsSteps, 0);
    EXPECT_EQ(watch.frames, 10) << "frame steps go on";
    EXPECT_NEAR(watch.realTime, 1, 1e-4f);
    Clock::scale = 0.5f;
    // Nine frames at half speed make 0.45 s of game time, so the call due at 0.5 s comes with the
    // tenth.
    RunFrames(9, 0.1f);
    EXPECT_FALSE(watch.isRung);
    Frame::Run(0.1f);
    EXPECT_TRUE(watch.isRung);
    EXPECT_NEAR(Clock::time(), 0.5f, 1e-4f);
    EXPECT_NEAR(Clock::realTime(), 2, 1e-4f);

    Clock::scale = 1;
    Clock::longestFrame = 0.3f;
    watch.physicsSteps = 0;
    Frame::Run(60);
    // The frame of 60 s is cut to 0.3 s, which holds 15 steps of 0.02 s.
    EXPECT_EQ(watch.physicsSteps, 15) << "after a stall nothing has to catch up";
}

}  // namespace

}  // namespace engine
