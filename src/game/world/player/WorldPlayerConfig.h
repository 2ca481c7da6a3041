#pragma once

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/Engine.h"

namespace game {

// The body that a player has for one way of moving.
struct WorldPlayerConfig {
    EXPOSE(WorldPlayerConfig, void, _rbMass, _rbDrag, _rbADrag, _rbisGravity, _rbisKinematic, _collMat, _collRadius, _collHeight)
public:
    float _rbMass = 1, _rbDrag = 0, _rbADrag = 0.05f;
    bool _rbisGravity = true, _rbisKinematic = false;
    PhysicsMaterial _collMat;
    float _collRadius = 0.3f, _collHeight = 1.75f;

    static WorldPlayerConfig Of(const RigidBody& p_body, const CapsuleCollider& p_capsule);
    void GiveTo(RigidBody& p_body, CapsuleCollider& p_capsule) const;
};

}  // namespace game
