#pragma once

#include "engine/physics/Collider.h"
#include "game/Engine.h"

namespace game {

// Stretches a model of one metre to the width and height of a trigger area, so that one setting sizes both.
class AreaMarker : public Component {
    EXPOSE(AreaMarker, Component, area)
public:
    Ref<BoxCollider> area;

    void OnCreate() override;
};

}  // namespace game
