#include "game/character/camera/SpaceLookCams.h"

#include "engine/camera/FreeLookCamera.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game {

REGISTER(SpaceLookCam2D)
REGISTER(SpaceLookCam3D)

void SpaceLookCam2D::SetZoom(float p_zoom, bool p_forceThisZoomValue) {
    GameBaseCam::SetZoom(p_zoom, p_forceThisZoomValue);
    ReloadTiltFromZoom();
}

void SpaceLookCam2D::ReloadTiltFromZoom() {
    float tilt = autoTiltDefault;
    if (zoom < defaultZoom) tilt = autoTiltMin + (autoTiltDefault - autoTiltMin) * (zoom - zoomMin) / (defaultZoom - zoomMin);
    else if (zoom > defaultZoom && autoTiltDefault < autoTiltMax)
        tilt += (zoom - defaultZoom) * (autoTiltMax - autoTiltDefault) / (zoomMax - defaultZoom);
    SetTiltAngle(tilt);
}

void SpaceLookCam3D::CheckRotate() {
    const InputController& input = *InputController::instance;
    if (!isAllowRotateCamera || isLockManualRotation || input.isHasActiveObject || input.isOverUI || input.CheckCameraRotateEnd())
        isMouseFreeLook = false;
    else if (input.CheckCameraRotateBegin()) {
        isMouseFreeLook = true;
        initTilt = camFreeLook->vertical.value;
    }
    if (!isMouseFreeLook) return;
    const Vector2 moved = (input.position - input.pressInitPosition) * InputController::nativeScreenScale();
    camFreeLook->horizontal.value = moved.x * -0.2f;
    camFreeLook->vertical.value = initTilt + moved.y * 0.001f;
}

}  // namespace game
