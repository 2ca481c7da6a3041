// Vectors, rotations, matrices, curves and random numbers.
#include <gtest/gtest.h>

#include "engine/maths/Bounds.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Matrix.h"
#include "engine/maths/Random.h"
#include "support/Make.h"

namespace engine::maths_test {

// The order shows where two angles are combined. With a pitch and a yaw of 90, up first tips to
// forward and is then turned to the right; in the opposite order it would end at forward.
TEST(MathsTest, EulerAnglesTurnAboutZThenXThenY) {
    EXPECT_EQ(Quaternion::FromEuler({0, 90, 0}) * Vector3::FORWARD, Vector3::RIGHT);
    EXPECT_EQ(Quaternion::FromEuler({30, 0, 0}) * Vector3::FORWARD, (Vector3{0, -0.5f, 0.8660254f})) << "a positive pitch looks down";
    EXPECT_EQ(Quaternion::FromEuler({0, 0, 90}) * Vector3::RIGHT, Vector3::UP);
    EXPECT_EQ(Quaternion::FromEuler({90, 90, 0}) * Vector3::UP, Vector3::RIGHT);
    EXPECT_EQ(Quaternion::FromEuler({0, 90, 90}) * Vector3::RIGHT, Vector3::UP);

    // At a pitch of 90 or 270, yaw and roll turn about the same line, so many pairs describe one
    // rotation. The expected answer puts everything into the yaw and leaves the roll at 0. Angles
    // such as 350 must come back as they are and not as -10.
    for (const Vector3 angles : {Vector3{0, 0, 0}, {350, 20, 90}, {10, 359, 181}, {89, 45, 30}, {270, 90, 0}, {90, 300, 0}}) {
        const Vector3 read = Quaternion::FromEuler(angles).euler();
        EXPECT_LT(Distance(read, angles), 0.05f) << ToText(angles) << " is read as " << ToText(read);
    }
}

TEST(MathsTest, RotationsTakeTheShortWay) {
    // The short way leads through 0 and is 40 degrees long. A quarter of it, or a step of 10
    // degrees, ends at 0, which is straight ahead.
    const Quaternion from = Quaternion::About(Vector3::UP, 350), to = Quaternion::About(Vector3::UP, 30);
    EXPECT_NEAR(Angle(from, to), 40, 1e-3f);
    EXPECT_EQ(Slerp(from, to, 0.25f) * Vector3::FORWARD, Vector3::FORWARD);
    EXPECT_EQ(RotateTowards(from, to, 10) * Vector3::FORWARD, Vector3::FORWARD);
    // The step is longer than the way, so the rotation stops at its target.
    EXPECT_EQ(RotateTowards(from, to, 50), to);
    EXPECT_EQ(Lerp(from, to, 2), to) << "the part is kept within 0 and 1";

    // Up and down are included because they are parallel to some of the other directions. Equal or
    // opposite vectors define no axis by their cross product, so Between and Looking need an
    // answer of their own for them.
    const Vector3 directions[] = {Vector3::UP, -Vector3::UP, Vector3::RIGHT, {0.2f, 0.95f, 0.1f}, {3, -4, 12}};
    for (const Vector3& one : directions)
        for (const Vector3& other : {one, -one, Vector3::FORWARD, Vector3{1, 2, 3}}) {
            EXPECT_EQ(Quaternion::Between(one, other) * one.normalized(), other.normalized()) << ToText(one) << " to " << ToText(other);
            EXPECT_EQ(Quaternion::Looking(one, other) * Vector3::FORWARD, one.normalized());
        }
    // This up vector is at a right angle to the direction already, so it must be kept exactly.
    EXPECT_EQ(Quaternion::Looking(Vector3::FORWARD, {1, 1, 0}) * Vector3::UP, (Vector3{1, 1, 0}.normalized()));
}

TEST(MathsTest, VectorsMoveAndTurnTowardsOthers) {
    // Its length is 1, which the next checks rely on.
    const Vector3 from{0.8f, 0.6f, 0};
    EXPECT_NEAR(Dot(Slerp(from, -from, 0.5f), from), 0, 1e-5f) << "halfway to the opposite is at a right angle";
    // The length is blended as well as the direction: halfway from 1 to 3 is 2.
    EXPECT_NEAR(Slerp(from, -from * 3, 0.5f).length(), 2, 1e-5f);
    // Turns by 0.5235988 radians, which are 30 degrees, and lengthens by 0.1. The result is 1.1 *
    // sin 30° = 0.55 to the right and 1.1 * cos 30° = 0.9526 forward.
    EXPECT_EQ(RotateTowards(Vector3::FORWARD, Vector3::RIGHT * 2, 0.5235988f, 0.1f), (Vector3{0.55f, 0, 0.9526279f}));
    // A zero vector has no direction to turn to, so only the length moves, from 1 to 0.9.
    EXPECT_EQ(RotateTowards(Vector3::FORWARD, Vector3(), 1, 0.1f), Vector3::FORWARD * 0.9f);
    EXPECT_EQ(MoveTowards(from, {5, 5, 5}, 100), (Vector3{5, 5, 5}));
    EXPECT_EQ(MoveTowards(Vector3(), {0, 5, 0}, 2), (Vector3{0, 2, 0}));

    EXPECT_EQ(Angle(Vector3::FORWARD, {0.8660254f, 0, -0.5f}), 120);
    EXPECT_NEAR(SignedAngle(Vector3::FORWARD, Vector3::RIGHT, Vector3::UP), 90, 1e-4f);
    EXPECT_NEAR(SignedAngle(Vector3::RIGHT, Vector3::FORWARD, Vector3::UP), -90, 1e-4f);
    EXPECT_EQ(Vector3().normalized(), Vector3());
    // Measured across 0, and without a sign.
    EXPECT_EQ(AngleBetween(350, 10), 20);
    EXPECT_EQ(AngleBetween(0, 180), 180);
    EXPECT_EQ(AngleBetween(0, -180), 180);
    // Halves are rounded to the even number, so 2.5 goes down and 3.5 goes up.
    EXPECT_EQ(Round(2.5f), 2);
    EXPECT_EQ(Round(3.5f), 4);
    EXPECT_EQ(Truncate(-2.9f), -2);
    // A plain cast of such values is undefined in C++, so Truncate has to limit them itself and
    // turn NAN into 0.
    EXPECT_EQ(Truncate(1e20f), INT32_MAX);
    EXPECT_EQ(Truncate(NAN), 0);
}

TEST(MathsTest, DampedMovesArriveWithoutGoingBeyond) {
    for (const float step : {0.001f, 0.02f, 0.3f, 5.f}) {  // including steps longer than the smoothing time
        float place = 0, velocity = 0;
        // With a step of 5 the loop runs just once, so a single call must come within 0.02 of the
        // target.
        for (float time = 0; time < 1 && place != 10; time += step) {
            const float before = place;
            place = SmoothDamp(place, 10, velocity, 0.2f, 1000, step);
            EXPECT_GE(place, before);
            EXPECT_LE(place, 10);
        }
        EXPECT_NEAR(place, 10, 0.02f) << step;
    }
    float velocity = 0;
    EXPECT_NEAR(SmoothDamp(0, 1, velocity, 0.3f, 1000, 0.1f), 0.1451368f, 1e-5f);
    EXPECT_NEAR(velocity, 2.2796352f, 1e-4f);
    // The velocity is set back to 0 within the call, because SmoothDamp carries it over from the
    // call before.
    EXPECT_NEAR(SmoothDamp(0, 100, velocity = 0, 1, 2, 0.01f), 0.0004f, 1e-4f) << "the speed is limited";
    // A smoothing time of 0 must lead straight to the target instead of dividing by zero.
    EXPECT_NEAR(SmoothDamp(3, 1, velocity, 0, INFINITY, 0.1f), 1, 1e-5f);
}

TEST(MathsTest, CurvesRunSmoothlyThroughTheirKeys) {
    // A key holds its time, its value, the slope on arrival and the slope on leaving. At time 1,
    // halfway between the first two keys, the mean of the values is 2, and the slopes add 2 / 8 *
    // (2 - -1) = 0.75, which gives 2.75. Before the first and after the last key the value stays
    // constant.
    const Curve curve({{0, 1, 0, 2}, {2, 3, -1, 0}, {3, 0, 0, 0}});
    const std::pair<float, float> values[] = {{-1, 1}, {0, 1}, {1, 2.75f}, {2, 3}, {2.5f, 1.5f}, {3, 0}, {9, 0}};
    for (const auto& [time, value] : values) EXPECT_FLOAT_EQ(curve.At(time), value) << time;
    EXPECT_NEAR((curve.At(0.001f) - 1) / 0.001f, 2, 0.01f) << "it leaves a key with its slope";
    EXPECT_NEAR((3 - curve.At(1.999f)) / 0.001f, -1, 0.01f) << "and arrives with that of the next";
    // Without keys, a curve returns the time itself.
    EXPECT_FLOAT_EQ(Curve().At(0.3f), 0.3f);
}

TEST(MathsTest, MatricesAndTheirInverses) {
    // Position, rotation and scale, in this order. The scale is uneven so that an inverse that
    // merely swaps rows and columns would fail.
    const Matrix place = Matrix::Of({1, 2, 3}, Quaternion::FromEuler({20, 90, 180}), {2, 1, 0.5f});
    EXPECT_EQ(place * Vector3(), (Vector3{1, 2, 3}));
    // The perspective matrix returns the point only if the multiplication divides by the fourth
    // coordinate both ways.
    for (const Matrix& matrix : {place, Matrix::Perspective(60, 1.5f, 0.3f, 100), Matrix::Orthographic(5, 2, -1, 1) * place})
        EXPECT_EQ(matrix.inverse() * (matrix * Vector3{3, -2, 7}), (Vector3{3, -2, 7}));
}

TEST(MathsTest, RaysMeetBoxesAndPlanes) {
    // Centre and half the size, so the box reaches from 8 to 12 along z.
    const Bounds box = Bounds::Around({0, 0, 10}, {1, 1, 2});
    float distance = 0;
    // The direction has a length of 5, yet the distance is 8 in units of space and not in
    // multiples of the direction.
    EXPECT_TRUE(box.Intersects(Ray{{}, {0, 0, 5}}, distance));
    EXPECT_EQ(distance, 8);
    EXPECT_TRUE(box.Intersects(Ray{{0, 0, 11}, Vector3::FORWARD}, distance));
    EXPECT_EQ(distance, -3) << "from inside the entry lies behind";
    EXPECT_FALSE(box.Intersects(Ray{{}, -Vector3::FORWARD}, distance));
    EXPECT_FALSE(box.Intersects(Ray{{1.1f, 0, 0}, Vector3::FORWARD}, distance));
    EXPECT_TRUE(box.Intersects(Bounds::Around({2, 0, 10}, {1, 1, 1}))) << "touching counts";

    // A point and a normal. The normal has a length of 2, which must not change the distance: from
    // height 5 down to 1 is 4.
    const Plane ground = Plane::Through({0, 1, 0}, {0, 2, 0});
    EXPECT_TRUE(ground.Intersects(Ray{{0, 5, 0}, {0, -1, 0}}, distance));
    EXPECT_EQ(distance, 4);
    EXPECT_FALSE(ground.Intersects(Ray{{0, 5, 0}, Vector3::UP}, distance));
    // A ray parallel to the plane never meets it, and would otherwise divide by zero.
    EXPECT_FALSE(ground.Intersects(Ray{{0, 5, 0}, Vector3::RIGHT}, distance));
}

TEST(MathsTest, RandomNumbersRepeatAfterTheSameSeed) {
    Random::Seed(7);
    std::vector<int> drawn;
    for (int i = 0; i < 6; ++i) drawn.push_back(Random::Int(-3, 3));
    // These numbers pin down the generator itself. Any change to how it draws or scales will show
    // here. The upper bound is excluded, so 3 cannot occur.
    EXPECT_EQ(drawn, (std::vector{-1, -3, 2, 0, -1, -2}));
    // An empty range returns its lower bound.
    EXPECT_EQ(Random::Int(5, 5), 5);

    bool hasFirst = false, hasLast = false;
    float least = 1, most = 0;
    // Enough draws for both ends of the range to turn up and for the noise to come near its
    // extremes. Its second coordinate is negative, so that rounding below zero is covered too.
    for (int i = 0; i < 10000; ++i) {
        const int number = Random::Int(0, 4);
        hasFirst |= number == 0;
        hasLast |= number == 3;
        EXPECT_TRUE(number >= 0 && number < 4);
        EXPECT_LE(Random::InSphere().length(), 1.00001f);
        const float height = Noise(static_cast<float>(i) * 0.13f, static_cast<float>(i) * -0.07f);
        least = std::min(least, height);
        most = std::max(most, height);
    }
    EXPECT_TRUE(hasFirst && hasLast);
    EXPECT_TRUE(least >= 0 && least < 0.3f && most > 0.7f && most <= 1) << least << " to " << most;
    EXPECT_EQ(Noise(2, 5), 0.5f);
}

}  // namespace engine::maths_test
