#pragma once

#include "game/character/CharacterBaseInput.h"

namespace game {

class DiveCharacterLocomotion;
class DivePlayerController;

// The local sky diver's input: the stick steers, holding the main action dives faster, and a button opens the parachute.
class DiveCharacterInput : public CharacterBaseInput {
    EXPOSE(DiveCharacterInput, CharacterBaseInput)
public:
    Ref<DivePlayerController> player;
    Ref<DiveCharacterLocomotion> playerLocomotion;
    bool isAllowInput = false;

    void Init() override;
    void SetCamera(const Ref<SceneObject>& p_camera);  // defines the forward direction
    void EnableInput() { isAllowInput = true; }
    void DisableInput() { isAllowInput = isButtonHeld = false; }  // the button may vanish under the finger

    void StartParachute();
    void DoDive() { isButtonHeld = true; }
    void StopDive() { isButtonHeld = false; }

    void OnCreate() override {}  // the player controller initialises it
    void OnStart() override {}
    void OnFrame() override;

protected:
    virtual bool CheckDiving() const;  // returns whether the player wants to fall faster
    bool CheckKeyMoving() override;

private:
    void HoldDive(bool p_isHeld);
    void UpdateMoveInput();
    void UpdateKeyMovingTarget() override;

    bool isButtonHeld = false;  // the one on the screen
    bool isPressed_DoDive = false;
    bool isStopped = true;  // the motor has been told that there is no input
};

}  // namespace game
