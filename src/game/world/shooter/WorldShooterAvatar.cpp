/*
 * Takes a player's avatar through its time in a scene: gaining input if it is the local one,
 * aiming with the camera late in the frame, dying and coming back. SetUserData has to run before
 * SetRaycastLayer can have an effect, since it adds the input, and it also finds the camera that
 * OnLateFrame aims with. OnDeath switches off control, physics, weapon and looks, and Reset
 * restores these except for the weapon. The camera component adjusts a free-look rig and swaps it
 * for a fixed view and back.
 */
#include "game/world/shooter/WorldShooterAvatar.h"

#include <utility>

#include "engine/camera/FreeLookCamera.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace game {

REGISTER(WorldShooterCharacterInput)
REGISTER(WorldShooterCharacterController)
REGISTER(WorldShooterCharacterLocomotion)
REGISTER(WorldShooterCameraControl)
REGISTER(WorldShooterPlayerController)

void WorldShooterCharacterLocomotion::Init() {
    CharacterLocomotion::Init();
    isLockRotation = true;
}

// ---- The camera

void WorldShooterCameraControl::OnCreate() {
    FreeLookCam::OnCreate();
    // A rig that is already set wins, and the search by name runs only without one. If neither
    // exists, camFreeLook stays null, which SetOrbitRadius allows for.
    if (const Ref<SceneObject> rig = camFreeLook ? nullptr : SceneObject::FindNamed("CM FreeLook_Normal")) camFreeLook = rig->Get<FreeLookCamera>();
    if (camFreeLook) SetCameraRotationManual();
}

void WorldShooterCameraControl::SetOrbitRadius(float p_radius) {
    FreeLookCam::SetOrbitRadius(p_radius);
    if (!camFreeLook) return;
    // A radius of 4 gives this orbit a radius of 6 and a height of -4.
    camFreeLook->orbits[2].radius = p_radius * 1.5f;
    camFreeLook->orbits[2].height = -p_radius;
}

void WorldShooterCameraControl::SetCameraTarget(const Ref<SceneObject>& p_follow, const Ref<SceneObject>& p_lookAt) {
    SetFollowTarget(p_follow, false);
    SetLookAt(p_lookAt);
}

void WorldShooterCameraControl::ShowCamera(bool p_isPod) {
    podSceneCamera->enabled = p_isPod;
    camFreeLook->enabled = !p_isPod;
}

// ---- The player

void WorldShooterPlayerController::SetUserData(const Shared<UserData>& p_user) {
    ShooterPlayerController::SetUserData(p_user);
    if (!isMe()) return;
    mainCamera = Camera::Main();
    // User data can be set more than once, and the check keeps a second input from being added.
    if (!shooterInput()) ListenTo(AddInput());
}

void WorldShooterPlayerController::SetName(const std::string& p_name) {
    ShooterPlayerController::SetName(p_name);
    playerName = p_name;
}

void WorldShooterPlayerController::Reset() {
    // Undoes DisableCharacter, which a living avatar has not gone through.
    if (isDead) {
        EnablePhysics(true);
        ShowCharacter();
    }
    Fighter::Reset();
    EnableControl();
    if (shooterInput()) shooterInput()->SetPlayerController(this);
}

void WorldShooterPlayerController::SetInitialPosition() { object().SetPlace(playerInitialPosition->position(), playerInitialPosition->rotation()); }

void WorldShooterPlayerController::CallDestroy() {
    StopRoutines();
    ShooterPlayerController::CallDestroy();
}

void WorldShooterPlayerController::SetControl(bool p_isAllowed) {
    // The flag also feeds isOutOfPlay. Remote avatars have no input to lock, so for them only the
    // movement stops.
    isDisabled = !p_isAllowed;
    if (input()) input()->LockControl(*this, !p_isAllowed);
    locomotion()->StopMovement(!p_isAllowed);
}

void WorldShooterPlayerController::DisableCharacter() {
    EnablePhysics(false);  // or the view of somebody who is knocked out in a jump would rise, or fall through the ground
    // The field is emptied before the weapon is destroyed, so nothing that runs meanwhile can
    // reach it through this avatar.
    if (const Ref<RangeWeaponController> dropped = std::exchange(weapon, nullptr)) dropped->CallDestroy();
    HideCharacter();
}

void WorldShooterPlayerController::SetRaycastLayer(LayerMask p_mask, float p_distance) {
    if (shooterInput()) shooterInput()->SetRaycast(p_mask, p_distance);
}

void WorldShooterPlayerController::OnLateFrame() {
    if (character && !isDead) UpdateAim(mainCamera);
}

// ---- Death

// Also applies to a player whose control is off, for example when they leave during the countdown.
void WorldShooterPlayerController::OnDeath() {
    // A second call would repeat the effects, the delayed EndGame and the report to the scene's
    // owner.
    if (isDead) return;
    isDead = true;
    PlaySound(isMe() ? "dari_lasertag_fail_option" : "dari_lasertag_opponentexplode_win", {.position = object().position()});
    Templates::Find("Games/Battle/KnockOut")->Instantiate(object().ToWorld({0, 1, 0}), {});
    DisableControl();
    DisableCharacter();
    if (uiHandler) uiHandler->CallDestroy();
    CallLater(deathDelay, Call<&WorldShooterPlayerController::EndGame>(this));
    OnActionDeath(*this);
}

}  // namespace game
