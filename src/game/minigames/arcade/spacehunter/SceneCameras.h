#pragma once

// Small components for the cameras of the space hunter's scenes, and for objects that follow the ship.

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade::spacehunter {

// Follows the ship sideways and forwards, but never backwards.
class CameraController : public Component {
    EXPOSE(CameraController, Component, smoothTime, player)
public:
    float smoothTime = 0.1f;  // seconds
    Ref<SceneObject> player;

    void FollowPlayer();  // moves the camera by one frame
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

// Follows its target one unit below it.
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
