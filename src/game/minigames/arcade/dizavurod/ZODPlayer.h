#pragma once

#include <string>

#include "engine/animation/ClipPlayer.h"
#include "engine/render/ParticleSystem.h"
#include "game/Engine.h"

namespace game::arcade::dizavurod {

class ZODGameController;

// A shot of the robot. It flies on until it hits an enemy.
class ZODShot : public Component {
    EXPOSE(ZODShot, Component, moveSpeed, shotDamage, shotEffect, hitEffect)
public:
    float moveSpeed = 10;  // units a second
    int shotDamage = 5;
    Ref<SceneObject> shotEffect, hitEffect;

    void OnStart() override;
    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override;

private:
    bool hasHit = false;
};

// The player's robot, which stays in its place, turns and fires. Its copies in the shop are only displayed.
class ZODPlayer : public Component {
    EXPOSE(ZODPlayer, Component, shotObject, shotSource, shootEffect, fireRate, rotateSpeed, health, clips, lowHealthEffect, deathEffect,
           idleAnimation, hurtAnimation, dieAnimation, ChangeHealth, AddLife)
public:
    Ref<ZODShot> shotObject;
    Ref<SceneObject> shotSource;  // the muzzle
    Ref<SceneObject> shootEffect;
    float fireRate = 0.2f;   // seconds between two shots
    float rotateSpeed = 10;  // radians per second
    int health = 3;          // in the template, the initial health
    Ref<ClipPlayer> clips;
    Ref<ParticleSystem> lowHealthEffect;
    Ref<SceneObject> deathEffect;
    std::string idleAnimation = "Idle", hurtAnimation = "Hurt", dieAnimation = "Die";

    int healthMax = 0;
    bool isDead = false;

    void SetTarget(const Vector3& p_target);
    void Shoot();            // does nothing if the last shot is too recent
    void ShootWhenTurned();  // shoots once the robot has turned to its target
    void ChangeHealth(int p_change);
    void AddLife() { ChangeHealth(healthMax - health); }

    void OnStart() override;
    void OnFrame() override;

private:
    void Turn();
    void Die();

    Ref<ZODGameController> gameController;
    Vector3 targetPosition;
    bool isRotating = false, isShotPending = false;
    float fireRateCount = 0;
};

// Shows smoke on an object that is nearly broken.
void ShowLowHealth(const Ref<ParticleSystem>& p_effect, int p_health, int p_healthMax);

}  // namespace game::arcade::dizavurod
