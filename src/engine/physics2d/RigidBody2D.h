#pragma once

#include "engine/object/SceneObject.h"

namespace engine {

// A 2D body in the x-y plane, moved by velocity, forces or code, and interpolated between physics steps. It has no gravity and no collision
// response.
class RigidBody2D final : public Component {
    EXPOSE(RigidBody2D, Component, velocity, angularVelocity, mass, drag, angularDrag)
public:
    Vector2 velocity;           // metres per second
    float angularVelocity = 0;  // degrees per second, counter-clockwise
    float mass = 1;
    float drag = 0, angularDrag = 0;  // the part of the linear and the angular velocity that is lost in a second

    Vector2 position() const { return now.position; }  // after the last physics step
    float rotation() const { return now.rotation; }    // in degrees, counter-clockwise

    // Moves the body in the next physics step.
    void MoveTo(const Vector2& p_position);
    void TurnTo(float p_degrees);
    void AddForce(const Vector2& p_force) { force += p_force; }

    void OnEnable() override;
    void OnDisable() override;
    void OnMove() override;

private:
    friend class Frame;
    struct Pose {
        Vector2 position;
        float rotation = 0;
    };
    static void StepAll();
    static void ShowSimulatedPlaces();
    static void ShowPlacesBetweenSteps(float p_part);
    void Step();
    void ReadPlace();
    void Show(const Pose& p_pose);

    Pose before, now;  // in the last two physics steps
    Pose shown;        // the pose that was last written to the object
    Pose target;
    Vector2 force;
    bool isMovedTo = false, isTurnedTo = false, isShowing = false, isMovedByOthers = false;
};

}  // namespace engine
