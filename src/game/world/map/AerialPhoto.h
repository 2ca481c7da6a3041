#pragma once

#include "engine/render/Camera.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game {

// A part of the map: the realm rendered once from above, and laid where that part lies. The camera is tilted so that buildings show their
// fronts; the picture is stretched back, so whatever stands at groundHeight is at its true place.
class AerialPhoto : public Component {
    EXPOSE(AerialPhoto, Component, camera, picture, groundHeight, pitch)
public:
    Ref<Camera> camera;
    Ref<Picture> picture;
    float groundHeight = 0;  // metres
    float pitch = 58;        // degrees below the horizon

    void Take(const Vector3& p_center, const Vector2& p_metres, const Vector2& p_pixels);  // with the next frame that is drawn
    void Hide() const { picture->enabled = false; }

    void OnOverlay() override { camera->enabled = false; }
};

// Makes a picture show what a camera sees, in a render target of that size.
void ShowCameraIn(Picture& p_picture, Camera& p_camera, const Vector2& p_pixels);

}  // namespace game
