/*
 * Registers DragItemData with the engine; its methods are in the header.
 */
#include "game/world/objects/DragItemData.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(DragItemData)

}  // namespace game
