/*
 * Ties the tilt of one camera to its zoom, and turns the other by drags that count from the first
 * touch on.
 */
#include "game/character/camera/SpaceLookCams.h"

#include "engine/camera/FreeLookCamera.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game {

REGISTER(SpaceLookCam2D)
REGISTER(SpaceLookCam3D)

void SpaceLookCam2D::SetZoom(float p_zoom, ZoomLimits p_limits) {
    GameBaseCam::SetZoom(p_zoom, p_limits);
    ReloadTiltFromZoom();
}

void SpaceLookCam2D::ReloadTiltFromZoom() {
    float tilt = autoTiltDefault;
    // Below the default zoom the tilt runs linearly from autoTiltMin to autoTiltDefault: with
    // limits of 4 and 8 metres and 50 and 90 degrees, a zoom of 6 gives 70.
    if (zoom < defaultZoom) tilt = autoTiltMin + (autoTiltDefault - autoTiltMin) * (zoom - zoomMin) / (defaultZoom - zoomMin);
    else if (zoom > defaultZoom && autoTiltDefault < autoTiltMax)
        tilt += (zoom - defaultZoom) * (autoTiltMax - autoTiltDefault) / (zoomMax - defaultZoom);
    SetTiltAngle(tilt);
}

void SpaceLookCam3D::CheckRotate() {
    const InputController& input = *InputController::instance;
    if (!isManualRotation() || input.isHasActiveObject || input.CheckCameraRotateEnd()) return EndRotation();
    if (input.CheckCameraRotateBegin()) {
        BeginRotation(camFreeLook->vertical.value);
        isMouseFreeLook = true;
    }
    HandleRotation();
}

void SpaceLookCam3D::CameraRotationUpdate(float p_moveX, float p_moveY, float p_startTilt) {
    camFreeLook->horizontal.value -= p_moveX * DEGREES_PER_PIXEL;
    // Set from the tilt at the start, as p_moveY is the whole way, while p_moveX above is added
    // up.
    camFreeLook->vertical.value = p_startTilt + p_moveY * TILT_PER_PIXEL;
}

}  // namespace game
