/*
 * Casts a ray from the camera, straight ahead or through a pixel, and stores the ray, the hit and
 * its collider for later use.
 */
#include "game/character/input/InputComponentRaycast.h"

namespace game {

Hit InputComponentRaycast::DoRaycast(const Ray& p_ray) const {
    Hit hit = Physics::CastRay(p_ray, raycastDistance, raycastLayerMask, isRaycastOnTrigger ? Triggers::HIT : Triggers::IGNORE);
    // A miss still gets a point, so raycastHit.point is filled either way.
    if (!hit) hit.point = FindEnd(p_ray);
    return hit;
}

void InputComponentRaycast::PointAt(const Vector2& p_pixels) {
    const Ref<Camera> eye = camera ? camera : Camera::Main();
    currentRay = raycastMode == InputRaycastMode::CENTER ? Ray{eye->object().position(), eye->object().forward()} : eye->ScreenToRay(p_pixels);
    raycastHit = DoRaycast(currentRay);
    raycastHitCollider = raycastHit.collider;
}

}  // namespace game
