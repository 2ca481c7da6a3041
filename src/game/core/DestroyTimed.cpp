/*
 * Only registers the component; its class handles the delay and the callback inline.
 */
#include "game/core/DestroyTimed.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(DestroyTimed)

}  // namespace game
