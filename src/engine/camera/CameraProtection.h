#pragma once

#include "engine/object/Layers.h"
#include "engine/object/SceneObject.h"

namespace engine {

// Keeps the virtual camera on its object in sight of what that shows: it comes nearer as soon as something solid is in the way, and
// goes back slowly.
class CameraProtection final : public Component {
    EXPOSE(CameraProtection, Component, layers, radius, damping)
public:
    LayerMask layers{LAYER_DEFAULT};
    float radius = 0.2f;  // kept free around the camera
    float damping = 0.5f;

    Vector3 Protect(const Vector3& p_seen, const Vector3& p_position, float p_seconds);  // where the camera has to be instead

private:
    float hidden = 0;  // by how much nearer it is than it wants to be
    float ducked = 0;  // by how much lower its way begins, because of a ceiling
};

}  // namespace engine
