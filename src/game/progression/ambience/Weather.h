#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Keeps its object ahead of the main camera, so that a few small particle systems below it fill a whole realm with snow, sand or leaves.
class Weather final : public Component {
    EXPOSE(Weather, Component, ahead)
public:
    float ahead = 10;  // metres

    void OnFrame() override;
};

}  // namespace game
