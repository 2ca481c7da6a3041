#pragma once

#include <string>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade::splineshooter {

// Shows an explosion in place of its object.
class Explodable : public Component {
    EXPOSE(Explodable, Component, Explosion, AutoDestroy)
public:
    Ref<SceneObject> Explosion;
    bool AutoDestroy = false;  // also destroys the object

    void SpawnExplosion(const Vector3& p_position, float p_delay = 0);  // p_delay is in seconds

private:
    void createExplosion(const Vector3& p_position);
};

// A missile of either side. It is removed when it hits something or leaves the field.
class MissileMover : public Component {
    EXPOSE(MissileMover, Component, Speed, KillTag, ExplosionYOffset)
public:
    float Speed = 5;      // units a second, upwards
    std::string KillTag;  // the tag of the objects that it hits
    float ExplosionYOffset = 0.5f;

    void KillMissile();  // lets the missile explode

    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override;
};

}  // namespace game::arcade::splineshooter
