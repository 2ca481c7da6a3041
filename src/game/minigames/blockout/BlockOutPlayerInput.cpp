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

// Enables the input. Keys that are already held down count, as does the pad.
void BlockOutPlayerInput::EnableInput() {
    isAllowInput = true;
    if (PlayKeys::IsHeld(KeyCode::LEFT)) PressLeft();
    if (PlayKeys::IsHeld(KeyCode::RIGHT)) PressRight();
    if (PlayKeys::IsHeld(KeyCode::DOWN)) SoftDrop(true);
}

void BlockOutPlayerInput::DisableInput() {
    isAllowInput = false;
    waiting.clear();
}

void BlockOutPlayerInput::OnFrame() {
    if (!isAllowInput) return;
    TakeOverPiece();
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
    if (PlayKeys::IsDown(KeyCode::UP)) Do(Command::ROTATE);
    if (PlayKeys::IsDown(KeyCode::DOWN)) SoftDrop(true);
    if (PlayKeys::IsUp(KeyCode::DOWN)) SoftDrop(false);

    if (PlayKeys::IsDown(KeyCode::SPACE) && !PlayKeys::IsHeld(KeyCode::LEFT_SHIFT)) Controls_HardDropBlock();
    if (PlayKeys::IsDown(KeyCode::LEFT_SHIFT)) Controls_SwapBlock();
    if (PlayKeys::IsDown(KeyCode::Z)) UsePowerUpSlot1();
    if (PlayKeys::IsDown(KeyCode::X)) UsePowerUpSlot2();
}

// Reads each axis separately, so that a piece can turn while it moves.
void BlockOutPlayerInput::ReadPad() {
    if (const float x = dPad->x; std::exchange(padX, x) != x) {
        if (x < 0) PressLeft();
        else if (x > 0) PressRight();
        else if (isLeftPressed) ReleaseLeft();
        else ReleaseRight();
    }
    if (const float y = dPad->y; std::exchange(padY, y) != y) {
        if (y > 0) Do(Command::ROTATE);
        if (isSoftDropPressed != (y < 0)) SoftDrop(y < 0);
    }
}

void BlockOutPlayerInput::PressLeft() {
    timerLeftDir = 0;
    isLeftPressed = true;
    isRightPressed = isLeftHeld = isRightHeld = false;
    Do(Command::LEFT);
}

void BlockOutPlayerInput::PressRight() {
    timerRightDir = 0;
    isRightPressed = true;
    isLeftPressed = isLeftHeld = isRightHeld = false;
    Do(Command::RIGHT);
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
    if (isLeftPressed && !isLeftHeld && (timerLeftDir += Clock::delta()) >= HOLD_SECONDS) {
        isLeftHeld = true;
        playerControl->OnMoveBlockLeft(BlockMove_Config::APPLY_AUTO);
    }
    if (isRightPressed && !isRightHeld && (timerRightDir += Clock::delta()) >= HOLD_SECONDS) {
        isRightHeld = true;
        playerControl->OnMoveBlockRight(BlockMove_Config::APPLY_AUTO);
    }
}

void BlockOutPlayerInput::SoftDrop(bool p_isHeld) {
    isSoftDropPressed = p_isHeld;
    playerControl->OnSoftDropBlock(p_isHeld);
}

// ---- Commands

void BlockOutPlayerInput::Do(Command p_command) {
    if (!playerControl->currentBlock) {
        if (isAllowInput) waiting.push_back(p_command);
        return;
    }
    switch (p_command) {
        case Command::LEFT: return playerControl->OnMoveBlockLeft(BlockMove_Config::MANUAL_MOVE);
        case Command::RIGHT: return playerControl->OnMoveBlockRight(BlockMove_Config::MANUAL_MOVE);
        case Command::ROTATE: return playerControl->OnRotateBlockClockwise();
        case Command::SWAP: return playerControl->OnSwapBlock();
    }
}

void BlockOutPlayerInput::TakeOverPiece() {
    const Ref<BlockOutBlock> piece = playerControl->currentBlock;
    if (!piece || piece == std::exchange(lastBlock, piece)) return;
    for (const Command command : std::exchange(waiting, {})) Do(command);
    if (isLeftHeld) playerControl->OnMoveBlockLeft(BlockMove_Config::APPLY_AUTO);
    if (isRightHeld) playerControl->OnMoveBlockRight(BlockMove_Config::APPLY_AUTO);
    if (isSoftDropPressed) playerControl->OnSoftDropBlock(true);
}

void BlockOutPlayerInput::UsePowerUpSlot1() { playerControl->UsePowerUp_Slot1(); }
void BlockOutPlayerInput::UsePowerUpSlot2() { playerControl->UsePowerUp_Slot2(); }
void BlockOutPlayerInput::Controls_HardDropBlock() { playerControl->OnHardDropBlock(); }

void BlockOutPlayerInput::OnUsePowerUp_UI(int p_slot) {
    if (p_slot == 1) UsePowerUpSlot1();
    if (p_slot == 2) UsePowerUpSlot2();
}

}  // namespace game::blockout
