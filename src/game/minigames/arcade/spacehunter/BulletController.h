#pragma once

#include "engine/object/Layers.h"
#include "engine/render/ParticleSystem.h"
#include "game/minigames/arcade/common/ObjectPool.h"

namespace game::arcade::spacehunter {

// What bullets hurt.
class BulletTarget {
public:
    virtual ~BulletTarget() = default;
    virtual void OnHitByBullet(int p_damage) = 0;
};

// Flies straight on until it hits something or leaves the picture.
class BulletController : public Component {
    EXPOSE(BulletController, Component, size, targetLayer, impact)
public:
    Vector3 size{0.5f, 1, 1.6f};
    LayerMask targetLayer;
    Ref<SceneObject> impact;  // an effect
    Ref<ObjectPools> pools;
    int damage = 1;
    float bulletSpeed = 50;  // units a second

    void OnFrame() override;

private:
    void Hit(SceneObject& p_other);
};

// The muzzle of a gun.
class ShootingPointController : public Component {
    EXPOSE(ShootingPointController, Component, muzzleFlashParticle)
public:
    Ref<ParticleSystem> muzzleFlashParticle;

    void PlayMuzzleFlashEffect() const { muzzleFlashParticle->Play(); }
};

// What a volley is made of.
struct Volley {
    SceneObject& bullet;  // the template
    ObjectPools& pools;
    int damage = 1, speed = 50;
    int guns = 1;        // the middle one, the outer ones or all three
    float interval = 0;  // seconds from one gun to the next
};
void Fire(const std::vector<Ref<ShootingPointController>>& p_guns, const Volley& p_volley);

}  // namespace game::arcade::spacehunter
