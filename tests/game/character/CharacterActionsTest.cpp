// Jumping, crouching and swimming.
#include <gtest/gtest.h>

#include "game/terrain/water/CharacterBuoyancy.h"
#include "game/terrain/water/WaterBody.h"
#include "support/Characters.h"

namespace game::character_actions_test {

// Moves a character through small scenes of boxes in simulated time and checks its state, position
// and events. Jumps and crouching happen on a floor; the swimming tests start from MakeSwimmer,
// which builds a pool and adds buoyancy. Walk steers for a number of seconds and RunFrames lets
// time pass without steering, so durations are frames times step: 100 frames of this 0.02 s are
// two seconds. Tests that build several scenes in a loop clear the old one before the next pass.
constexpr float FRAME = 1 / 50.f;

TEST(CharacterActionsTest, JumpsAgainOnlyInTheMiddleOfTheFirstJump) {
    // The second jump is accepted only in a window: 0.06 s after the first is too early, 0.2 s is
    // right and 0.4 s is too late. The last number is the greatest height expected.
    const struct {
        bool isAllowed;
        float wait;
        bool isJumping;
        float top;
    } cases[] = {{false, 0.2f, false, 1.95f}, {true, 0.06f, false, 1.95f}, {true, 0.2f, true, 3.4f}, {true, 0.4f, false, 1.95f}};
    for (const float rate : {30.f, 60.f, 144.f})
        for (const auto& [isAllowed, wait, isJumping, top] : cases) {
            MakeFloor();
            auto& character = MakeCharacter({0, 0, 0});
            character.isAllowSecondJump = isAllowed;
            std::vector<int> jumps;
            character.EventJump.Add([&](CharacterLocomotion&, int p_count) { jumps.push_back(p_count); });
            float highest = 0;
            const auto run = [&](float p_seconds) {
                // Converts seconds to whole frames, so the real wait differs a little between
                // rates: 0.06 s is 2 frames at 30 per second and 9 at 144. The waits have to lie
                // clear of the window's edges for this reason.
                for (int i = 0; i < std::lround(p_seconds * rate); ++i) {
                    Frame::Run(1 / rate);
                    highest = std::max(highest, character.object().position().y);
                }
            };
            run(0.1f);
            EXPECT_TRUE(character.Jump());
            run(wait);
            EXPECT_EQ(character.Jump(), isJumping) << wait;
            run(0.12f);
            if (isJumping) {
                EXPECT_FALSE(character.Jump()) << "never a third time";
            }
            run(2);
            EXPECT_NEAR(highest, top, 0.15) << wait << " at " << rate;
            // Compared before the next Jump, which starts a new jump and could add to the list.
            EXPECT_EQ(jumps, isJumping ? std::vector({1, 2}) : std::vector({1}));
            EXPECT_TRUE(character.Jump()) << "on the ground it is ready again";
            ClearScene();
        }
}

TEST(CharacterActionsTest, JumpsHigherForAWhile) {
    MakeFloor();
    auto& character = MakeCharacter({0, 0, 0});
    // Reads the speed one frame after the jump, before gravity has taken much of it.
    const auto jumpSpeed = [&] {
        character.TriggerJump();
        Frame::Run(FRAME);
        return character.rigid->velocity.y;
    };
    character.SetJumpMultiplier(2, 1);
    // Half a second passes, so the first multiplier would end at 1 s and the second ends at 1.5 s.
    RunFrames(25, FRAME);
    character.SetJumpMultiplier(3, 1);  // takes the place of the first
    RunFrames(40, FRAME);
    // It is now 1.3 s, past the end of the first multiplier, and the second still holds: 5 * 3 =
    // 15.
    EXPECT_NEAR(jumpSpeed(), 15, 0.5);
    // With the frame of the jump this reaches 1.56 s, just past the end of the second multiplier.
    RunFrames(12, FRAME);
    EXPECT_EQ(character.jumpMultiplier, 1);
    EXPECT_NEAR(jumpSpeed(), 5, 0.5);

    character.SetJumpMultiplier(2, 1);
    character.ResetJumpMultiplier();
    EXPECT_EQ(character.jumpMultiplier, 1);
    character.SetJumpMultiplier(2, 1);
    RunFrames(40, FRAME);
    EXPECT_EQ(character.jumpMultiplier, 2) << "what was reset before does not end it early";
}

// Runs the same course twice, with crouching left to the character and with crouching asked for by
// hand. The collider shrinks from 1.8 to 1.08, which fits under the 1.3 m ceiling.
TEST(CharacterActionsTest, CrouchesUnderWhatIsLow) {
    for (const bool isByHand : {false, true}) {
        MakeFloor();
        MakeBox("Ceiling", {5, 2.3f, 0}, {4, 2, 10});  // its lower side is 1.3 m high
        auto& character = MakeCharacter({0, 0, 0});
        std::vector<bool> changes;
        character.EventUpdateCrouch.Add([&](CharacterLocomotion&, bool p_crouching) { changes.push_back(p_crouching); });
        character.SetManualCrouching(isByHand);
        Walk(character, Vector3::RIGHT, 1.6f);
        EXPECT_NEAR(character.collider->height, 1.08, 0.001);
        // The ceiling spans x from 3 to 7, so the character is now beneath it.
        EXPECT_NEAR(character.object().position().x, 4.5, 1);
        // Letting go by hand must not make it stand up into the box.
        character.SetManualCrouching(false);
        Walk(character, {}, 1);
        EXPECT_TRUE(character.isCrouching) << "there is no room to stand up";
        character.Jump();
        Walk(character, {}, 1);
        EXPECT_TRUE(character.isCrouching) << "nor close under the ceiling";
        Walk(character, Vector3::RIGHT, 2);
        EXPECT_FALSE(character.isCrouching);
        EXPECT_EQ(character.collider->height, 1.8f);
        // One change each way: neither the release under the ceiling nor the jump there may report
        // anything in between.
        EXPECT_EQ(changes, std::vector({true, false}));
        ClearScene();
    }
}

// ---- In a pool 8 m deep, with its surface at height 0

CharacterLocomotion& MakeSwimmer(const Vector3& p_position) {
    // One meter thick with its center at -8.5, so the bed's upper side is at -8.
    MakeBox("Bed", {0, -8.5f, 0}, {40, 1, 40});
    BoxCollider& water = MakeBox("Water", {0, 0, 0}, {40, 8, 40});
    // Moves the box down by half its height while the object stays at 0, so the water reaches from
    // -8 to 0 and the object's own height is that of the surface.
    water.center = {0, -4, 0};
    // A trigger is entered rather than collided with, so the character can sink into it.
    water.isTrigger = true;
    water.object().layer = LayerHelper::LAYER_WATER;
    water.object().Add<WaterBody>();
    auto& character = MakeCharacter(p_position);
    character.fallMinVerticalVelocity = -5;
    auto& buoyancy = character.object().Add<CharacterBuoyancy>();
    buoyancy.isAutoInit = true;
    buoyancy.density = 520;
    return character;
}

TEST(CharacterActionsTest, SwimsWithTheHeadAboveTheWater) {
    auto& character = MakeSwimmer({0, 0, 0});
    RunFrames(200, FRAME);
    EXPECT_TRUE(character.isInWater);
    EXPECT_FALSE(character.isUnderWater);
    // Positions are measured at the feet. With 1.1 m below the surface, a standing height of 1.8
    // leaves about 0.7 m above it.
    EXPECT_NEAR(character.object().position().y, -1.1, 0.25);
    Walk(character, Vector3::RIGHT, 2);
    EXPECT_NEAR(character.rigid->velocity.flat().length(), 2, 0.2);
    EXPECT_NEAR(character.object().position().y, -1.1, 0.25);
}

TEST(CharacterActionsTest, DivesAndComesUpAgain) {
    auto& character = MakeSwimmer({0, 0, 0});
    RunFrames(100, FRAME);
    const auto swim = [&](float p_height, float p_seconds) { Walk(character, {0.5f, p_height, 0}, p_seconds, FRAME); };
    swim(-1, 2);
    EXPECT_TRUE(character.isUnderWater);
    EXPECT_LT(character.object().position().y, -3);
    EXPECT_LT(character.object().forward().y, -0.3) << "it looks where it swims";
    const float deep = character.waterDeep;
    // Under water a jump is refused as a jump but still changes waterDeep by 0.25.
    EXPECT_FALSE(character.Jump());
    EXPECT_FLOAT_EQ(character.waterDeep, deep + 0.25f);
    swim(1, 3);
    EXPECT_FALSE(character.isUnderWater);
    for (int i = 0; i < 10; ++i) character.Jump();
    // Eight seconds to settle, so a lasting effect of the ten jumps would show in the height.
    RunFrames(400, FRAME);
    EXPECT_NEAR(character.object().position().y, -1.1, 0.25) << "jumps do not lift a swimmer out of the water";
    EXPECT_NEAR(character.object().up().y, 1, 1e-3);
}

TEST(CharacterActionsTest, DivesAlongAWallWithoutGettingIntoIt) {
    auto& character = MakeSwimmer({0, 0, 0});
    // Ten meters wide around 5.5, so its near face is at x = 0.5.
    MakeBox("Wall", {5.5f, 0, 0}, {10, 30, 30});
    RunFrames(100, FRAME);
    float farthest = 0;
    // Turns between swimming towards the wall and along it, since a turn swings the head sideways
    // while the body hardly moves.
    for (const Vector3 direction : {Vector3{0.3f, -1, 0}, {0, -1, 0.3f}, {0.3f, -1, 0}, {0, -1, -0.3f}})
        for (int i = 0; i < 20; ++i) {
            Walk(character, direction, 2 * FRAME, FRAME);
            // The point is fixed to the body, so tilting counts too. It is checked after every two
            // frames because a brief overlap would be gone by the end.
            farthest = std::max(farthest, character.object().ToWorld({0, 1.5f, 0}).x);
        }
    EXPECT_TRUE(character.isUnderWater);
    EXPECT_LT(farthest, 0.3) << "the middle of the head; the wall begins at 0.5";
}

TEST(CharacterActionsTest, KeepsTheHeadOutOfTheSeabed) {
    auto& character = MakeSwimmer({0, 0, 0});
    // Set after MakeSwimmer, which creates the bed; this makes it terrain instead of an ordinary
    // box.
    SceneObject::FindNamed("Bed")->layer = LayerHelper::LAYER_TERRAIN;
    RunFrames(100, FRAME);
    Walk(character, {0.2f, -1, 0}, 8, FRAME);
    EXPECT_LT(character.object().position().y, -7.5);
    // The feet may come within half a meter of the bed, so this point ahead of the body is what
    // would enter it first.
    EXPECT_GT(character.object().ToWorld({0, 0.9f, 0.9f}).y, -8) << "the animation lays divers along the forward axis";
}

TEST(CharacterActionsTest, ComesStraightUpWithoutTurningAside) {
    auto& character = MakeSwimmer({0, 0, 0});
    RunFrames(100, FRAME);
    Walk(character, {0.5f, -1, 0}, 2, FRAME);
    // Straight up has no horizontal part to turn towards, so the character must keep the direction
    // it had from the dive.
    Walk(character, Vector3::UP, 3, FRAME);
    EXPECT_LT(Angle(character.object().forward(), Vector3::RIGHT), 5);
}

TEST(CharacterActionsTest, JumpsHeadFirstIntoDeepWater) {
    for (const float distance : {1.f, 12.f}) {
        auto& character = MakeSwimmer({-18, distance, 0});
        // Its upper side is exactly at distance, so the character starts standing on it, facing
        // along the pool.
        MakeBox("Board", {-18, distance - 0.5f, 0}, {2, 1, 2});
        character.object().SetRotation(Quaternion::Looking(Vector3::RIGHT));
        RunFrames(5, FRAME);
        EXPECT_TRUE(character.Jump());
        // The dive is decided at the moment of the jump: from 1 m it is an ordinary one, from 12 m
        // it goes head first.
        EXPECT_EQ(character.isDive, distance > 4);
        float deepest = 0;
        for (int i = 0; i < 150; ++i) {
            Walk(character, Vector3::RIGHT, FRAME, FRAME);
            deepest = std::min(deepest, character.object().position().y);
        }
        EXPECT_TRUE(character.isInWater);
        // Three seconds of steering have passed. Only the dive may get below 3 m; the low jump has
        // to stay above that.
        EXPECT_EQ(deepest<-3, distance> 4) << deepest;
        EXPECT_FALSE(character.isDive);
        ClearScene();
    }
}

TEST(CharacterActionsTest, LandsOnItsFeetWhereADiveLedToTheGround) {
    auto& character = MakeSwimmer({-18, 12, 0});
    MakeBox("Board", {-18, 11.5f, 0}, {2, 1, 2});
    character.object().SetRotation(Quaternion::Looking(Vector3::RIGHT));
    RunFrames(5, FRAME);
    character.Jump();
    EXPECT_TRUE(character.isDive);
    // Nothing steers it after the jump, unlike in the test before, so it comes down on solid
    // ground instead of in the water, and that has to end the dive.
    RunFrames(100, FRAME);
    EXPECT_TRUE(character.isGrounded);
    EXPECT_FALSE(character.isDive);
}

TEST(CharacterActionsTest, LeapsOutOfAPool) {
    auto& character = MakeSwimmer({0, 0, 0});
    // Reaches from x = 5 to 15 with its top at -3.8 + 4.2 = 0.4, the height expected at the end.
    MakeBox("Edge", {10, -3.8f, 0}, {10, 8.4f, 10});
    Walk(character, Vector3::RIGHT, 4);
    EXPECT_NEAR(character.object().position().y, -1.1, 0.25);
    // The first jump at the edge is refused; a second one 0.15 s later lifts the character out.
    EXPECT_FALSE(character.Jump());
    Walk(character, Vector3::RIGHT, 0.15f);
    EXPECT_TRUE(character.Jump());
    Walk(character, Vector3::RIGHT, 1.2f);
    EXPECT_NEAR(character.object().position().y, 0.4, 0.02);
    EXPECT_FALSE(character.isInWater);
}

TEST(CharacterActionsTest, ClimbsOutOfTheWater) {
    auto& character = MakeSwimmer({0, 0, 0});
    MakeBox("Shore", {12, -4.5f, 0}, {10, 8, 10}).object().SetRotation(Quaternion::About(Vector3::FORWARD, 25));
    MakeBox("Land", {24, -3.8f, 0}, {20, 10, 40});
    std::vector<bool> changes;
    // Added before any frame runs, so entering the water is recorded as well and back has
    // something to return.
    character.EventOnWater.Add([&](CharacterLocomotion&, bool p_inWater) { changes.push_back(p_inWater); });
    Walk(character, Vector3::RIGHT, 10);
    EXPECT_GT(character.object().position().y, 0);
    EXPECT_TRUE(character.isGrounded);
    EXPECT_FALSE(character.isInWater);
    EXPECT_FALSE(changes.back());
    EXPECT_EQ(character.waterDeep, 1);
}

}  // namespace game::character_actions_test
