#pragma once

#include <string>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade::splineshooter {

// What is left of an object when it bursts.
class Explodable : public Component {
    EXPOSE(Explodable, Component, Explosion, AutoDestroy)
public:
    Ref<SceneObject> Explosion;
    bool AutoDestroy = false;  // the object goes with it

    void SpawnExplosion(const Vector3& p_position, float p_delay = 0);  // after so many seconds

private:
    void createExplosion(const Vector3& p_position);
};

// A missile of either side. It ends at what it hits, or where the field does.
class MissileMover : public Component {
    EXPOSE(MissileMover, Component, Speed, KillTag, ExplosionYOffset)
public:
    float Speed = 5;      // units a second, upwards
    std::string KillTag;  // of what it hits
    float ExplosionYOffset = 0.5f;

    void KillMissile();  // it explodes

    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override;
};

}  // namespace game::arcade::splineshooter
