#pragma once

#include <vector>

#include "game/character/machine/MachineBaseInput.h"

namespace game {
class InputComponentVirtualDPad;
}

namespace game::blockout {

class BlockOutBlock;
class BlockOutPlayerController;
class BlockOutViewController;

// The local player's input: keys, and the pad and buttons on the screen. No input is lost between two pieces: commands other than a drop are kept for
// the next piece, and held keys also move it.
class BlockOutPlayerInput : public MachineBaseInput {
    EXPOSE(BlockOutPlayerInput, MachineBaseInput)
public:
    static constexpr float HOLD_SECONDS = 0.3f;  // before a held direction repeats

    Ref<BlockOutPlayerController> playerControl;
    Ref<InputComponentVirtualDPad> dPad;
    bool isAllowInput = false, isMobile = false;

    bool isLeftPressed = false, isRightPressed = false, isLeftHeld = false, isRightHeld = false, isSoftDropPressed = false;
    float timerLeftDir = 0, timerRightDir = 0;  // seconds for which the directions have been pressed

    using MachineBaseInput::Init;
    void Init(BlockOutViewController& p_view);
    void EnableInput();
    void DisableInput();

    void UsePowerUpSlot1();
    void UsePowerUpSlot2();
    void Controls_HardDropBlock();
    void Controls_SwapBlock() { Do(Command::SWAP); }

    void OnFrame() override;

private:
    enum class Command { LEFT, RIGHT, ROTATE, SWAP };

    void ReadKeys();
    void ReadPad();
    void TakeOverPiece();

    void PressLeft();
    void ReleaseLeft();
    void PressRight();
    void ReleaseRight();
    void HoldDirections();
    void SoftDrop(bool p_isHeld);
    void Do(Command p_command);
    void OnUsePowerUp_UI(int p_slot);

    Ref<BlockOutBlock> lastBlock;
    std::vector<Command> waiting;  // the commands for the next piece
    float padX = 0, padY = 0;      // the last values of the pad
};

}  // namespace game::blockout
