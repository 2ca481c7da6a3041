#pragma once

#include "engine/maths/Curve.h"
#include "engine/object/Layers.h"
#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Keeps the IK target of one foot on the ground. It finds a foothold by a sphere cast from the pole, and moves the target there in an arc.
class ProceduralLegPlacement : public Component {
    EXPOSE(ProceduralLegPlacement, Component, optimalRestingPosition, ikTarget, ikPoleTarget, placementRandomization, autoStep, solidLayer,
           stepRadius, stepHeightCurve, stepHeightMultiplier, stepCooldown, stepDuration, stepOffset, drawsGizmos)
public:
    Vector3 optimalRestingPosition = Vector3::FORWARD;  // in local space
    Ref<SceneObject> ikTarget, ikPoleTarget;
    float placementRandomization = 0;  // metres
    bool autoStep = true;
    LayerMask solidLayer;
    float stepRadius = 0.25f;
    Curve stepHeightCurve;  // the lift during a swing, from 0 to 1
    float stepHeightMultiplier = 0.25f;
    float stepCooldown = 1, stepDuration = 0.5f;  // seconds
    float stepOffset = 0;                         // the delay of the first step, in cooldowns
    bool drawsGizmos = false;

    bool legGrounded = false;
    Vector3 worldTarget;            // the foothold chosen at the last step
    Vector3 stepPoint, stepNormal;  // the present foothold, adapted to the body's movement; the normal is zero in the air
    Vector3 worldVelocity;          // the expected movement of the body during a step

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

    double lastStep = 0;
};

}  // namespace game
