#pragma once

#include "game/combat/weapons/RangeWeaponController.h"

namespace game {

class GameBaseCam;
class PlayerShipController;
class ShipLocomotion;

// Steers the local player's ship, which is seen from above, with keys, a gamepad or the stick on the screen. It can also fly towards wherever a
// finger or the mouse holds on to space. The main action fires.
class ShipInput : public Component {
    EXPOSE(ShipInput, Component, isAllowControl, isAllowMouseTouchControl, isAllowKeyControl, isAutoLookTarget)
public:
    Ref<PlayerShipController> playerController;
    Ref<ShipLocomotion> locomotion;
    Ref<RangeWeaponController> weapon;  // optional
    Ref<GameBaseCam> mainCam;
    bool isAllowControl = true;  // false while the realm loads, and at the workbench
    bool isAllowMouseTouchControl = false, isAllowKeyControl = true;
    bool isAutoLookTarget = true;  // a stick that is pushed a little only turns the ship

    // The input of this frame.
    bool isKeyMoving = false, isMouseTouchMoving = false;
    float inputX = 0, inputY = 0;

    void SetCamera(GameBaseCam& p_camera);
    static bool CheckPressShoot();   // the main action is held
    static bool CheckActiveShoot();  // it was pressed in this frame

    void OnCreate() override;
    void OnFrame() override;

private:
    static constexpr float inputLenMoving = 0.8f * 0.8f;  // squared push of the stick from which on the ship moves
    bool CheckKeyMoving();
    bool CheckMouseTouchMoving() const;
    void UpdateMovingTarget();
    void UpdateKeyMovingTarget();
    void UpdateMouseTouchMovingTarget();
    Vector3 GetRayCastTarget() const;
};

}  // namespace game
