#pragma once

#include "game/character/dive/DiveCharacterInput.h"
#include "game/character/dive/DiveCharacterLocomotion.h"

// The motor and the input of the dive into a realm, which add nothing to their bases.

namespace game {

class WorldDiveCharacterLocomotion : public DiveCharacterLocomotion {
    EXPOSE(WorldDiveCharacterLocomotion, DiveCharacterLocomotion)
};

class WorldDiveCharacterInput : public DiveCharacterInput {
    EXPOSE(WorldDiveCharacterInput, DiveCharacterInput)
};

}  // namespace game
