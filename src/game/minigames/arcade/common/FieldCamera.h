#pragma once

#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game::arcade {

// Keeps a field at z = 0 in view, whatever the shape of the window.
class FieldCamera : public Component {
    EXPOSE(FieldCamera, Component, size, below)
public:
    Vector2 size{20, 10};
    float below = 0.5f;  // the part of a narrow window's spare height that is below the field, for the controls

    void OnCreate() override { middle = object().position().y; }
    void OnFrame() override;

private:
    float middle = 0;  // the height of the middle of the field
};

}  // namespace game::arcade
