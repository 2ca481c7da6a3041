/*
 * Moves a capsule by sweeps and writes the final position to its object once. Move leaves
 * overlaps, rises, slides sideways and drops, in this order. The helpers share `middle`, the trial
 * center from which each sweep starts, and stop GAP short of what they hit.
 */
#include "engine/physics/CharacterController.h"

#include "engine/physics/Cast.h"

namespace engine {

REGISTER(CharacterController)

// The distance that the capsule keeps from solid colliders, so that no sweep starts inside one.
constexpr float GAP = 0.01f;

void CharacterController::Move(const Vector3& p_motion) {
    if (!isOn()) return;
    Physics::Sync();
    if (!state->shape) return;
    const Vector3 start = object().ToWorld(center);
    middle = start;
    LeaveWhatItStandsIn();

    // Must be read before the reset below; LeaveWhatItStandsIn may just have updated hasGround
    // through Drop.
    const bool isWalking = hasGround && p_motion.y <= 0 && p_motion.flat() != Vector3();
    hasGround = false;
    const float lift = Rise(isWalking ? stepHeight : std::max(0.f, p_motion.y));
    Slide(p_motion.flat());
    // Takes back the lift too: raised by 0.3 with a motion of -0.1, the capsule drops by up to
    // 0.4. Moving upwards leaves hasGround false.
    if (p_motion.y <= 0) Drop(lift - p_motion.y);
    object().SetPosition(object().position() + middle - start);

    const auto& shape = static_cast<const btCapsuleShape&>(*state->shape->shape);
    // Since the capsule keeps GAP away from colliders, only a wider one overlaps those it touches.
    btCapsuleShape reach(shape.getRadius() + 2 * GAP, 2 * shape.getHalfHeight());
    Overlap touched(reach, {middle, object().rotation()}, ALL_LAYERS, Triggers::IGNORE);
    touched.mover = this;
    touched.Run();
    for (const Ref<Collider>& collider : touched.InOrder())
        if (collider && isOn()) EventTouch(*collider);
}

// Resolves an overlap after code has placed the capsule: moves it on top of a collider that is no higher than a step, and otherwise out of it.
void CharacterController::LeaveWhatItStandsIn() {
    auto& shape = static_cast<btConvexShape&>(*state->shape->shape);
    const auto findPenetration = [&] {
        Overlap overlap(shape, {middle, object().rotation()}, ALL_LAYERS, Triggers::IGNORE);
        overlap.mover = this;
        overlap.Run();
        return overlap.penetration;
    };
    Vector3 penetration = findPenetration();
    if (penetration == Vector3()) return;
    const Vector3 before = middle;
    middle += Vector3::UP * stepHeight;
    if (findPenetration() == Vector3()) return Drop(stepHeight);
    middle = before;
    // Leaving the deepest overlap may push the capsule into another collider, hence several
    // rounds.
    for (int i = 0; i < 4 && penetration != Vector3(); ++i) {
        middle += penetration + penetration.normalized() * GAP;
        penetration = findPenetration();
    }
}

float CharacterController::Rise(float p_height) {
    const Hit hit = Sweep(Vector3::UP * p_height);
    const float height = hit ? std::max(0.f, hit.distance - GAP) : p_height;
    middle += Vector3::UP * height;
    return height;
}

void CharacterController::Slide(Vector3 p_motion) {
    for (int i = 0; i < 4 && p_motion != Vector3(); ++i) {
        const Hit hit = Sweep(p_motion);
        const Vector3 done = hit ? p_motion.normalized() * std::max(0.f, hit.distance - GAP) : p_motion;
        middle += done;
        if (!hit) return;
        // The flattened normal changes only the horizontal motion: a rest of (0.6, 0, 0.8) at a
        // wall facing (-1, 0, 0) becomes (0, 0, 0.8).
        p_motion = ProjectOnPlane(p_motion - done, hit.normal.flat().normalized());
    }
}

void CharacterController::Drop(float p_height) {
    const Hit hit = Sweep(-Vector3::UP * p_height);
    if (!hit) {
        middle -= Vector3::UP * p_height;
        return;
    }
    const float done = std::max(0.f, hit.distance - GAP);
    middle -= Vector3::UP * done;
    hasGround = Angle(hit.normal, Vector3::UP) <= steepest;
    // The rest of the fall follows the slope: 0.2 at 60 degrees becomes about 0.17 along it.
    if (!hasGround) Slide(ProjectOnPlane(-Vector3::UP * (p_height - done), hit.normal));
}

// Sweeps the capsule along a motion, extended by the gap.
Hit CharacterController::Sweep(const Vector3& p_motion) const {
    if (p_motion == Vector3()) return {};
    const float length = p_motion.length();
    // Looking further keeps the gap at the end too: moving 1 m towards a wall 1.005 m away stops
    // at 0.995.
    Cast cast({middle, p_motion}, length + GAP, ALL_LAYERS, Triggers::IGNORE, static_cast<const btConvexShape*>(state->shape->shape.get()),
              object().rotation());
    cast.mover = this;
    cast.Run();
    return cast.hit;
}

}  // namespace engine
