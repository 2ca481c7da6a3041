#pragma once

#include "game/character/camera/GameBaseCam.h"

namespace game {

// Looks down at a ship, the steeper the farther away it is.
class SpaceLookCam2D : public GameBaseCam {
    EXPOSE(SpaceLookCam2D, GameBaseCam, autoTiltMin, autoTiltDefault, autoTiltMax)
public:
    float autoTiltMin = 50, autoTiltDefault = 90, autoTiltMax = 90;  // degrees at the least, the default and the greatest zoom

    void SetZoom(float p_zoom, bool p_forceThisZoomValue = false) override;
    void ReloadTiltFromZoom();
};

// Goes round a ship as a finger pulls it, and on for as long as that stays away from where it went down.
class SpaceLookCam3D : public GameBaseCam {
    EXPOSE(SpaceLookCam3D, GameBaseCam)
protected:
    void CheckRotate() override;

private:
    float initTilt = 0;
};

}  // namespace game
