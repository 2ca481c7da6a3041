/*
 * Swaps the animator of the walking player's model between its own and the diver's, and runs the
 * base's physics step only during a dive.
 */
#include "game/character/dive/WorldDiveCharacterController.h"

#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"

namespace game {

REGISTER(WorldDiveCharacterController)

void WorldDiveCharacterController::SetModelController(const Ref<ModelCharacterController>& p_model) {
    modelController = p_model;
    // Read before ToggleDiveControl first replaces it, or the diver's animator would be kept as
    // the default.
    defaultRuntimeAnimatorController = p_model->animator->controller;
}

void WorldDiveCharacterController::ToggleDiveControl(bool p_dives) {
    diveEnabled = p_dives;
    if (!p_dives) modelController->animator->controller = defaultRuntimeAnimatorController;
    else if (customAnimatorController) modelController->animator->controller = customAnimatorController;
}

void WorldDiveCharacterController::OnPhysicsStep() {
    if (diveEnabled) DiveCharacterController::OnPhysicsStep();
}

}  // namespace game
