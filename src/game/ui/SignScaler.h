#pragma once

#include "engine/maths/Vector.h"
#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Scales a sign in the world with its distance from the camera, so that it is readable from far away and does not block the view from near.
class SignScaler : public Component {
    EXPOSE(SignScaler, Component, distance, smallest, largest, nearest, forward)
public:
    static constexpr int ORDER = 11;  // after the camera

    float distance = 8;  // metres at which it has its original size
    float smallest = 0.5f, largest = 2;
    float nearest = 0;  // metres within which it vanishes
    float forward = 0;  // metres by which it is drawn nearer to the camera, or more below a low ceiling: in front of hats, but not of walls

    void OnCreate() override;
    void OnConstraint() override;

private:
    float FindAdvance(const Vector3& p_place, const Vector3& p_eye, float p_scale) const;

    Vector3 ownPlace, ownScale;
};

}  // namespace game
