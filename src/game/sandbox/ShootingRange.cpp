/*
 * Connects a player, a camera and an enemy handler, and decides what each hit does. OnStart
 * installs the callbacks before it calls Spawn, so that the weapon change made there can reach
 * TakeCurrentWeapon. Hits from both sides arrive in JudgeHit, and a deadly one on the player leads
 * back to Spawn after a delay.
 */
#include "game/sandbox/ShootingRange.h"

#include "engine/camera/FreeLookCamera.h"
#include "engine/object/Register.h"
#include "game/combat/weapons/WeaponInventory.h"
#include "game/minigames/framework/shooter/MinigameShooterPlayPanel.h"

namespace game {

REGISTER(ShootingRange)

void ShootingRange::OnStart() {
    constexpr float SHOULDER = 0.85f;  // metres
    player->OnActionHitTarget = enemies->OnActionHitTarget = Call<&ShootingRange::JudgeHit>(this);
    player->weaponInventory->EventChangeWeapon = Call<&ShootingRange::TakeCurrentWeapon>(this);
    player->SetRaycastLayer(hitLayers, 0);
    player->SetAimConstraint();
    camera->SetCameraTarget(&player->object(), &player->object());
    camera->camFreeLook->shoulder = SHOULDER;
    enemies->AddTarget(player->object());
    enemies->GenerateEnemies();
    Spawn();
}

void ShootingRange::OnFrame() {
    // Read anew each frame, so neither a shot nor a reload has to report its ammo to the panel.
    if (player->weapon) playPanel->SetWeaponAmmo(player->weapon->weaponProcess->remainAmmo);
}

void ShootingRange::Spawn() {
    player->Reset();
    player->SetInitialPosition();
    player->weaponInventory->ChangeWeapon(WeaponInventory::PRIMARY, true);
    camera->ShowPlayerCamera();
}

void ShootingRange::TakeCurrentWeapon() {
    player->SetWeapon(player->weaponInventory->currentWeapon->weapon, nullptr, hitLayers);
    playPanel->SetWeapon(player->weaponInventory->currentIndex);
}

void ShootingRange::JudgeHit(PlayerBaseController& p_shooter, Ref<PlayerBaseController> p_target, BulletController&, float p_damage) {
    constexpr float RESPAWN_SECONDS = 3;
    if (const auto enemy = p_target.As<AIEnemyController>()) {
        enemy->OnTakeDamage(p_damage, &p_shooter.object());
        if (enemy->currentHealth <= 0) enemy->OnDeath();
    }
    // An enemy that was hit is done with here, as it is not the player. Hits on a dead player are
    // ignored too, so one death schedules one Spawn.
    if (p_target.Get() != player.Get() || player->isDead) return;
    Fighter::PlayHealthSound(*player, false);
    player->DecreaseHealth(p_damage, true);
    if (player->currentHealth > 0) return;
    player->OnDeath();
    camera->ShowPodCamera();
    CallLater(RESPAWN_SECONDS, Call<&ShootingRange::Spawn>(this));
}

}  // namespace game
