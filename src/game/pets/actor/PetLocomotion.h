#pragma once

#include "game/character/GroundLocomotion.h"

namespace game {

class ModelPetController;
class PetController;
class WaterBody;

enum class LocomotionType { Grounded, Aerial };
enum class StopTrigger { OWNER, OTHER, VECTOR };  // what the pet stops at: the primary target, the follow target or a point

// The motor of a pet that walks or flies. Where the water is too deep to stand, a walking pet swims, and a flying one stays above the surface. The
// local player's pet is steered by its AI, and this class moves its body. Another player's pet is placed by the synchronisation, and this class only
// works out its animation.
class PetLocomotion : public GroundLocomotion {
    EXPOSE(PetLocomotion, GroundLocomotion, flightHeight, flightGroundCheckDistance, flightHeightModifier, primaryChangeTolerance, hopHeight)
public:
    Callback<bool(PetLocomotion&, SceneObject&)> EventReachTarget;  // returns whether the pet should stop following
    Signal<PetLocomotion&, float, float, float> EventFallDown;      // height, harmful height, vertical speed
    Signal<PetLocomotion&> EventUpdateAnimator;
    Callback<void()> OnReachTarget;  // called once
    Callback<void()> OnStartMoving;  // the primary target has left the place where the pet stands

    Ref<PetController> petController;
    Ref<ModelPetController> modelController;

    LocomotionType locomotionType = LocomotionType::Grounded;         // depends on the pet's parts
    LocomotionType currentLocomotionType = LocomotionType::Grounded;  // the current one: a sleeping drone lies on the ground
    float flightHeight = 1.5f, flightHeightModifier = 1;              // height above the ground in metres
    float flightGroundCheckDistance = 10;
    float hopHeight = 1.3f;  // metres; the height of obstacles that the pet can jump onto

    StopTrigger stopTrigger = StopTrigger::OWNER;
    Ref<SceneObject> primaryTarget;    // usually the owner
    float primaryChangeTolerance = 1;  // metres that the primary target may move before it counts as leaving
    bool useVectorForFollow = false;   // follows a point instead of an object
    bool aiControlled = true;
    bool isControlable = false;  // this class moves the body, rather than the synchronisation
    bool isStartMoving = false;
    bool isFoundGround = false;
    Vector3 lastGroundPostion;

    void Init();
    void CallDestroy();
    void SetModelController(const Ref<ModelPetController>& p_model) { modelController = p_model; }
    virtual void SetLocomotionType(LocomotionType p_type);
    void SetCurrentLocomotionType(LocomotionType p_type);
    void EnableGravityAndCollision() override;
    void DisableMovement() { isLockMovement = isLockRotation = true; }
    void EnableMovement() { isLockMovement = isLockRotation = false; }

    // ---- Targets
    void SetPrimaryTarget(const Ref<SceneObject>& p_target, float p_stopDistance, bool p_ignoreY);
    // The same, but measures the target's movement from where it is now.
    void SetPrimaryTargetPostion(const Ref<SceneObject>& p_target, float p_stopDistance, bool p_ignoreY);
    void SetTarget(const Ref<SceneObject>& p_target, float p_stopDistance);
    void SetTarget(const Vector3& p_point, float p_stopDistance);
    void AutoFollow(SceneObject& p_target, float p_stopDistance, bool p_ignoreY) override;
    void AutoFollow(const Vector3& p_point, float p_stopDistance, bool p_ignoreY) override;
    void StopMovement(bool p_stopAutoFollow) override;
    void StopFollowTarget() override;
    void ReachStopDistance() override;
    void ReachFollowTarget() override;
    float RemainingDistanceToPrimaryTarget() const;  // horizontal distance

    // ---- Movement in a physics step. The functions differ in the distance at which the pet stops.
    using GroundLocomotion::MoveDirection;
    void MoveDirection(const Vector3& p_direction, bool p_ignoreY) override;
    void MoveDirection(const Vector3& p_direction, bool p_isAIControlled, bool p_ignoreY);
    void MoveDirectionBasedOnPosition(const Vector3& p_point, bool p_isAIControlled, bool p_ignoreY);
    void MoveToDirection(const Vector3& p_direction, bool p_ignoreY);  // stops at the target that stopTrigger names
    void MoveDirectionWithTarget(const Vector3& p_direction, bool p_ignoreY);
    void Hop();  // jumps onto an obstacle; a flying pet rises
    bool isAerial() const { return currentLocomotionType == LocomotionType::Aerial; }

    void OnCreate() override { Init(); }
    void OnPhysicsStep() override;
    void OnFrame() override;
    void OnLateFrame() override { LetTargetLapse(); }
    void OnTriggerBegin(Collider& p_other) override;
    void OnTriggerEnd(Collider& p_other) override;

protected:
    bool isAllowTurn() const override { return !isLockAnimRotation && !isSliding; }
    void CheckGround() override;
    bool SnapToGround(Vector3& p_velocity) override;
    bool CalculateStepOffset(const Vector3& p_direction, Vector3& p_velocity) override;
    void NotifyFall(float p_height, float p_harmfulHeight) override { EventFallDown(*this, p_height, p_harmfulHeight, verticalVelocity); }
    virtual bool isReached() const { return RemainingDistanceToPrimaryTarget() <= stopMoveDistance; }
    virtual void UpdateAnimatorParameters();

    void CheckGroundPoint();
    void Hover();

private:
    void CheckWater();
    void UpdatePrimaryTargetPosition();
    void UpdateMovement();
    void UpdateRotation();
    void UpdateAnimatorMovement();
    void CheckMoveAndRotationSpeed();
    void Step(const Vector3& p_direction, const Vector3& p_wayToTarget, bool p_ignoreY);

    Vector3 primaryTargetPos;                      // the position from which the primary target's movement is measured
    float currentMovePower = 0, currentAngle = 0;  // smoothed values for the animation of a flying pet
    float climb = 0;                               // metres above the usual height, to get over an obstacle
    Ref<WaterBody> water;                          // the water that the pet is in
};

}  // namespace game
