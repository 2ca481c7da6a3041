#pragma once

#include <optional>

#include "engine/object/Layers.h"
#include "engine/object/SceneObject.h"

namespace engine {

// Camera collision: pulls the virtual camera in at once when something solid hides its target, and eases it back out.
class CameraProtection final : public Component {
    EXPOSE(CameraProtection, Component, layers, radius, damping, liftLayers, clearance)
public:
    LayerMask layers{LAYER_DEFAULT};
    float radius = 0.2f;  // kept free around the camera; less than that of whom it shows
    float damping = 0.5f;
    Ref<SceneObject> body;         // of which the camera shows a part that may reach into walls, as a head does; none: what it shows
    LayerMask liftLayers{};        // what the camera rises over before it comes nearer, such as the wall of a pit
    float clearance = 0;           // metres that it tries to keep by rising
    std::optional<float> ceiling;  // a height that it stays below, such as the surface over a diver

    // Swings the camera upwards around the point that it looks at, until it sees the object below that point, too.
    Vector3 Lift(const SceneObject& p_shown, const Vector3& p_seen, const Vector3& p_position, float p_seconds);

    // Where the camera has to be instead, to see a point of an object.
    Vector3 Protect(const SceneObject& p_shown, const Vector3& p_seen, const Vector3& p_position, float p_seconds);
    Vector3 KeepInSight(const Vector3& p_position) const;  // likewise and at once, for other places in the same frame

private:
    Vector3 FindStart(const SceneObject& p_body, const Vector3& p_seen, float p_left);
    float FindHiddenPart(const Vector3& p_position) const;

    Vector3 start;     // of the way to the camera
    float hidden = 0;  // by which part of that way it is nearer than it wants to be
    float lifted = 0;  // by which part it has swung towards straight above
    float ducked = 0;  // by how much lower the way begins, because of a ceiling
};

}  // namespace engine
