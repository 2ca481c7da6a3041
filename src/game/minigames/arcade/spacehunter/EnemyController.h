#pragma once

#include "engine/physics/Collider.h"
#include "game/minigames/arcade/spacehunter/PlayerController.h"

namespace game::arcade::spacehunter {

// An enemy ship. It enters from the edge of the picture, turns towards the player, fires when they are straight ahead, and rams them. The types only
// differ in their models and records.
class EnemyController : public Component, public BulletTarget {
    EXPOSE(EnemyController, Component, enemyType, body, collider, playerLayer, enemyLayer, enemyBulletControlPrefab, limitFlyingSpeed, flashColor)
public:
    EnemyType enemyType = EnemyType::CRAPPY;
    Ref<HitFlash> body;
    Ref<BoxCollider> collider;
    LayerMask playerLayer, enemyLayer;
    Ref<SceneObject> enemyBulletControlPrefab;  // a template
    float limitFlyingSpeed = 5;                 // the speed limit while it is behind another enemy
    Color flashColor;                           // shown when it is hit
    EnemyParameterData enemyParameterData;

    void OnSetup(const EnemyParameterData& p_data);  // resets the enemy for another use
    void OnHitByBullet(int p_damage) override;
    bool isDied() const { return currentHealth <= 0; }
    float length() const { return halfSize().z * 2; }

    void OnFrame() override;

private:
    void Appear();
    void StayInPicture();
    void Fly();
    void Ram();
    void Shoot();
    void Die();
    Vector3 halfSize() const { return static_cast<const Vector3&>(collider->size) / 2; }
    bool IsAhead(LayerMask p_layers) const;

    Shared<EnemyLevelData> enemyLevelData;
    EnemyLevelDataObject enemyLevelDataObject;
    std::vector<Ref<ShootingPointController>> shootingPointControls;
    float flyingSpeed = 0;
    int currentHealth = 0;
    float sinceVolley = 0, untilRam = 0;  // seconds since the last volley, and until it can ram again
    bool isVisible = false;               // whether it has been visible since it last appeared
};

}  // namespace game::arcade::spacehunter
