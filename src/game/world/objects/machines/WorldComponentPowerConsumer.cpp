/*
 * Registers the component type, whose two values are plain fields.
 */
#include "game/world/objects/machines/WorldComponentPowerConsumer.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldComponentPowerConsumer)

}  // namespace game
