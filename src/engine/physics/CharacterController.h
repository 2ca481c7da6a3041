#pragma once

#include "engine/physics/Physics.h"

namespace engine {

// A capsule that walks where code tells it to: it slides along what is solid, climbs low steps and stands on what it falls on.
class CharacterController final : public CapsuleCollider {
    EXPOSE(CharacterController, CapsuleCollider, stepHeight, steepest)
public:
    float stepHeight = 0.3f;
    float steepest = 45;  // degrees; on steeper ground it slides down

    Signal<Collider&> EventTouch;  // for each solid collider that it touches at the end of a move, also while it only stands on it

    void Move(const Vector3& p_motion);
    bool isGrounded() const { return hasGround; }  // at the end of the last move

private:
    void LeaveWhatItStandsIn();
    void Slide(Vector3 p_motion);
    float Rise(float p_height);
    void Drop(float p_height);
    Hit Sweep(const Vector3& p_motion) const;

    Vector3 middle;  // of the capsule, during a move
    bool hasGround = false;
};

}  // namespace engine
