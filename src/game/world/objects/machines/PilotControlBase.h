#pragma once

#include "engine/object/SceneObject.h"
#include "engine/object/Shared.h"
#include "game/Engine.h"

namespace engine {
class RigidBody;
}

namespace game {

class SFSSyncPlayerTransform;
class WorldBlockObject;
class WorldComponentFilter;
class WorldVehicleController;

// Drives a machine. It turns the driver's input, or a target to follow, into a move target. In each physics step it asks the machine's parts for
// thrust and lift, turns the machine and keeps it level. This class is for ground vehicles; the subclasses have other limits.
class PilotControlBase : public Record {
public:
    static constexpr float MAX_FLIGHT_HEIGHT = 120;
    static constexpr float NO_CEILING = 999999;

    // Speeds in metres per second; the reductions are factors for each physics step.
    float MAX_VELOCITY_Y = 15, MAX_VELOCITY_XZ = 15;
    float MOVEMENT_REDUCTION_XZ = 0.99f, FLY_MOVEMENT_REDUCTION_Y = 0.99f;
    float ANGULAR_LAND_REDUCTION = 0.8f, ANGULAR_FLY_REDUCTION = 0.5f, ANGULAR_NO_CONTROL_REDUCTION = 0.9f;
    float MOVEMENT_XZ_SCALE_FORCE = 1, MOVEMENT_Y_SCALE_FORCE = 1;

    bool isMainPlayerVehicle = false;
    bool isMoving = false;       // in the last physics step
    bool isAllowToMove = false;  // the machine has all necessary parts

    // The input of this frame.
    bool isKeyMoving = false, isMouseTouchMoving = false, isDraggingObject = false;
    float keyForceX = 0, keyForceY = 0, keyForceZ = 0;  // keyForceY: from -0.5, descending, to 1, climbing
    bool isJoystickLandDown = false;                    // the stick is pulled back to descend

    bool isFollowingTarget = false;
    float followMinDistance = 7;
    Ref<SceneObject> followTarget;  // null to follow targetMovePosition

    // The move target, relative to the control block.
    Vector3 targetMovePosition, targetDistanceXZ;
    bool isTargetMoveBehind = false;
    float targetAngle = 0, targetDistanceY = 0, targetDistanceXZ_range = 0;

    float movementPower = 0, activateUpwardPower = 0;
    bool reachTargetHeight = false;
    float reduceXZSpeed = 1;
    float hoverHeight = NO_CEILING;  // the height at which the last climb or descent ended
    Vector3 localCenterOfMass, centerOfMass;
    bool isSetUpControlBlockLockRotation = false;
    float cameraTransitionSpeed = 0;
    Ref<WorldVehicleController> vehicle;

    Ref<WorldBlockObject> controlBlock() const;
    WorldComponentFilter& engineFilter() const;
    RigidBody& rigid() const;
    Ref<RigidBody> groupBody() const;  // the body of the control block's group
    bool isCharacterInsideCockpit() const;
    virtual bool isGotFocus() const;
    virtual bool isGotMoveableFocus() const;  // whether the player's input is for this machine

    virtual void Init(WorldVehicleController& p_vehicle);
    virtual void ReloadSync(const Ref<SFSSyncPlayerTransform>& p_sync);
    virtual void ActivateVehicle(bool p_active);
    virtual void RemoveCharacterConnection() {}
    virtual void CallDestroy();
    virtual void SetFocus(bool p_focus);

    // ---- In each frame
    void OnFrame();
    virtual void UpdatePilotInput();
    virtual bool CheckMoving();
    virtual bool CheckMouseTouchMoving();
    virtual bool CheckKeyMoving();
    virtual void UpdateMovingTargetFromFollow();
    virtual void UpdateMovingTarget();
    virtual void UpdateKeyMovingTarget();
    virtual void UpdateMouseTouchMovingTarget();
    virtual void UpdateCameraTransition();
    void CalculatingMoveTargetPositon(const Vector3& p_position);

    // ---- Following
    virtual void EventReceiveSyncTarget(bool p_hasTarget, Vector3 p_target);
    virtual void SetFollowTarget(const Ref<SceneObject>& p_target);
    virtual void SetFollowTarget(const Vector3& p_position, float p_keepMinDistance, float p_timeStopFollow);
    virtual void StopFollowTarget(float p_waitTime);
    virtual void SetUpControlBlockLockRotation(bool p_setup);

    // ---- In each physics step
    void OnPhysicsStep() { CheckAndProcessMovement(); }
    virtual void CheckAndProcessMovement();
    virtual void ProcessMovement(bool p_active);
    virtual void ProcessNoActiveMovement();
    virtual void ProcessBalance();

    virtual void SetUpControlBlockMaxSpeed();
    virtual void ReduceAngularVelocity(float p_reduction, bool p_turnOffY);
    virtual void ReduceWholeObjectMoveVelocity(float p_x, float p_y, float p_z);
    virtual void ReduceAndLimitFlyUpVelocity(float p_x, float p_y, float p_limitY, float p_z);
    virtual void ReduceAndLimitFalldownVelocity(float p_x, float p_y, float p_limitY, float p_z);
    virtual void StepRotateToDirection(const Vector3& p_lookPosition, bool p_isBehind, float p_turnSpeed, bool p_ignoreY);
    virtual void StepRotateUpwardToDirection(const Vector3& p_lookPosition, float p_turnSpeed);

protected:
    virtual bool isHelicopter() const { return false; }
    void SetDrag(float p_drag, float p_angularDrag);

private:
    bool isSteeredByCamera() const;
    void UpdateClimbing(bool p_isPulledBack);
    bool canReverse() const;

    void ReportMoving() const;
    void ChooseThrottle();
    void ProcessHorizontalMovement();
    void KeepGrip() const;
    void Lean();
    void ProcessLift();
    float ChooseLift();
    void DampClimb();
    float GetLiftFor(float p_verticalSpeed) const;
    bool isCapsizing() const;
    void StepTo(const Quaternion& p_wanted, float p_part);
    void LevelOut(float p_part);
    void Turn();

    Quaternion turn;           // the rotation of this physics step, in world space
    bool isGettingUp = false;  // after the machine has toppled, until it is upright or travels on
};

// The pilot of a machine that flies on its wings.
class PilotAirplane : public PilotControlBase {
public:
    void ActivateVehicle(bool p_active) override;
};

// The pilot of a machine that flies on several small rotors.
class PilotDrone : public PilotControlBase {
public:
    void ActivateVehicle(bool p_active) override;
};

// The pilot of a machine that flies on one big rotor.
class PilotHelicopter : public PilotControlBase {
public:
    void ActivateVehicle(bool p_active) override;

protected:
    bool isHelicopter() const override { return true; }
};

// The pilot of a machine that flies on boosters alone.
class PilotRocket : public PilotControlBase {};

}  // namespace game
