/*
 * Flies the hover ship through simulated frames and checks the track, obstacles, steering, camera,
 * laser, magnet, crashes and choice of ship, and then the easing curves by themselves. The fixture
 * launches the whole game and reaches the level and the ship through its controller. Flights begin
 * with the start button of the view, as for a player, after which the tests move the ship, press
 * keys or place obstacles and let frames run. Time passes only through those frames, so their
 * number times their length is the time a movement gets. Positive x is ahead, and z runs across
 * the track.
 */
#include <cmath>
#include <set>

#include "engine/input/Input.h"
#include "engine/maths/Random.h"
#include "engine/physics/Physics.h"
#include "engine/render/Screen.h"
#include "game/minigames/arcade/hoverrunner/EaseType.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduGameController.h"
#include "support/ArcadeGame.h"

namespace game::arcade::hoverrunner::test {

class HoverRunnerTest : public ArcadeGame {
protected:
    // Members are initialised in the order of their declaration, so game must stay declared before
    // level and ship, which are reached through it.
    HoverRunnerTest() : game(Launch<RiderIvuduGameController>("RiderIvuduGame")), level(*game.levelManager), ship(*level.playerController) {}

    // Starts a flight that nothing can end: the ship has no collider, and its laser stays on.
    void FlySafely() const {
        ship.object().Get<Collider>()->enabled = false;
        ship.laserModeTime = 1e6f;
        game.viewControl->OnUIClickStartGame();
        ship.object().SetPosition({0, 0, 0});
    }
    SceneObject& AddObstacle(const char* p_name, const Vector3& p_place) const {
        // p_name picks a template below the game's object. The copy is told which ship to react to
        // and is then switched on.
        SceneObject& obstacle = game.object().FindBelow(p_name)->Instantiate(p_place, {});
        obstacle.Get<RiderIvuduObstacle>()->SetupObstacle(ship.object());
        obstacle.SetActive(true);
        return obstacle;
    }

    RiderIvuduGameController& game;
    RiderIvuduLevelManager& level;
    RiderIvuduPlayerController& ship;
};

TEST_F(HoverRunnerTest, TheTrackNeverEndsAndIsMadeOfTheSamePieces) {
    // A fixed seed makes the random track the same on each run.
    Random::Seed(4);
    FlySafely();
    ship.enabled = false;  // the test moves it
    std::set<const Component*> known;
    std::size_t early = 0;
    for (int step = 0; step < 3000; ++step) {
        // Moves 4 m per step, about 12,000 m in all, which is far more than could be laid out
        // without using pieces again.
        ship.object().SetPosition({static_cast<float>(step) * 4, 0, 0});
        Frame::Run(0.02f);
        // The count halfway is the yardstick: at the end there may be less than a quarter more
        // objects, for example fewer than 100 after 80. Pieces that were not used again would
        // roughly double it.
        if (step == 1500) early = level.track->pools->object().children().size();
        // Looks for a collider 100 m ahead of the ship, in a thin box at the height of the ground
        // that spans the track.
        ASSERT_FALSE(Physics::FindInBox({static_cast<float>(step) * 4 + 100, -1.2f, 0}, {1, 0.1f, 7}, {}).empty())
            << "there is no track ahead after " << step * 4 << " m";
    }
    EXPECT_GT(level.scoreManager->Score(), 900);
    EXPECT_LT(level.track->pools->object().children().size(), early * 5 / 4);
    // More than 900 points mean at least 30 increases of speed.
    EXPECT_GT(ship.speed(), ship.normalSpeed + 20);  // once every thirty points
}

TEST_F(HoverRunnerTest, EachObstacleActsOnceAndComesToRest) {
    // Keeps the ship 20 m short of the obstacles, which are placed at x = 0, so that they react to
    // its approach without being hit.
    ship.object().SetPosition({-20, 0, 0});
    struct Case {
        const char* name;
        Vector3 start, end;  // the position of the obstacle's first part
    };
    const Case cases[] = {
        {"Rock", {0, 0.4f, -6}, {0, 0.4f, -3.2f}},     // inwards from the edge
        {"Ball", {0, 0.4f, 6}, {0, 0.4f, -6}},         // across the track
        {"LeftBarrier", {0, -1, 7.5f}, {0, 0, 2.9f}},  // at the height of the ship
        {"RightBarrier", {0, -1, -7.5f}, {0, 0, -2.9f}}, {"Hinge", {0, -1, 1.5f}, {-0.12f, 0.4f, 1.5f}},
    };
    for (const Case& each : cases) {
        SceneObject& obstacle = AddObstacle(each.name, each.start);
        RunFrames(50, 1 / 30.f);
        // The first child is what moves, so its position is measured and not that of the obstacle.
        // After about 1.7 s it must have arrived, and one second later it must be at exactly the
        // same place.
        const Vector3 place = obstacle.children().front()->position();
        EXPECT_LT(Distance(place, each.end), 0.5f) << each.name << " is at " << ToText(place);
        RunFrames(30, 1 / 30.f);
        EXPECT_EQ(obstacle.children().front()->position(), place) << each.name;
    }
}

TEST_F(HoverRunnerTest, TheShipCrashesFallsAndStartsAnewAtItsFirstSpeed) {
    game.viewControl->OnUIClickStartGame();
    RunFrames(5, 0.02f);
    // Raises the speed first, as otherwise the check after the replay would pass even if the speed
    // were never reset.
    ship.IncreaseSpeed();
    AddObstacle("Boxes", ship.object().position() + Vector3{6, -1, 0}).Get<RiderIvuduObstacle>()->enabled = false;  // keeps the boxes from sinking
    RunFrames(60, 0.02f);
    EXPECT_EQ(level.currentLevelState(), Level_State::GameOver);
    // Pauses and resumes after the crash. Leaving the pause must not turn GameOver back into
    // Playing.
    for (int i = 0; i < 2; ++i) game.viewControl->pausePanel->OnPauseButton();
    EXPECT_EQ(level.currentLevelState(), Level_State::GameOver);
    // The panel may take a while to appear; these frames allow it 1.2 s.
    RunFrames(60, 0.02f);
    EXPECT_TRUE(game.viewControl->completePanel->isActive());

    game.viewControl->OnUIClickReplayGame();
    EXPECT_EQ(level.scoreManager->Score(), 0);
    RunFrames(20, 0.02f);
    EXPECT_EQ(ship.speed(), ship.normalSpeed);
    EXPECT_EQ(level.currentLevelState(), Level_State::Playing);
    // Takes the ground from under the ship, which must then end the round by falling and without
    // any obstacle.
    for (const auto& tile : SceneObject::FindAll<BoxCollider>())
        if (tile->object().name == "Middle") tile->object().SetActive(false);
    RunFrames(5, 0.02f);
    EXPECT_EQ(level.currentLevelState(), Level_State::GameOver);
}

TEST_F(HoverRunnerTest, AFingerSteersBeforeTheKeysAndABeforeD) {
    FlySafely();
    // Gives the sideways movement of a single frame: positive towards the side of A, negative
    // towards that of D.
    const auto steer = [&] {
        const float before = ship.object().position().z;
        Frame::Run(0.02f);
        return ship.object().position().z - before;
    };
    for (const KeyCode key : {KeyCode::A, KeyCode::D}) Input::PressKey(key, true);
    EXPECT_GT(steer(), 0);
    // Both keys are still held, and A alone would win. The finger at three quarters of the width
    // is in the right half and must turn the ship the other way.
    Input::SetFinger(1, {static_cast<float>(Screen::width()) * 0.75f, static_cast<float>(Screen::height()) / 2}, true);
    EXPECT_LT(steer(), 0);
    Input::SetFinger(1, {}, false);
    for (const KeyCode key : {KeyCode::A, KeyCode::D}) Input::PressKey(key, false);
    // One frame is granted for the release to take effect; the next must show no movement at all.
    steer();
    EXPECT_EQ(steer(), 0);
}

TEST_F(HoverRunnerTest, TheCameraFollowsAShipThatHasPulledAheadUntilItCrashes) {
    SceneObject& camera = level.cameraController->object();
    const Vector3 start = camera.position();
    game.viewControl->OnUIClickStartGame();
    ship.object().SetPosition({0, 0, 3});  // steered at once
    Frame::Run(0.02f);
    // The ship is already 3 to the side, but it has not yet pulled ahead, so the camera must not
    // move in any direction.
    EXPECT_EQ(camera.position(), start);
    for (int frame = 0; frame < 100; ++frame) {
        // Holds the ship at z = 3 but keeps the x it has reached by its own flight, so that the
        // distance can settle.
        ship.object().SetPosition({ship.object().position().x, 0, 3});
        Frame::Run(0.02f);
    }
    EXPECT_NEAR(camera.position().z, 3, 0.01f);
    EXPECT_NEAR(camera.position().y, start.y, 0.01f);
    const float behind = ship.object().position().x - camera.position().x;
    EXPECT_TRUE(behind > 5 && behind < 7) << behind;
    ship.Die(0);
    // Taken right after the crash, when the ship no longer leads the camera. The shaking may move
    // it for a time but has to bring it back here.
    const Vector3 place = camera.position();
    RunFrames(50, 0.02f);  // longer than it shakes
    EXPECT_LT(Distance(camera.position(), place), 0.001f);
}

TEST_F(HoverRunnerTest, TheLaserClearsTheWayAndCarriesTheShipOverGaps) {
    const auto removeMiddle = [] {
        for (const auto& tile : SceneObject::FindAll<BoxCollider>())
            if (tile->object().name == "Middle") tile->object().SetActive(false);
    };
    game.viewControl->OnUIClickStartGame();
    // Without the middle tiles the ship would fall at once, so staying in play shows that the
    // laser carries it.
    removeMiddle();
    ship.maxSpeed = 20;
    ship.ActivateLaserMode();
    SceneObject& rock = AddObstacle("Rock", ship.object().position() + Vector3{16, 0.4f, 0});
    // Keeps the rock from moving by itself, so that it stays in the line of fire.
    rock.Get<RiderIvuduObstacle>()->enabled = false;
    Frame::Run(0.02f);
    EXPECT_FALSE(rock.children().front()->isActive());
    EXPECT_EQ(level.scoreManager->Score(), 1);  // counted once, however many beams hit
    RunFrames(100, 0.02f);
    EXPECT_EQ(level.currentLevelState(), Level_State::Playing);
    while (ship.inLaserMode()) Frame::Run(0.02f);
    // Pieces laid during the flight have their middle again, so it is removed once more; otherwise
    // the ship might land on one of them.
    removeMiddle();
    RunFrames(2, 0.02f);
    EXPECT_EQ(level.currentLevelState(), Level_State::GameOver) << "there is still no ground";
}

TEST_F(HoverRunnerTest, CoinsOnTheirWayToTheShipStayWhereItCrashes) {
    FlySafely();
    ship.ActivateMagnetMode();
    // The coin starts 5 to the side. A smaller z after five frames proves that the magnet had hold
    // of it before the crash, without which the last check would show nothing.
    SceneObject& coin = level.track->pools->Spawn(*level.track->coinPrefab, {8, 0, 5});
    RunFrames(5, 0.02f);
    const Vector3 place = coin.position();
    EXPECT_LT(place.z, 5);
    ship.Die(1);
    RunFrames(20, 0.02f);
    EXPECT_EQ(coin.position(), place);
}

TEST_F(HoverRunnerTest, AnotherShipLeavesNothingOfTheLastOne) {
    // Counts the ship models attached to the body. A model left over from the earlier ship would
    // make it two.
    const auto countParts = [&] { return ship.playerBody->GetAllInChildren<CarouselItem>().size(); };
    EXPECT_EQ(countParts(), 1u);
    game.view().ShowShipSelectUI();
    Frame::Run(0.02f);
    game.view().shipSelectionUI->ChangeItem(1);
    // Gives the carousel 0.6 s to reach the next ship before its button is checked.
    RunFrames(30, 0.02f);
    EXPECT_TRUE(game.view().shipSelectionUI->unlockButton->isActive());
    game.view().shipSelectionUI->OnUIClickUnlock();
    EXPECT_EQ(game.view().shipSelectionUI->coins->Coins(), 250);
    game.view().shipSelectionUI->OnUIClickSelect();
    Frame::Run(0.02f);
    EXPECT_EQ(countParts(), 1u);
    EXPECT_EQ(ship.playerBody->GetInChildren<CarouselItem>()->itemName, "Manta");

    // Launches the game a second time: the choice must come from what was stored, not from the
    // objects of the first launch.
    auto& again = Launch<RiderIvuduGameController>("RiderIvuduGame");
    EXPECT_EQ(again.levelManager->playerController->playerBody->GetInChildren<CarouselItem>()->itemName, "Manta");
}

TEST(EaseTypeTest, CurvesPassTheirKnownPoints) {
    struct Case {
        float (*ease)(float);
        float time, expected;
    };
    // Worked values: EaseInOutQuad gives 2 * 0.25² = 0.125, EaseOutSine sin(30°) = 0.5 and
    // EaseInCirc 1 - sqrt(1 - 0.36) = 0.2. The Expo curves miss their ends by 2^-10, so 0 gives
    // 1/1024 and not 0. At time 2 EaseOutQuart stays at its end value 1, while LinearTween runs on
    // to 2.
    const Case cases[] = {{&EaseType::EaseInOutQuad, 0.5f, 0.5f},
                          {&EaseType::EaseInOutQuad, 0.25f, 0.125f},
                          {&EaseType::EaseOutQuart, 2, 1},
                          {&EaseType::LinearTween, 2, 2},
                          {&EaseType::EaseOutQuad, 0.5f, 0.75f},
                          {&EaseType::EaseInExpo, 0, 1 / 1024.f},
                          {&EaseType::EaseOutExpo, 1, 1 - 1 / 1024.f},
                          {&EaseType::EaseOutSine, 1 / 3.f, 0.5f},
                          {&EaseType::EaseInCirc, 0.6f, 0.2f},
                          {&EaseType::EaseInOutCirc, 1, 1}};
    for (const auto& [ease, time, expected] : cases) EXPECT_NEAR(ease(time), expected, 1e-5f) << time;
}

}  // namespace game::arcade::hoverrunner::test
