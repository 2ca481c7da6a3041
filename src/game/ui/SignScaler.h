#pragma once

#include "engine/maths/Vector.h"
#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Lets a sign in the world grow with its distance from the viewer, so that it can be read from far away and is in nobody's way from near.
class SignScaler : public Component {
    EXPOSE(SignScaler, Component, distance, smallest, largest)
public:
    float distance = 8;  // from which it has the size that it was made with
    float smallest = 0.5f, largest = 2;

    void OnCreate() override { ownScale = object().localScale(); }
    void OnConstraint() override;

private:
    Vector3 ownScale;
};

}  // namespace game
