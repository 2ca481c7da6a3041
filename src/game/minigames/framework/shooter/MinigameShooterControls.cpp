/*
 * Tells a tap on the action button from a hold. A press starts the count, OnFrame crouches once it
 * reaches 0.3 seconds, and a release stops and resets it. The click then jumps, stands up or does
 * nothing, depending on what the press has done.
 */
#include "game/minigames/framework/shooter/MinigameShooterControls.h"

#include <utility>

#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game {

REGISTER(MinigameShooterControls)

void ShooterCallbacks::ClearClickCallbacks() {
    OnClickFirstWeapon = OnClickSecondWeapon = OnClickThirdWeapon = OnClickReload = OnClickAim = OnClickJump = OnClickCrouch = nullptr;
}

void MinigameShooterControls::OnUIPressAction() {
    const Ref<InputController> input = InputController::instance;
    startCrouchCounter = !isCrouching && (!input || input->isAllowInput);  // a button that is held through the countdown still jumps
    hasPressCrouched = false;
}

void MinigameShooterControls::OnFrame() {
    constexpr float HOLD_SECONDS = 0.3f;
    if (!startCrouchCounter) return;
    crouchCounter += Clock::delta();
    if (crouchCounter < HOLD_SECONDS) return;
    isCrouching = hasPressCrouched = true;
    startCrouchCounter = false;
    OnClickCrouch();
}

void MinigameShooterControls::OnUIReleaseAction() {
    startCrouchCounter = false;
    crouchCounter = 0;
}

void MinigameShooterControls::OnUIClickAction() {
    // This press has already crouched, so its click is swallowed; otherwise the player would stand
    // up again on letting go.
    if (std::exchange(hasPressCrouched, false)) return;
    // The same callback serves for crouching and for standing up.
    if (std::exchange(isCrouching, false)) OnClickCrouch();
    else OnClickJump();
}

void MinigameShooterControls::CallDestroy() {
    // OnDestroy calls this as well, so the flag keeps the cleanup from running twice.
    if (std::exchange(hasEnded, true)) return;
    ClearClickCallbacks();
    CancelCalls();
    object().Destroy();
}

}  // namespace game
