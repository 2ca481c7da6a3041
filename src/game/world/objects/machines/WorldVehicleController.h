#pragma once

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// A machine that somebody drives.
class WorldVehicleController : public Component {
    EXPOSE(WorldVehicleController, Component)
};

}  // namespace game
