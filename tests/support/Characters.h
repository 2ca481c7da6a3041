#pragma once

#include "engine/physics/Physics.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/LayerHelper.h"
#include "support/Bodies.h"

namespace game {

// Creates the local player's character, with the size of a person.
inline CharacterLocomotion& MakeCharacter(const Vector3& p_position) {
    SceneObject& object = MakeAt("Player", p_position);
    object.tag = "Player";
    object.layer = LayerHelper::LAYER_MAIN_PLAYER;
    object.Add<RigidBody>().mass = 50;
    auto& capsule = object.Add<CapsuleCollider>();
    capsule.radius = 0.3f;
    capsule.height = 1.8f;
    capsule.center = {0, 0.9f, 0};
    object.Add<ModelCharacterController>();
    return object.Add<CharacterLocomotion>();
}

// Holds the stick in a direction for some seconds.
inline void Walk(CharacterLocomotion& p_character, const Vector3& p_direction, float p_seconds, float p_frame = 1 / 30.f) {
    for (float time = 0; time < p_seconds - p_frame / 2; time += p_frame) {
        p_character.SetMoveTo(p_character.object().position() + p_direction * 10, true);
        Frame::Run(p_frame);
    }
}

// Creates a plane that rises along x, starting at the origin.
inline void MakeSlope(float p_degrees) {
    const Quaternion turn = Quaternion::About(Vector3::FORWARD, p_degrees);
    MakeBox("Slope", turn * Vector3{30, -0.5f, 0}, {60, 1, 20}).object().SetRotation(turn);
}

}  // namespace game
