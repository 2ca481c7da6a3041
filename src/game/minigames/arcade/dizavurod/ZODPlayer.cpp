/*
 * Moves the robot's shots and runs the robot itself: turning, firing, losing health and dying.
 * SetTarget starts a turn that OnFrame carries on through Turn, and a shot requested by
 * ShootWhenTurned in the meantime is fired at its end. Changes of health go through ChangeHealth,
 * which updates the display and calls Die when health falls below 1. From then on isDead blocks
 * shots and further changes of health.
 */
#include "game/minigames/arcade/dizavurod/ZODPlayer.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/minigames/arcade/dizavurod/ZODGameController.h"

namespace game::arcade::dizavurod {

REGISTER(ZODShot)
REGISTER(ZODPlayer)

void ShowLowHealth(const Ref<ParticleSystem>& p_effect, int p_health, int p_healthMax) {
    constexpr float LOW = 0.3f;
    if (!p_effect) return;
    // With a maximum of 3 the limit is 0.9, so only the test for 1 shows the effect on the last
    // life. With a maximum of 10 it shows from 3 downwards.
    if (p_health == 1 || static_cast<float>(p_health) <= static_cast<float>(p_healthMax) * LOW) p_effect->Play();
    else p_effect->Stop();
}

// ---- Shots

void ZODShot::OnStart() { ShowEffect(shotEffect, object()); }

void ZODShot::OnFrame() { object().SetPosition(object().position() + object().forward() * (moveSpeed * Clock::delta())); }

// A shot hits only one enemy, and an enemy dies only once, however many of them collide in the same step.
void ZODShot::OnContactBegin(SceneObject& p_other) {
    const auto enemy = p_other.Get<ZODEnemy>();
    // The exchange comes last, so touching something else or a dead enemy does not use up the
    // shot.
    if (!enemy || enemy->isDead || std::exchange(hasHit, true)) return;
    enemy->ChangeHealth(-shotDamage);
    ShowEffect(hitEffect, object());
    Audio::Play("HitSoft", {.position = object().position()});
    object().Destroy();
}

// ---- The robot

void ZODPlayer::OnStart() {
    healthMax = health;
    gameController = object().GetInParents<ZODGameController>();
    // A change of 0 shows the initial health without the hurt clip. It needs healthMax, which is
    // therefore set first.
    ChangeHealth(0);
}

void ZODPlayer::OnFrame() {
    if (!clips->isPlaying() && !isDead) clips->CrossFade(idleAnimation);
    fireRateCount -= Clock::delta();
    if (isRotating) Turn();
}

void ZODPlayer::SetTarget(const Vector3& p_target) {
    targetPosition = p_target;
    isRotating = true;
}

void ZODPlayer::Turn() {
    const Vector3 offset = (targetPosition - object().position()).flat();
    if (offset.length() > 0) {
        const Quaternion goal = Quaternion::Looking(offset);
        object().SetRotation(RotateTowards(object().rotation(), goal, rotateSpeed * DEGREES * Clock::delta()));
        if (Angle(object().rotation(), goal) > 0.1f) return;
    }
    isRotating = false;
    // The request is cleared as it is read, so it gives one attempt to shoot. Shoot may still drop
    // it if the last shot is too recent.
    if (std::exchange(isShotPending, false)) Shoot();
}

void ZODPlayer::ShootWhenTurned() {
    if (isRotating) isShotPending = true;
    else Shoot();
}

void ZODPlayer::Shoot() {
    // A shot that comes too early is dropped and not queued.
    if (isDead || fireRateCount > 0) return;
    fireRateCount = fireRate;
    // The shot becomes a sibling of the robot and not its child, so later turns of the robot don't
    // swing it around.
    SceneObject& shot = shotObject->object().Instantiate(shotSource->position(), object().rotation(), *object().parent());
    ShowEffect(shootEffect, shot);
}

void ZODPlayer::ChangeHealth(int p_change) {
    if (isDead) return;
    health += p_change;
    ShowLowHealth(lowHealthEffect, health, healthMax);
    if (gameController) gameController->healthCanvas->Show(health, healthMax);
    if (p_change < 0) clips->CrossFade(hurtAnimation, 0.05f);
    if (health < 1) Die();
}

void ZODPlayer::Die() {
    constexpr float SECONDS_TO_THE_RESULT = 1.5f;
    isDead = true;
    gameController->GameOver(SECONDS_TO_THE_RESULT);
    Audio::Play("PlayerDie", {.position = object().position()});
    clips->Play(dieAnimation);
    // The robot stays until its clip has ended, while the delay for the result already runs from
    // the call of GameOver.
    CallLater(clips->LengthOf(dieAnimation), {this, [this] {
                                                  ShowEffect(deathEffect, object());
                                                  object().Destroy();
                                              }});
}

}  // namespace game::arcade::dizavurod
