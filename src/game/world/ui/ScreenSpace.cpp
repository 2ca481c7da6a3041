/*
 * Closes the space realm together with its screen: the base teardown runs first, then the current
 * SpaceWorldController, if any.
 */
#include "game/world/ui/ScreenSpace.h"

#include "engine/object/Register.h"
#include "game/world/space/SpaceWorldController.h"

namespace game {

REGISTER(ScreenSpace)

void ScreenSpace::CallDestroy() {
    ScreenWorld::CallDestroy();
    if (SpaceWorldController::instance) SpaceWorldController::instance->CallDestroy();
}

}  // namespace game
