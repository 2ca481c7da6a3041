#pragma once

#include "game/world/objects/machines/WorldComponentPushForce.h"

namespace engine {
class ParticleSystem;
class Sound;
}  // namespace engine

namespace game {

class WorldComponentEffectRotator;

// A rotor that always lifts, or a propeller that always pulls forward, whichever way it is mounted.
class WorldComponentPropeller : public WorldComponentPushForce {
    EXPOSE(WorldComponentPropeller, WorldComponentPushForce, particleEffect, propellerDirection, rotator, sfxID)
public:
    Ref<SceneObject> particleEffect;
    Vector3 propellerDirection = Vector3::UP;  // the spin axis in the part's own frame
    Ref<WorldComponentEffectRotator> rotator;
    std::string sfxID;

    Vector3 worldPropellerDirection() const { return object().rotation() * propellerDirection; }

    void ActivateComponent(bool p_activate) override;
    void ActiveForceEffect() override;
    WorldObjectForceDirection CalculateForceDirectionFromCenterObject(const SceneObject& p_center) override;
    void OnPhysicsStep() override;

private:
    Ref<Sound> sfx;
    Ref<ParticleSystem> particle;
};

}  // namespace game
