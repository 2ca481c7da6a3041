#pragma once

#include "game/character/CharacterUIHandler.h"

namespace game {

// What floats ahead of a ship, which is the upper side of the screen: the name of its pilot, and what they said last.
class ShipUIHandler : public CharacterUIHandler {
    EXPOSE(ShipUIHandler, CharacterUIHandler)
public:
    static constexpr const char* DEFAULT_TEMPLATE = "UI/PlayerUI/ShipUIHandler";

    float shipHeight = 0;  // half the length of the ship

    void UpdateCameraDirection() override;
};

}  // namespace game
