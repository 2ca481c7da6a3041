/*
 * Ramps a throttle up while the force effect is called and down once the force is off, so the
 * flame outlasts the push.
 */
#include "game/world/objects/machines/WorldComponentBooster.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/render/ParticleSystem.h"
#include "game/world/objects/machines/WorldComponentEffectRotator.h"

namespace game {

REGISTER(WorldComponentBooster)

namespace {
constexpr float THROTTLE_RATE = 10;  // per second, up and down
}

void WorldComponentBooster::ActivateComponent(bool p_activate) {
    WorldComponentPushForce::ActivateComponent(p_activate);
    if (!particle && particleEffect) particle = particleEffect->GetInChildren<ParticleSystem>();
    if (particle) particle->Stop();
}

void WorldComponentBooster::ActiveForceEffect() {
    if (rotator) rotator->Rotate();
    throttle = std::min(maxThrottle, throttle + THROTTLE_RATE * Clock::delta());
    if (particle && !particle->isPlaying()) particle->Play();
    // A sound that still plays is left alone, so repeated calls don't stack copies.
    if (isSoundActivated && (!sfx || !sfx->isPlaying) && !sfxID.empty()) sfx = Audio::Play(sfxID, &object());
}

void WorldComponentBooster::OnFrame() {
    if (isForceActivated || throttle <= 0) return;
    // From a throttle of 10 the flame lasts one more second. The check above ends the countdown at
    // 0 or just below, so Stop() runs once per fade.
    throttle -= THROTTLE_RATE * Clock::delta();
    if (throttle <= 0 && particle) particle->Stop();
}

void WorldComponentBooster::OnLateFrame() {
    if (isSoundActivated || !sfx) return;
    sfx->Stop();
    sfx = nullptr;
}

}  // namespace game
