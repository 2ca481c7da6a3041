/*
 * Renders part of the realm with a tilted camera into a texture, which a picture goes on showing
 * over the same part of the map after OnOverlay has switched the camera off.
 */
#include "game/world/map/AerialPhoto.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"
#include "engine/render/Screen.h"
#include "game/world/map/MapPlane.h"

namespace game {

REGISTER(AerialPhoto)

void AerialPhoto::Take(const Vector3& p_center, const Vector2& p_metres, const Vector2& p_pixels) {
    if (!Screen::isOpen()) return;
    camera->object().SetPlace({p_center.x, groundHeight, p_center.z}, Quaternion::FromEuler({pitch, 0, 0}));
    // Ground seen at a slant looks shorter by the sine of the pitch: at 58 degrees, 100 m of depth
    // need a half height of 50 * 0.848, about 42.4 m.
    camera->halfHeight = p_metres.y / 2 * std::sin(pitch / DEGREES);
    camera->SetAspect(p_metres.x / 2 / camera->halfHeight);
    camera->enabled = true;

    ShowCameraIn(*picture, *camera, p_pixels);
    picture->object().SetLocalPosition(ToMapPlane(p_center));
    picture->size = p_metres;
    picture->enabled = true;
}

void ShowCameraIn(Picture& p_picture, Camera& p_camera, const Vector2& p_pixels) {
    const int width = std::max(1, static_cast<int>(p_pixels.x)), height = std::max(1, static_cast<int>(p_pixels.y));
    // The target is replaced only when its size changes, so repeated calls can reuse it.
    if (!p_camera.target || p_camera.target->width() != width || p_camera.target->height() != height)
        p_camera.target = std::make_shared<Texture>(Image(width, height));
    p_picture.texture = p_camera.target;
}

}  // namespace game
