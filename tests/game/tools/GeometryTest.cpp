/*
 * Pins down the conventions of the angle, position and gizmo helpers with small worked cases. The
 * angle and position helpers are called directly and compared with expected numbers. The gizmos
 * draw through a replaceable function, which the last test points at a list so that the lines can
 * be counted and measured.
 */
#include <gtest/gtest.h>

#include "game/tools/geometry/CustomGizmos.h"
#include "game/tools/geometry/MathTools.h"
#include "game/tools/geometry/PositionTools.h"
#include "support/Make.h"

namespace game::editor_tool::geometry_test {

TEST(GeometryTest, AnglesWrapAndClampByTheirConventions) {
    using Maths = MathTools;
    // Each pair is a computed value and the expected one, and a failure prints the index counted
    // from 0. A range may run through zero: from 340 to 20, an angle of 40 goes to the nearer end,
    // 20, and -50, which is 310, goes to 340. Halves round to the even digit, so 0.125 becomes
    // 0.12 but 0.375 becomes 0.38.
    const std::pair<float, float> cases[] = {
        {Maths::NormalizeAngle(360), 360},
        {Maths::NormalizeAngleInDegree(360), 0},
        {Maths::NormalizeAngleInDegree(-30), 330},
        {Maths::ClampAngle(350, 340, 20), 350},
        {Maths::ClampAngle(40, 340, 20), 20},
        {Maths::ClampAngle(-50, 340, 20), 340},
        {Maths::ClampAngle180(300, 330, 30), 330},
        {Maths::ClampEuler({350, 0, 0}, {20, 0, 0}, {355, 0, 0}).x, 355},
        {Maths::FixedPercent(150), 100},
        {Maths::FixedPercent(0.125f), 0.12f},
        {Maths::FixedPercent(0.375f), 0.38f},
        {Maths::NormalizePeak(5, 0, 10), 1},
        {Maths::NormalizePeak(7.5f, 0, 10, 2), 0.25f},
        {Maths::NormalizePeak(11, 0, 10), 0},
        {Maths::NormalizeRange(9, 0, 10, 2), 0.5f},
        {Maths::VectorAngle(Vector3::FORWARD, -Vector3::RIGHT, Vector3::UP), 270},
        {Maths::CalculateAngularVelocity({0, 0, -9}, {0, 0, 4}, {0, 100, 0}), 1},
        {CustomGizmos::GetCircleDegrees(1), 90},
        {CustomGizmos::GetCircleDegrees(10), 13.5f},
        {CustomGizmos::GetCircleDegrees(200), 1.5f},
        {CustomGizmos::GetBestDegrees(1, 90), 30},
    };
    for (std::size_t i = 0; i < std::size(cases); ++i) EXPECT_NEAR(cases[i].first, cases[i].second, 1e-3f) << "case " << i;
}

TEST(GeometryTest, ASquareContainsItsNearEdgeButNotItsFarOne) {
    const std::vector<Vector3> square{{0, 0, 0}, {2, 0, 0}, {2, 0, 2}, {0, 0, 2}};
    // The height of 7 must not matter, since the outline is compared in x and z alone.
    EXPECT_TRUE(MathTools::ContainsPoint(square, {1, 7, 0}));
    EXPECT_FALSE(MathTools::ContainsPoint(square, {1, 0, 2}));
    EXPECT_FALSE(MathTools::ContainsPoint(square, {3, 0, 1}));
}

TEST(GeometryTest, BearingsArePositiveToTheRightAndIgnoreScale) {
    SceneObject& east = MakeAt("Facing east", {1, 0, 1});
    // Turned by 90 degrees it faces along x, so its right is -z and the point {2, 0, 0} lies 45
    // degrees to the right. The scale of 3 is there to show that it changes no result: two metres
    // ahead is still {3, 0, 1}.
    east.SetLocalPlace({1, 0, 1}, Quaternion::About(Vector3::UP, 90), Vector3::ONE * 3);
    EXPECT_NEAR(PositionTools::GetSignedDirectionAngle(&east, {2, 0, 0}), 45, 0.01f);
    // The point is 90 degrees to the left, given here as a fraction of 180, hence -0.5.
    EXPECT_NEAR(PositionTools::GetDirectionAngleByPosition(east, {1, 0, 5}), -0.5f, 0.01f);
    EXPECT_NEAR(PositionTools::CourseDeviation(east, {1, 0, 5}), 1, 0.01f) << "the one that is positive to the left";
    EXPECT_LT(Distance(PositionTools::GetWorldPosition(&east, {0, 0, 2}), {3, 0, 1}), 1e-4f);
    const Vector3 end = PositionTools::GetPositionByAngleAndRadius({}, 120, 10);
    EXPECT_LT(Distance(PositionTools::GetClampedPosition({}, end, 4, 90), {10, 4, 0}), 1e-3f);
}

// Lives outside the test because the drawing function stays installed after the test has returned.
std::vector<std::pair<Vector3, Vector3>> lines;

TEST(GeometryTest, GizmosEndWhereTheyShouldAndSurviveAStepOfZero) {
    CustomGizmos::drawLine = [](const Vector3& p_from, const Vector3& p_to) { lines.emplace_back(p_from, p_to); };
    SceneObject& target = MakeAt("Target", {});
    CustomGizmos::Circle({}, 1, 0, false);
    CustomGizmos::Arc(&target, 1, 0, 0, 90, 0, false);
    EXPECT_TRUE(lines.empty());

    CustomGizmos::ArrowArc(&target, 2, 30, 0, 90, 5, false);
    ASSERT_EQ(lines.size(), 4u * 3);
    EXPECT_LT(Distance(lines[9].second, {3, 5, 0}), 1e-4f);

    CustomGizmos::OffsetPath({}, 1, {10, 0, 0}, 2, false, false);
    // The path from 0 to 10 is shortened by 1 at its start and by 2 at its end.
    EXPECT_EQ(lines.back(), std::pair(Vector3{1, 0, 0}, Vector3{8, 0, 0}));

    lines.clear();
    CustomGizmos::Capsule(target, {}, {0, 0, 4}, 1);
    // The nearest point of the axis lies between the centres of the two caps, z 1 and z 3. The tip
    // at z 4, for example, is measured from z 3 and is 1 away, which is the radius.
    for (const auto& [from, to] : lines) EXPECT_NEAR(Distance(to, {0, 0, std::clamp(to.z, 1.f, 3.f)}), 1, 1e-3f);
}

}  // namespace game::editor_tool::geometry_test
