#pragma once

#include "game/character/MovementInput.h"

namespace game {

class MachineLocomotion;
class MachinePlayerBaseController;

// Steers a machine with keys, or with a finger that rests on the ground.
class MachineBaseInput : public MovementInput {
    EXPOSE(MachineBaseInput, MovementInput)
public:
    Ref<MachinePlayerBaseController> characterController;
    Ref<MachineLocomotion> locomotion;

    // The input of this frame, from keys or the on-screen stick.
    float inputHorizontal = 0, inputVertical = 0, inputAltHorizontal = 0, inputAltVertical = 0;

    void Init() override;
    bool CheckKeyMoving() override;
    bool CheckMouseTouchMoving() override;
    void UpdateKeyMovingTarget() override;
    void UpdateMouseTouchMovingTarget() override;

    void OnFrame() override;

protected:
    void ReportTarget() override;
};

}  // namespace game
