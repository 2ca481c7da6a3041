#pragma once

// Small components that scenes and templates attach to make things move.

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Moves up and down by a step in each frame, so the movement depends on the frame rate.
class SphereHover : public Component {
    EXPOSE(SphereHover, Component, Speed, Offset)
public:
    float Speed = 0.005f;  // metres per frame, at most
    float Offset = 1;      // phase, in radians

    void OnFrame() override;
};

// Swings between its start position and that position plus bobbingDirection * bobbingAmount.
class PositionBobbing : public Component {
    EXPOSE(PositionBobbing, Component, verticalBobFrequency, bobbingAmount, bobbingDirection)
public:
    float verticalBobFrequency = 1;  // radians per second
    float bobbingAmount = 0.5f;      // metres
    Vector3 bobbingDirection = Vector3::UP;

    void OnStart() override;
    void OnFrame() override;

private:
    Vector3 m_StartPosition;
};

// A turntable: turns about its own y axis.
class PlaneRotation : public Component {
    EXPOSE(PlaneRotation, Component, degreesPerSecond)
public:
    float degreesPerSecond = 1;

    void OnFrame() override;
};

// Drifts at a constant velocity.
class Movement : public Component {
    EXPOSE(Movement, Component, movementVector)
public:
    Vector3 movementVector;  // metres per second

    void OnFrame() override;
};

// Gives debris one random push and twist when it starts.
class RandomTorque : public Component {
    EXPOSE(RandomTorque, Component)
public:
    void OnStart() override;
};

// Disables the animator after one to four seconds, so that physics moves the body.
class RagDoll : public Component {
    EXPOSE(RagDoll, Component)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    float time = 0, counter = 0;  // seconds
};

// A floating toy that the arrow keys or W, A, S and D drive.
class ToonWaterDuck : public Component {
    EXPOSE(ToonWaterDuck, Component)
public:
    void OnPhysicsStep() override;
};

// Moves a parent so that one of its descendants gets the wanted position, rotation or scale.
class TransformMover : public Component {
    EXPOSE(TransformMover, Component)
public:
    static void MoveParent(SceneObject& p_parent, const SceneObject& p_target, const Vector3& p_targetPos);
    static void MoveChildren(SceneObject& p_parent, const Vector3& p_targetPos);  // moves the parent, but keeps the children in place
    static void RotateParent(SceneObject& p_parent, const SceneObject& p_target, const Quaternion& p_rot);
    static void ScaleParent(SceneObject& p_parent, const SceneObject& p_target, const Vector3& p_scale);
};

// Keeps a label in the world readable: with a fixed rotation that is independent of its parent, or facing the camera.
class UIDirectionControl : public Component {
    EXPOSE(UIDirectionControl, Component, m_UseRelativeRotation)
public:
    bool m_UseRelativeRotation = true;

    void OnStart() override;
    void OnLateFrame() override;

private:
    Quaternion m_RelativeRotation;
    Ref<SceneObject> cam;
};

}  // namespace game
