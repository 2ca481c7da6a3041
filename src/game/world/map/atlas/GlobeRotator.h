#pragma once

#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game {

// Turns its object while the main touch drags over the screen.
class GlobeRotator : public Component {
    EXPOSE(GlobeRotator, Component, RotationSpeed)
public:
    float RotationSpeed = 3.5f;  // degrees per unit of the mouse axes

    static Quaternion GetDragRotation(const Camera& p_camera, const Vector2& p_axes, float p_speed);  // the rotation of this frame, in world space

    void OnFrame() override;
};

}  // namespace game
