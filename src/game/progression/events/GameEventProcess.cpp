/*
 * Registers the components for timed events with the engine's object system.
 */
#include "game/progression/events/GameEventProcess.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(GameEventProcess)
REGISTER(GameEventEggHunt)

}  // namespace game
