#pragma once

#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game::arcade {

// Keeps a field at z = 0 in sight, whatever the form of the window.
class FieldCamera : public Component {
    EXPOSE(FieldCamera, Component, size)
public:
    Vector2 size{20, 10};

    void OnFrame() override;
};

}  // namespace game::arcade
