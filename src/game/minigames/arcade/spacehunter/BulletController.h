#pragma once

#include "engine/object/Layers.h"
#include "engine/render/ParticleSystem.h"
#include "game/minigames/arcade/common/ObjectPool.h"

namespace game::arcade::spacehunter {

// An object that bullets can damage.
class BulletTarget {
public:
    virtual ~BulletTarget() = default;
    virtual void OnHitByBullet(int p_damage) = 0;
};

// A bullet that flies straight on until it hits a target or leaves the picture.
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

// The properties of a volley.
struct Volley {
    SceneObject& bullet;  // the template
    ObjectPools& pools;
    int damage = 1, speed = 50;
    int guns = 1;        // 1 fires the middle gun, 2 the outer ones, and 3 all of them
    float interval = 0;  // seconds between two guns
};
void Fire(const std::vector<Ref<ShootingPointController>>& p_guns, const Volley& p_volley);

}  // namespace game::arcade::spacehunter
