#pragma once

#include <string>
#include <vector>

#include "engine/animation/ClipPlayer.h"
#include "engine/render/ParticleSystem.h"
#include "game/Engine.h"

namespace game::arcade::dizavurod {

class ZODGameController;

// Walks straight ahead until it meets the robot, bites, and breaks. However it ends, it counts as a kill.
class ZODEnemy : public Component {
    EXPOSE(ZODEnemy, Component, health, damage, hurtTime, bonus, clips, lowHealthEffect, deathEffect, spawnAnimation, hurtAnimation, moveAnimation,
           attackAnimation, SetSpeed, SetSpeedMultiplier, ChangeHealth, Die)
public:
    int health = 3;
    int damage = 1;      // the damage of a bite
    float hurtTime = 1;  // seconds for which it looks hurt
    int bonus = 10;      // points for a kill
    Ref<ClipPlayer> clips;
    Ref<ParticleSystem> lowHealthEffect;
    Ref<SceneObject> deathEffect;
    std::string spawnAnimation = "Spawn", hurtAnimation = "Hurt", moveAnimation = "Move", attackAnimation = "Attack";

    float moveSpeed = 1;  // units a second
    bool isDead = false;

    void SetSpeed(float p_speed);
    void SetSpeedMultiplier(float p_factor);  // the factor for all enemies
    void ChangeHealth(int p_change);
    void Die();

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override;

private:
    void PlayAnimation(const std::string& p_clip, float p_seconds);
    void Walk();

    Ref<ZODGameController> gameController;
    int healthMax = 0;
    bool isSpawning = true;  // does not move before its first clip has ended
    bool hasBitten = false;
};

// The action of an item that is taken: a function of the object with a certain tag or, with "TouchTarget", of the object that has touched it. The
// latter gets the item itself in place of the parameter.
struct TouchFunction {
    EXPOSE(TouchFunction, void, functionName, targetTag, functionParameter)
public:
    std::string functionName = "ChangeScore", targetTag = "GameController";
    Value functionParameter = 0;
};

// An item to collect. It appears out of the robot's reach, so shots collect it, and then fly on.
class ZODItem : public Component {
    EXPOSE(ZODItem, Component, touchFunctions, pickupEffect, spawnAnimation, idleAnimation)
public:
    std::vector<TouchFunction> touchFunctions;
    Ref<SceneObject> pickupEffect;
    std::string spawnAnimation = "Grow", idleAnimation = "Turn";

    void OnStart() override;
    void OnContactBegin(SceneObject& p_other) override;

private:
    bool isTaken = false;
};

}  // namespace game::arcade::dizavurod
