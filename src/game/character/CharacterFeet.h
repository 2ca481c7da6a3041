#pragma once

#include <array>

#include "engine/object/SceneObject.h"
#include "engine/physics/Physics.h"
#include "game/Engine.h"

namespace engine {
class Animator;
}

namespace game {

class CharacterLocomotion;

// Foot IK: plants the feet on uneven ground by lowering the hips and bending a knee, and smooths the motor's step-ups. Whoever lies down, lies along
// the slope.
class CharacterFeet : public Component {
    EXPOSE(CharacterFeet, Component)
public:
    void OnStart() override;
    void OnConstraint() override;

private:
    struct Leg {
        Ref<SceneObject> thigh, shin, foot;
        float rise = 0;          // height of the ground under the foot, relative to the character
        Vector3 slope{0, 1, 0};  // the normal of that ground
    };

    bool FindBones();
    bool IsOnGround() const;
    Hit FindGround(const Vector3& p_place) const;
    void LookAtGround(Leg& p_leg);
    Vector3 FindSlope() const;
    void LieAlongSlope();
    void SmoothStep();
    void MoveHips();
    void MoveFoot(Leg& p_leg, const Vector3& p_ankle, const Quaternion& p_rotation);

    Ref<CharacterLocomotion> locomotion;
    Ref<Animator> animator;
    Ref<SceneObject> hips;
    std::array<Leg, 2> legs;
    Vector3 lyingSlope{0, 1, 0};    // the normal that the body is tilted to; upright unless the character lies
    float presence = 0;             // the weight of the IK: 1 on the ground, 0 when only the clips count
    float lower = 0;                // how far the hips are moved, below 0 for down
    float lag = 0, lastHeight = 0;  // lag: the offset that is left of a step up or down
};

}  // namespace game
