/*
 * Binds a player to the motor of their machine, and stops running routines before the player data
 * is torn down.
 */
#include "game/character/machine/MachinePlayerBaseController.h"

#include "engine/object/Register.h"
#include "game/character/machine/MachineBaseInput.h"
#include "game/character/machine/MachineLocomotion.h"

namespace game {

REGISTER(MachinePlayerBaseController)

void MachinePlayerBaseController::Init() {
    if (std::exchange(isInit, true)) return;
    if (!locomotion) locomotion = object().Get<MachineLocomotion>();
    if (!locomotion) return;
    // The link is set first, so the motor's Init finds it and need not search.
    locomotion->characterController = this;
    locomotion->Init();
}

void MachinePlayerBaseController::CallDestroy() {
    StopRoutines();
    PlayerDataController::CallDestroy();
}

}  // namespace game
