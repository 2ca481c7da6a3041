#pragma once

#include "game/character/machine/MachineBaseInput.h"

namespace game {
class InputComponentVirtualDPad;
}

namespace game::blockout {

class BlockOutPlayerController;
class BlockOutViewController;

// The local player's input: keys, and the pad and buttons on the screen. It commands the falling piece; between two pieces it does nothing.
class BlockOutPlayerInput : public MachineBaseInput {
    EXPOSE(BlockOutPlayerInput, MachineBaseInput)
public:
    static constexpr float HOLD_SECONDS = 0.3f;  // before a held direction repeats

    Ref<BlockOutPlayerController> playerControl;
    Ref<InputComponentVirtualDPad> dPad;
    bool isAllowInput = false, isMobile = false;

    bool isLeftPressed = false, isRightPressed = false, isLeftHeld = false, isRightHeld = false;
    bool isRotatePressed = false, isSoftDropPressed = false, isDPadPressed = false;
    float timerLeftDir = 0, timerRightDir = 0;  // seconds for which the directions have been pressed

    using MachineBaseInput::Init;
    void Init(BlockOutViewController& p_view);
    void EnableInput() { isAllowInput = true; }
    void DisableInput() { isAllowInput = false; }

    void UsePowerUpSlot1();
    void UsePowerUpSlot2();
    void Controls_HardDropBlock();
    void Controls_SwapBlock();

    void OnFrame() override;

private:
    void ReadKeys();
    void ReadPad();
    void ReleasePad();

    void PressLeft();
    void ReleaseLeft();
    void PressRight();
    void ReleaseRight();
    void HoldDirections();
    void Rotate();
    void SoftDrop(bool p_isHeld);
    void OnUsePowerUp_UI(int p_slot);
};

}  // namespace game::blockout
