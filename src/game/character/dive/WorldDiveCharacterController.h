#pragma once

#include "game/character/dive/DiveCharacterController.h"

namespace game {

// The visible part of a player who dives into a realm. It uses the model of the walking character.
class WorldDiveCharacterController : public DiveCharacterController {
    EXPOSE(WorldDiveCharacterController, DiveCharacterController)
public:
    bool diveEnabled = false;

    void Init() override {}  // does not initialise the locomotion, which belongs to the walking character
    void SetModelController(const Ref<ModelCharacterController>& p_model);
    void ToggleDiveControl(bool p_dives);  // switches the model between its own animator and that of a diver

    void OnPhysicsStep() override;

private:
    Shared<StateMachine> defaultRuntimeAnimatorController;  // the animator of the model itself
};

}  // namespace game
