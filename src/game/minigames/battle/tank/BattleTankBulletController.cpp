/*
 * Tests the stretch a shell has flown since its last step for hits, and weakens its blast with
 * distance.
 */
#include "game/minigames/battle/tank/BattleTankBulletController.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/render/ParticleSystem.h"

namespace game::battle {

REGISTER(BattleTankBulletController)

void BattleTankBulletController::Init() {
    // Taken before the base Init and just while isInit is unset, so a later Init keeps the first
    // value.
    if (!isInit) maxAreaDamage = move.areaDamage;
    BulletController::Init();
}

float BattleTankBulletController::CalculateDamage(const Vector3& p_targetPosition) const {
    // With a radius of 4, a target 1 away takes three quarters of maxAreaDamage, and one 4 away
    // takes none.
    const float depth = move.areaRadius - Distance(object().position(), p_targetPosition);
    return depth > 0 ? maxAreaDamage * depth / move.areaRadius : 0;
}

void BattleTankBulletController::UpdateMovement(float p_step) {
    move.passTime += p_step;
    UpdateMoveCheckHit(lastPos, object().position());
    lastPos = object().position();
}

float BattleTankBulletController::ActiveHitEffect() {
    Audio::Play("tank_weapons_rocketexplode", {.position = object().position()});
    const float duration = BulletController::ActiveHitEffect();
    if (impactParticles) impactParticles->Play();
    return duration;
}

}  // namespace game::battle
