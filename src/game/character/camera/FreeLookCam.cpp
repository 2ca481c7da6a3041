#include "game/character/camera/FreeLookCam.h"

#include <algorithm>

#include "engine/camera/CameraProtection.h"
#include "engine/camera/FreeLookCamera.h"
#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterBaseController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/input/InputComponentJoystick.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/world/objects/machines/WorldComponentCockpit.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(FreeLookCam)

constexpr float TOO_NEAR = 1;  // metres from the camera to the player's head, which would then fill the picture
constexpr float MAX_TILTED_EYES = 80;
constexpr float DRIVER_HEIGHT = 1.5f;  // metres above the seat

void FreeLookCam::SetCameraRotationManual() {
    LockManualRotation(false);
    camFreeLook->horizontal.inputAxis = camFreeLook->vertical.inputAxis = "";
}

void FreeLookCam::SetCameraRotationFollowMouse() {
    LockManualRotation(true);
    camFreeLook->horizontal.inputAxis = "Mouse X";
    camFreeLook->vertical.inputAxis = "Mouse Y";
}

void FreeLookCam::SetCameraRotationJoystick(const std::string& p_joystick) {
    SetCameraRotationManual();
    camFreeLook->horizontal.isInverted = camFreeLook->vertical.isInverted = false;
    joystickControl = p_joystick;
}

void FreeLookCam::SetCameraInWater(bool p_inWater) {
    isInWater = p_inWater;
    SetOrbitRadius(zoom);
}

constexpr float BEHIND_HEIGHT = 3, CHEST = 1.25f;  // metres above the player's feet: the camera, and what it has to see

void FreeLookCam::JumpBehind(const SceneObject& p_target) {
    const Vector3 ahead = FindOpenView(p_target.position(), p_target.forward().flat().normalized());
    ForceCameraPostion(p_target.position() + Vector3::UP * BEHIND_HEIGHT - ahead * zoom, Quaternion::Looking(ahead));
    if (camEyes) camEyes->object().SetRotation(Quaternion::FromEuler({0, p_target.rotation().euler().y, 0}));
}

// Ground is no obstacle, as the camera rises over it.
Vector3 FreeLookCam::FindOpenView(const Vector3& p_player, const Vector3& p_ahead) const {
    constexpr float ROOM = 2.5f;  // metres
    if (!camProtect) return p_ahead;
    for (const float turn : {0.f, 45.f, -45.f, 90.f, -90.f, 135.f, -135.f, 180.f}) {
        const Vector3 ahead = Quaternion::About(Vector3::UP, turn) * p_ahead;
        const Ray back{p_player + Vector3::UP * CHEST, Vector3::UP * (BEHIND_HEIGHT - CHEST) - ahead * zoom};
        if (!Physics::CastSphere(back, camProtect->radius, ROOM, camProtect->walls(), Triggers::IGNORE)) return ahead;
    }
    return p_ahead;
}

void FreeLookCam::TurnToOpenView(const Vector3& p_player, const Vector3& p_ahead) {
    SetLookAngle(Quaternion::Looking(FindOpenView(p_player, p_ahead)).euler().y);
}

bool FreeLookCam::WillShow(const Vector3& p_place) const {
    constexpr float RADIUS = 0.4f;  // metres; a narrower gap would show too little
    const Vector3 chest = p_place + Vector3::UP * CHEST, eye = camFreeLook->wantedPlace();
    return !Physics::CastSphere({chest, eye - chest}, RADIUS, Distance(chest, eye), camProtect->walls(), Triggers::IGNORE);
}

void FreeLookCam::MoveOntoSeat(const SceneObject& p_player, bool p_isBed) {
    isAtFootOfBed = p_isBed && isPlayerHidden;
    if (isPlayerHidden) SetLookAngle(p_player.rotation().euler().y + (p_isBed ? 180.f : 0.f));
    aim = p_isBed ? AIM_AT_BED : AIM;
}

void FreeLookCam::MoveOffSeat(const SceneObject& p_player) {
    if (std::exchange(isAtFootOfBed, false)) SetLookAngle(p_player.rotation().euler().y);
    aim = AIM;
}

bool FreeLookCam::isFollowingPlayer() const {
    return camFreeLook && camFreeLook->follow && camFreeLook->follow->tag.find("Player") != std::string::npos;
}

bool FreeLookCam::isDriving() const {
    const Ref<CharacterLocomotion> locomotion = isFollowingPlayer() ? camFreeLook->follow->Get<CharacterLocomotion>() : nullptr;
    return locomotion && locomotion->isOnVehicle;
}

// Scales the orbits. The lowest one goes below a swimmer, but stays above the ground for a walker.
void FreeLookCam::SetOrbitRadius(float p_radius) {
    GameBaseCam::SetOrbitRadius(std::max(p_radius, NEAREST_BEHIND));
    if (isInWater || !isFollowingPlayer()) return;
    camFreeLook->orbits[2].radius = defaultPlayerCameraRadius;
    camFreeLook->orbits[2].height = defaultPlayerCameraHeight;
}

// ---- Driving

// Only what is above or behind the seat counts. A sail in front of the driver hides the way from anywhere.
void FreeLookCam::MoveInsideCockpit(const WorldComponentCockpit& p_cockpit) {
    machine = {};
    for (const WorldBlockObject& block : LiveList(p_cockpit.mainObject.As<WorldBlockObject>()->groupParent->objects)) {
        if (!block.boundInfo) continue;
        Bounds box;
        for (const Vector3& corner : block.boundInfo->GetWorldBoundCorners()) box.Include(camFreeLook->follow->ToLocal(corner));
        if (box.min.z < 0) machine.Include(box);
    }
}

void FreeLookCam::StayOutsideMachine(float p_part) {
    constexpr float LONG = 2;  // metres behind the seat
    if (!isDriving()) machine = {};
    const float height = std::max(machine.max.y - DRIVER_HEIGHT, 0.f), length = std::max(-machine.min.z - LONG, 0.f);
    camFreeLook->addedHeight = Lerp(camFreeLook->addedHeight, height, p_part);
    camFreeLook->addedRadius = Lerp(camFreeLook->addedRadius, height + length, p_part);
}

void FreeLookCam::ForceCameraPostion(const Vector3& p_position, const Quaternion& p_rotation) {
    StayOutsideMachine(1);
    AimBelowCeiling(1);
    GameBaseCam::ForceCameraPostion(p_position, p_rotation);
}

// ---- First-person view

void FreeLookCam::SetFollowTarget(const Ref<SceneObject>& p_target, bool p_setLookTarget) {
    GameBaseCam::SetFollowTarget(p_target, p_setLookTarget);
    ChooseView();
}

void FreeLookCam::SetZoom(float p_zoom, ZoomLimits p_limits) {
    GameBaseCam::SetZoom(p_zoom, p_limits);
    ChooseView();
}

// Switches to first person when the player zooms in far enough. Points have no first-person view, and neither have drivers, whose machine is hidden
// together with them.
void FreeLookCam::ChooseView() {
    if (camEyes && isFirstPersonView != (zoom < NEAREST_BEHIND && isFollowingPlayer() && !isDriving())) ToogleFirstPersonView();
}

void FreeLookCam::SetFirstPersonView() {
    GameBaseCam::SetFirstPersonView();
    if (!camEyes) return;
    EndRotation();
    FollowHead();
    camEyes->object().SetRotation(Quaternion::FromEuler({0, lookAngle(), 0}));
    camEyes->enabled = true;
}

// Puts the camera back behind the player, in the direction of their last look, and at its former height.
void FreeLookCam::SetThirdPersonView() {
    GameBaseCam::SetThirdPersonView();
    if (!camEyes) return;
    EndRotation();
    const SceneObject& eyes = camEyes->object();
    const float height = camFreeLook->vertical.value;
    camFreeLook->ForcePlace(eyes.position() - eyes.forward().flat().normalized() * zoom, eyes.rotation());
    camFreeLook->vertical.value = height;
    camEyes->enabled = false;
}

void FreeLookCam::OnFrame() {
    constexpr float SECONDS = 1;  // for which the camera moves when the player gets in or out
    GameBaseCam::OnFrame();
    StayOutsideMachine(DampingPart(SECONDS, Clock::delta()));
    AimBelowCeiling(DampingPart(SECONDS, Clock::delta()));
    HidePlayerTooNear();
    if (!camEyes) return;
    ChooseView();  // the player may have entered or left a machine
    FollowHead();
    KeepPlayerInSight();
}

// Finds the head bone, so that the first-person view also fits while the player sits, crouches or swims.
Ref<SceneObject> FreeLookCam::FindHead() const {
    const Ref<SceneObject> player = camFreeLook->follow;
    const Ref<CharacterBaseController> character = player ? player->Get<CharacterBaseController>() : nullptr;
    return character && character->isModelLoaded() ? character->modelController->GetBone(HumanBone::HEAD) : player;
}

void FreeLookCam::FollowHead() {
    const Ref<SceneObject> player = camFreeLook->follow;
    camEyes->follow = FindHead();
    if (const Ref<CameraProtection> protection = camEyes->object().Get<CameraProtection>()) protection->body = player;
}

// Hides the avatar while a wall behind the player pushes the camera into its head, or into the back of a high machine, which has the same layer.
// Other code hides the avatar, too, so the layers change only when the state does.
void FreeLookCam::HidePlayerTooNear() {
    const float tooNear = TOO_NEAR + (machine.max.y > DRIVER_HEIGHT ? -machine.min.z : 0);
    const bool isNear = isFollowingPlayer() && Distance(camera->object().position(), FindHead()->position()) < tooNear;
    const bool hides = isNear || (hidesPlayer && !isDriving());  // or whoever stands on the player's boat would be seen in the air
    if (std::exchange(isPlayerHidden, hides) == hides) return;
    if (hides) camera->layers.Remove(LayerHelper::LAYER_MAIN_PLAYER);
    else camera->layers.Add(LayerHelper::LAYER_MAIN_PLAYER);
}

// Raises the camera out of pits and gaps, but not behind a swimmer, who steers by its pitch. Below a pier it stays low, and it follows a diver or a
// sunken machine under water, which could not be seen from above.
void FreeLookCam::KeepPlayerInSight() {
    constexpr float CLEARANCE = 4, DEEP = -1.6f, BELOW_SURFACE = 0.3f;  // metres
    if (!camProtect) return;
    const Ref<CharacterLocomotion> locomotion = camFreeLook->follow ? camFreeLook->follow->Get<CharacterLocomotion>() : nullptr;
    camProtect->rises = locomotion && !locomotion->isInWater;
    camProtect->clearance = locomotion && (camProtect->rises || !isDriving()) ? CLEARANCE : 0;
    camProtect->leavesGaps = camFreeLook->shoulder <= 0;  // from above, the player would aim at the ground
    camProtect->ceiling.reset();
    if (!locomotion || !locomotion->isInWater) return;
    const bool isSunken = isDriving() && locomotion->object().position().y + std::max(machine.max.y, DRIVER_HEIGHT) < locomotion->waterSurfaceY;
    if (isSunken || locomotion->waterDeep < DEEP) camProtect->ceiling = locomotion->waterSurfaceY - BELOW_SURFACE;
}

// In a room that is hardly higher than the player, the ceiling would fill the picture, and the camera would be pulled into their head. Only builders
// like to see past themselves there. Drivers, swimmers and those who take aim keep their view, too.
void FreeLookCam::AimBelowCeiling(float p_part) {
    constexpr LayerMask CEILINGS{LayerHelper::LAYER_DEFAULT, LayerHelper::LAYER_BUILDING, LayerHelper::LAYER_DYNAMIC_BUILDING};
    constexpr float KNEES = 0.5f, LOW = 3, BELOW = 0.45f;  // metres
    if (aim <= 0 || !isFollowingPlayer()) return;
    const Ray up{camFreeLook->follow->position() + Vector3::UP * KNEES, Vector3::UP};
    const bool isBuilding = WorldController::instance && WorldController::instance->isBuilding();
    const bool keepsView = isBuilding || isDriving() || isInWater || camFreeLook->shoulder > 0;
    const Hit ceiling = keepsView ? Hit() : Physics::CastRay(up, LOW - KNEES, CEILINGS, Triggers::IGNORE);
    presentAim = Lerp(presentAim, ceiling ? std::clamp(KNEES + ceiling.distance - BELOW, AIM_AT_BED, aim) : aim, p_part);
    SetTrackOffset(Vector3::UP * presentAim);
}

// ---- Turning

void FreeLookCam::CheckRotate() {
    if (!joystickControl.empty()) return CheckRotateJoystick();
    CheckRotateTouch();
    HandleRotation();
    HandleStick(isThroughEyes() ? tiltAngle() : camFreeLook->vertical.value);
}

// A drag that has begun on the world continues over the interface.
void FreeLookCam::CheckRotateTouch() {
    const InputController& input = *InputController::instance;
    if (!isManualRotation() || input.isHasActiveObject || input.CheckCameraRotateEnd()) return EndRotation();
    if (input.CheckCameraRotateBegin()) return BeginRotation(isThroughEyes() ? tiltAngle() : camFreeLook->vertical.value);
    if (!isPress || isMouseFreeLook) return;
    if (input.isBigMovement()) isMouseFreeLook = true;
    else if (input.isLongPress()) isPress = false;
}

// p_startTilt is the height of the rig, or in first person the tilt in degrees.
void FreeLookCam::CameraRotationUpdate(float p_moveX, float p_moveY, float p_startTilt) {
    const float turn = p_moveX * DEGREES_PER_PIXEL;
    if (isThroughEyes()) {
        const float tilt = std::clamp(p_startTilt - p_moveY * DEGREES_PER_PIXEL, -MAX_TILTED_EYES, MAX_TILTED_EYES);
        camEyes->object().SetRotation(Quaternion::FromEuler({tilt, camEyes->object().rotation().euler().y + turn, 0}));
    } else {
        camFreeLook->horizontal.value = turn;
        camFreeLook->vertical.value = p_startTilt - p_moveY * TILT_PER_PIXEL;
    }
}

void FreeLookCam::CheckRotateJoystick() {
    const Ref<InputComponentJoystick> joystick = InputController::instance->GetJoystickComponent(joystickControl);
    if (!joystick) return;
    camFreeLook->horizontal.inputValue = isManualRotation() ? joystick->x : 0;
    if (isManualRotation()) camFreeLook->vertical.value = (joystick->y + 1) * 0.5f;
}

}  // namespace game
