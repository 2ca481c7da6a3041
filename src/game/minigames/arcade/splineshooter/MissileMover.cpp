/*
 * Moves missiles and turns their contacts into explosions and hits. A missile that meets an object
 * with its KillTag explodes through the Explodable on its own object and then reports the hit to
 * GamePlayLogic.
 */
#include "game/minigames/arcade/splineshooter/MissileMover.h"

#include <cmath>

#include "engine/object/Register.h"
#include "game/minigames/arcade/splineshooter/GamePlayLogic.h"

namespace game::arcade::splineshooter {

REGISTER(Explodable)
REGISTER(MissileMover)

void Explodable::SpawnExplosion(const Vector3& p_position, float p_delay) {
    if (p_delay <= 0) createExplosion(p_position);
    else CallLater(p_delay, {this, [this, p_position] { createExplosion(p_position); }});
}

void Explodable::createExplosion(const Vector3& p_position) {
    constexpr float EFFECT_SECONDS = 2;
    // The effect is created below the object of GamePlayLogic, so it outlives this one when
    // AutoDestroy removes it.
    GamePlayLogic::instance->Spawn(*Explosion, p_position).Destroy(EFFECT_SECONDS);
    if (AutoDestroy) object().Destroy();
}

void MissileMover::OnFrame() {
    constexpr float GONE = 10;
    const Vector3 place = object().position() + Vector3{0, Speed * Clock::delta(), 0};
    object().SetPosition(place);
    if (std::abs(place.y) > GONE) object().Destroy();
}

void MissileMover::OnContactBegin(SceneObject& p_other) {
    if (p_other.tag != KillTag || !object().isActive()) return;  // the missile has already hit something in the same step
    KillMissile();
    GamePlayLogic::instance->MissileHit(p_other);
}

void MissileMover::KillMissile() { object().Get<Explodable>()->SpawnExplosion(object().position() + Vector3{0, ExplosionYOffset, 0}); }

}  // namespace game::arcade::splineshooter
