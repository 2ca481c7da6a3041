// The avatar's side of the realm's shooter mode.
#include <algorithm>

#include "engine/animation/Constraints.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/combat/Fighter.h"
#include "game/combat/weapons/WeaponInventory.h"
#include "game/data/BuddyManager.h"
#include "game/data/PlayerManager.h"
#include "game/world/player/TerraformGlove.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/shooter/ShooterInput.h"

namespace game {

// The flag is set first and stays set even if the primary slot is missing or empty:
// SetShooterWeapon ignores a null weapon, so the avatar then aims and strafes with whatever it
// held before.
void WorldPlayerController::EnableShooterMode() {
    isShooterMode = true;
    const Shared<WeaponInventorySlot> primary = weaponInventory ? weaponInventory->GetSlotAt(WeaponInventory::PRIMARY) : nullptr;
    SetShooterWeapon(primary ? primary->weapon : nullptr, nullptr, raycastLayer);
    SetShooterAimTarget();
    SetShooterAimConstraint();
    // Added once per weapon target, so switching the mode off and on reuses the component. The
    // name is built from the user's, such as player7_body, which keeps the targets of different
    // avatars apart.
    if (!weaponTarget->Get<SFSSyncTransform>())
        SFSSyncTransform::Sync(weaponTarget, userData->username + "_body", isMe(), SFSSyncMode::EXTRAPOLATION);
    locomotion()->SetStrafeMoveMode();
}

void WorldPlayerController::DisableShooterMode() {
    if (!isShooterMode) return;
    if (const Ref<ShooterInput> controls = shooterInput()) controls->ReleaseAll();
    OnAim(false);
    PutShooterWeaponAway();
    if (aimConstraint) aimConstraint->enabled = false;
    locomotion()->SetFreeMoveMode();
    // ShooterChecker has locked the rotation, so the lock goes back to what the seat demands: on
    // for somebody in a lock position, off for the rest.
    locomotion()->isLockRotation = isInLockPosition();
    isShooterMode = false;
}

void WorldPlayerController::SetShooterWeapon(const Shared<WeaponVO>& p_weapon, const Shared<WeaponSlotVO>& p_slot, LayerMask p_layers) {
    if (!p_weapon) return;
    shooterWeapon = p_weapon;
    TakeWeapon(p_weapon, p_slot, p_layers);
    // Whoever has blocked this player neither sees nor feels their shots.
    const auto mayShoot = [this](const RangeWeaponController&, const ShootActionDAO&) { return !BuddyManager::IsBlocked(userData->username); };
    // The filter sits on the weapon controller and not on the avatar, so it has to be set again
    // after every TakeWeapon.
    if (weapon) weapon->EventReceivedSyncShoot = {this, mayShoot};
}

void WorldPlayerController::PutShooterWeaponAway() {
    // Both members are emptied before their old values are used, so code reached from these calls
    // already finds an avatar without a weapon.
    if (const Ref<RangeWeaponController> dropped = std::exchange(weapon, nullptr)) dropped->CallDestroy();
    character->RemoveWeapon(std::exchange(shooterWeapon, nullptr));
}

// A new model lacks the gauntlet, the weapon and the aim constraint of the old one.
void WorldPlayerController::OnUpdatedCharacter(CharacterBaseController& p_character) {
    ShooterPlayerController::OnUpdatedCharacter(p_character);
    if (const auto glove = object().Get<TerraformGlove>()) glove->Refit();
    if (!isShooterMode) return;
    // The record outlives the old model, so the same weapon is taken again. A player who had none
    // passes null, and nothing happens.
    SetShooterWeapon(shooterWeapon, nullptr, raycastLayer);
    SetShooterAimConstraint();
    locomotion()->SetStrafeMoveMode();
}

// The target hangs under the first child of the camera rig, 20 metres ahead, so it turns with that
// child. It is made once and reused by later calls; without a rig the former aimTarget stays.
void WorldPlayerController::SetShooterAimTarget() {
    constexpr float AHEAD = 20;  // metres
    const Ref<FreeLookCam> rig = WorldController::worldCam();
    if (!rig || rig->object().children().empty()) return;
    SceneObject& eye = *rig->object().children().front();
    if (eye.children().empty()) SceneObject::Make("aimTarget", eye).SetLocalPosition(Vector3::FORWARD * AHEAD);
    aimTarget = eye.children().front().get();
}

void WorldPlayerController::SetShooterRaycastLayerMask(LayerMask p_layers, float p_distance) {
    raycastLayer = p_layers;
    raycastDistance = p_distance;
    if (shooterInput()) shooterInput()->SetRaycast(p_layers, p_distance);
}

void WorldPlayerController::SetShooterWeaponInventory(const Shared<WeaponVO>& p_primary, const Shared<WeaponVO>& p_secondary,
                                                      const Shared<WeaponVO>& p_projectile) {
    // All three weapons and the projectile slot are needed, otherwise the inventory is left as it
    // was, owner included.
    if (!p_primary || !p_secondary || !p_projectile || !weaponInventory || !weaponInventory->GetSlotAt(WeaponInventory::PROJECTILE)) return;
    weaponInventory->SetOwner(PlayerManager::userName());
    int index = 0;
    for (const Shared<WeaponVO>& chosen : {p_primary, p_secondary, p_projectile}) weaponInventory->SetWeapon(index++, chosen);
}

// The body faces where the camera does, wherever it walks. Getting up from a seat unlocks it, so it is locked in every frame.
void WorldPlayerController::ShooterChecker() {
    locomotion()->isLockRotation = true;
    const Ref<FreeLookCam> rig = WorldController::worldCam();
    UpdateAim(rig ? rig->camera : nullptr);
}

// ---- Health

void WorldPlayerController::SetHealth(float p_amount) { StoreHealth(std::clamp(p_amount, 0.f, PlayerManager::playerData()->maxHealth)); }

void WorldPlayerController::IncreaseHealth(float p_amount) {
    Fighter::PlayHealthSound(*this, true);
    StoreHealth(health + p_amount);
}

void WorldPlayerController::DecreaseHealth(float p_amount) {
    Fighter::PlayHealthSound(*this, false);
    StoreHealth(health - p_amount);
}

// The common end of the three health setters. The value is stored as it arrives, so limits are the
// caller's task; the player data is told for the local player alone.
void WorldPlayerController::StoreHealth(float p_health) {
    health = p_health;
    if (isMe()) PlayerManager::playerData()->ReloadHealth(health);
}

}  // namespace game
