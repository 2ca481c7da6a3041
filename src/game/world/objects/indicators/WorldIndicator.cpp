/*
 * Registers two kinds of indicator, and moves the grid marker to the point that the input's
 * raycast hit.
 */
#include "game/world/objects/indicators/WorldIndicator.h"

#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game {

REGISTER(WorldIndicator)
REGISTER(WorldBuilderGridIndicator)

void WorldBuilderGridIndicator::UpdateIndicator(const InputController& p_input) { object().SetPosition(p_input.raycastHit.point); }

}  // namespace game
