/*
 * Copies the physical settings of a body and its capsule into a value with Of, and writes them
 * back with GiveTo, so both must cover the same fields.
 */
#include "game/world/player/WorldPlayerConfig.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldPlayerConfig)

WorldPlayerConfig WorldPlayerConfig::Of(const RigidBody& p_body, const CapsuleCollider& p_capsule) {
    // Filled by position, so the order must match the field declarations; two swapped floats would
    // still compile.
    return {p_body.mass,        p_body.drag,       p_body.angularDrag, p_body.usesGravity,
            p_body.isKinematic, p_capsule.surface, p_capsule.radius,   p_capsule.height};
}

void WorldPlayerConfig::GiveTo(RigidBody& p_body, CapsuleCollider& p_capsule) const {
    p_body.mass = _rbMass;
    p_body.drag = _rbDrag;
    p_body.angularDrag = _rbADrag;
    p_body.usesGravity = _rbisGravity;
    p_body.isKinematic = _rbisKinematic;
    p_capsule.surface = _collMat;
    p_capsule.radius = _collRadius;
    p_capsule.height = _collHeight;
}

}  // namespace game
