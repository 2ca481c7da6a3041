// The ball, the puck and the skills. The scripts in playthroughs/goalmatch play whole matches.
#include <gmock/gmock.h>

#include <cmath>

#include "engine/maths/Random.h"
#include "game/core/StorageManager.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/goalmatch/airhockey/HockeyPowerups.h"
#include "game/minigames/goalmatch/airhockey/HockeyPuckScript.h"
#include "game/minigames/goalmatch/soccer/BallScript.h"
#include "game/minigames/goalmatch/soccer/HUDPanel.h"
#include "game/minigames/goalmatch/soccer/SoccerChannels.h"
#include "game/minigames/goalmatch/soccer/SoccerPlayerBaseController.h"
#include "game/minigames/goalmatch/soccer/SoccerSkillsPanel.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSVariable.h"
#include "support/GameSession.h"
#include "support/Make.h"

namespace game::goal_match_test {

using namespace goalmatch;
using testing::ElementsAre;

// LeaderOf takes the goals of the red team first, so 2 to 1 is a win for red and 2 to 3 one for
// blue.
TEST(GoalMatchTest, ShowsTheOutcome) {
    EXPECT_EQ(HUDPanel::ResultText(LeaderOf(0, 0)), "DRAW!");
    EXPECT_EQ(HUDPanel::ResultText(LeaderOf(2, 1)), "WINNER\nRED TEAM");
    EXPECT_EQ(HUDPanel::ResultText(LeaderOf(2, 3)), "WINNER\nBLUE TEAM");
}

// Parse has to accept all these texts; it is Validate that throws. The limits depend on the kind
// of action: a kick may carry 25 in its fourth field but neither 61 nor -1, a stun may carry 2 but
// not 900, and a score may not be negative.
TEST(GoalMatchTest, RecordsOfOtherPlayersMustBeWithinTheRules) {
    const struct {
        const char* text;
        bool isValid;
    } cases[] = {
        {"kick|||25|0|0|0", true},
        {"kick|||61|0|0|0", false},
        {"kick|||-1|0|0|0", false},
        {"skillStunDisc|ann|bob|2|0|0|0", true},
        {"skillStunDisc|ann|bob|900|0|0|0", false},
        {"score|||0|0|3|2", true},
        {"score|||0|0|-3|2", false},
    };
    for (const auto& [text, isValid] : cases) {
        const auto action = GameActionDAO::GetNewDAO();
        action->Parse(text);
        if (isValid) EXPECT_NO_THROW(action->Validate()) << text;
        else EXPECT_THROW(action->Validate(), DataError) << text;
    }
}

class GoalMatchSessionTest : public GameSession {
protected:
    // This body runs before the destructor of GameSession, so the objects of the scene go while
    // the session they were made in still exists.
    ~GoalMatchSessionTest() override { ClearScene(); }

    // SetBall comes before AddSyncTransform because the ball is reached through the player's
    // ballControl, and Init comes last, when user data and ball are in place. The player lives in
    // the scene, so the reference is good until the scene is cleared.
    static SoccerPlayerBaseController& MakePlayer() {
        SoccerPlayerBaseController& player = *Templates::Instantiate<SoccerPlayerBaseController>("Games/Soccer/RemotePlayer");
        player.SetUserData(PlayerManager::playerData());
        player.SetBall(Templates::Instantiate<BallScript>("Games/Soccer/Ball"));
        player.ballControl->ball->AddSyncTransform("ball_id");
        player.Init();
        return player;
    }
};

TEST_F(GoalMatchSessionTest, ABallScoresOnceUntilTheNextKickOff) {
    const Ref<BallScript> ball = Templates::Instantiate<BallScript>("Games/Soccer/Ball");
    // With a width of 2 around x = 3, the trigger reaches from x = 2 to x = 4. A ball at 0 is well
    // outside and a ball at 3 is in the middle.
    SceneObject& goal = Make<BoxCollider>(R"({ "tag": "BlueTeamGoal", "BoxCollider": { "isTrigger": true, "size": [2, 4, 4] } })").object();
    goal.SetPosition({3, 0, 0});
    // The ball is placed by hand, and without gravity it stays at the height of the goal while the
    // frames run.
    ball->rb->usesGravity = false;
    int goals = 0;
    ball->OnRedTeamGoal = {ball.Get(), [&] { ++goals; }};
    ball->AddSyncTransform("ball_id");
    // The ball goes in and comes out again, with three frames at each place for the physics to
    // notice it. Ending outside lets the next shot enter the trigger anew.
    const auto shoot = [&] {
        for (const float x : {0.f, 3.f, 0.f}) {
            ball->object().SetPosition({x, 0, 0});
            RunFrames(3, 0.02f);
        }
    };
    shoot();
    EXPECT_EQ(goals, 0) << "only the host's ball counts";
    ball->SetHost(true);
    // Of the two shots by the host, only the first may count, though the ball has left the goal in
    // between. Reset, which stands for the kick-off, makes the next one count again.
    shoot();
    shoot();
    EXPECT_EQ(goals, 1);
    ball->Reset();
    shoot();
    EXPECT_EQ(goals, 2);
}

TEST_F(GoalMatchSessionTest, TheBallIsSeenOnItsWayToWhoeverHasGotIt) {
    const Ref<BallScript> ball = Templates::Instantiate<BallScript>("Games/Soccer/Ball");
    ball->AddSyncTransform("ball_id");
    const auto player = Templates::Instantiate<SoccerPlayerBaseController>("Games/Soccer/RemotePlayer");
    player->object().SetActive(false);
    SceneObject& feet = MakeAt("Feet", {4, 0.26f, 0});
    // The distance is measured from the skin, the visible part of the ball, since this is what has
    // to travel smoothly whatever becomes of the ball object itself.
    const auto distanceToFeet = [&] { return Distance(ball->skin->position(), feet.position()); };
    RunFrames(2, 0.02f);
    ball->SetBallParent(feet, *player, false);
    // One frame after the change of owner, the skin must still be more than 2 m away. After 30
    // more, or 0.6 s, it must have arrived.
    RunFrames(1, 0.02f);
    EXPECT_GT(distanceToFeet(), 2);
    RunFrames(30, 0.02f);
    EXPECT_LT(distanceToFeet(), 0.01f);
}

// With a slow connection, the copy of a player may be in the goal or in the force field when it shoots.
TEST_F(GoalMatchSessionTest, AShotFromTheEdgeOfThePitchStaysInPlay) {
    Templates::Find("Games/Soccer/Stadium")->Instantiate();
    const Ref<BallScript> ball = Templates::Instantiate<BallScript>("Games/Soccer/Ball");
    int goals = 0;
    ball->OnRedTeamGoal = {ball.Get(), [&] { ++goals; }};
    ball->AddSyncTransform("ball_id");
    ball->SetHost(true);
    const auto player = Templates::Instantiate<SoccerPlayerBaseController>("Games/Soccer/RemotePlayer");
    player->object().SetActive(false);
    SceneObject& feet = MakeAt("Feet", {});
    // A shot starts with Reset, so that an earlier goal does not keep the next from counting. The
    // ball is then held at the feet for 0.1 s, released, kicked and followed for one second.
    // Direction 0 shoots along z and 90 along x.
    const auto shoot = [&](const Vector3& p_from, float p_direction) {
        ball->Reset();
        feet.SetPlace(p_from, Quaternion::FromEuler({0, p_direction, 0}));
        ball->SetBallParent(feet, *player, false);
        RunFrames(5, 0.02f);
        ball->BallRelease();
        ball->ApplyForce(20, 5);
        RunFrames(50, 0.02f);
    };
    // The feet are at z = 14, already beyond the limit of 13.1 that the ball has to respect, so
    // the shot must bring it back onto the pitch.
    shoot({5, 0.26f, 14}, 0);
    EXPECT_LT(ball->object().position().z, 13.1f);
    EXPECT_EQ(goals, 0);
    // Here the shot starts inside the goal and heads further in. It must count exactly once.
    shoot({18.4f, 0.26f, 0}, 90);
    EXPECT_EQ(goals, 1);
    // The last shot has scored, so without this Reset the ball placed over the line could not
    // raise the count to 2.
    ball->Reset();
    ball->object().SetPosition({17.8f, 0.26f, 0});
    RunFrames(5, 0.02f);
    EXPECT_EQ(goals, 2) << "all of the ball is over the line";
}

TEST_F(GoalMatchSessionTest, ABallThatOthersHaveKickedGlidesToWhereTheHostHasIt) {
    const Ref<BallScript> ball = Templates::Instantiate<BallScript>("Games/Soccer/Ball");
    ball->AddSyncTransform("ball_id");
    const auto other = Templates::Instantiate<SoccerPlayerBaseController>("Games/Soccer/RemotePlayer");
    other->object().SetActive(false);
    // New user data, unlike that of PlayerManager, makes the kicker somebody other than the local
    // player.
    other->SetUserData(std::make_shared<UserData>());
    ball->SetBallParent(MakeAt("Feet", {0, 0.26f, 0}), *other, false);
    ball->BallRelease();
    ball->ApplyForce(20, 5);
    Frame::Run(0.02f);
    constexpr float AHEAD = 5;  // metres
    // With a ping of zero and, below, no velocity, the record describes a ball at rest. The glide
    // therefore has to end at AHEAD itself and not at a point further on.
    Table record{{Key::SYNC_TIME, 1.f}, {Key::PING_TIME, 0}};
    SFSExtensions::PutVector3(record, "", {0, 0.26f, AHEAD});
    SFSExtensions::PutVector3(record, Key::VELOCITY, {});
    ball->syncTransform->ReceivedSyncTable(std::make_shared<ServerUser>(), record);
    // No frame has run since the record came in, so this catches a ball that is moved at the
    // moment of receiving. The 25 frames that follow give it half a second to cover the distance.
    EXPECT_LT(ball->object().position().z, 1) << "it does not leap";
    RunFrames(25, 0.02f);
    EXPECT_NEAR(ball->object().position().z, AHEAD, 0.1f);
}

TEST_F(GoalMatchSessionTest, ASuperBallPassesThroughPlayersButNotThroughTheForceFieldBehindThem) {
    Templates::Find("Games/Soccer/Stadium")->Instantiate();
    const Ref<BallScript> ball = Templates::Instantiate<BallScript>("Games/Soccer/Ball");
    ball->AddSyncTransform("ball_id");
    const auto opponent = Templates::Instantiate<SoccerPlayerBaseController>("Games/Soccer/RemotePlayer");
    opponent->SetUserData(PlayerManager::playerData());
    opponent->SetBall(ball);
    opponent->Init();
    // A kinematic body is not pushed away by the ball, so the opponent really stays in its path,
    // at z = 11.5 between the start at 9 and the force field.
    opponent->locomotion()->rigid->isKinematic = true;
    opponent->object().SetPosition({5, 0, 11.5f});
    ball->object().SetPosition({5, 0.26f, 9});
    ball->SuperBall();
    ball->ApplyForce(30, 0);
    // The ball may bounce back from the force field, so its last position would not tell how far
    // it got. The greatest z must lie past the opponent, above 12.2, but below the 13.1 that holds
    // for ordinary shots too.
    float farthest = 0;
    for (int step = 0; step < 50; ++step) {
        Frame::Run(0.02f);
        farthest = std::max(farthest, ball->object().position().z);
    }
    EXPECT_GT(farthest, 12.2f);
    EXPECT_LT(farthest, 13.1f);
}

TEST_F(GoalMatchSessionTest, ASlidingPlayerLiesLowAndStandsUpAgain) {
    SoccerPlayerBaseController& player = MakePlayer();
    const CapsuleCollider& capsule = *player.locomotion()->collider;
    const float standing = capsule.height;
    // The lower end of the capsule is its centre less half its height. It must remain at 0, so a
    // capsule of height 0.8 needs its centre at 0.4; shrinking the height alone would leave the
    // player in the air.
    const auto feet = [&] { return capsule.center->y - capsule.height / 2; };
    // The second slide starts 1.3 s after the first, and the player has 1.5 s to get up from the
    // second. If a slide took the height it finds at its start for the standing height, the player
    // would stay too small, which the comparison with the height from before both slides shows.
    for (const int pause : {40, 50}) {  // with some latency, the next slide begins while this one still ends
        player.Tackle();
        RunFrames(25, 0.02f);
        EXPECT_FLOAT_EQ(capsule.height, 0.8f);
        EXPECT_NEAR(feet(), 0, 0.001f);
        RunFrames(pause, 0.02f);
    }
    EXPECT_FLOAT_EQ(capsule.height, standing);
    EXPECT_NEAR(feet(), 0, 0.001f);
}

TEST_F(GoalMatchSessionTest, ASecondStunDoesNotKeepAPlayerDown) {
    SoccerPlayerBaseController& player = MakePlayer();
    player.Tackle();
    // A stun also ends a slide that has just begun.
    player.StopMovement(2);
    EXPECT_FALSE(player.isSliding);
    RunFrames(15, 0.1f);
    // The first stun has run for 1.5 s. If this one started the two seconds again, the player
    // would be locked until 3.5 s, but at 2.2 s movement must be free. Once the first is over, a
    // new stun works as usual.
    player.StopMovement(2);
    EXPECT_TRUE(player.locomotion()->isLockMovement);
    RunFrames(7, 0.1f);
    EXPECT_FALSE(player.locomotion()->isLockMovement);
    player.StopMovement(2);
    RunFrames(1, 0.1f);
    EXPECT_TRUE(player.locomotion()->isLockMovement);
}

// A mallet follows the puck through its whole half at the greatest speed of a hand, and presses it into every corner.
TEST_F(GoalMatchSessionTest, ThePuckNeverLeavesTheTable) {
    Physics::precision = 4;
    Templates::Find("Games/Hockey/Table")->Instantiate();
    const Ref<HockeyPuckScript> puck = Templates::Instantiate<HockeyPuckScript>("Games/Hockey/Puck");
    puck->AddSyncTransform("puck_id");
    puck->Reset({0, 0.8f, -0.3f});
    const auto mallet = Templates::Instantiate<HockeyPlayerBaseController>("Games/Hockey/RemoteMallet");
    const Ref<HockeyZoneController> half = SceneObject::FindNamed("RedHalf")->Get<HockeyZoneController>();
    mallet->SetZone(*half, 0);
    // A fixed seed repeats the same movements in each run, so the step named in a failure can be
    // reached again.
    Random::Seed(7);
    float fastest = 0;
    for (int step = 0; step < 6000; ++step) {
        // The puck's position is turned into the local space of the half, because the mallet's
        // target is moved in local coordinates. Each step covers 40 percent of the remaining way,
        // 0.2 m for a puck 0.5 m off, plus up to 0.1 m at random along x and z.
        const Vector3 way = half->object().ToLocal(puck->object().position()) - mallet->targetTr->localPosition();
        mallet->targetTr->SetLocalPosition(mallet->targetTr->localPosition() + way * 0.4f +
                                           Vector3{Random::Float(-0.1f, 0.1f), 0, Random::Float(-0.1f, 0.1f)});
        Frame::Run(0.02f);
        const Vector3 place = puck->object().position();
        // An assertion, not an expectation, ends the test at the first bad step, as the thousands
        // after it would fail as well. It comes before the reset for goals, so a puck that has
        // flown out is not quietly put back.
        ASSERT_TRUE(std::abs(place.x) < 0.66f && std::abs(place.z) < 1.45f && std::abs(place.y - 0.8f) < 0.01f)
            << ToText(place) << " in step " << step;
        if (std::abs(place.z) > 1.2f) puck->Reset({0, 0.8f, -0.3f});  // a goal
        fastest = std::max(fastest, puck->rb->velocity.length());
    }
    // The checks in the loop would also pass for a puck that lies still. This makes sure that it
    // was really played.
    EXPECT_GT(fastest, 2) << "the mallet has hardly hit it";
}

// A large mallet can leave it in such a place, and two mallets at the middle of the table can.
TEST_F(GoalMatchSessionTest, ThePuckDoesNotRestWhereNoMalletReachesIt) {
    Templates::Find("Games/Hockey/Table")->Instantiate();
    const Ref<HockeyPuckScript> puck = Templates::Instantiate<HockeyPuckScript>("Games/Hockey/Puck");
    puck->AddSyncTransform("puck_id");
    // All three places are at 0.575 m from the middle line. Within 0.6 s the puck has to come
    // inside 0.5 m by itself, as there is no mallet here.
    for (const Vector3 place : {Vector3{-0.575f, 0.8f, -1.07f}, Vector3{0.575f, 0.8f, 1.07f}, Vector3{0.575f, 0.8f, -0.03f}}) {
        puck->Reset(place);
        RunFrames(30, 0.02f);
        EXPECT_LT(std::abs(puck->object().position().x), 0.5f) << ToText(place);
    }
    puck->Reset({0, 0.8f, 0.5f});
    RunFrames(30, 0.02f);
    // The comparison is exact: away from the edges, the puck must not drift at all.
    EXPECT_EQ(puck->object().position(), Vector3(0, 0.8f, 0.5f)) << "it waits for the player who serves";
}

TEST_F(GoalMatchSessionTest, ThePuckLeapsOnlyWhenTwoRecordsAgree) {
    const Ref<HockeyPuckScript> puck = Templates::Instantiate<HockeyPuckScript>("Games/Hockey/Puck");
    puck->AddSyncTransform("puck_id");
    puck->Reset({0, 0.8f, -0.5f});
    const auto host = std::make_shared<ServerUser>();  // outside of rooms, the host has no name
    float time = 0;
    // A first record at 0.8 is only remembered. The next one, at -0.5 or 0.15, does not agree with
    // it, so the count starts over, and the puck leaps at the last record, the second in a row at
    // 0.8.
    for (const auto& [received, shown] :
         {std::pair{-0.5f, -0.5f}, {0.8f, -0.5f}, {-0.5f, -0.5f}, {0.8f, -0.5f}, {0.15f, -0.5f}, {0.8f, -0.5f}, {0.8f, 0.8f}}) {
        // Each record gets a later time than the one before, so that none can pass for an old one.
        Table record{{Key::SYNC_TIME, ++time}, {Key::PING_TIME, 0}};
        SFSExtensions::PutVector3(record, "", {0, 0.8f, received});
        SFSExtensions::PutVector3(record, Key::VELOCITY, {});
        puck->syncTransform->ReceivedSyncTable(host, record);
        EXPECT_NEAR(puck->object().position().z, shown, 0.01f) << "at " << time;
    }
}

// The power-up goes to the player who touched the puck last. A second one of the same kind does not prolong it.
TEST_F(GoalMatchSessionTest, PowerupsHelpForAWhile) {
    Templates::Find("Games/Hockey/Table")->Instantiate();
    const Ref<HockeyPowerupSpawner> spawner = SceneObject::FindFirst<HockeyPowerupSpawner>();
    const Ref<HockeyZoneController> half = SceneObject::FindNamed("RedHalf")->Get<HockeyZoneController>();
    const auto mallet = Templates::Instantiate<HockeyPlayerBaseController>("Games/Hockey/RemoteMallet");
    mallet->SetTeam(goalmatch::TEAM_TYPE::RED_TEAM, goalmatch::TEAM_TYPE::BLUE_TEAM);
    mallet->SetZone(*half, 0);
    const Ref<HockeyPuckScript> puck = Templates::Instantiate<HockeyPuckScript>("Games/Hockey/Puck");
    puck->AddSyncTransform("puck_id");
    puck->SetHost(true);
    // The test takes the place of the match here: it gives the power to the player whom the puck
    // reports and tells the spawner that the power-up is gone.
    puck->OnPowerupActivate = {puck.Get(), [&](HockeyPlayerBaseController& p_player, POWERUPS p_powerup) {
                                   p_player.ActivatePower(p_powerup);
                                   spawner->AcquirePowerup();
                               }};
    const std::pair<POWERUPS, Ref<SceneObject>> helps[] = {
        {POWERUPS::SHIELD, half->shield}, {POWERUPS::BUMPER, half->bumpers}, {POWERUPS::TRANSFORM, mallet->redTransform}};
    for (const auto& [powerup, help] : helps) {
        // The puck rolls from x = -0.4 at 2 m/s and has 0.3 s, or 0.6 m, to meet the power-up. The
        // hidden container proves that it was collected, so the checks on the help do not rest on
        // a miss.
        const auto collect = [&] {
            puck->Reset({-0.4f, 0.8f, 0});
            puck->lastPlayerTouch = mallet;
            puck->rb->velocity = {2, 0, 0};
            spawner->SpawnPowerup(powerup);
            RunFrames(15, 0.02f);
            EXPECT_FALSE(spawner->spawnContainer->object().isActive());
        };
        collect();
        EXPECT_TRUE(help->isActive());
        RunFrames(150, 0.02f);
        collect();
        // From the first spawn, 0.3 s, 3 s and another 0.3 s have passed, so the two checks come
        // at 4.8 s and 5.4 s. Help that was prolonged by the second power-up, spawned at 3.3 s,
        // would still be active at the later check.
        RunFrames(60, 0.02f);
        EXPECT_TRUE(help->isActive());
        RunFrames(30, 0.02f);
        EXPECT_FALSE(help->isActive());
    }
}

TEST_F(GoalMatchSessionTest, AQuickFlickCountsAsATouch) {
    Physics::precision = 4;
    Templates::Find("Games/Hockey/Table")->Instantiate();
    const Ref<HockeyPuckScript> puck = Templates::Instantiate<HockeyPuckScript>("Games/Hockey/Puck");
    puck->AddSyncTransform("puck_id");
    const Ref<HockeyZoneController> half = SceneObject::FindNamed("RedHalf")->Get<HockeyZoneController>();
    const auto mallet = Templates::Instantiate<HockeyPlayerBaseController>("Games/Hockey/RemoteMallet");
    // At 0.3 m per step the mallet moves at 15 m/s and can be in front of the puck in one step and
    // behind it in the next. Looking only at where it stands after each step would miss the touch.
    for (const float way : {0.1f, 0.15f, 0.2f, 0.25f, 0.3f}) {  // metres per physics step
        mallet->SetZone(*half, -0.371f);
        // The mallet gets back to its start while the puck is not yet in its path, so that this
        // jump cannot count as the flick.
        RunFrames(2, 0.02f);
        puck->Reset(half->object().position());
        for (int i = 0; i < 5; ++i) {
            mallet->targetTr->SetLocalPosition(mallet->targetTr->localPosition() + Vector3{0, 0, way});
            Frame::Run(0.02f);
        }
        EXPECT_TRUE(puck->lastPlayerTouch) << way;
        EXPECT_GT(puck->rb->velocity.z, 1) << way;
    }
}

// Stored choices are used only if both are valid; the same skill twice is allowed. One bad index
// discards the pair: -1 and 2 give 0 and 1, not 0 and 2.
TEST_F(GoalMatchSessionTest, TakesTwoSkillsWhateverIsStored) {
    auto& panel = Make<SoccerSkillsPanel>(R"({ "use": "UI/Soccer/SkillsPanel" })");
    const struct {
        int first, second;
        std::array<int, 2> taken;
    } cases[] = {{0, 1, {0, 1}}, {4, 2, {4, 2}}, {3, 3, {3, 3}}, {-1, 2, {0, 1}}, {2, 99, {0, 1}}};
    for (const auto& [first, second, taken] : cases) {
        StorageManager::SetInt("skill_1", first);
        StorageManager::SetInt("skill_2", second);
        EXPECT_EQ(panel.GetSkill1().id, panel.skillsVO[static_cast<std::size_t>(taken[0])]->id) << first << " and " << second;
        EXPECT_EQ(panel.GetSkill2().id, panel.skillsVO[static_cast<std::size_t>(taken[1])]->id) << first << " and " << second;
    }
    panel.Show();
    // The last case stored 2 and 99, so the panel opens with 0 and 1. Selecting skill 0 replaces
    // the second and is stored at once, in place of the 99.
    panel.SelectSkill(0);
    EXPECT_THAT(panel.chosen, ElementsAre(0, 0)) << "the second slot is chosen first";
    EXPECT_EQ(StorageManager::GetInt("skill_2"), 0);
}

}  // namespace game::goal_match_test
