/*
 * Sets the object's scale from the area's size once, on creation; depth stays 1.
 */
#include "game/world/objects/actions/AreaMarker.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(AreaMarker)

void AreaMarker::OnCreate() {
    const Vector3 size = area->size;
    object().SetLocalScale({size.x, size.y, 1});
}

}  // namespace game
