/*
 * Keeps the pilot's display at a fixed offset along the world's axes, so that it doesn't swing
 * round when the ship turns.
 */
#include "game/world/space/ShipUIHandler.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(ShipUIHandler)

void ShipUIHandler::UpdateCameraDirection() {
    constexpr float MARGIN = 5;  // metres
    if (const Ref<SceneObject> ship = object().parent()) object().SetPosition(ship->position() + Vector3{0, MARGIN, shipHeight + MARGIN});
    CharacterUIHandler::UpdateCameraDirection();
}

}  // namespace game
