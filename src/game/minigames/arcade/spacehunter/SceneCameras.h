#pragma once

// Small components that scenes of the space hunter give to cameras and to what goes with the ship.

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade::spacehunter {

// Follows the ship to the sides and ahead, and never back.
class CameraController : public Component {
    EXPOSE(CameraController, Component, smoothTime, player)
public:
    float smoothTime = 0.1f;  // seconds
    Ref<SceneObject> player;

    void FollowPlayer();  // a frame's part of the way
    void ResetOriginalPosition(float p_seconds) { StartRoutine(MoveToMiddle(p_seconds)); }

    void OnCreate() override;

private:
    Routine MoveToMiddle(float p_seconds);

    Vector3 velocity;
    float originalZDistance = 0;
};

// Turns slowly about the vertical axis.
class CameraRotator : public Component {
    EXPOSE(CameraRotator, Component)
public:
    void OnFrame() override;
};

// Trails a unit below its target.
class Follow : public Component {
    EXPOSE(Follow, Component, target, smoothTime)
public:
    Ref<SceneObject> target;
    float smoothTime = 0.3f;  // seconds

    void OnFrame() override;

private:
    Vector3 velocity;
};

}  // namespace game::arcade::spacehunter
