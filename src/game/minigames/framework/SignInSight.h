#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Keeps a sign where the player sees it: while its own place is off the screen or behind the controls, it stands at their edge, and its pointer
// turns to that place.
class SignInSight : public Component {
    EXPOSE(SignInSight, Component, pointer, offScreenOnly, lowerRight)
public:
    Ref<SceneObject> pointer;        // points down while the place is in sight; none: the sign has a text
    Ref<SceneObject> offScreenOnly;  // optional: hidden while the place is on the screen, even behind the controls
    float lowerRight = 0.76f;        // how far it goes to the right in the lower half; the screen ends at 1

    void OnStart() override { offset = object().localPosition(); }
    void OnLateFrame() override;

private:
    Vector3 offset;  // relative to the parent
};

}  // namespace game
