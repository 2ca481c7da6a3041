#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Keeps a marker in the world visible. While its position is off the screen or behind the on-screen controls, the marker is clamped to the edge of
// the free area, and its pointer points to the position. A marker with a text is always near the camera, so that no furniture covers it.
class SignInSight : public Component {
    EXPOSE(SignInSight, Component, pointer, offScreenOnly, lowerRight)
public:
    static constexpr int ORDER = 11;  // after the camera

    Ref<SceneObject> pointer;        // points down while the position is in sight; null for markers with a text
    Ref<SceneObject> offScreenOnly;  // optional: hidden while the position is on the screen, even behind the controls
    float lowerRight = 0.76f;        // the limit on the right in the lower half of the screen, whose edge is at 1

    void OnStart() override { offset = object().localPosition(); }
    void OnConstraint() override;

private:
    Vector3 offset;  // relative to the parent
};

}  // namespace game
