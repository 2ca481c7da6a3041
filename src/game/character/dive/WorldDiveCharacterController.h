#pragma once

#include "game/character/dive/DiveCharacterController.h"

namespace game {

// What is seen of a player who dives into a realm. It borrows the model of the player who walks.
class WorldDiveCharacterController : public DiveCharacterController {
    EXPOSE(WorldDiveCharacterController, DiveCharacterController)
public:
    bool diveEnabled = false;

    void Init() override {}  // leaves the locomotion alone, which is the walking character's
    void SetModelController(const Ref<ModelCharacterController>& p_model);
    void ToggleDiveControl(bool p_dives);  // between the poses of a diver and those of the model itself
    void SplashDown();                     // on landing in water

    void OnPhysicsStep() override;

private:
    Shared<StateMachine> defaultRuntimeAnimatorController;  // the model's own
};

}  // namespace game
