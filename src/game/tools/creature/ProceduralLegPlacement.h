#pragma once

#include "engine/maths/Curve.h"
#include "engine/object/Layers.h"
#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Keeps the IK target of one foot on the ground: finds a foothold by a sphere cast from the pole, and swings the target there.
class ProceduralLegPlacement : public Component {
    EXPOSE(ProceduralLegPlacement, Component, optimalRestingPosition, ikTarget, ikPoleTarget, placementRandomization, autoStep, solidLayer,
           stepRadius, stepHeightCurve, stepHeightMultiplier, stepCooldown, stepDuration, stepOffset, drawsGizmos)
public:
    Vector3 optimalRestingPosition = Vector3::FORWARD;  // in its object's frame
    Ref<SceneObject> ikTarget, ikPoleTarget;
    float placementRandomization = 0;  // metres
    bool autoStep = true;
    LayerMask solidLayer;
    float stepRadius = 0.25f;
    Curve stepHeightCurve;  // the lift during a swing, from 0 to 1
    float stepHeightMultiplier = 0.25f;
    float stepCooldown = 1, stepDuration = 0.5f;  // seconds
    float stepOffset = 0;                         // of the first step, in cooldowns
    bool drawsGizmos = false;

    bool legGrounded = false;
    Vector3 worldTarget;            // the foothold chosen at the last step
    Vector3 stepPoint, stepNormal;  // the one that it goes to by now; the normal is zero in the air
    Vector3 worldVelocity;          // how far the body is expected to move during a step

    Vector3 restingPosition() const { return object().ToWorld(optimalRestingPosition); }
    void Step();
    void MoveVelocity(const Vector3& p_newVelocity);  // a leg in mid-swing takes less of the change

    void OnStart() override;
    void OnFrame() override;
    void OnOverlay() override;

private:
    float percent() const;
    void UpdateIkTarget();
    Vector3 AdjustPosition(const Vector3& p_position);

    float lastStep = 0;
};

}  // namespace game
