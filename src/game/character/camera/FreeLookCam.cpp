#include "game/character/camera/FreeLookCam.h"

#include <algorithm>

#include "engine/camera/FreeLookCamera.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/CharacterBaseController.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"

namespace game {

REGISTER(FreeLookCam)

// For each pixel of a screen 1080 high.
constexpr float DEGREES_PER_PIXEL = 0.2f, TILT_PER_PIXEL = 0.001f;

constexpr float NEAREST_BEHIND = 2;  // metres; nearer than that, one looks through the eyes
constexpr float INSIDE_HEAD = 0.4f;
constexpr float MOST_TILTED_EYES = 80;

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
    SetOrbitRadius(std::max(zoom, 1.f));
}

// Swimmers are seen from below, too; of walkers the lowest ring stays above the ground.
void FreeLookCam::SetOrbitRadius(float p_radius) {
    GameBaseCam::SetOrbitRadius(p_radius);
    if (isInWater || !camFreeLook || !camFreeLook->follow || camFreeLook->follow->tag.find("Player") == std::string::npos) return;
    camFreeLook->orbits[2].radius = defaultPlayerCameraRadius;
    camFreeLook->orbits[2].height = defaultPlayerCameraHeight;
}

// ---- Through his eyes

void FreeLookCam::SetZoom(float p_zoom, bool p_forceThisZoomValue) {
    GameBaseCam::SetZoom(p_zoom, p_forceThisZoomValue);
    if (camEyes && isFirstPersonView != (zoom < NEAREST_BEHIND)) ToogleFirstPersonView();
}

void FreeLookCam::SetFirstPersonView() {
    GameBaseCam::SetFirstPersonView();
    if (!camEyes) return;
    isPress = isMouseFreeLook = false;
    camEyes->object().SetRotation(Quaternion::FromEuler({0, lookAngle(), 0}));
    camEyes->enabled = true;
}

// The camera goes back to behind him, as he has looked last.
void FreeLookCam::SetThirdPersonView() {
    GameBaseCam::SetThirdPersonView();
    if (!camEyes) return;
    isPress = isMouseFreeLook = false;
    const SceneObject& eyes = camEyes->object();
    camFreeLook->ForcePlace(eyes.position() - eyes.forward() * zoom, eyes.rotation());
    camEyes->enabled = false;
}

void FreeLookCam::OnFrame() {
    GameBaseCam::OnFrame();
    if (camEyes) LookThroughEyes();
}

// From where his head is, whatever he does. Nobody sees that from inside.
void FreeLookCam::LookThroughEyes() {
    const Ref<SceneObject> player = camFreeLook->follow;
    const Ref<CharacterBaseController> character = player ? player->Get<CharacterBaseController>() : nullptr;
    camEyes->follow = character && character->isModelLoaded() ? character->modelController->GetBone(HumanBone::HEAD) : player;
    if (isFirstPersonView && Distance(camera->object().position(), camEyes->object().position()) < INSIDE_HEAD)
        camera->layers.Remove(LayerHelper::LAYER_MAIN_PLAYER);
    else camera->layers.Add(LayerHelper::LAYER_MAIN_PLAYER);
}

// ---- Turning

void FreeLookCam::CheckRotate() {
    if (!joystickControl.empty()) return CheckRotateJoystick();
    const InputController& input = *InputController::instance;
    if (isAllowRotateCamera && !isLockManualRotation && !input.isHasActiveObject && !input.isOverUI) CheckDrag();
    else isPress = isMouseFreeLook = false;
    if (isMouseFreeLook) Turn();
    else camFreeLook->horizontal.value = 0;
}

void FreeLookCam::CheckDrag() {
    const InputController& input = *InputController::instance;
    if (input.CheckCameraRotateBegin()) {
        isPress = true;
        isMouseFreeLook = false;
        initTilt = isFirstPersonView && camEyes ? tiltAngle() : camFreeLook->vertical.value;
    } else if (input.CheckCameraRotateEnd()) {
        isPress = isMouseFreeLook = false;
    } else if (isPress && !isMouseFreeLook) {
        isMouseFreeLook = input.isBigMovement();
        isPress = isMouseFreeLook || !input.isLongPress();
        lastX = input.position.x;
    }
}

void FreeLookCam::Turn() {
    const InputController& input = *InputController::instance;
    const float scale = InputController::nativeScreenScale();
    const float turn = (input.position.x - lastX) * scale * DEGREES_PER_PIXEL, rise = (input.position.y - input.pressInitPosition.y) * scale;
    lastX = input.position.x;
    if (isFirstPersonView && camEyes) {
        const float tilt = std::clamp(initTilt - rise * DEGREES_PER_PIXEL, -MOST_TILTED_EYES, MOST_TILTED_EYES);
        camEyes->object().SetRotation(Quaternion::FromEuler({tilt, camEyes->object().rotation().euler().y + turn, 0}));
    } else {
        camFreeLook->horizontal.value = turn;
        camFreeLook->vertical.value = initTilt - rise * TILT_PER_PIXEL;
    }
}

void FreeLookCam::CheckRotateJoystick() {
    const Ref<InputComponentJoystick> joystick = InputController::instance->GetJoystickComponent(joystickControl);
    const bool isAllowed = isAllowRotateCamera && !isLockManualRotation;
    if (!isAllowed) camFreeLook->horizontal.value = 0;
    if (!isAllowed || !joystick) return;
    camFreeLook->horizontal.inputValue = joystick->x;
    camFreeLook->vertical.value = (joystick->y + 1) * 0.5f;
}

}  // namespace game
