/*
 * Shows a sky diver's state on the avatar: it sets animator parameters, plays the parachute's
 * tween, leans the model and turns the point that the camera follows. The calls come from
 * DivePlayerController and DiveCharacterLocomotion. A turn of the camera's point goes on by itself
 * in the physics step, while the lean needs a call in each step. modelController must be set
 * before a pose is played.
 */
#include "game/character/dive/DiveCharacterController.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/PlayerBaseController.h"

namespace game {

REGISTER(DiveCharacterController)

namespace {

constexpr NameHash IS_RUN = "isRun", IS_JUMP = "isJump", IS_FALLING = "isFalling", IS_DIVING = "isDiving", IS_USE_PARACHUTE = "isUseParachute",
                   IS_LAND_STAND = "isLandStand", IS_LAND_ROLL = "isLandRoll";
constexpr float LOOK_AT_SPEED = 200;  // degrees per second
constexpr float TILT_PART = 0.05f;    // the part of the remaining angle that is covered in a physics step

}  // namespace

void DiveCharacterController::AddParachuteToAvatar() {
    if (parachuteTween && modelController) parachuteTween->object().SetParent(modelController->modelHolder, false);
}

void DiveCharacterController::AddSyncToBodyHolder(const PlayerBaseController& p_player) {
    // A second call finds the component on the model holder and adds nothing.
    if (!modelController || modelController->modelHolder->Get<SFSSyncTransform>()) return;
    const auto sync =
        SFSSyncTransform::Sync(modelController->modelHolder, p_player.userData->username + "_body", p_player.isMe(), SFSSyncMode::EXTRAPOLATION);
    sync->isSyncPos = sync->isSyncScale = false;
    if (p_player.isMe()) sync->ForceSyncData();
}

// ---- Poses

void DiveCharacterController::RunningAnim(bool p_runs) { modelController->animator->SetBool(IS_RUN, p_runs); }
void DiveCharacterController::JumpAnim() { modelController->animator->SetTrigger(IS_JUMP); }
void DiveCharacterController::FreeFallAnim(bool p_falls) { modelController->animator->SetBool(IS_FALLING, p_falls); }
void DiveCharacterController::DiveAnim(bool p_dives) { modelController->animator->SetBool(IS_DIVING, p_dives); }
void DiveCharacterController::ActivateParachuteAnim() { modelController->animator->SetTrigger(IS_USE_PARACHUTE); }

void DiveCharacterController::LandingAnim(bool p_isPerfect) {
    modelController->animator->SetTrigger(IS_LAND_STAND);
    if (!p_isPerfect) modelController->animator->SetTrigger(IS_LAND_ROLL);
}

void DiveCharacterController::PlayParachute(bool p_isReversed) {
    if (!parachuteTween || (p_isReversed && !parachuteTween->object().isActive())) return;  // the diver may land without having opened it
    parachuteTween->object().SetActive(true);
    parachuteTween->SetReverseMode(p_isReversed);
    // The callback runs at the end of both directions, and PutParachuteAway hides the object only
    // after the reversed one. Hiding it right away would cut off the closing.
    parachuteTween->OnCompleted = Call<&DiveCharacterController::PutParachuteAway>(this);
    parachuteTween->Play();
}

void DiveCharacterController::PutParachuteAway() {
    if (parachuteTween->isReverseMode) parachuteTween->object().SetActive(false);
}

// ---- Camera target

void DiveCharacterController::SetAndStartRotation_CamLookAt(const Quaternion& p_rotation) {
    targetRotation = p_rotation;
    isRotate = true;
}

void DiveCharacterController::OnPhysicsStep() {
    if (!isRotate) return;
    // At 200 degrees per second a step of 0.02 s covers 4 degrees, so a turn by 80 degrees takes
    // 0.4 s.
    cameraLookAt->SetLocalRotation(RotateTowards(cameraLookAt->localRotation(), targetRotation, LOOK_AT_SPEED * Clock::delta()));
    isRotate = cameraLookAt->localRotation() != targetRotation;
}

// ---- Leaning

void DiveCharacterController::TiltAvatar(float p_x, float p_y, Player_State p_state) {
    const float most = GetMaxTiltValue(p_state);
    if (most == 0 || !modelController) return;
    // With a limit of 20, a stick fully to the right wants a roll of -20 degrees, and one fully
    // forward a pitch of 20. The first step covers about 1 degree, the next 0.95. A released stick
    // wants no lean, so the model levels out in the same way.
    const Quaternion wanted = Quaternion::FromEuler({most * p_y, 0, -most * p_x});
    modelController->SetModelRotation(Lerp(modelController->modelHolder->localRotation(), wanted, TILT_PART));
}

float DiveCharacterController::GetMaxTiltValue(Player_State p_state) const {
    // The 0 makes TiltAvatar keep the present lean, for example in the state LANDING between the
    // alert and the open parachute.
    return p_state == Player_State::GLIDING ? maxGlideTilt : p_state == Player_State::FREE_FALLING ? maxFreeFallTilt : 0;
}

void DiveCharacterController::ResetAvatarTilt() {
    if (modelController) modelController->SetModelRotation({});
}

}  // namespace game
