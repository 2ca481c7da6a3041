/*
 * Adds sound, particles and a spinning rotor to the push of the base class, and turns that push so
 * that it lifts or pulls forward however the part is mounted. The base calls ActiveForceEffect
 * while the force acts, which starts the effects. OnPhysicsStep ends them once the body has slowed
 * down.
 */
#include "game/world/objects/machines/WorldComponentPropeller.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/render/ParticleSystem.h"
#include "game/world/objects/machines/WorldComponentEffectRotator.h"

namespace game {

REGISTER(WorldComponentPropeller)

namespace {
constexpr float RESTING_SPEED = 0.1f;  // speed of the machine up to which a rotor stands still when it does not push
}

void WorldComponentPropeller::ActivateComponent(bool p_activate) {
    WorldComponentPushForce::ActivateComponent(p_activate);
    if (!particle && particleEffect) particle = particleEffect->GetInChildren<ParticleSystem>();
    if (particle) particle->Stop();
}

void WorldComponentPropeller::ActiveForceEffect() {
    if (rotator) rotator->Rotate();
    if (isSoundActivated && (!sfx || !sfx->isPlaying) && !sfxID.empty()) sfx = Audio::Play(sfxID, &object());
    if (particle) particle->Play();
}

WorldObjectForceDirection WorldComponentPropeller::CalculateForceDirectionFromCenterObject(const SceneObject& p_center) {
    using enum WorldObjectForceDirection;
    // A rotor mounted upside down has a fromUp of 180, so the sign stays -1 and the force runs
    // against its spin axis, which is up again.
    const float fromUp = Angle(p_center.up(), worldPropellerDirection()), fromForward = Angle(p_center.forward(), worldPropellerDirection());
    float sign = -1;
    if (fromUp <= 45 || fromUp >= 135) {
        forceDirectionFromCenter = UPWARD;
        if (fromUp <= 45) sign = 1;
    } else if (fromForward <= 45 || fromForward >= 135) {
        forceDirectionFromCenter = FORWARD;
        if (fromForward <= 45) sign = 1;
    } else {
        forceDirectionFromCenter = Angle(p_center.right(), object().up()) <= 90 ? LEFT : RIGHT;
    }
    // Derived from the spin axis, not from the previous forceDirection, so that a repeated call
    // gives the same result.
    forceDirection = propellerDirection * sign;
    return forceDirectionFromCenter;
}

void WorldComponentPropeller::OnPhysicsStep() {
    // The base must run first, as it clears the flags that isIdle() reads.
    WorldComponentPushForce::OnPhysicsStep();
    if (!rigid || rigid->velocity.length() > RESTING_SPEED) return;
    if (!isSoundActivated && sfx) {  // until then, it is heard as the machine coasts
        sfx->Stop();
        sfx = nullptr;
    }
    if (!isIdle()) return;
    if (rotator) rotator->Stop();
    if (particle) particle->Stop();
}

}  // namespace game
