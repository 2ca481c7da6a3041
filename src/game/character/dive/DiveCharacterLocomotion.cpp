/*
 * Drives the local diver's rigid body, mostly by setting its velocity in the physics step. Flags
 * choose which parts of a step run: JumpOffPlatform turns on steering and, after delays, the fake
 * gravity and the movement; StartParachute swaps the speeds; Land ends the steering and the
 * movement. Input arrives through UpdateSteering, SetMoveTo and StopMovement and is kept for the
 * next step. Init and SetCharacterController have to come before StartRunning.
 */
#include "game/character/dive/DiveCharacterLocomotion.h"

#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/character/dive/DiveCharacterController.h"
#include "game/character/dive/DivePlayerController.h"

namespace game {

REGISTER(DiveCharacterLocomotion)

static constexpr float TURN_SMOOTHING = 0.05f;  // the part of the remaining angle that is covered in a physics step

void DiveCharacterLocomotion::Init(DivePlayerController& p_player) {
    playerController = &p_player;
    if (!player_rigidBody) player_rigidBody = object().Get<RigidBody>();
    isGliding = isUsingJetPack = isAllowMovement = isFakeGravityOn = isAllowParachute = false;
    // Diving and the parachute change the current values, so they start again from the base ones
    // here. A base of 30 gives a dive speed of 60.
    currentFallSpeed = baseFallSpeed;
    diveSpeed = baseFallSpeed * 2;
    currentJumpForce = baseJumpForce;
    currentSteerSpeed = baseSteerSpeed;
    currentGlideSpeed = baseGlideSpeed;
    isMine = p_player.isMe();
    if (isMine) isUseFakeGravityVerticalVelocity = true;
}

void DiveCharacterLocomotion::SetCharacterController(const Ref<DiveCharacterController>& p_character) { characterControl = p_character; }

void DiveCharacterLocomotion::OnPhysicsStep() {
    // The order matters. Fall replaces the whole velocity, then UpdateMovement sets the horizontal
    // part and, for the local diver, keeps the vertical one. Steer has to come before
    // UpdateMovement because it restores the speed limit used there.
    if (isFakeGravityOn) Fall();
    if (isRunnningStart) PlatformRunningStart();
    if (isAllowSteering) Steer();
    if (isRotatePlayer) RotatePlayer();
    if (isAllowMovement) UpdateMovement();
}

// ---- Take-off

void DiveCharacterLocomotion::StartRunning(bool p_isMe) {
    isRunnningStart = p_isMe;
    characterControl->RunningAnim(true);
}

void DiveCharacterLocomotion::PlatformRunningStart() {
    characterControl->RunningAnim(false);
    // Without this the jump would be repeated in the next step.
    isRunnningStart = false;
    playerController->OnMoveAction(Player_MoveAction::JUMP_OFF);
}

void DiveCharacterLocomotion::JumpOffPlatform() {
    Jump();
    Audio::Play("sky_player_jump");
    player_rigidBody->AddForce(object().forward() * (currentJumpForce * 1.75f));
    characterControl->SetAndStartRotation_CamLookAt(Quaternion::FromEuler({80, 0, 0}));
    characterControl->SetPosition_CamLookAt({0, 0, -0.8f});
    Switch_Steering(true);
    CancelCalls();
    CallLater(1, Call<&DiveCharacterLocomotion::DelayedAllowMove>(this));
    // Until the fake gravity starts, the forces above shape the jump. From then on Fall overwrites
    // the velocity in each step, so an earlier start would cut the jump short.
    CallLater(0.6f, Call<&DiveCharacterLocomotion::DelayedActivateFakeGravity>(this));
    playerController->OnMoveAction(Player_MoveAction::FREE_FALL);
}

void DiveCharacterLocomotion::Jump() { player_rigidBody->AddForce(Vector3::UP * currentJumpForce); }

// ---- In the air

void DiveCharacterLocomotion::Fall() {
    // The result is 0 for a level or lowered nose and 1 for one that points straight up. A nose
    // raised by 30 degrees gives 0.5, which turns a fall speed of 30 into 45.
    fakeGravity = std::max(Dot(object().forward(), Vector3::UP), 0.f);
    calculatedFallSpeed = currentFallSpeed * (1 + fakeGravity);
    player_rigidBody->velocity = -Vector3::UP * calculatedFallSpeed;
    if (isGliding && !isBumpingObj) player_rigidBody->velocity += object().forward() * currentGlideSpeed;
}

void DiveCharacterLocomotion::UpdateSteering(float p_x, float p_y) {
    inputX = p_x;
    inputY = p_y;
}

void DiveCharacterLocomotion::Steer() {
    characterControl->TiltAvatar(inputX, inputY, playerController->playerState);
    if (isAllowMovement) maxMoveSpeed = currentSteerSpeed;
}

void DiveCharacterLocomotion::RotatePlayer() {
    player_rigidBody->TurnTo(Lerp(player_rigidBody->rotation(), targetRotation, TURN_SMOOTHING));
    isRotatePlayer = player_rigidBody->rotation() != targetRotation;
}

void DiveCharacterLocomotion::SetAndStartRotation(const Quaternion& p_rotation) {
    targetRotation = p_rotation;
    isRotatePlayer = true;
}

void DiveCharacterLocomotion::Dive() {
    if (!isGliding) currentFallSpeed = diveSpeed;
}

void DiveCharacterLocomotion::StopDive(bool p_withJump) {
    if (isGliding) return;
    currentFallSpeed = baseFallSpeed;
    if (p_withJump) Jump();
}

bool DiveCharacterLocomotion::StartParachute() {
    if (!isAllowParachute || !isFakeGravityOn || isGliding) return false;
    isGliding = true;
    // With the base values the fall slows from 30 to 20, the steering from 10 to 8, and the jump
    // force drops from 300 to 200. This holds at once, 0.75 s before the parachute is seen to
    // open.
    currentFallSpeed = baseFallSpeed / 1.5f;
    currentJumpForce = baseJumpForce / 1.5f;
    currentSteerSpeed = baseSteerSpeed / 1.25f;
    currentGlideSpeed = baseSteerSpeed / 1.5f;
    StopRoutine("OpenParachute");
    StartRoutine(OpenParachute());
    return true;
}

// Land stops this routine, so a diver who lands early does not open the parachute or start its
// wind on the ground.
Routine DiveCharacterLocomotion::OpenParachute() {
    co_await Seconds(0.75f);
    characterControl->SetAndStartRotation_CamLookAt(Quaternion::FromEuler({45, 0, 0}));
    playerController->ZoomOutCamera();
    Jump();
    characterControl->PlayParachuteDeploymentAnim();
    Audio::Play("sky_parachute_deploy");
    Audio::StopAll("sky_player_falling");
    Audio::Play("sky_player_fallingwithparachute");
    co_await Seconds(0.5f);
    characterControl->SetPosition_CamLookAt({});
}

void DiveCharacterLocomotion::StartJetPack() {
    if (!isGliding) return;
    isUsingJetPack = true;
    currentFallSpeed = baseFallSpeed / 3.5f;
    currentSteerSpeed = baseSteerSpeed * 0.5f;
    currentGlideSpeed = baseGlideSpeed;
}

void DiveCharacterLocomotion::Land() {
    isAllowSteering = isGliding = isAllowMovement = false;
    currentJumpForce = baseJumpForce;
    CancelCalls();  // a diver may land before the delayed calls of the start have run
    StopRoutines();
    StopWind();
}

void DiveCharacterLocomotion::OnDestroy() {
    // StopAll takes just the name of a sound, so removing another player's diver must not silence
    // the local one's wind.
    if (isMine) StopWind();
}

void DiveCharacterLocomotion::StopWind() {
    Audio::StopAll("sky_player_falling");  // without an open parachute the sound plays to its end
    Audio::StopAll("sky_player_fallingwithparachute");
}

void DiveCharacterLocomotion::Glide() { player_rigidBody->AddForce(object().forward() * currentGlideSpeed); }

void DiveCharacterLocomotion::Modify_Steering(float p_factor) {
    // The factor applies to the base speed, so repeated calls do not add up: 0.5 gives 5 each
    // time.
    if (!isGliding) currentSteerSpeed = baseSteerSpeed * p_factor;
}

// ---- Towards a target

void DiveCharacterLocomotion::SetMoveTo(const Vector3& p_target) {
    target = p_target;
    isTriggerMove = true;
}

void DiveCharacterLocomotion::UpdateMovement() {
    if (!player_rigidBody) return;
    if (isTriggerMove) {
        constexpr float PUSHED = 0.5f;  // less than that keeps the speed
        // With a base of 15, pushing forward glides at 18.75 and pulling back at 0. Releasing the
        // stick restores 15 in the branch below.
        if (isGliding && std::abs(inputY) >= PUSHED) currentGlideSpeed = inputY > 0 ? baseGlideSpeed * 1.25f : 0;
        // With a limit of 10 the speed is 0.8 after the first step and 1.536 after the second.
        moveSpeed = Lerp(moveSpeed, maxMoveSpeed, movementSmooth);
        MoveToTarget(false);
    } else {
        if (isGliding) currentGlideSpeed = baseGlideSpeed;
        isMoving = false;
        movePower = moveSpeed = maxMoveSpeed = 0;
    }
}

void DiveCharacterLocomotion::MoveTo(const Vector3& p_target, bool p_ignoreY) {
    target = p_target;
    MoveToTarget(p_ignoreY);
}

void DiveCharacterLocomotion::MoveDirection(const Vector3& p_direction, bool p_ignoreY) {
    moveDirection = p_ignoreY ? p_direction.flat() : p_direction;
    distanceToTarget = moveDirection.length();
    if (distanceToTarget <= stopMoveDistance) return StopMovement(true, false);
    isMoving = true;
    // The power is full from a distance of maxMoveSpeed on; 5 metres at a limit of 10 give 0.5.
    // The check avoids a division by zero.
    movePower = maxMoveSpeed > 0 ? std::min(distanceToTarget / maxMoveSpeed, 1.f) : 0;

    Vector3 velocity = moveDirection.normalized() * (isStopMove ? 0 : moveSpeed);
    const Vector3 present = player_rigidBody->velocity;
    if (isGliding) {  // under the parachute the diver moves forward without input
        const Vector3 forward = object().forward().flat().normalized();
        // Swaps the forward part of the steering for the present one, so that the stick adds only
        // sideways motion. If the body moves at 15 forward and the steering wants 4 forward and 6
        // to the right, 11 is added, which makes 15 forward and 6 to the right.
        velocity += forward * Dot(present - velocity, forward);
    }
    if (isUseFakeGravityVerticalVelocity) velocity.y = present.y;
    player_rigidBody->velocity = velocity;
}

void DiveCharacterLocomotion::StopMovement(bool p_ignoreY, bool p_instant) {
    isMoving = isTriggerMove = false;
    movePower = moveSpeed = maxMoveSpeed = 0;
    // Without p_instant the velocity is left alone, and just the values for the next steps are
    // cleared.
    if (p_instant && player_rigidBody) player_rigidBody->velocity = {0, p_ignoreY ? player_rigidBody->velocity.y : 0, 0};
}

}  // namespace game
