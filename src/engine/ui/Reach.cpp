/*
 * Projects an object's position through its layer's camera and asks Touches what lies at that
 * pixel; without a camera or an area, the object counts as uncovered.
 */
#include "engine/ui/Reach.h"

#include "engine/render/Camera.h"

namespace engine {

Ref<TouchArea> FindTouchAreaOver(const SceneObject& p_object) {
    const Ref<Camera> camera = Camera::Of(p_object.layer);
    if (!camera) return nullptr;
    const Vector3 place = camera->WorldToScreen(p_object.position());
    return Touches::Find({place.x, place.y});
}

bool IsCovered(const SceneObject& p_object) {
    const Ref<TouchArea> area = FindTouchAreaOver(p_object);
    return area && !area->object().IsBelow(p_object);
}

}  // namespace engine
