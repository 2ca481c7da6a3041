#pragma once

#include "game/character/CharacterUIHandler.h"

namespace game {

// Shows the name of a ship's pilot, and what they said last. Both float ahead of the ship, which is up on the screen.
class ShipUIHandler : public CharacterUIHandler {
    EXPOSE(ShipUIHandler, CharacterUIHandler)
public:
    static constexpr const char* DEFAULT_TEMPLATE = "UI/PlayerUI/ShipUIHandler";

    float shipHeight = 0;  // half the length of the ship

    void UpdateCameraDirection() override;
};

}  // namespace game
