/*
 * Lets bob, a real client, perform social actions next to Ann and checks what the ride and the
 * baseball look like from her side. An action goes out as a public message, both sides settle, and
 * short frames then move the timers on before the controllers and remote players are inspected.
 * Baseball also depends on the user variables that say which game a player is in and who is its
 * host. The flight formula is checked on its own, without a session.
 */
#include "engine/resources/Templates.h"
#include "game/character/CharacterBaseInput.h"
#include "game/data/ActionRecords.h"
#include "game/world/social/ParkRideController.h"
#include "game/world/social/ThrownBalls.h"
#include "game/world/social/WorldRoomProcess.h"
#include "support/RealmSession.h"

namespace game::social_play_test {

// Ann is in her realm with the rides of the town, and bob is a real client.
class SocialPlayTest : public RealmSession {
protected:
    SocialPlayTest() { room->worldPath = "Tests/SocialRealm"; }

    // The bar is sent even when the data is empty, so the message keeps one shape. Bob settles
    // before Ann's session does, because she can only take in what his side has already delivered.
    void BobDoes(const std::string& p_action, const std::string& p_data = "") {
        bob.client.SendPublicMessage(Text("sact::", p_action, "|", p_data));
        bob.Settle();
        Settle();
    }
    // Steps of 0.05 s let timers pass through the states in between, which one long frame could
    // skip. Run(0.1f) gives two frames.
    static void Run(float p_seconds) {
        for (float time = 0; time < p_seconds; time += 0.05f) Frame::Run(0.05f);
    }
    static std::size_t CountBalls() { return SceneObject::FindAll<BaseballController>().size(); }

    TestPlayer bob{server, "bob"};
};

TEST_F(SocialPlayTest, RideCountsDownOnceForAllAndIsFreeAgainAfterwards) {
    Enter();
    Visit(bob, ann().object().position());
    ParkRideController& ride = *SceneObject::FindFirst<ParkRideController>();
    for (int round = 0; round < 2; ++round) {
        BobDoes("rideferriswheel");
        Run(5);
        // A repeated request must not begin the countdown anew. The start is expected within 10.5
        // s of the first request, which is only 5.5 s after this one.
        BobDoes("rideferriswheel");
        EXPECT_TRUE(ride.ridable && !ride.startRide);
        Run(5.5f);
        EXPECT_TRUE(ride.ridable && ride.startRide) << "players may still jump on";
        Run(1.5f);
        EXPECT_TRUE(!ride.ridable && ride.startRide);
        // This ends 44 s after the first request. The second round then shows that nothing left
        // over from the first one keeps the ride from starting.
        Run(32);
        EXPECT_TRUE(ride.ridable && !ride.startRide);
    }
}

TEST_F(SocialPlayTest, FullRideSaysSoBeforeItStarts) {
    Enter();
    Visit(bob, ann().object().position());
    BobDoes("rideferriswheel");
    const ParkRideController& ride = *SceneObject::FindFirst<ParkRideController>();
    EXPECT_EQ(ride.DescribeWait(), "");
    // The places are marked directly, so no crowd of clients is needed. The countdown is still
    // running, so the text can only come from the lack of room.
    for (const auto& seat : ride.seats)
        for (const auto& place : seat->positions) place->isOccupied = true;
    EXPECT_EQ(ride.DescribeWait(), "Back soon");
}

TEST_F(SocialPlayTest, EachHostHasOneBallWhoeverArrivesAndWhateverIsRepeated) {
    Enter();
    Visit(bob, ann().object().position(), {{"sg", "gc"}, {"sgh", true}});
    EXPECT_EQ(CountBalls(), 1u);
    TestPlayer carl{server, "carl"};
    Visit(carl, ann().object().position(), {{"sg", "gc"}, {"sgh", false}});
    // Bob is the host already, so starting again must neither add a ball nor take carl out of the
    // game.
    BobDoes("startbs");
    EXPECT_EQ(CountBalls(), 1u);
    EXPECT_EQ(Remote("carl").socialGame, SOCIAL_GAME::BASEBALL);

    // Null values clear the variables. A host without a game loses his ball within two frames.
    Set(bob, {{"sg", nullptr}, {"sgh", nullptr}});
    Run(0.1f);
    EXPECT_EQ(CountBalls(), 0u);
    EXPECT_FALSE(Remote("bob").hasBall);
}

// A line that was down leaves out that they had no game in between.
TEST_F(SocialPlayTest, WhoeverBeginsAnewWhenTheHostLeavesHasABall) {
    Enter();
    TestPlayer carl{server, "carl"};
    Visit(bob, ann().object().position(), {{"sg", "gc"}, {"sgh", true}});
    Visit(carl, ann().object().position(), {{"sg", "gc"}, {"sgh", false}});
    carl.client.SendPublicMessage("sact::joinbs|bob");
    carl.Settle();
    Settle();
    // Only bob settles here, so Ann's session is given no turn of its own between his leaving and
    // carl becoming host with a ball of his own.
    bob.client.SetUserVariables({{"sg", nullptr}, {"sgh", nullptr}});
    bob.Settle();
    Set(carl, {{"sgh", true}, {"sg", "gc"}});
    Run(0.1f);
    EXPECT_EQ(CountBalls(), 1u);
    EXPECT_TRUE(Remote("carl").hasBall);
}

TEST_F(SocialPlayTest, BallIsWithWhomTheServerRelaysFirstAndNobodyElseCanThrowIt) {
    Enter();
    const Vector3 far = ann().object().position() + Vector3(20, 0, 0);
    Visit(bob, far, {{"sg", "gc"}, {"sgh", true}});
    TestPlayer carl{server, "carl"};
    Visit(carl, far, {{"sg", "gc"}, {"sgh", false}});
    carl.client.SendPublicMessage("sact::joinbs|bob");
    SocialGameActionDAO::Perform(SocialGameActionDAO::JOIN_BASEBALL, "bob");
    Settle();
    BaseballController& ball = *ann().baseballController;
    // A catch names the thrower, here bob. Only carl settles, so Ann's session takes the outcome
    // in at its own Settle, after she has acted.
    const auto catchOfCarl = [&] {
        carl.client.SendPublicMessage("sact::pickupball|bob");
        carl.Settle();
    };
    // Ann shows the ball in her hands without waiting for the server. If carl's catch was sent
    // first, her catch and even her throw back to bob are overruled; in the second round hers
    // comes first and she keeps it.
    for (const bool isCarlFirst : {true, false}) {
        BobDoes("throwball", "ann");
        if (isCarlFirst) catchOfCarl();
        SocialGameActionDAO::Perform(SocialGameActionDAO::PICKUP_BASEBALL, "bob");
        EXPECT_TRUE(ann().hasBall) << "at once";
        if (isCarlFirst) ball.ThrowTo(Remote("bob"));
        else catchOfCarl();
        Settle();
        EXPECT_EQ(Remote("carl").hasBall, isCarlFirst);
        EXPECT_EQ(ann().hasBall, !isCarlFirst);
    }
    ball.ThrowTo(Remote("bob"));
    Settle();
    catchOfCarl();
    EXPECT_FALSE(Remote("carl").hasBall) << "that was bob's throw, which ann has caught";
}

TEST_F(SocialPlayTest, ThrowWithoutASnowballDoesNotRootThePlayerToTheSpot) {
    Enter();
    SocialGameActionDAO::Perform(SocialGameActionDAO::THROW_SNOWBALL);
    Run(2);
    EXPECT_TRUE(ann().input()->isAllowControl());
}

// The target is passed before the origin. Over 0.5 s the x part of the start is (5 - 1) / 0.5 = 8,
// and the gravity term that has to be made up for is an eighth of the gravity vector.
TEST(ThrownBallTest, ArrivesAfterItsTimeOfFlight) {
    const Vector3 from{1, 2, 3}, to{5, 0.5f, -4};
    const float seconds = 0.5f;
    const Vector3 start = ThrownBall::CalculateVelocty(to, from, seconds);
    const Vector3 arrival = from + start * seconds + Physics::gravity * (seconds * seconds / 2);
    EXPECT_LT(Distance(arrival, to), 0.01f);
}

}  // namespace game::social_play_test
