#pragma once

#include "game/combat/weapons/BulletController.h"

namespace game::battle {

// A tank's shell. Its owner moves it, and its blast pushes no bodies.
class BattleTankBulletController : public BulletController {
    EXPOSE(BattleTankBulletController, BulletController)
public:
    float maxAreaDamage = 0;  // the value of the template

    void Init() override;
    float CalculateDamage(const Vector3& p_targetPosition) const;

    void OnLateFrame() override {}  // the next physics step tests the whole distance since the last one

protected:
    void Launch() override { move.direction = {}; }
    void UpdateMovement(float p_step) override;
    void ProcessExplodeForce(const Ref<RigidBody>&, float) override {}
    float ActiveHitEffect() override;
};

}  // namespace game::battle
