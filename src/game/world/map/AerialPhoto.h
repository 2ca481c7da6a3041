#pragma once

#include "engine/render/Camera.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game {

// A picture of a part of the map: the realm rendered once from above, and placed over that part. The camera is tilted so that buildings show their
// fronts. The picture is stretched to make up for that, so everything at groundHeight appears at its true place.
class AerialPhoto : public Component {
    EXPOSE(AerialPhoto, Component, camera, picture, groundHeight, pitch)
public:
    Ref<Camera> camera;
    Ref<Picture> picture;
    float groundHeight = 0;  // metres
    float pitch = 58;        // degrees below the horizon

    void Take(const Vector3& p_center, const Vector2& p_metres, const Vector2& p_pixels);  // renders the picture with the next frame
    void Hide() const { picture->enabled = false; }

    void OnOverlay() override { camera->enabled = false; }
};

// Makes a picture show what a camera sees, in a render target of that size.
void ShowCameraIn(Picture& p_picture, Camera& p_camera, const Vector2& p_pixels);

}  // namespace game
