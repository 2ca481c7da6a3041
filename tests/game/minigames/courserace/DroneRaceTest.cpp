// The circuit, the standings, the flight and the power-ups of the drone race. The scripts in playthroughs/courserace fly whole races.
#include <gmock/gmock.h>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/courserace/dronerace/DroneRaceGameController.h"
#include "game/minigames/courserace/dronerace/RaceStandings.h"
#include "game/minigames/courserace/dronerace/drone/DroneRacePlayerController.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpActions.h"
#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpHandler.h"
#include "game/minigames/courserace/dronerace/track/DroneRaceTrack.h"
#include "game/minigames/framework/lobby/MinigameStageLobbyPanel.h"
#include "support/MatchSession.h"
#include "support/Records.h"

namespace game::dronerace {

using testing::ElementsAre;

TEST(DroneRaceTest, RouteWrapsAfterEachLap) {
    // Three repeats and the corner at the origin make a square with sides of 10, so a lap is 40
    // long and distances can be checked by hand.
    auto& circuit = Make<WaypointCircuit>(
        R"({ "dronerace::WaypointCircuit": { "smoothRoute": false }, "/P": { "repeat": { "at": [[10, 0, 0], [10, 0, 10], [0, 0, 10]] } } })");
    EXPECT_FLOAT_EQ(circuit.length(), 40);
    // Distances outside of a lap wrap in both directions: 45 is 5 into the second lap, and -5 is
    // the same as 35, halfway along the last side.
    const std::pair<float, Vector3> cases[] = {{0, {0, 0, 0}}, {5, {5, 0, 0}}, {45, {5, 0, 0}}, {-5, {0, 0, 5}}, {20, {10, 0, 10}}, {40, {0, 0, 0}}};
    for (const auto& [distance, place] : cases) EXPECT_EQ(circuit.GetRoutePosition(distance), place) << distance;
    EXPECT_EQ(circuit.GetRoutePoint(0).direction, Vector3::RIGHT);

    // Progress 41 lies at x 1 and the drone at x 9, which is progress 49. The gap of 8 is halved,
    // so the result is 41 + 4 = 45.
    EXPECT_FLOAT_EQ(circuit.FollowProgress(41, {9, 0, 0}), 45) << "half of the way, in the lap that it is in";
    EXPECT_FLOAT_EQ(circuit.FollowProgress(49, {1, 0, 0}), 45) << "and back";
    EXPECT_FLOAT_EQ(circuit.FollowProgress(5, {5, 0, 3}), 5) << "the side of the road does not matter";
    // The corner at (0, 0, 10) is at 30 in this lap and at 70 in the next one. From 45, going back
    // by 15 is too much, so 70 is chosen. The origin is only 5 back, so there 40 wins over 80.
    EXPECT_FLOAT_EQ(circuit.FindProgress(45, {0, 0, 10}), 70) << "after a gap, anywhere in the lap ahead";
    EXPECT_FLOAT_EQ(circuit.FindProgress(45, {0, 0, 0}), 40) << "or a little back";

    // The smoothed route may curve between the waypoints but has to pass through each of them.
    // They are 10 apart, so distance / 10 is the index of the waypoint.
    circuit.smoothRoute = true;
    for (const float distance : {0.f, 10.f, 20.f, 30.f})
        EXPECT_EQ(circuit.GetRoutePosition(distance), circuit.waypointList[static_cast<std::size_t>(distance / 10)]->position());
    circuit.object().DestroyNow();
}

TEST(DroneRaceTest, EverybodyHasARankOfTheirOwn) {
    // A racer is given by progress, present rank and, once finished, finishing place. The result
    // has one rank for each racer, in the order of the input. Finishing places go before progress,
    // so 910 without a finish ranks behind 900 and 905 with one. Equal progress is settled by the
    // present rank, and ranks close up when somebody has left: 1, 3, 4 become 1, 2, 3.
    const struct {
        const char* what;
        std::vector<RaceStanding> racers;
        std::vector<int> ranks;
    } cases[] = {
        {"the fourth overtakes the third", {{40, 1}, {30, 2}, {10, 3}, {20, 4}}, {1, 2, 4, 3}},
        {"side by side they keep their order", {{10, 2}, {10, 1}}, {2, 1}},
        {"two have finished", {{900, 1, 1}, {905, 2, 2}, {910, 2}, {20, 4}}, {1, 2, 3, 4}},
        {"the one shown first finishes second", {{890, 2, 1}, {900, 1, 2}}, {1, 2}},
        {"the second of four has left", {{40, 1}, {20, 3}, {10, 4}}, {1, 2, 3}},
        {"nobody", {}, {}},
    };
    for (const auto& [what, racers, ranks] : cases) EXPECT_EQ(RankRacers(racers), ranks) << what;
}

TEST(DroneRaceTest, ALightPushIsFullThrottle) {
    using Controls = DroneRaceDroneInput::Controls;
    // A vertical push of 0.1 already gives 1, while 0.05 stays as it is, and so does pulling back.
    // Sideways, 0.3 is kept and 0.5 becomes 1, but only along with enough forward push: 0.9 beside
    // 0.05 is left alone.
    const struct {
        float horizontal, vertical;
        Controls controls;
    } cases[] = {{0, 0.05f, {0, 0.05f}}, {0.3f, 0.1f, {0.3f, 1}},      {0.5f, 0.2f, {1, 1}},
                 {-0.6f, 1, {-1, 1}},    {0.9f, 0.05f, {0.9f, 0.05f}}, {0, -0.5f, {0, -0.5f}}};
    for (const auto& [horizontal, vertical, controls] : cases)
        EXPECT_EQ(DroneRaceDroneInput::ControlsOf(horizontal, vertical), controls) << horizontal << " " << vertical;
}

TEST(DroneRaceTest, RecordsOfOtherPlayersAreCheckedForRange) {
    // A number that is too high or negative spoils a record, and so does a missing field, as in
    // the last case.
    const std::pair<const char*, bool> cases[] = {{"usepwr||2|0", true},   {"rnk|racer01|0|3", true},   {"usepwr||4|0", false},
                                                  {"usepwr||-1|0", false}, {"rnk|racer01|0|99", false}, {"fin|racer01", false}};
    for (const auto& [text, isGood] : cases) ExpectRecord<GameActionDAO>(text, isGood);
}

// A track with the drones of the local player and of others, which stay where the test puts them.
class DroneRaceFlightTest : public GameSession {
protected:
    ~DroneRaceFlightTest() override { ClearScene(); }

    // Can be called again within a test, as it starts from an empty scene and replaces the track,
    // the handler and the player's drone. The player has to be initialised before AddDrone, which
    // reads the user data. No match runs here to release the drone, so isAllowMove is set by hand.
    void LoadTrack(const char* p_template) {
        ClearScene();
        track = Templates::Instantiate<DroneRaceTrackController>(p_template);
        handler = &Make<DroneRacePowerUpHandler>(
            R"({ "dronerace::DroneRacePowerUpHandler": { "powerUps": ["Data/DroneRacePowerUpVO/Rocket", "Data/DroneRacePowerUpVO/ElectricNet"] } })");
        RunFrames(2, 0.02f);
        ItemManager::Initialise();
        PlayerManager::InitQuickTestPlayer();
        me = AddDrone(PlayerManager::playerData(), 0);
        me->drone_locomotion()->isAllowMove = true;
    }

    // Puts a drone on the route at the given distance, raised by its hover height and facing along
    // the road, before it is set up for a race of 3 laps. Its power-up controller is added to the
    // handler, so that power-ups of one drone can reach another.
    Ref<DroneRacePlayerController> AddDrone(const Shared<UserData>& p_user, float p_distance) {
        const auto drone = Templates::Instantiate<DroneRacePlayerController>(p_user->isMe ? "Games/DroneRace/MyDrone" : "Games/DroneRace/OtherDrone");
        drone->SetUserData(p_user);
        const auto place = track->waypointCircuit->GetRoutePoint(p_distance);
        drone->object().SetPlace(place.position + Vector3::UP * drone->drone_locomotion()->hoverHeight, Quaternion::Looking(place.direction));
        drone->SetUpPlayer(*track->waypointCircuit, 3);
        drone->drone_locomotion()->SetUp(*drone);
        handler->AddController(*drone->powerUpController);
        drone->powerUpController->Init(p_user->isMe);
        return drone;
    }

    // Measured from the point of the route at the drone's own progress, so the hover height is
    // part of the result.
    float offRoad() const { return Distance(track->waypointCircuit->GetRoutePosition(me->progressDistance), me->object().position()); }

    Ref<DroneRaceTrackController> track;
    Ref<DroneRacePowerUpHandler> handler;
    Ref<DroneRacePlayerController> me;
};

// A player steers at random at full speed, and uses every turbo pad.
TEST_F(DroneRaceFlightTest, TheWallsHoldWhateverThePlayerDoes) {
    Random::Seed(3);
    for (const char* name : {"Games/DroneRace/DuneDash", "Games/DroneRace/StarlightLoop"}) {
        LoadTrack(name);
        float farthest = 0;
        for (int frame = 0; frame < 6000; ++frame) {
            // At 0.02 s a frame, the steering changes every 0.4 s and a turbo comes every 4 s,
            // over 120 s on each track.
            if (frame % 20 == 0) me->drone_locomotion()->inputX = Random::Float(-1, 1);
            if (frame % 200 == 0) me->drone_locomotion()->TurboPadEffectOn();
            me->drone_locomotion()->inputY = 1;
            Frame::Run(0.02f);
            farthest = std::max(farthest, offRoad());
        }
        EXPECT_LT(farthest, 14) << name;
    }
}

TEST_F(DroneRaceFlightTest, WhoeverFallsOffComesBack) {
    LoadTrack("Games/DroneRace/StarlightLoop");
    // Far beside the road and below it; 0.2 s later the drone has to be within 5 of the route
    // again.
    me->object().SetPosition(me->object().position() + Vector3{40, -10, 0});
    RunFrames(10, 0.02f);
    EXPECT_LT(offRoad(), 5);
}

TEST_F(DroneRaceFlightTest, ALapCountsOnlyAfterAWholeRound) {
    LoadTrack("Games/DroneRace/DuneDash");
    int finishes = 0;
    me->EventRaceFinished = {me.Get(), [&](auto&) { ++finishes; }};
    // A lap of this track is 1297 long, so lap 2 starts at exactly 1297 and lap 3 at 2594. The
    // third lap is complete at 3 * 1297 = 3891, which ends the race instead of starting a fourth.
    const std::pair<float, int> crossings[] = {{0, 1}, {40, 1}, {1297, 2}, {1300, 2}, {2594, 3}};
    for (const auto& [progress, lap] : crossings) {
        me->progressDistance = progress;
        me->UpdateCurrentLap();
        EXPECT_EQ(me->lapCount, lap) << progress;
    }
    EXPECT_EQ(finishes, 0);
    me->progressDistance = 3891;
    me->UpdateCurrentLap();
    EXPECT_EQ(finishes, 1);
    EXPECT_FALSE(me->drone_locomotion()->isAllowMove);
}

TEST_F(DroneRaceFlightTest, ATurboPadEndsWithAPowerUpInEffect) {
    LoadTrack("Games/DroneRace/DuneDash");
    me->drone_locomotion()->TurboPadEffectOn();
    RunFrames(100, 0.02f);
    // The power-up starts 2 s after the pad and would last until 5 s. The boost is still there at
    // 2.4 s and gone at 2.6 s, because the end of the pad's effect sets the thrust back to its
    // base value.
    me->drone_locomotion()->PowerUpEffectOn(1.5f, 3);
    RunFrames(20, 0.02f);
    EXPECT_EQ(me->drone_locomotion()->newThrustValue, 1.5f * me->drone_locomotion()->baseThrust);
    RunFrames(10, 0.02f);
    EXPECT_EQ(me->drone_locomotion()->newThrustValue, me->drone_locomotion()->baseThrust) << "each has a timer, and the first one to end decides";
}

TEST_F(DroneRaceFlightTest, ObstaclesMoveSlowlyEnoughToPass) {
    LoadTrack("Games/DroneRace/DuneDash");
    track->obstaclesManager->StartObstacleMove();
    const auto obstacle = track->object().GetInChildren<DroneRaceObstacle>();
    const Vector3 start = obstacle->obstacleObject->position();
    RunFrames(10, 0.02f);
    const float moved = Distance(start, obstacle->obstacleObject->position());
    EXPECT_GT(moved, 0);
    EXPECT_LT(moved, 2) << "metres in 0.2 s";
}

TEST_F(DroneRaceFlightTest, ARocketHitsTheNearestRivalAhead) {
    LoadTrack("Games/DroneRace/DuneDash");
    const auto near = AddDrone(PlayerManager::GenerateRandomBotUser(), 45), far = AddDrone(PlayerManager::GenerateRandomBotUser(), 60);
    for (const auto& drone : {me, near, far}) drone->drone_locomotion()->batteriesHeld = 7;
    // Handed over directly, without a draw. Using the power-up empties this slot and leaves one
    // rocket with the handler until it hits.
    me->powerUpController->heldPowerUp = me->powerUpController->GetPowerUpVO(PowerUp_Name::ROCKET);
    me->powerUpController->TryUsePowerUp(PowerUp_Name::ROCKET);
    EXPECT_FALSE(me->powerUpController->heldPowerUp);
    ASSERT_EQ(handler->active_spawnedPowerUps.size(), 1);
    RunFrames(100, 0.02f);
    EXPECT_TRUE(handler->active_spawnedPowerUps.empty());
    // The rival at 45 loses 5 of its 7 batteries. The one at 60 and the shooter keep theirs.
    EXPECT_THAT((std::vector{me->drone_locomotion()->batteriesHeld, near->drone_locomotion()->batteriesHeld, far->drone_locomotion()->batteriesHeld}),
                ElementsAre(7, 2, 7));
    EXPECT_TRUE(near->powerUpController->isStunned);
    RunFrames(100, 0.02f);
    EXPECT_FALSE(near->powerUpController->isStunned);
}

TEST_F(DroneRaceFlightTest, ANetStrikesOnceItIsArmed) {
    LoadTrack("Games/DroneRace/DuneDash");
    const auto rival = AddDrone(PlayerManager::GenerateRandomBotUser(), 60);
    rival->powerUpController->TryUsePowerUp(PowerUp_Name::ELECTRIC_NET);
    // A copy of the position, as it is still needed after the net has struck and is gone.
    const Vector3 net = handler->active_spawnedPowerUps.at(0)->object().position();
    // Moves the player along z from one side of the net through its middle to the other, with two
    // frames at each stop for the contact to be noticed.
    const auto flyThrough = [&] {
        for (const float z : {-4.f, 0.f, 4.f}) {
            me->object().SetPosition(net + Vector3{0, 0, z});
            RunFrames(2, 0.02f);
        }
    };
    flyThrough();
    EXPECT_FALSE(me->powerUpController->isStunned);
    // The first pass took 0.12 s and met a net that was not armed yet. One more second arms it.
    RunFrames(50, 0.02f);
    flyThrough();
    EXPECT_TRUE(me->powerUpController->isStunned);
    EXPECT_LT(me->drone_locomotion()->newThrustValue, me->drone_locomotion()->baseThrust);
    EXPECT_TRUE(handler->active_spawnedPowerUps.empty());
}

// A second box during the draw extends it. Another one while a power-up is held has no effect.
TEST_F(DroneRaceFlightTest, ABoxHoldsAPowerUpAfterAShortDraw) {
    LoadTrack("Games/DroneRace/DuneDash");
    auto& powerUps = *me->powerUpController;
    powerUps.RandomizePowerUp();
    RunFrames(15, 0.02f);
    powerUps.RandomizePowerUp();
    // This ends 1.9 s after the first box and 1.6 s after the second, with the draw still running.
    // The next 0.2 s bring the power-up.
    RunFrames(80, 0.02f);
    EXPECT_FALSE(powerUps.heldPowerUp);
    RunFrames(10, 0.02f);
    const auto held = powerUps.heldPowerUp;
    ASSERT_TRUE(held);
    powerUps.RandomizePowerUp();
    RunFrames(60, 0.02f);
    EXPECT_EQ(powerUps.heldPowerUp, held);
}

// ---- A race against a rival

class DroneRaceMatchTest : public MatchSession {
protected:
    DroneRaceMatchTest() : MatchSession("DroneRaceGame", true) {}

    // Runs 6 s, enough for the countdown to end and for the drones to be released.
    static void Start() {
        race().StartMatch();
        RunFrames(300, 0.02f);
    }
    // Looked up at each call, so that no reference is kept to a controller. The cast throws if
    // another game is loaded.
    static DroneRaceGameController& race() { return dynamic_cast<DroneRaceGameController&>(*GameGateway::gameHandler->gameController); }
    static DroneRacePlayerController& me() { return *race().mainPlayer; }
};

TEST_F(DroneRaceMatchTest, NobodyFinishesSoonerThanADroneCanFly) {
    const auto isTakenToHaveFinished = [this] {
        // The rival claims to have finished. The claim is refused before the start and 6 s after
        // it, and accepted after another 80 s.
        ReceiveFromRival(*race().syncGameAction, "fin||0|0");
        return race().remotePlayers[0]->isFinished();
    };
    EXPECT_FALSE(isTakenToHaveFinished()) << "before the start";
    Start();
    ASSERT_TRUE(me().drone_locomotion()->isAllowMove);
    EXPECT_FALSE(isTakenToHaveFinished());
    RunFrames(4000, 0.02f);
    EXPECT_TRUE(isTakenToHaveFinished());
}

TEST_F(DroneRaceMatchTest, TheTrackStaysOnceTheDronesStandOnIt) {
    const auto track = race().currentTrackController;
    // Chooses the second track when the first is already in use. Both the track in the scene and
    // the record of the chosen track have to stay.
    race().lobbyController.As<MinigameStageLobbyPanel>()->OnStageSelect(race().tracks.at(1));
    EXPECT_TRUE(track);
    EXPECT_EQ(race().currentTrackVO, race().tracks[0]);
}

TEST_F(DroneRaceMatchTest, TheChosenPartsOfARivalAreSeenFromTheStartOn) {
    // The last part's holder has a child only once the chosen piece has been attached. The choice
    // arrives before the start, so it has to be remembered until then.
    const auto isSeen = [] { return !race().remotePlayers[0]->parts.back().holder->children().empty(); };
    ReceiveFromRival(*race().syncGameAction, "equip|Drone_Bumper|0|0");
    EXPECT_FALSE(isSeen());
    Start();
    EXPECT_TRUE(isSeen());
}

TEST_F(DroneRaceMatchTest, LeavesNoLoopedSoundBehind) {
    Start();
    // With the input disabled, the full throttle set by the test stays in force and starts the
    // motor loop. The loop has to be heard first, or its absence at the end would prove nothing.
    me().droneInput()->DisableInput();
    me().drone_locomotion()->inputY = 1;
    RunFrames(10, 0.02f);
    EXPECT_TRUE(Audio::IsPlaying("dronerace_drone_inmotion_1"));
    race().CallDestroy();
    RunFrames(2, 0.02f);
    EXPECT_FALSE(Audio::IsPlaying("dronerace_drone_inmotion_1"));
}

TEST_F(DroneRaceMatchTest, EndsWhenTheLastRivalLeavesDuringTheCountdown) {
    race().StartMatch();
    RunFrames(100, 0.02f);
    // The rival leaves 2 s after the start of the match. The 6 s that follow would be enough to
    // release the drone, so isAllowMove shows that the race was really called off.
    EventManager::DispatchEvent(GatewayEventId::USER_EXIT_ROOM, rival);
    RunFrames(300, 0.02f);
    EXPECT_TRUE(race().isGameOver);
    EXPECT_FALSE(me().drone_locomotion()->isAllowMove);
}

}  // namespace game::dronerace
