#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// The actions that the buttons of a shooter trigger.
struct ShooterCallbacks {
    Callback<void()> OnPressFirstWeapon, OnReleaseFirstWeapon;  // hold to fire
    Callback<void()> OnClickFirstWeapon, OnClickSecondWeapon, OnClickThirdWeapon;
    Callback<void()> OnClickReload, OnClickAim, OnClickJump, OnClickCrouch;

    void ClearClickCallbacks();
};

// Turns the on-screen buttons of a shooter into callbacks. The action button jumps when tapped and crouches when held; the next tap
// stands up again.
class MinigameShooterControls : public Component, public ShooterCallbacks {
    EXPOSE(MinigameShooterControls, Component, OnUIPressWeapon1, OnUIReleaseWeapon1, OnUIClickWeapon1, OnUIClickWeapon2, OnUIClickWeapon3,
           OnUIClickReload, OnUIClickAim, OnUIClickJump, OnUIClickCrouch, OnUIPressAction, OnUIReleaseAction, OnUIClickAction)
public:
    bool isCrouching = false;

    void OnUIPressWeapon1() { OnPressFirstWeapon(); }
    void OnUIReleaseWeapon1() { OnReleaseFirstWeapon(); }
    void OnUIClickWeapon1() { OnClickFirstWeapon(); }
    void OnUIClickWeapon2() { OnClickSecondWeapon(); }
    void OnUIClickWeapon3() { OnClickThirdWeapon(); }
    void OnUIClickReload() { OnClickReload(); }
    void OnUIClickAim() { OnClickAim(); }
    void OnUIClickJump() { OnClickJump(); }
    void OnUIClickCrouch() { OnClickCrouch(); }
    void OnUIPressAction();
    void OnUIReleaseAction();
    void OnUIClickAction();
    void CallDestroy();

    void OnFrame() override;
    void OnDestroy() override { CallDestroy(); }

private:
    float crouchCounter = 0;  // seconds for which the action button has been held
    bool startCrouchCounter = false;
    bool hasPressCrouched = false;  // the click that ends this press does not count as a tap
    bool hasEnded = false;
};

}  // namespace game
