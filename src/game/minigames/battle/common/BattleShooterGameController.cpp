/*
 * Builds the armed avatars, wires up the local player's controls and camera, and keeps aiming,
 * crouching, reloading and weapons in step between clients. An input event reaches one of the
 * OnAction methods, which sends it through syncGameAction; on arrival, the handler mapped in
 * OpenChannels applies it to the avatar of the user it names. The channel does not exist before
 * OpenChannels, so what can happen in the lobby tests for it first.
 */
#include "game/minigames/battle/common/BattleShooterGameController.h"

#include <utility>

#include "engine/audio/Audio.h"
#include "engine/camera/FreeLookCamera.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "game/character/CharacterLocomotion.h"
#include "game/data/ItemManager.h"
#include "game/minigames/battle/screens/BattlePlayPanel.h"
#include "game/minigames/battle/screens/BattleViewControl.h"
#include "game/minigames/framework/match/InstantiatePlayer.h"

namespace game::battle {

REGISTER(BattleShooterGameController)

// ---- Players

BattleShooterGameController::Player BattleShooterGameController::GenerateFighter(const Shared<UserData>& p_user) {
    const bool isMe = p_user->isMe;
    BattlePlayerController& player = *InstantiatePlayer<BattlePlayerController>(*this, p_user);
    player.LoadCharacter(p_user->avatarData);
    player.locomotion()->SetRemoteCharacter(!isMe);
    player.EnablePhysics(false);
    player.ShowCharacter();
    LetPlayersPass(player);
    player.AddUIHandler("UI/PlayerUI/ShooterUIHandler");
    player.SetName(DisplayName(player));
    player.SetLevel(p_user->level);
    player.ShowName(false);
    player.OnActionHitTarget = Call<&BattleShooterGameController::OnActionHitTarget>(this);

    WeaponInventory& inventory = *player.weaponInventory;
    inventory.SetOwner(p_user->username);
    // Comes after the name is hidden, so a derived class can show it again, as the hunts do for
    // other players.
    SetUpPlayer(player);
    inventory.ChangeWeapon(WeaponInventory::PRIMARY, true);
    player.SetRaycastLayer(raycastLayer, raycastDistance);
    // Only the local avatar aims by this client's camera. The others get no target here, as their
    // weaponTarget is synchronised below.
    player.SetAimTarget(isMe ? cameraLookAt : nullptr);
    player.SetAimConstraint();
    player.AddSyncTransform(p_user->username, isMe);
    // The suffix keeps this apart from the avatar's own transform: for a user "fox", the body is
    // synchronised as "fox" and the aim as "fox_body".
    SFSSyncTransform::Sync(player.weaponTarget, p_user->username + "_body", isMe, SFSSyncMode::EXTRAPOLATION);
    player.Reset();
    // Nothing listens to EventChangeWeapon yet, so the weapon chosen above is handed to the avatar
    // directly.
    player.SetWeapon(inventory.currentWeapon->weapon, nullptr, raycastLayer);
    player.DisableControl();
    if (isMe) {
        player.OnActionAim = Call<&BattleShooterGameController::OnActionAim>(this);
        player.OnActionCrouch = Call<&BattleShooterGameController::OnActionCrouch>(this);
        player.OnActionReload = Call<&BattleShooterGameController::OnActionReload>(this);
        // Bound after the first weapon is in hand, so equipping it neither plays the sound nor
        // sends an action. StartGame sends that choice.
        inventory.EventChangeWeapon = Call<&BattleShooterGameController::OnActionChangeWeapon>(this);
        BindControls(*player.shooterInput());
        // Takes the camera control as it is now, so cameraController must be set before the local
        // player is generated.
        player.shooterInput().As<BattleCharacterInput>()->OnActionTapTarget = Call<&BattleCameraControl::TurnTo>(cameraController.Get());
    }
    return &player;
}

// With latency, each of two players who jump in a corner would land on the other's copy, and both would climb out of the level.
void BattleShooterGameController::LetPlayersPass(const BattlePlayerController& p_player) const {
    // Runs for each avatar as it is made, so a pair is covered when the later of the two arrives.
    for (const Player& other : allPlayers()) Physics::IgnoreCollision(*p_player.object().Get<Collider>(), *other->player().object().Get<Collider>());
}

void BattleShooterGameController::BindControls(ShooterInput& p_input) {
    // Firing starts only while control is allowed, but the release below always stops it.
    // Otherwise a player who loses control with the button down would go on shooting.
    viewController->EventPressFirstWeapon.Add({&p_input, [&p_input] { p_input.SetShoot(p_input.isAllowControl()); }});
    viewController->EventReleaseFirstWeapon.Add({&p_input, [&p_input] { p_input.SetShoot(false); }});
    viewController->EventClickSecondWeapon.Add(Call<&ShooterInput::ToggleSecondaryWeapon>(&p_input));
    viewController->EventClickThirdWeapon.Add(Call<&ShooterInput::ToggleProjectile>(&p_input));
    viewController->EventClickReload.Add(Call<&ShooterInput::Reload>(&p_input));
    viewController->EventClickAim.Add(Call<&ShooterInput::ToggleAim>(&p_input));
    viewController->EventClickJump.Add(Call<&ShooterInput::Jump>(&p_input));
    viewController->EventClickCrouch.Add(Call<&ShooterInput::ToggleCrouch>(&p_input));
}

void BattleShooterGameController::SetSpectatePlayer(Fighter& p_player) {
    constexpr float SHOULDER = 0.85f;  // metres; from straight behind, the avatar would hide what it aims at
    // The cast to a reference throws if the fighter is of another class, so this game must hold
    // only BattlePlayerControllers.
    auto& player = dynamic_cast<BattlePlayerController&>(p_player);
    cameraController->SetCameraTarget(&player.object(), &player.cameraLookAt());
    cameraController->camFreeLook->enabled = true;
    cameraController->camFreeLook->shoulder = SHOULDER;
    cameraController->SetRecenterTargetHeading(!player.isMe(), 0.5f, 0);  // whoever is out cannot turn the view
    cameraController->JumpBehind(player.object());
}

// ---- The match

void BattleShooterGameController::OpenChannels() {
    using Channel = BattleSyncGameAction;
    // The channel must exist before the handlers can be mapped to it.
    syncGameAction = Channel::Sync<Channel>(*this);
    syncGameAction->MapActionProcess(Channel::ACTION_AIM, Call<&BattleShooterGameController::DoAim>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_CROUCH, Call<&BattleShooterGameController::DoCrouch>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_CHANGE_WEAPON, Call<&BattleShooterGameController::DoChangeWeapon>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_RELOAD, Call<&BattleShooterGameController::DoReload>(this));
    syncGameAction->MapActionProcess(Channel::ACTION_HIT, {this, [this](GameActionDAO& p_hit) { OnHitReported(p_hit.user, p_hit); }});
    // The only mapping that names a sender: deaths come from the host, so that clients do not each
    // decide who is out.
    syncGameAction->MapActionProcess(Channel::ACTION_DIE, Call<&BattleShooterGameController::DoDie>(this), ActionSender::HOST);
    syncGameItem = BattleSyncGameItem::Sync<BattleSyncGameItem>(*this);
    itemsHandler->EventCollected = Call<&BattleShooterGameController::OnPlayerCollectedItem>(this);
    // Last, because it takes the item channel by reference and the pickup callback is in place by
    // then.
    itemsHandler->Init(*this, *syncGameItem);
}

void BattleShooterGameController::SendHit(const std::string& p_victim, const std::string& p_shooter, float p_damage) {
    if (syncGameAction) syncGameAction->SendHit(p_victim, p_shooter, p_damage);  // there is no channel in the lobby
}

void BattleShooterGameController::SendDie(const std::string& p_victim, const std::string& p_killer) {
    // Needs the channel, so it must not be called before OpenChannels.
    syncGameAction->SendDie(p_victim, p_killer, playTime);
}

void BattleShooterGameController::StartGame() {
    Parent::StartGame();
    const Ref<BattlePlayerController> player = mainShooter();
    if (!player) return;
    syncGameAction->SendWeaponChange(player->weaponInventory->currentWeapon->weapon->id);  // the others do not know yet which weapon was chosen
    playPanel().SetWeapon(player->weaponInventory->currentIndex);
    UpdateHUD();
}

void BattleShooterGameController::UpdateHUD() {
    Parent::UpdateHUD();
    const Ref<BattlePlayerController> player = mainShooter();
    // Without a weapon or an input, the panel keeps what it showed last.
    if (const Ref<RangeWeaponController> weapon = player->weapon) playPanel().SetWeaponAmmo(weapon->weaponProcess->remainAmmo);
    if (const Ref<ShooterInput> input = player->shooterInput()) playPanel().SetCrouching(input->inputCrouch);
}

// ---- Pickups

void BattleShooterGameController::OnPlayerCollectedItem(Ref<Fighter> p_player, BattleItemPickupController& p_item) {
    const Ref<BattlePlayerController> player = p_player.As<BattlePlayerController>();
    if (!player || player->isDead) return;
    // Applied before the player's callback, so whoever listens there finds health and ammunition
    // already raised.
    ApplyItem(*player, p_item);
    player->OnPickItem(p_item);
}

void BattleShooterGameController::ApplyItem(BattlePlayerController& p_player, const BattleItemPickupController& p_item) const {
    WeaponInventory& weapons = *p_player.weaponInventory;
    if (p_item.type == PICKUP::HEALTH) p_player.IncreaseHealth(static_cast<float>(p_item.value), true);
    if (p_item.type == PICKUP::PROJECTILE_AMMO) weapons.AddAmmo(AmmoType::GRENADE, p_item.value);
    // Health and grenades are dealt with by now. Other kinds, such as eggs, change nothing here
    // and are left to derived classes.
    if (p_item.type != PICKUP::PRIMARY_AMMO) return;
    // Magazines go to the weapon in hand if its ammunition is limited and not grenades, and
    // otherwise to the primary weapon. A pickup worth 2, taken with a grenade in hand, thus adds
    // two magazines for the primary weapon.
    const bool isOfUse = weapons.currentAmmo && !weapons.currentAmmo->isUnlimited && weapons.currentAmmo->type != AmmoType::GRENADE;
    if (isOfUse) weapons.AddCurrentAmmoMagazines(p_item.value);
    else weapons.AddAmmoMagazies(weapons.slots.at(WeaponInventory::PRIMARY)->ammoType(), p_item.value);
}

// ---- Actions of the local player

void BattleShooterGameController::OnActionAim(ShooterPlayerController&, bool p_isAiming) {
    // The crosshair follows in the lobby too, where nothing is sent.
    if (p_isAiming) playPanel().ShowCrossHairAim();
    else playPanel().ShowCrossHairNormal();
    // The exchange stores the new state and returns the old one, so only changes are sent: reports
    // of true, true, false make two actions. The channel is tested first, so in the lobby the
    // stored state stays as it was, and a player who is still aiming when next reported in the
    // match counts as a change.
    if (syncGameAction && std::exchange(isAiming, p_isAiming) != p_isAiming) syncGameAction->SendAim(isAiming);
}

void BattleShooterGameController::OnActionCrouch(ShooterPlayerController&, bool p_isCrouching) {
    // Sends changes only, in the same way as aiming.
    if (syncGameAction && std::exchange(isCrouching, p_isCrouching) != p_isCrouching) syncGameAction->SendCrouch(isCrouching);
}

void BattleShooterGameController::OnActionReload(ShooterPlayerController&) {
    // A reload is an event and not a state, so each one is sent. DoReload skips the local player,
    // for whom it has already begun.
    if (syncGameAction) syncGameAction->SendReload();
}

void BattleShooterGameController::OnActionChangeWeapon(WeaponInventory&, const Shared<WeaponInventorySlot>& p_slot, int p_index,
                                                       const Shared<AmmoInventorySlot>&) {
    if (!p_slot) return;
    playPanel().SetWeapon(p_index);
    Audio::Play("laserui_weapondisplay_changeweapon");
    if (!syncGameAction) return mainShooter()->SetWeapon(p_slot->weapon, nullptr, raycastLayer);  // in the lobby; the others see it at the start
    // The avatar does not change weapons here. The action also comes back to its sender, where
    // DoChangeWeapon equips the weapon as it does on the other clients.
    syncGameAction->SendWeaponChange(p_slot->weapon->id);
}

// ---- Handlers of the channel's actions

void BattleShooterGameController::DoAim(const GameActionDAO& p_action) {
    // GetShooter finds nobody if the user is not among the players, for instance after leaving.
    // The handlers then ignore the action.
    if (const Ref<BattlePlayerController> player = GetShooter(p_action.user)) player->ShowAim(p_action.isOn());
}

void BattleShooterGameController::DoCrouch(const GameActionDAO& p_action) {
    if (const Ref<BattlePlayerController> player = GetShooter(p_action.user)) player->locomotion()->SetManualCrouching(p_action.isOn());
}

// The copies of other players do not count their rounds, and never reload by themselves.
void BattleShooterGameController::DoReload(const GameActionDAO& p_action) {
    if (const Ref<BattlePlayerController> player = GetShooter(p_action.user); player && !player->isMe()) player->OnReload();
}

void BattleShooterGameController::DoChangeWeapon(const GameActionDAO& p_action) {
    const Ref<BattlePlayerController> player = GetShooter(p_action.user);
    const Shared<WeaponVO> weapon = ItemManager::GetItem<WeaponVO>(p_action.target);
    // An id that belongs to no weapon, an absent player or a dead one leaves everything as it is.
    if (!weapon || !player || player->isDead) return;
    player->SetWeapon(weapon, nullptr, raycastLayer);
    // The weapon may come to hand without rounds, for example if it was put away empty, so a
    // reload is asked for at once.
    if (player->weapon && player->weapon->weaponProcess->remainAmmo < 1) player->weapon->weaponProcess->CheckReload();
}

}  // namespace game::battle
