#pragma once

#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game::arcade {

// Keeps a field at z = 0 in sight, whatever the form of the window.
class FieldCamera : public Component {
    EXPOSE(FieldCamera, Component, size, below)
public:
    Vector2 size{20, 10};
    float below = 0.5f;  // how much of the spare height of a narrow window lies below the field, where the controls are

    void OnCreate() override { middle = object().position().y; }
    void OnFrame() override;

private:
    float middle = 0;  // of the field
};

}  // namespace game::arcade
