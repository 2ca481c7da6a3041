/*
 * Switches the Daylight on its object whenever the camera enters or leaves the bounding box of the
 * water's collider, and does nothing on the frames between.
 */
#include "game/terrain/water/WaterDepths.h"

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Daylight.h"

namespace game {

REGISTER(WaterDepths)

void WaterDepths::OnConstraint() {
    Daylight& light = *object().Get<Daylight>();
    if (light.enabled == IsCameraInside()) return;
    // Taken over only on entering, so the light does not follow the sun during a dive.
    if (const Ref<Daylight> sun = Daylight::Main(); sun && !light.enabled) object().SetRotation(sun->object().rotation());
    light.enabled = !light.enabled;
}

bool WaterDepths::IsCameraInside() const {
    const Ref<Camera> camera = Camera::Main();
    const Ref<Collider> water = object().GetInParents<Collider>();
    return camera && water && water->bounds().Contains(camera->object().position());
}

}  // namespace game
