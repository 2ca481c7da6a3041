#pragma once

#include "game/character/camera/GameBaseCam.h"

namespace game {

// Looks down at a ship, more steeply the farther away it is.
class SpaceLookCam2D : public GameBaseCam {
    EXPOSE(SpaceLookCam2D, GameBaseCam, autoTiltMin, autoTiltDefault, autoTiltMax)
public:
    float autoTiltMin = 50, autoTiltDefault = 90, autoTiltMax = 90;  // degrees at the least, the default and the greatest zoom

    void SetZoom(float p_zoom, ZoomLimits p_limits = ZoomLimits::CLAMP) override;
    void ReloadTiltFromZoom();
};

// Orbits a ship by dragging, without a minimum distance of the drag.
class SpaceLookCam3D : public GameBaseCam {
    EXPOSE(SpaceLookCam3D, GameBaseCam)
protected:
    void CheckRotate() override;
    void CameraRotationUpdate(float p_moveX, float p_moveY, float p_startTilt) override;
};

}  // namespace game
