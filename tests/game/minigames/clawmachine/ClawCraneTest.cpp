/*
 * Plays the claw crane with its game controller switched off, so that the tests steer and drop the
 * claw themselves. Open has to come first, as it rebuilds the scene and renews the references that
 * the tests share. Grab then places the claw, presses the drop button and runs frames until the
 * crane reports the end of the drop; its result is the flag of the chute. Fixed seeds keep the
 * random grabs repeatable.
 */
#include <gtest/gtest.h>

#include "engine/maths/Random.h"
#include "game/minigames/clawmachine/ClawMachineGameController.h"
#include "support/Make.h"

namespace game::claw_machine::claw_crane_test {

class ClawCraneTest : public testing::Test {
protected:
    void Open() {
        ClearScene();
        SceneObject& game = Templates::Find("Games/ClawCrane/Game")->Instantiate();
        game.Get<ClawMachineGameController>()->enabled = false;
        game.Find("Panels")->SetActive(false);
        crane = game.Get<Manager_ClawMovement>();
        chute = game.GetInChildren<ClawMachinePrizeCatcher>();
        prizes = game.FindBelow("Prizes");
        RunFrames(5, 0.1f);
        crane->Init();
    }

    // Drops the claw once at the given frame rate. Returns whether a prize has reached the chute.
    bool Grab(const Vector3& p_at, float p_frameRate) {
        // Keeps the claw within its limits: a prize at x 1 is tried from x 0.84. The height of
        // p_at is ignored.
        crane->clawHolder->SetPosition({std::min(p_at.x, 0.84f), crane->clawHolder->position().y, std::clamp(p_at.z, -0.46f, 0.46f)});
        RunFrames(3, 0.02f);
        bool isOver = false;
        crane->OnPrizeDrop = [&] { isOver = true; };
        crane->UI_DropClawButton();
        // Allows 30 seconds of game time at whatever frame rate, which is 900 frames at 30 Hz and
        // 4320 at 144 Hz.
        for (int frame = 0; !isOver && frame < 30 * p_frameRate; ++frame) Frame::Run(1 / p_frameRate);
        EXPECT_TRUE(isOver);
        return chute->hasPrize;
    }

    Ref<Manager_ClawMovement> crane;
    Ref<ClawMachinePrizeCatcher> chute;
    Ref<SceneObject> prizes;
};

TEST_F(ClawCraneTest, AFirmGripCarriesEveryPrizeToTheChuteAndAWeakOneDropsIt) {
    Random::Seed(1);
    for (const float frameRate : {30.f, 144.f})
        for (const int failRate : {0, 9})
            for (std::size_t i = 0; i < 10; ++i) {
                Open();
                crane->failRate = failRate;
                const SceneObject& prize = *prizes->children().at(i);
                SCOPED_TRACE(Text(prize.name, " at ", frameRate, " Hz with failRate ", failRate));
                EXPECT_EQ(Grab(prize.position(), frameRate), failRate == 0);
            }
}

TEST_F(ClawCraneTest, CarelessGrabsWinSometimesAndPushNoPrizeOutOfTheCabinet) {
    constexpr int VISITS = 12, TRIES = 3;
    Random::Seed(2);
    int wins = 0;
    for (int visit = 0; visit < VISITS; ++visit) {
        Open();
        for (int attempt = 0; attempt < TRIES; ++attempt) {
            if (visit % 4 == 0) crane->UI_OpenClawButton();
            wins += Grab({Random::Float(-0.2f, 0.9f), 0, Random::Float(-0.5f, 0.5f)}, 15);
            // Grab returns this flag as it stands, so a win has to be cleared before the next try.
            chute->hasPrize = false;
            crane->Init();
            for (const auto& prize : prizes->children()) {
                const Vector3 at = prize->position();
                EXPECT_TRUE(std::abs(at.x) < 1.2f && std::abs(at.z) < 0.8f && at.y > 1 && at.y < 1.8f) << Text(prize->name, " lies at ", at);
            }
        }
    }
    EXPECT_GT(wins, 0);
    // Of the 36 grabs, at least 1 and at most 23 may win.
    EXPECT_LT(wins, VISITS * TRIES * 2 / 3);
}

TEST_F(ClawCraneTest, TheStickSteersByOverlappingSectorsAndStopsAtTheLimits) {
    // The sectors are not symmetric: 155 moves the claw along x alone, but -155 moves it along
    // both axes.
    const std::pair<float, Vector2> cases[] = {{-10, {1, 0}}, {45, {1, 1}}, {90, {0, 1}}, {155, {-1, 0}}, {-25, {1, -1}}, {-155, {-1, -1}}};
    Open();
    for (const auto& [angle, expected] : cases) {
        crane->clawHolder->SetPosition({0, 2.6f, 0});
        crane->Steer(angle);
        // The claw starts at x and z 0, so dividing by the length of one step gives the steps
        // taken on each axis.
        const Vector3 steps = crane->clawHolder->position() / (crane->movementSpeed * 0.1f);
        EXPECT_EQ(Vector2(std::round(steps.x), std::round(steps.z)), expected) << angle;
    }
    for (int i = 0; i < 100; ++i) crane->Steer(45);
    EXPECT_LT(Distance(crane->clawHolder->position(), {0.84f, 2.6f, 0.46f}), 0.09f);
}

TEST_F(ClawCraneTest, EachCheckJudgesOnlyThePrizesSinceTheLastOne) {
    Open();
    std::string results;
    chute->OnSuccess = [&] { results += "won "; };
    chute->OnFail = [&] { results += "lost "; };
    prizes->children().front()->SetPosition(chute->object().position() + Vector3::UP);
    for (int check = 0; check < 2; ++check) {
        chute->CheckWin();
        // Gives the result of one check 2.1 seconds to arrive before the next check starts.
        RunFrames(21, 0.1f);
    }
    EXPECT_EQ(results, "won lost ");
    EXPECT_EQ(prizes->children().size(), 9u);
}

}  // namespace game::claw_machine::claw_crane_test
