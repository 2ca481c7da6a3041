#pragma once

#include "engine/physics2d/RigidBody2D.h"
#include "game/character/input/InputComponentJoystick.h"

namespace game::arcade::spacefighter {

// The player's ship. One stick or the keys move it, the other stick or the mouse aims, and it fires by itself. Its nose is its local right.
class SpaceFighterPlayerController : public Component {
    EXPOSE(SpaceFighterPlayerController, Component, joystickMovement, joystickRotation, rb, gunPos, bulletPrefab, hitEffect, lossEffect, playerHealth,
           currentHealth, bulletSpeed, movementSpeed, field, angle)
public:
    Callback<void(float)> OnHealthUpdate;  // per cent
    Callback<void()> OnGameOver;

    Ref<InputComponentJoystick> joystickMovement, joystickRotation;
    Ref<RigidBody2D> rb;
    Ref<SceneObject> gunPos, bulletPrefab, hitEffect, lossEffect;
    float playerHealth = 100, currentHealth = 100;
    float bulletSpeed = 12, movementSpeed = 2;  // units a second
    Vector2 field{15, 8};                       // the farthest position from the middle
    Vector2 movement;                           // a unit vector, or zero
    float angle = 0;                            // its heading, in degrees from the right

    void Init();  // starts a round in the middle of the field
    void resetHealth();

    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnContactBegin(SceneObject& p_other) override;
    void OnDisable() override;

private:
    void ReadMovement();
    void Aim();
    void PlayMovementSound() const;
    void Shoot();
    void TakeDamage(float p_damage, std::string_view p_sound);

    float shootingTimer = 0.4f, timer = 0;  // seconds between two shots, and since the last one
    bool isMouseAiming = true;
};

// Follows the ship with a little delay, and stops where the field ends.
class SpaceFighterCameraControl : public Component {
    EXPOSE(SpaceFighterCameraControl, Component, dampTime, target, edge)
public:
    float dampTime = 0.15f;  // seconds
    Ref<SceneObject> target;
    Vector2 edge{9.5f, 5};  // the farthest position of the camera

    void OnLateFrame() override;

private:
    Vector3 velocity;
};

}  // namespace game::arcade::spacefighter
