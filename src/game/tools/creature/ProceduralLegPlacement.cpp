/*
 * Chooses a foothold for one leg at each step and glides the IK target towards it. Every frame
 * casts again from the pole through the shifted foothold, so the foot follows the ground, and
 * percent tells how far the swing has come.
 */
#include "game/tools/creature/ProceduralLegPlacement.h"

#include <algorithm>

#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Overlay.h"

namespace game {

REGISTER(ProceduralLegPlacement)

void ProceduralLegPlacement::OnStart() {
    ikTarget->SetPosition(restingPosition());
    Step();
    // Moves the start of the first swing into the future: with a cooldown of 1 and an offset of
    // 0.5, percent stays 0 for half a second and the next automatic step comes after 1.5.
    lastStep += stepCooldown * stepOffset;
}

void ProceduralLegPlacement::OnFrame() {
    UpdateIkTarget();
    if (autoStep && Clock::time() > lastStep + stepCooldown) Step();
}

float ProceduralLegPlacement::percent() const { return std::clamp((Clock::time() - lastStep) / stepDuration, 0.0, 1.0); }

void ProceduralLegPlacement::Step() {
    worldTarget = stepPoint = AdjustPosition(restingPosition() + worldVelocity + Random::InSphere() * placementRandomization);
    lastStep = Clock::time();
}

void ProceduralLegPlacement::MoveVelocity(const Vector3& p_newVelocity) { worldVelocity = Lerp(worldVelocity, p_newVelocity, 1 - percent()); }

void ProceduralLegPlacement::UpdateIkTarget() {
    stepPoint = AdjustPosition(worldTarget + worldVelocity);
    // Blends from the target's present position, not from where the swing began, and reaches the
    // foothold exactly once percent is 1.
    ikTarget->SetPosition(Lerp(ikTarget->position(), stepPoint, percent()) + stepNormal * (stepHeightCurve.At(percent()) * stepHeightMultiplier));
}

Vector3 ProceduralLegPlacement::AdjustPosition(const Vector3& p_position) {
    const Vector3 pole = ikPoleTarget->position(), direction = p_position - pole;
    // Searches twice the distance to the point, so that ground below it is found too.
    const Hit hit = Physics::CastSphere({pole, direction}, stepRadius, direction.length() * 2, solidLayer);
    legGrounded = bool(hit);
    stepNormal = hit ? hit.normal : Vector3();
    return hit ? hit.point : restingPosition();
}

void ProceduralLegPlacement::OnOverlay() {
    if (!drawsGizmos) return;
    Overlay::color = {0, 0, 1};
    Overlay::Line(restingPosition(), worldTarget);
    Overlay::Sphere(restingPosition(), 0.1f);
    Overlay::color = legGrounded ? Color{0, 1, 0} : Color{1, 0, 0};
    Overlay::Line(ikPoleTarget->position(), stepPoint);
    Overlay::Line(worldTarget, stepPoint);
    for (const Vector3& point : {worldTarget, stepPoint}) Overlay::Sphere(point, 0.1f);
    Overlay::color = {0, 0, 0};
    Overlay::Sphere(ikPoleTarget->position(), stepRadius);
}

}  // namespace game
