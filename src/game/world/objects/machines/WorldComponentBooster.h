#pragma once

#include "game/world/objects/machines/WorldComponentPushForce.h"

namespace engine {
class ParticleSystem;
class Sound;
}  // namespace engine

namespace game {

class WorldComponentEffectRotator;

// A thruster, whose flame lingers for a moment after the last push.
class WorldComponentBooster : public WorldComponentPushForce {
    EXPOSE(WorldComponentBooster, WorldComponentPushForce, particleEffect, rotator, maxThrottle, sfxID)
public:
    Ref<SceneObject> particleEffect;
    Ref<WorldComponentEffectRotator> rotator;
    float maxThrottle = 10;
    std::string sfxID;

    void ActivateComponent(bool p_activate) override;
    void ActiveForceEffect() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    float throttle = 0;
    Ref<Sound> sfx;
    Ref<ParticleSystem> particle;
};

}  // namespace game
