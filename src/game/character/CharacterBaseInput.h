#pragma once

#include "game/character/MovementInput.h"

namespace game {

class CharacterBaseController;
class CharacterLocomotion;

// Turns stick and button input into a camera-relative move target for the motor, and passes that target to the transform synchronisation.
class CharacterBaseInput : public MovementInput {
    EXPOSE(CharacterBaseInput, MovementInput)
public:
    Ref<CharacterBaseController> characterController;
    Ref<CharacterLocomotion> locomotion;

    float inputX = 0, inputY = 0;  // the input of this frame: to the right and forward, -1 to 1

    void Init() override;
    void ReloadCharacterControl();  // finds the controller on this object, unless one is set
    bool CheckKeyMoving() override;
    bool CheckMouseTouchMoving() override { return false; }  // touching the world only turns the camera
    virtual bool CheckActiveJump();
    virtual bool CheckCrouching();
    void UpdateKeyMovingTarget() override;
    void UpdateMouseTouchMovingTarget() override;

    void OnFrame() override;

protected:
    void ReportTarget() override;
    void JumpOrStandUp();

private:
    Vector3 FindDirection() const;
};

}  // namespace game
