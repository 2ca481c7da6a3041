// How a client validates the hits that other players report, who have seen their target with latency.
#include "game/combat/weapons/HitValidator.h"

#include <gtest/gtest.h>

#include "engine/Frame.h"
#include "game/combat/weapons/BulletManager.h"
#include "game/core/LayerHelper.h"
#include "support/Make.h"

namespace game::hit_validator_test {

// The target stands at the origin. Bob shoots along z from a distance of 5 m.
class HitValidatorTest : public testing::Test {
protected:
    static void Run(float p_seconds) {
        for (float time = 0.01f; time < p_seconds; time += 0.02f) Frame::Run(0.02f);
    }
    static void Shoot(float p_areaRadius = 0) {
        const auto& prefab = Make<BulletController>(R"({ "active": false, "BulletController": {
            "move": { "type": "DIRECTION", "time": "LIFE_TIME", "hitCheck": "RAYCAST", "speed": 50, "lifeTime": 0.5, "damage": 10 } } })");
        BulletController& bullet = *BulletManager::GenerateBullet(&prefab.object());
        bullet.owner = "bob";
        bullet.move.areaRadius = p_areaRadius;
        bullet.SetHitLayerMask({LAYER_DEFAULT, LayerHelper::LAYER_PLAYER});
        bullet.SetInitPosition({0, 1, -5});
        bullet.SetMoveDirection(Vector3::FORWARD);
        bullet.Shoot();
    }
    // Reports the same hit several times, and returns how many of them are accepted.
    int Report(int p_times, const std::string& p_shooter = "bob", float p_damage = 10) {
        int believed = 0;
        for (int i = 0; i < p_times; ++i) validator.Report(p_shooter, target, p_damage, [&] { ++believed; });
        Run(1.6f);  // until the validator has forgotten earlier reports
        return believed;
    }

    HitValidator& validator = SceneObject::Make("Match").Add<HitValidator>();
    SceneObject& target = SceneObject::Make("Target").Add<PositionHistory>().object();
};

TEST_F(HitValidatorTest, BelievesAShotThatCameNearWhereTheTargetHasJustBeen) {
    EXPECT_EQ(Report(1), 0) << "nobody has fired";
    Shoot();
    EXPECT_EQ(Report(1, "carl"), 0) << "it was bob";
    Shoot();
    EXPECT_EQ(Report(1, "bob", 11), 0) << "more than the shot does";
    Shoot();
    target.SetPosition({4, 0, 0});
    EXPECT_EQ(Report(2), 1) << "bob still saw the target where it was, and one shot hits once";
    Shoot();
    EXPECT_EQ(Report(1), 0) << "by now it has been elsewhere for long";
    target.SetPosition({});
    Run(1);
    Shoot();
    EXPECT_EQ(Report(9, "bob", 0), 2) << "each would score";
}

TEST_F(HitValidatorTest, OnlyBlastsReachBehindCover) {
    Make<BoxCollider>(R"({ "at": [0, 0, -0.5], "BoxCollider": { "size": [4, 4, 0.2] } })");
    Run(1);
    Shoot();
    EXPECT_EQ(Report(1), 0);
    Shoot(2);
    EXPECT_EQ(Report(1), 1);
}

TEST_F(HitValidatorTest, SceneryInWhichTheTargetSitsIsNoCover) {
    target.layer = LayerHelper::LAYER_PLAYER;
    SphereCollider& body = target.Add<SphereCollider>();
    body.center = Vector3::UP;
    body.radius = 0.7f;
    Make<BoxCollider>(R"({ "at": [0, 0, 0.7], "BoxCollider": { "size": [4, 4, 2] } })");
    Run(1);
    Shoot();
    EXPECT_EQ(Report(1), 1);
}

}  // namespace game::hit_validator_test
