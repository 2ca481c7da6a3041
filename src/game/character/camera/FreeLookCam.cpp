#include "game/character/camera/FreeLookCam.h"

#include <algorithm>

#include "engine/camera/FreeLookCamera.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game {

REGISTER(FreeLookCam)

// For each pixel of a screen 1080 high.
constexpr float DEGREES_PER_PIXEL = 0.2f, TILT_PER_PIXEL = 0.001f;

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
        initTilt = camFreeLook->vertical.value;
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
    camFreeLook->horizontal.value = (input.position.x - lastX) * scale * DEGREES_PER_PIXEL;
    camFreeLook->vertical.value = initTilt - (input.position.y - input.pressInitPosition.y) * scale * TILT_PER_PIXEL;
    lastX = input.position.x;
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
