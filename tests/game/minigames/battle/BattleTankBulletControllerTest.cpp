/*
 * Shoots a shell built from a JSON template, then checks its damage by distance and that removing
 * all bullets destroys it.
 */
#include "game/minigames/battle/tank/BattleTankBulletController.h"

#include <gtest/gtest.h>

#include "engine/Frame.h"
#include "game/combat/weapons/BulletManager.h"

namespace game::battle::tank_bullet_test {

TEST(BattleTankBulletControllerTest, IsMovedByOthersAndHurtsLessFartherOut) {
    SceneObject& model =
        Templates::Parse("Shell", R"({ "battle::BattleTankBulletController": { "move": { "speed": 9, "areaDamage": 40, "areaRadius": 4 } } })");
    const auto shell = BulletManager::GenerateBullet(&model).As<BattleTankBulletController>();
    shell->SetMoveDirection(Vector3::FORWARD);
    shell->Shoot();
    Frame::Run(0.2f);
    // After 0.2 seconds at speed 9 it still does full damage at the origin. At 3 of 4 units, 40 ×
    // (1 − 3/4) = 10 remains.
    for (const auto& [distance, damage] : {std::pair{0.f, 40.f}, {3, 10}, {5, 0}}) EXPECT_FLOAT_EQ(shell->CalculateDamage({0, 0, distance}), damage);
    BulletManager::RemoveAllBullets();
    Frame::Run(0.02f);
    EXPECT_FALSE(shell);
}

}  // namespace game::battle::tank_bullet_test
