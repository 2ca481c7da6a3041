#pragma once

#include <array>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace engine {
class Animator;
}

namespace game {

class CharacterLocomotion;

// Foot IK: plants the feet on uneven ground by lowering the hips and bending a knee, and smooths the motor's step-ups.
class CharacterFeet : public Component {
    EXPOSE(CharacterFeet, Component)
public:
    void OnStart() override;
    void OnConstraint() override;

private:
    struct Leg {
        Ref<SceneObject> thigh, shin, foot;
        float rise = 0;          // of the ground under it, over that of the character
        Vector3 slope{0, 1, 0};  // of that ground, upwards
    };

    bool FindBones();
    bool StandsOnGround() const;
    void LookAtGround(Leg& p_leg);
    void SmoothStep();
    void MoveHips();
    void MoveFoot(Leg& p_leg, const Vector3& p_ankle, const Quaternion& p_rotation);

    Ref<CharacterLocomotion> locomotion;
    Ref<Animator> animator;
    Ref<SceneObject> hips;
    std::array<Leg, 2> legs;
    float presence = 0;             // 1 on the ground, 0 when the clips alone count
    float lower = 0;                // are the hips than on level ground
    float lag = 0, lastHeight = 0;  // how far the hips are behind a step up or down
};

}  // namespace game
