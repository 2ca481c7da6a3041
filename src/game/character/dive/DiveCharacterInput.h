#pragma once

#include "game/character/CharacterBaseInput.h"

namespace game {

class DiveCharacterLocomotion;
class DivePlayerController;

// The local sky diver's input: the stick steers, holding the main action falls faster, and a button opens the parachute.
class DiveCharacterInput : public CharacterBaseInput {
    EXPOSE(DiveCharacterInput, CharacterBaseInput)
public:
    Ref<DivePlayerController> player;
    Ref<DiveCharacterLocomotion> playerLocomotion;
    bool isAllowInput = false;

    void Init() override;
    void SetCamera(const Ref<SceneObject>& p_camera);  // what "forward" is seen from
    void EnableInput() { isAllowInput = true; }
    void DisableInput() { isAllowInput = false; }

    void StartParachute();
    void DoDive();
    void StopDive();

    void OnCreate() override {}  // the player readies it
    void OnStart() override {}
    void OnFrame() override;

protected:
    virtual bool CheckDiving() const;  // whether the player wants to fall faster
    bool CheckKeyMoving() override;

private:
    void HoldDive(bool p_isHeld);
    void UpdateMoveInput();
    void UpdateKeyMovingTarget() override;

    bool isHoldingDive = false;
    bool isStopped = true;  // the motor knows that nobody steers
};

}  // namespace game
