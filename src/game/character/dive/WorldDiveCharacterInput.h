#pragma once

#include "game/character/CharacterBaseInput.h"

namespace game {

class WorldDiveCharacterLocomotion;
class WorldDivePlayerController;

// What the local player does while he dives from the sky: he steers with the stick, falls faster as long as he holds the main action, and
// opens the parachute.
class WorldDiveCharacterInput : public CharacterBaseInput {
    EXPOSE(WorldDiveCharacterInput, CharacterBaseInput)
public:
    Ref<WorldDivePlayerController> player;
    Ref<WorldDiveCharacterLocomotion> playerLocomotion;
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

private:
    bool CheckKeyMoving() override;
    void UpdateMoveInput();
    void UpdateKeyMovingTarget() override;

    bool isStopped = true;  // the motor knows that nobody steers
};

}  // namespace game
