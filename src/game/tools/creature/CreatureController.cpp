/*
 * Drives the legs of a creature and fits its body to their footholds. Each frame first tilts and
 * lifts the body by the step points of the legs, then works out the length of a cycle, and lets
 * the next leg step once its share of the cycle has passed.
 */
#include "game/tools/creature/CreatureController.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(CreatureController)

void CreatureController::OnStart() {
    for (const ProceduralLegPlacement& leg : LiveList(legs))
        averageRotationRadius += object().ToLocal(leg.restingPosition()).flat().length() / static_cast<float>(legs.size());
}

void CreatureController::OnFrame() {
    if (legs.empty()) return;
    if (useAlignment) AlignToFeet();
    if (dynamicGait) {
        const float turnSpeed = std::abs(averageRotationRadius * rSpeed * 2 * std::numbers::pi_v<float> / DEGREES);
        // At 2 metres per second, a distance of 1 gives a cycle of 0.5 seconds. At rest the
        // quotient is infinite, so no leg steps.
        timeBetweenSteps = grounded ? maxTargetDistance / std::max(worldVelocity.length(), turnSpeed) : 0.25f;
    }
    if (Clock::time() > lastStep + timeBetweenSteps / static_cast<float>(legs.size())) StepNextLeg();
}

void CreatureController::AlignToFeet() {
    constexpr float TILT_RATE = 22.5f, FALL_SPEED = 20;
    SceneObject& body = object();
    Vector3 normal;
    float heights = 0, feet = 0;
    grounded = false;
    for (std::size_t i = 0; i < legs.size(); ++i) {
        const Ref<ProceduralLegPlacement> leg = legs[i], next = legs.at(nextLegTri.at(i));
        if (!leg || !next) continue;
        // Both sides have unit length, so the length of the product is the sine of the angle at
        // the foot. Its sign depends on which neighbour nextLegTri names.
        const Vector3 triangle = Cross((body.position() - leg->stepPoint).normalized(), (next->stepPoint - leg->stepPoint).normalized());
        normal += triangle * sensitivityCurve.At(triangle.length()) + (leg->legGrounded ? leg->stepNormal : body.forward());
        heights += body.ToLocal(leg->stepPoint).y;
        ++feet;
        grounded |= leg->legGrounded;
    }
    if (feet == 0) return;
    dist = heights / feet;
    body.SetRotation(Slerp(body.rotation(), Quaternion::Looking(ProjectOnPlane(body.forward(), normal), normal), Clock::delta() * TILT_RATE));
    // Closes half of the gap per frame: with a desired height of -1 and a measured one of -0.6,
    // the body rises by 0.2.
    body.SetPosition(body.position() - (grounded ? body.up() * ((desiredSufaceDist - dist) / 2) : Vector3::UP * (Clock::delta() * FALL_SPEED)));
}

void CreatureController::StepNextLeg() {
    // Advances even past a missing leg, so that the next frame tries the one after it.
    index = (index + 1) % legs.size();
    const Ref<ProceduralLegPlacement> stepping = legs[index];
    if (!stepping) return;
    for (ProceduralLegPlacement& leg : LiveList(legs)) leg.MoveVelocity(CalculateLegVelocity(leg));
    stepping->stepDuration = std::min(1.f, stepDurationRatio * timeBetweenSteps / static_cast<float>(legs.size()));
    // Has to be set before Step, which aims with it.
    stepping->worldVelocity = CalculateLegVelocity(*stepping);
    stepping->Step();
    lastStep = Clock::time();
}

// Returns how far the body's motion moves the resting position of a leg in half a cycle.
Vector3 CreatureController::CalculateLegVelocity(const ProceduralLegPlacement& p_leg) const {
    const Vector3 radius = p_leg.restingPosition() - object().position();
    return Quaternion::About(object().up(), rSpeed * timeBetweenSteps / 2) * radius - radius + worldVelocity * (timeBetweenSteps / 2);
}

}  // namespace game
