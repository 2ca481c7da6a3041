#pragma once

#include <vector>

#include "engine/physics2d/Collider2D.h"
#include "engine/physics2d/RigidBody2D.h"
#include "engine/ui/Label.h"
#include "game/Engine.h"

namespace game::arcade::spacefighter {

enum class MOVEMENT { NONE, CHASE, RANDOM };

// An enemy ship or an asteroid. Its health is also the damage that it does when it rams the player, and the score for shooting it down.
class SpaceFighterEnemyController : public Component {
    EXPOSE(SpaceFighterEnemyController, Component, enemyMovement, myHealth, speed, scoreText, explosion, hitEffect, maxX, minX, maxY, minY, moveSpeed)
public:
    Callback<void(int)> OnUpdateScore;

    MOVEMENT enemyMovement = MOVEMENT::NONE;
    float myHealth = 50;
    float speed = 1;                                   // units per second, for an enemy that chases the player
    float moveSpeed = 1;                               // a factor for the speed of an enemy that wanders
    float maxX = 5, minX = -5, maxY = 5, minY = -5;    // the area in which it wanders
    Ref<SceneObject> scoreText, explosion, hitEffect;  // hidden until the enemy is destroyed or hit
    Ref<SceneObject> target;

    void SetEnemyLevel(int p_level) { myHealth *= static_cast<float>(p_level); }
    void Explode();  // destroys it without any score

    void OnStart() override;
    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override;

private:
    void Chase();
    void Wander();
    void TurnGunToTarget();
    void Die();

    int startHealth = 0;
    double tChange = 0;  // the time at which it changes its direction
    float randomX = 0, randomY = 0;
    bool isDead = false;
};

// Lets an enemy grow to its size. Until then, it does not collide.
class SpaceFighterEnemyStart : public Component {
    EXPOSE(SpaceFighterEnemyStart, Component, endScale)
public:
    float endScale = 1;

    void OnCreate() override { object().SetLocalScale({}); }
    void OnFrame() override;

private:
    float scale = 0;
};

// A gun that fires to its local left. Its ship turns that side towards the player.
class SpaceFighterEnemyGun : public Component {
    EXPOSE(SpaceFighterEnemyGun, Component, gun, bulletPrefab, shootingTimer, enemyType)
public:
    Ref<SceneObject> gun;
    std::vector<Ref<SceneObject>> bulletPrefab;
    float shootingTimer = 3;  // seconds
    int enemyType = 1;        // the number of its kind of shot, from 1

    void OnFrame() override;

private:
    float timer = 0;
};

// Lets an asteroid drift and spin until it has left the field.
class SpaceFighterAsteroidMovement : public Component {
    EXPOSE(SpaceFighterAsteroidMovement, Component, rb)
public:
    Ref<RigidBody2D> rb;

    void OnCreate() override;
    void OnContactEnd(SceneObject& p_other) override;
};

// A shot of either side, which ends at the border of the field.
class SpaceFighterBullet : public Component {
    EXPOSE(SpaceFighterBullet, Component)
public:
    void OnContactBegin(SceneObject& p_other) override;
};

// Shows the points for a kill. It stays for two seconds, and then fades.
class SpaceFighterScoreText : public Component {
    EXPOSE(SpaceFighterScoreText, Component, text)
public:
    Ref<Label> text;

    void Show(int p_score);

    void OnFrame() override;

private:
    float passed = 0;  // seconds
};

}  // namespace game::arcade::spacefighter
