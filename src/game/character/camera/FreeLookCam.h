#pragma once

#include <string>

#include "game/character/camera/GameBaseCam.h"

namespace game {

// The camera of the realms: it stays behind the player, and a finger on the world turns it. Taps and fingers that rest do not.
class FreeLookCam : public GameBaseCam {
    EXPOSE(FreeLookCam, GameBaseCam, defaultPlayerCameraRadius, defaultPlayerCameraHeight, joystickControl)
public:
    float defaultPlayerCameraRadius = 1, defaultPlayerCameraHeight = 0;  // of the lowest ring around somebody who walks
    std::string joystickControl;                                         // the stick on the screen that turns it; none: fingers do
    bool isInWater = false;

    void SetCameraRotationManual();
    void SetCameraRotationFollowMouse();  // with every movement of the mouse, whether or not a button is down
    void SetCameraRotationJoystick(const std::string& p_joystick);
    void SetCameraInWater(bool p_inWater);

    void SetOrbitRadius(float p_radius) override;

protected:
    void CheckRotate() override;

private:
    void CheckRotateJoystick();
    void CheckDrag();
    void Turn();

    bool isPress = false;  // a touch that may still become a drag
    float lastX = 0;       // of that touch, in pixels
    float initTilt = 0;    // when it began
};

}  // namespace game
