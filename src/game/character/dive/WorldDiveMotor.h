#pragma once

#include "game/character/dive/DiveCharacterInput.h"
#include "game/character/dive/DiveCharacterLocomotion.h"

// Motor and input of the dive into a realm, which add nothing to what all divers have.

namespace game {

class WorldDiveCharacterLocomotion : public DiveCharacterLocomotion {
    EXPOSE(WorldDiveCharacterLocomotion, DiveCharacterLocomotion)
};

class WorldDiveCharacterInput : public DiveCharacterInput {
    EXPOSE(WorldDiveCharacterInput, DiveCharacterInput)
};

}  // namespace game
