// A pilot's frame step: the input, the move target, following, the camera. PilotControlBaseMovement.cpp has the physics step.
#include "game/world/objects/machines/PilotControlBase.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/render/Camera.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/character/input/InputController.h"
#include "game/net/sync/SFSSyncPlayerTransform.h"
#include "game/world/objects/machines/WorldComponentFilter.h"
#include "game/world/objects/machines/WorldVehicleController.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

// These accessors read through vehicle, which Init sets and CallDestroy clears, so they may be
// used only in between. The control block and the group's body can be null even then.
Ref<WorldBlockObject> PilotControlBase::controlBlock() const { return vehicle->controlBlock; }
WorldComponentFilter& PilotControlBase::engineFilter() const { return *vehicle->engineFilter; }
RigidBody& PilotControlBase::rigid() const { return *vehicle->rigid; }
Ref<RigidBody> PilotControlBase::groupBody() const { return vehicle->vehicleGroup ? vehicle->vehicleGroup->rigid : nullptr; }
bool PilotControlBase::isCharacterInsideCockpit() const { return vehicle->isCharacterInsideCockpit; }
bool PilotControlBase::isGotFocus() const { return vehicle->vehicleGroup && vehicle->vehicleGroup->isFocused; }

// A player who sits in no machine can steer the focused one from outside.
bool PilotControlBase::isGotMoveableFocus() const {
    if (!isMainPlayerVehicle) return false;
    const Ref<WorldController>& world = WorldController::instance;
    // Whoever sits in this machine has its focus even if parts are missing; CheckKeyMoving tests
    // isAllowToMove separately. From outside, the machine must be complete and focused, and the
    // player must not sit in any cockpit.
    return isCharacterInsideCockpit() || (isAllowToMove && world && !world->isCharacterInsideCockpit() && isGotFocus());
}

void PilotControlBase::Init(WorldVehicleController& p_vehicle) {
    // Has to come first, since engineFilter() reads through vehicle.
    vehicle = &p_vehicle;
    isAllowToMove = engineFilter().isHasEnoughComponentToMove();
    localCenterOfMass = vehicle->localCenterOfMass;
    ReloadSync(vehicle->syncTransform);
}

void PilotControlBase::ReloadSync(const Ref<SFSSyncPlayerTransform>& p_sync) {
    // Only a receiver takes its targets from the network. A sender reports its own in the physics
    // step.
    if (p_sync && p_sync->isReceiver) p_sync->EventReceiveSyncTarget = Call<&PilotControlBase::EventReceiveSyncTarget>(this);
}

void PilotControlBase::CallDestroy() {
    vehicle = nullptr;
    followTarget = nullptr;
}

void PilotControlBase::SetFocus(bool p_focus) {
    // While the machine follows a target the lock belongs to the following, and StopFollowTarget
    // releases it.
    if (!isFollowingTarget) SetUpControlBlockLockRotation(p_focus);
}

void PilotControlBase::OnFrame() {
    // Following comes before the input, so a target steered by the player replaces the followed
    // one for this frame. The camera comes last because UpdateMovingTarget sets the speed that it
    // uses.
    if (!isCharacterInsideCockpit()) UpdateMovingTargetFromFollow();
    UpdatePilotInput();
    UpdateMovingTarget();
    UpdateCameraTransition();
}

// ---- Input

void PilotControlBase::UpdatePilotInput() {
    isKeyMoving = isMouseTouchMoving = false;
    isDraggingObject = InputController::instance && InputController::instance->isHasActiveObject;
    if (isMainPlayerVehicle && InputController::instance) CheckMoving();
}

// Keys win: if they move the machine, the touch is not even checked, and isMouseTouchMoving keeps
// the false that UpdatePilotInput gave it.
bool PilotControlBase::CheckMoving() { return CheckKeyMoving() || CheckMouseTouchMoving(); }

bool PilotControlBase::CheckMouseTouchMoving() {
    const Ref<WorldPlayerController> player = WorldController::worldPlayer();
    const bool isAllowed = isCharacterInsideCockpit() && isAllowToMove && !isDraggingObject;
    return isMouseTouchMoving = isAllowed && player && player->input() && player->input()->CheckMouseTouchMoving();
}

bool PilotControlBase::CheckKeyMoving() {
    if (!isAllowToMove || isDraggingObject) return false;
    const Ref<WorldPlayerController> player = WorldController::worldPlayer();
    const bool isLocked = player && player->input() && !player->input()->isAllowControl();  // at the workbench, for example
    // keyForceY is left out because UpdateClimbing builds it up from frame to frame.
    keyForceX = keyForceZ = 0;
    if (isGotMoveableFocus() && !isLocked) {
        keyForceX = InputController::instance->GetInputHorizontal();
        keyForceZ = InputController::instance->GetInputVertical();
        // Straight back means pulled back with little sideways input. X 0.2 with Z -0.5 passes, as
        // 0.2 < 0.3; with Z -0.1 it fails, as 0.2 > 0.1. A stick pushed forward makes the limit
        // negative and cannot pass.
        const bool isFlying = engineFilter().totals.isHasUpwardForceComponent, isStraightBack = std::abs(keyForceX) < std::min(0.3f, -keyForceZ);
        // Must run before the next test, which reads the isJoystickLandDown set in here.
        if (isFlying) UpdateClimbing(isStraightBack && keyForceZ < -0.7f);
        if (isStraightBack && (isJoystickLandDown || !canReverse())) {  // it would turn round and round, as what lies behind it turns with it
            keyForceX = 0;
            // Any value but zero keeps isKeyMoving true and so the lift running. Its square,
            // 0.0001, is below the least power for horizontal movement, so the machine does not
            // creep forward.
            keyForceZ = isFlying ? 0.01f : 0;  // a flying machine still holds its height
        }
    } else {
        keyForceY = 0;  // the machine must not go on climbing without its driver
    }
    return isKeyMoving = keyForceX != 0 || keyForceY != 0 || keyForceZ != 0;
}

// Whether anything pushes the machine backward. Wheels don't do so in the air.
bool PilotControlBase::canReverse() const {
    const auto& has = engineFilter().totals;
    if (!has.isHasUpwardForceComponent) return has.isHasBackwardForceComponent;
    return engineFilter().isPushedBackInAir() || (engineFilter().isHasMotorWheel() && vehicle->hasGrip());
}

// The main action makes the machine climb. The modifying action, or the stick pulled straight back, makes it descend; the stick then does not
// reverse. The height at which the climb or descent ends becomes the ceiling.
void PilotControlBase::UpdateClimbing(bool p_isPulledBack) {
    constexpr float CHANGE = 3, FASTEST_DESCENT = -0.5f;  // per second
    const InputController& input = *InputController::instance;
    const float change = CHANGE * Clock::delta();
    const bool isClimbing = input.GetInputMainActionPress(), isDescending = input.GetInputModifyKeyActionPress();
    isJoystickLandDown = p_isPulledBack && !isClimbing && !isDescending;
    if (isClimbing || isDescending || isJoystickLandDown) {
        // At 3 per second, a full climb builds up from rest in a third of a second and the fastest
        // descent in a sixth. If both actions are pressed, climbing wins.
        keyForceY = isClimbing ? std::min(1.f, keyForceY + change) : std::max(FASTEST_DESCENT, keyForceY - change);
        hoverHeight = NO_CEILING;
        return;
    }
    // Taken in the first frame after the release, while keyForceY is still fading out. Later
    // frames find a ceiling already set and leave it alone, so the machine does not drift on with
    // the fading input.
    if (keyForceY != 0 && hoverHeight >= NO_CEILING) hoverHeight = controlBlock()->object().position().y;
    keyForceY = MoveTowards(keyForceY, 0, change);
}

// ---- The move target

void PilotControlBase::UpdateMovingTarget() {
    if (!isKeyMoving && !isMouseTouchMoving) return;
    // Without power no new target is set, and the previous one stays.
    if (!engineFilter().isHasSupplyPower()) return engineFilter().ReloadPowersApply();
    if (isMouseTouchMoving) UpdateMouseTouchMovingTarget();
    else UpdateKeyMovingTarget();
    CalculatingMoveTargetPositon(targetMovePosition);
    // This is the speed squared, so the limit of 0.4 in UpdateCameraTransition means about 0.63
    // m/s.
    cameraTransitionSpeed = rigid().velocity.squaredLength();
}

bool PilotControlBase::isSteeredByCamera() const { return engineFilter().isHasEqualOppositeWings() || isHelicopter(); }

void PilotControlBase::UpdateKeyMovingTarget() {
    constexpr float REACH = 20, REACH_UP = 40;
    const SceneObject& block = controlBlock()->object();
    const Ref<Camera> camera = isSteeredByCamera() ? Camera::Main() : nullptr;
    // Only the camera's heading counts. Its pitch would otherwise shorten the forward reach when
    // the player looks up or down.
    const Quaternion heading = camera ? Quaternion::FromEuler({0, camera->object().rotation().euler().y, 0}) : block.rotation();
    // The target is measured from the block in each frame, so it stays ahead of the machine while
    // the input lasts. Full stick puts it 20 m away, and a keyForceY of 0.5 puts it 20 m up.
    targetMovePosition = block.position() + (heading * Vector3::RIGHT).flat() * (keyForceX * REACH) +
                         (heading * Vector3::FORWARD).flat() * (keyForceZ * REACH) + Vector3::UP * (keyForceY * REACH_UP);
}

void PilotControlBase::UpdateMouseTouchMovingTarget() {
    constexpr float REACH_OF_SKY = 90, REACH_UP = 20;
    const InputController& input = *InputController::instance;
    // A touch that hits nothing still gives a direction: a point 90 m along the ray.
    targetMovePosition = input.raycastHitCollider ? input.raycastHit.point : input.currentRay.origin + input.currentRay.direction * REACH_OF_SKY;
    if (keyForceY > 0) targetMovePosition.y = std::max(targetMovePosition.y, controlBlock()->object().position().y);
    targetMovePosition.y += keyForceY * REACH_UP;
}

void PilotControlBase::CalculatingMoveTargetPositon(const Vector3& p_position) {
    constexpr float NEAREST_BEHIND = 1, LEAST_ANGLE_BEHIND = 110;
    const SceneObject& block = controlBlock()->object();
    // UpdateMovingTarget passes targetMovePosition itself as p_position, so don't change the
    // member before this line.
    targetMovePosition = p_position;
    const Vector3 offset = p_position - block.position();
    targetDistanceXZ = offset.flat();
    targetDistanceY = offset.y;
    targetDistanceXZ_range = targetDistanceXZ.length();
    targetAngle = SignedAngle(block.forward(), targetDistanceXZ, block.up());
    // A stick at X 1, Z -1 points 135 degrees away and counts as behind, while X 1, Z -0.2 gives
    // about 101 and means a turn. Within 1 m nothing counts as behind. The physics step also asks
    // canReverse() before it backs up.
    isTargetMoveBehind = targetDistanceXZ_range >= NEAREST_BEHIND && std::abs(targetAngle) > LEAST_ANGLE_BEHIND;
}

// The camera swings behind a machine that moves.
void PilotControlBase::UpdateCameraTransition() {
    constexpr float LEAST_SPEED = 0.4f, FADING = 0.9f;
    const Ref<WorldController>& world = WorldController::instance;
    if (!isMainPlayerVehicle || !world || world->handleMode != WorldHandleMode::NONE || cameraTransitionSpeed <= LEAST_SPEED || isDraggingObject)
        return;
    // From outside, the camera is turned only if it is following this machine.
    if (!isCharacterInsideCockpit() && !world->mainCam->IsFollowTarget(&controlBlock()->object())) return;
    world->mainCam->DoRecenterTargetHeading();
    world->mainCam->DoRecenterTilt();
    // Fades in each frame once the input has ended. From 5 m/s the value starts at 25, and the
    // camera goes on recentring for about 40 frames.
    cameraTransitionSpeed *= FADING;
}

// ---- Following

void PilotControlBase::UpdateMovingTargetFromFollow() {
    if (!isFollowingTarget || !controlBlock()) return;
    // Even a fixed target is computed anew, since its distance and angle change as the machine
    // moves.
    CalculatingMoveTargetPositon(followTarget ? followTarget->position() : targetMovePosition);
    // Arrival ends the following only for the player's own machine and a fixed point. An object is
    // followed on at any distance.
    if (!followTarget && isMainPlayerVehicle && targetDistanceXZ_range < followMinDistance) StopFollowTarget(0);
}

void PilotControlBase::EventReceiveSyncTarget(bool p_hasTarget, Vector3 p_target) {
    // CallDestroy does not remove this callback, so a message can still arrive when there is no
    // vehicle.
    if (!vehicle) return;
    if (p_hasTarget) SetFollowTarget(p_target, 0.05f, -1);
    else StopFollowTarget(0);
}

void PilotControlBase::SetFollowTarget(const Ref<SceneObject>& p_target) {
    if (!p_target) return StopFollowTarget(0);
    if (!controlBlock()) return;
    followTarget = p_target;
    isFollowingTarget = true;
    SetUpControlBlockLockRotation(true);
    CalculatingMoveTargetPositon(p_target->position());
}

void PilotControlBase::SetFollowTarget(const Vector3& p_position, float p_keepMinDistance, float p_timeStopFollow) {
    if (!controlBlock()) return;
    followMinDistance = p_keepMinDistance > 0 ? p_keepMinDistance : 1;
    // With a distance to keep of 7, a point 5 m away is ignored and one 9 m away is followed.
    // Height does not count. Zero or less skips the test, and followMinDistance becomes 1.
    isFollowingTarget = p_keepMinDistance <= 0 || (p_position - controlBlock()->object().position()).flat().length() >= p_keepMinDistance;
    if (!isFollowingTarget) return;
    followTarget = nullptr;
    SetUpControlBlockLockRotation(true);
    CalculatingMoveTargetPositon(p_position);
    // A stop still waiting from an earlier target would otherwise end the new one too soon.
    vehicle->CancelCall(Call<&WorldVehicleController::_StopFollowTarget>(vehicle.Get()));
    if (p_timeStopFollow > 0) StopFollowTarget(p_timeStopFollow);
}

void PilotControlBase::StopFollowTarget(float p_waitTime) {
    const auto stop = Call<&WorldVehicleController::_StopFollowTarget>(vehicle.Get());
    // Cancelled before anything else, so that a repeated call replaces the waiting stop instead of
    // adding another. Until the delay has passed, the machine goes on following.
    vehicle->CancelCall(stop);
    if (!isFollowingTarget) return;
    if (p_waitTime > 0) return vehicle->CallLater(p_waitTime, stop);
    isFollowingTarget = false;
    followTarget = nullptr;
    if (!isCharacterInsideCockpit()) SetUpControlBlockLockRotation(false);
}

// Keeps a machine that is steered from outside, without a driver, from being spun around by collisions.
void PilotControlBase::SetUpControlBlockLockRotation(bool p_setup) {
    if (p_setup == isSetUpControlBlockLockRotation || !controlBlock()) return;
    isSetUpControlBlockLockRotation = p_setup;
    // Freezes only the yaw. Physics can then no longer turn the machine about this axis, so Turn()
    // sets the rotation directly while the lock is on.
    rigid().frozenRotation = {.y = p_setup};
}

}  // namespace game
