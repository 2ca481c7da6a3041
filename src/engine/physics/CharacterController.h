#pragma once

#include "engine/physics/Physics.h"

namespace engine {

// A capsule that code moves: it slides along solid colliders, climbs low steps and stands on the ground.
class CharacterController final : public CapsuleCollider {
    EXPOSE(CharacterController, CapsuleCollider, stepHeight, steepest)
public:
    float stepHeight = 0.3f;
    float steepest = 45;  // the steepest slope in degrees that it stands on; it slides down steeper ones

    Signal<Collider&> EventTouch;  // raised for each solid collider that the capsule touches at the end of a move, including the ground

    void Move(const Vector3& p_motion);
    bool isGrounded() const { return hasGround; }  // after the last move

private:
    void LeaveWhatItStandsIn();
    void Slide(Vector3 p_motion);
    float Rise(float p_height);
    void Drop(float p_height);
    Hit Sweep(const Vector3& p_motion) const;

    Vector3 middle;  // the center of the capsule during a move
    bool hasGround = false;
};

}  // namespace engine
