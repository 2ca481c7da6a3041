/*
 * Turns keys, the pad and the on-screen buttons into calls on the player controller, which does
 * the actual moving. In each frame with input allowed, keys are read first, then the pad on
 * mobile, and the hold timers last, so both sources share one set of pressed and held flags. A
 * direction gives a single step when pressed, starts to repeat after HOLD_SECONDS and is ended by
 * its release. Init must run before input is enabled, because the commands use playerControl
 * without checking it.
 */
#include "game/minigames/blockout/BlockOutPlayerInput.h"

#include <utility>

#include "engine/input/PlayKeys.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/character/input/InputComponentVirtualDPad.h"
#include "game/minigames/blockout/BlockOutPanels.h"
#include "game/minigames/blockout/BlockOutPlayerController.h"

namespace game::blockout {

REGISTER(BlockOutPlayerInput)

void BlockOutPlayerInput::Init(BlockOutViewController& p_view) {
    playerControl = object().Get<BlockOutPlayerController>();
    BlockOutMobileControlsPanel& controls = *p_view.mobileControlsPanel;
    controls.OnUsePowerUp_UI = Call<&BlockOutPlayerInput::OnUsePowerUp_UI>(this);
    controls.OnHardDropBlock_UI = Call<&BlockOutPlayerInput::Controls_HardDropBlock>(this);
    controls.OnSwapBlock_UI = Call<&BlockOutPlayerInput::Controls_SwapBlock>(this);
    dPad = controls.virtual_dPad;
    isMobile = p_view.isMobile;
}

void BlockOutPlayerInput::OnFrame() {
    // The hold timers stand still too while input is off, and no flag is cleared.
    if (!isAllowInput) return;
    ReadKeys();
    if (isMobile && dPad) ReadPad();
    HoldDirections();
}

// ---- Keys

void BlockOutPlayerInput::ReadKeys() {
    if (PlayKeys::IsDown(KeyCode::LEFT)) PressLeft();
    if (PlayKeys::IsUp(KeyCode::LEFT)) ReleaseLeft();
    if (PlayKeys::IsDown(KeyCode::RIGHT)) PressRight();
    if (PlayKeys::IsUp(KeyCode::RIGHT)) ReleaseRight();
    if (PlayKeys::IsDown(KeyCode::UP)) Rotate();
    if (PlayKeys::IsUp(KeyCode::UP)) isRotatePressed = false;
    if (PlayKeys::IsDown(KeyCode::DOWN)) SoftDrop(true);
    if (PlayKeys::IsUp(KeyCode::DOWN)) SoftDrop(false);

    // Space does not drop the piece while left shift, the swap key, is down.
    if (PlayKeys::IsDown(KeyCode::SPACE) && !PlayKeys::IsHeld(KeyCode::LEFT_SHIFT)) Controls_HardDropBlock();
    if (PlayKeys::IsDown(KeyCode::LEFT_SHIFT)) Controls_SwapBlock();
    if (PlayKeys::IsDown(KeyCode::Z)) UsePowerUpSlot1();
    if (PlayKeys::IsDown(KeyCode::X)) UsePowerUpSlot2();
}

// While left or right is held, up and down are not read.
void BlockOutPlayerInput::ReadPad() {
    const float x = dPad->x, y = dPad->y;
    if (x == 0 && y == 0) return ReleasePad();
    // The pad reports a position, not a press, so a direction that is already pressed must be
    // skipped. Otherwise PressLeft would step the piece and restart its timer in every frame.
    if ((x < 0 && isLeftPressed) || (x > 0 && isRightPressed)) return;
    if (x < 0) PressLeft();
    if (x > 0) PressRight();
    // Sliding from left to straight up ends the sideways movement here, although the pad never
    // passed through its centre.
    if (x == 0) {
        ReleaseLeft();
        ReleaseRight();
    }
    if ((y > 0 && isRotatePressed) || (y < 0 && isSoftDropPressed)) return;
    if (y > 0) Rotate();
    if (y < 0) SoftDrop(true);
    isDPadPressed = true;
}

void BlockOutPlayerInput::ReleasePad() {
    // A centred pad gets here every frame. Without this guard it would cancel directions and a
    // soft drop that come from the keys.
    if (!std::exchange(isDPadPressed, false)) return;
    ReleaseLeft();
    ReleaseRight();
    isRotatePressed = false;
    SoftDrop(false);
}

void BlockOutPlayerInput::PressLeft() {
    timerLeftDir = 0;
    isLeftPressed = true;
    // Only one direction can be pressed at a time. If right is held, left is pressed and right is
    // then let go, ReleaseRight finds its flag false and sends nothing, so left goes on.
    isRightPressed = isLeftHeld = isRightHeld = false;
    playerControl->OnMoveBlockLeft(BlockMove_Config::MANUAL_MOVE);
}

void BlockOutPlayerInput::PressRight() {
    timerRightDir = 0;
    isRightPressed = true;
    isLeftPressed = isLeftHeld = isRightHeld = false;
    playerControl->OnMoveBlockRight(BlockMove_Config::MANUAL_MOVE);
}

// Stops the piece, unless the player has pressed the other direction meanwhile.
void BlockOutPlayerInput::ReleaseLeft() {
    if (!std::exchange(isLeftPressed, false)) return;
    isLeftHeld = false;
    playerControl->OnMoveBlockLeft(BlockMove_Config::REMOVE_AUTO);
}

void BlockOutPlayerInput::ReleaseRight() {
    if (!std::exchange(isRightPressed, false)) return;
    isRightHeld = false;
    playerControl->OnMoveBlockRight(BlockMove_Config::REMOVE_AUTO);
}

void BlockOutPlayerInput::HoldDirections() {
    // The timer grows only while the direction is pressed but not yet held, so APPLY_AUTO is sent
    // once for a press. With frames of 0.125 seconds it reaches 0.375 in the third frame and
    // passes the limit of 0.3.
    if (isLeftPressed && !isLeftHeld && (timerLeftDir += Clock::delta()) >= HOLD_SECONDS) {
        isLeftHeld = true;
        playerControl->OnMoveBlockLeft(BlockMove_Config::APPLY_AUTO);
    }
    if (isRightPressed && !isRightHeld && (timerRightDir += Clock::delta()) >= HOLD_SECONDS) {
        isRightHeld = true;
        playerControl->OnMoveBlockRight(BlockMove_Config::APPLY_AUTO);
    }
}

void BlockOutPlayerInput::Rotate() {
    // The flag only keeps the pad from turning the piece again in each frame; the key path does
    // not look at it.
    isRotatePressed = true;
    playerControl->OnRotateBlockClockwise();
}

void BlockOutPlayerInput::SoftDrop(bool p_isHeld) {
    isSoftDropPressed = p_isHeld;
    playerControl->OnSoftDropBlock(p_isHeld);
}

// ---- Buttons on the screen

void BlockOutPlayerInput::UsePowerUpSlot1() { playerControl->UsePowerUp_Slot1(); }
void BlockOutPlayerInput::UsePowerUpSlot2() { playerControl->UsePowerUp_Slot2(); }
void BlockOutPlayerInput::Controls_HardDropBlock() { playerControl->OnHardDropBlock(); }
void BlockOutPlayerInput::Controls_SwapBlock() { playerControl->OnSwapBlock(); }

// Slots count from 1, and any other number is ignored.
void BlockOutPlayerInput::OnUsePowerUp_UI(int p_slot) {
    if (p_slot == 1) UsePowerUpSlot1();
    if (p_slot == 2) UsePowerUpSlot2();
}

}  // namespace game::blockout
