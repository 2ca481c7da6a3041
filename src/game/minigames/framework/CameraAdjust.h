#pragma once

#include "engine/render/Camera.h"
#include "game/Engine.h"

namespace game {

// Keeps the horizontal field of view on every screen. On screens wider than 16:9 it is larger, or the upper and lower edge would be cut off.
class CameraAdjust : public Component {
    EXPOSE(CameraAdjust, Component, cam, horizontalFoV)
public:
    Ref<Camera> cam;
    float horizontalFoV = 90;  // degrees

    static float VerticalFoV(float p_horizontalFoV, float p_aspect);  // both in degrees

    void OnFrame() override { cam->fieldOfView = VerticalFoV(horizontalFoV, cam->aspect()); }
};

}  // namespace game
