/*
 * Runs the shooting in a realm: it equips the local avatar, passes HUD presses on to its input,
 * and exchanges aim, crouch, weapon, reload and hits with the room. Init has to come first, since
 * it stores the world controller, the local player and the channel that the other methods use.
 * What the local player does goes out through syncGameAction, and actions from the channel, one's
 * own included, end in the SyncAction methods. Damage by an enemy to another enemy is counted by
 * their host, while a player's health is followed on each client until Defeat ends the mode and
 * leaves the room.
 */
#include "game/world/shooter/WorldShooterController.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/camera/FreeLookCamera.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/combat/agents/enemies/AIEnemyController.h"
#include "game/combat/agents/enemies/AIEnemyHandler.h"
#include "game/combat/weapons/WeaponInventory.h"
#include "game/core/GameConfig.h"
#include "game/core/LayerHelper.h"
#include "game/core/SceneLoader.h"
#include "game/core/WorldEventId.h"
#include "game/data/ActionRecords.h"
#include "game/data/ItemManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/shooter/MinigameShooterPlayPanel.h"
#include "game/net/SFSManager.h"
#include "game/net/sync/SFSSyncShooterAction.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerRoom.h"
#include "game/world/shooter/ShooterInput.h"

namespace game {

REGISTER(WorldShooterController)

void WorldShooterController::Init(WorldController& p_controller) {
    worldController = &p_controller;
    mainPlayer = p_controller.mainPlayer();
    mainPlayer->OnActionAim = Call<&WorldShooterController::OnActionAim>(this);
    mainPlayer->OnActionCrouch = Call<&WorldShooterController::OnActionCrouch>(this);
    mainPlayer->OnActionReload = {this, [this](ShooterPlayerController&) { syncGameAction->SendReload(); }};
    mainPlayer->OnActionHitTarget = Call<&WorldShooterController::OnActionHitTarget>(this);

    syncGameAction = SFSSyncData::Sync<SFSSyncShooterAction>(&object(), "~~", true, true, SFSSyncMode::NONE);
    syncGameAction->MapActionProcess(SFSSyncShooterAction::ACTION_AIM, Call<&WorldShooterController::SyncActionAim>(this));
    syncGameAction->MapActionProcess(SFSSyncShooterAction::ACTION_CROUCH, Call<&WorldShooterController::SyncActionCrouch>(this));
    syncGameAction->MapActionProcess(SFSSyncShooterAction::ACTION_HIT, Call<&WorldShooterController::SyncActionHit>(this));
    syncGameAction->MapActionProcess(SFSSyncShooterAction::ACTION_DIE, Call<&WorldShooterController::SyncActionDie>(this));
    syncGameAction->MapActionProcess(SFSSyncShooterAction::ACTION_CHANGE_WEAPON, Call<&WorldShooterController::SyncActionChangeWeapon>(this));
    syncGameAction->MapActionProcess(SFSSyncShooterAction::ACTION_RELOAD, Call<&WorldShooterController::SyncActionReload>(this));
    // The channel exists by now, which matters because RepeatState sends on it.
    AddEvents();
    // The listener hears only of later changes, so the players who are already present are taken
    // in here.
    EventUpdateRemotePlayerList(p_controller.remotePlayers());
}

void WorldShooterController::AddEvents() {
    listeners.Add(WorldEventId::UPDATE_REMOTE_PLAYER_LIST, Call<&WorldShooterController::EventUpdateRemotePlayerList>(this));
    listeners.Add(WorldEventId::SOCIAL_GAME_ACTION, Call<&WorldShooterController::EventSocialGameAction>(this));
    listeners.Add(WorldEventId::REMOTE_PLAYER_READY, Call<&WorldShooterController::RepeatState>(this));
}

void WorldShooterController::SetEnemyHandler(AIEnemyHandler& p_handler) {
    enemyHandler = &p_handler;
    enemyHandler->OnActionHitTarget = Call<&WorldShooterController::OnActionHitTarget>(this);
    // Players may have been listed before there was a handler, and ReloadEnemyTargets did nothing
    // then, so the targets are handed over now.
    ReloadEnemyTargets();
}

void WorldShooterController::ReloadEnemyTargets() const {
    // The player list and the handler can arrive in either order. Whichever comes second makes the
    // call that gets past this check.
    if (!enemyHandler) return;
    AITargets targets;
    for (const WorldPlayerController& player : LiveList(remotePlayers)) targets.push_back(&player.object());
    if (mainPlayer) targets.push_back(&mainPlayer->object());
    enemyHandler->SetTargetList(targets, true);
}

// ---- Enabling and disabling

void WorldShooterController::EnableShooterMode() {
    // Nothing in this class clears isDefeated, so after a knock-out the mode cannot be enabled
    // again on this controller.
    if (!mainPlayer || isDefeated) return;
    // The mode may be enabled again while it is on, to apply a new loadout. The shoulder view must
    // not be set twice: with a walking zoom of 8 the first call saves 8 and sets 5, and a second
    // would save 5 and lose the 8.
    if (!std::exchange(isShooterMode, true)) SetShoulderView(true);
    WeaponInventory& inventory = *mainPlayer->weaponInventory;
    // A chosen weapon wins, otherwise the slot keeps the weapon it holds. The result is null if
    // nothing was chosen and the slot does not exist.
    const auto loadout = [&](const Shared<WeaponVO>& p_chosen, int p_index) {
        return p_chosen || !inventory.GetSlotAt(p_index) ? p_chosen : inventory.GetSlotAt(p_index)->weapon;
    };
    mainPlayer->SetShooterWeaponInventory(loadout(primaryWeapon, WeaponInventory::PRIMARY), loadout(secondaryWeapon, WeaponInventory::SECONDARY),
                                          loadout(projectileWeapon, WeaponInventory::PROJECTILE));
    mainPlayer->SetShooterRaycastLayerMask(raycastLayer, raycastDistance);
    mainPlayer->EnableShooterMode();
    inventory.EventChangeWeapon = {};  // taking up the first weapon is no change, and has no sound
    inventory.ChangeWeapon(WeaponInventory::PRIMARY, true);
    inventory.EventChangeWeapon = Call<&WorldShooterController::OnActionChangeWeapon>(this);
    // The room has to hear of the mode before it hears of the weapon, because DoChangeWeapon
    // ignores a player who is not in shooter mode.
    SocialGameActionDAO::Perform(SocialGameActionDAO::SHOOTER_MODE_ENABLE);
    if (mainPlayer->shooterWeapon) ShowWeapon(*mainPlayer->shooterWeapon, WeaponInventory::PRIMARY);  // the others do not know the loadout
}

void WorldShooterController::DisableShooterMode() {
    // Defeat calls this whether or not the mode is on. Without the check, a player who never
    // enabled it would have the camera set to walkingZoom and walkingDamping while both are still
    // 0.
    if (!isShooterMode) return;
    mainPlayer->DisableShooterMode();
    // The flag falls only after the avatar has left the mode, so an aim or weapon change raised on
    // the way out would still pass the checks in the handlers.
    isShooterMode = false;
    SetShoulderView(false);
    if (const Ref<SFSSyncTransform> aimSync = mainPlayer->weaponTarget->Get<SFSSyncTransform>()) aimSync->CallDestroy();
    SocialGameActionDAO::Perform(SocialGameActionDAO::SHOOTER_MODE_DISABLE);
}

// From straight behind, the avatar would hide what it aims at, and a damped view would trail behind the finger.
void WorldShooterController::SetShoulderView(bool p_isOn) {
    constexpr float SHOULDER = 0.85f, ZOOM = 5;  // metres
    FreeLookCam& camera = *worldController->mainCam;
    // The current settings are saved before they are overwritten, and switching off puts them
    // back. The zoom is only ever brought closer: 8 becomes 5, but 3 stays 3.
    if (p_isOn) {
        walkingZoom = camera.zoom;
        walkingDamping = camera.GetFollowDampSpeed();
    }
    camera.camFreeLook->shoulder = p_isOn ? SHOULDER : 0;
    camera.SetZoom(p_isOn ? std::min(walkingZoom, ZOOM) : walkingZoom);
    camera.SetFollowDampSpeed(p_isOn ? 0 : walkingDamping);
}

// ---- The other players

Ref<WorldPlayerController> WorldShooterController::GetPlayer(const std::string& p_userName) const {
    return worldController->handlerPlayer->GetPlayer(p_userName);
}

Ref<PlayerBaseController> WorldShooterController::GetPlayerBase(const std::string& p_id) const {
    // Enemies are looked up first, so an id that fits both an enemy and a player means the enemy.
    if (const Ref<AIEnemyController> enemy = enemyHandler ? enemyHandler->GetEnemy(p_id) : nullptr) return enemy;
    return GetPlayer(p_id);
}

std::string WorldShooterController::GetPlayerID(const PlayerBaseController& p_player) {
    // AI agents carry their id in userName, players in their user data. A player whose data has
    // not been set yet gives an empty id.
    if (const auto* agent = dynamic_cast<const AIManager*>(&p_player)) return agent->userName;
    return p_player.userData ? p_player.userData->username : "";
}

void WorldShooterController::EventUpdateRemotePlayerList(const std::vector<Ref<WorldPlayerController>>& p_players) {
    remotePlayers = p_players;
    // The remote avatars' mask also contains the local player's layer, so that their aim rays can
    // meet the avatar of this client's player.
    for (WorldPlayerController& player : LiveList(remotePlayers))
        player.SetShooterRaycastLayerMask(raycastLayer | LayerMask{LayerHelper::LAYER_MAIN_PLAYER}, raycastDistance);
    ReloadEnemyTargets();
}

void WorldShooterController::RepeatState() const {
    // Crouching is sent outside the mode too, so it comes before the check. The rest goes out as
    // mode, weapon, aim, since a weapon is ignored until the mode is on.
    if (isCrouching) syncGameAction->SendCrouch(true);
    if (!isShooterMode) return;
    SocialGameActionDAO::Perform(SocialGameActionDAO::SHOOTER_MODE_ENABLE);
    if (mainPlayer->shooterWeapon) SocialGameActionDAO::Perform(SocialGameActionDAO::SHOOTER_CHANGE_WEAPON, mainPlayer->shooterWeapon->id);
    if (isAiming) syncGameAction->SendAim(true);
}

// SHOOTER_TAKE_DAMAGE changes nothing: each client judges hits itself.
void WorldShooterController::EventSocialGameAction(const Shared<SocialGameActionDAO>& p_action) const {
    const std::string& action = p_action->action;
    const Ref<WorldPlayerController> player = GetPlayer(p_action->user);
    // One's own actions stop here, because the local avatar was already switched by the call that
    // sent them.
    if (!player || player->isMe() || !WorldRoomManager::isAllowShooterMode()) return;
    // RepeatState announces the mode again whenever somebody arrives, so a player who is already
    // in it must not be armed a second time.
    if (action == SocialGameActionDAO::SHOOTER_MODE_ENABLE && !player->isShooterMode) player->EnableShooterMode();
    else if (action == SocialGameActionDAO::SHOOTER_MODE_DISABLE) player->DisableShooterMode();
    else if (action == SocialGameActionDAO::SHOOTER_CHANGE_WEAPON) DoChangeWeapon(player, p_action->data);
}

// A change arrives twice, on the channel and as a social action.
void WorldShooterController::DoChangeWeapon(const Ref<WorldPlayerController>& p_player, const std::string& p_weaponId) const {
    const Shared<WeaponVO> record = ItemManager::GetItem<WeaponVO>(p_weaponId);
    // The second arrival of a change finds the weapon already in hand and ends here. So does an id
    // without a record, or a player who is unknown or outside the mode.
    if (!record || !p_player || !p_player->isShooterMode || record == p_player->shooterWeapon) return;
    // No inventory slot is passed, since only the weapon's id is sent, and the player keeps the
    // ray mask set in EventUpdateRemotePlayerList.
    p_player->SetShooterWeapon(record, nullptr, p_player->raycastLayer);
    if (p_player->weapon && p_player->weapon->weaponProcess->remainAmmo < 1) p_player->weapon->weaponProcess->CheckReload();
}

// ---- The HUD

void WorldShooterController::SetShooterPlayPanel(const Ref<MinigameShooterPlayPanel>& p_panel) {
    // Null is accepted and detaches the HUD. The other methods check playPanel before they use it.
    playPanel = p_panel;
    if (!playPanel) return;
    playPanel->OnPressFirstWeapon = Call<&WorldShooterController::EventPressFirstWeapon>(this);
    playPanel->OnReleaseFirstWeapon = Call<&WorldShooterController::EventReleaseFirstWeapon>(this);
    playPanel->OnClickSecondWeapon = Call<&WorldShooterController::EventClickSecondWeapon>(this);
    playPanel->OnClickThirdWeapon = Call<&WorldShooterController::EventClickThirdWeapon>(this);
    playPanel->OnClickReload = Call<&WorldShooterController::EventClickReload>(this);
    playPanel->OnClickAim = Call<&WorldShooterController::EventClickAim>(this);
    playPanel->OnClickJump = Call<&WorldShooterController::EventClickJump>(this);
    playPanel->OnClickCrouch = Call<&WorldShooterController::EventClickCrouch>(this);
    playPanel->ShowControllers(true);
}

void WorldShooterController::ShowPlayPanel(bool p_show) const {
    if (playPanel) playPanel->object().SetActive(p_show);
    // A panel that is hidden under a pressed finger may never report the release, and the weapon
    // would go on firing.
    if (!p_show) EventReleaseFirstWeapon();
}

// Crouching and ammo are read anew each frame, so the panel follows them whatever caused the
// change. The avatar can be without a weapon, and the ammo display is then left alone.
void WorldShooterController::OnFrame() {
    const Ref<ShooterInput> input = activeInput();
    if (!input || !playPanel) return;
    playPanel->SetCrouching(input->inputCrouch);
    if (mainPlayer->weapon) playPanel->SetWeaponAmmo(mainPlayer->weapon->weaponProcess->remainAmmo);
}

// The button handlers all go through here, so a press outside the mode, or before Init has set the
// player, does nothing.
Ref<ShooterInput> WorldShooterController::activeInput() const { return isShooterMode && mainPlayer ? mainPlayer->shooterInput() : nullptr; }

void WorldShooterController::EventPressFirstWeapon() const {
    if (const auto input = activeInput()) input->SetShoot(true);
}

void WorldShooterController::EventReleaseFirstWeapon() const {
    if (const auto input = activeInput()) input->SetShoot(false);
}

void WorldShooterController::EventClickSecondWeapon() const {
    if (const auto input = activeInput()) input->ToggleSecondaryWeapon();
}

void WorldShooterController::EventClickThirdWeapon() const {
    if (const auto input = activeInput()) input->ToggleProjectile();
}

void WorldShooterController::EventClickReload() const {
    if (const auto input = activeInput()) input->Reload();
}

void WorldShooterController::EventClickAim() const {
    if (const auto input = activeInput()) input->ToggleAim();
}

void WorldShooterController::EventClickJump() const {
    if (const auto input = activeInput()) input->Jump();
}

void WorldShooterController::EventClickCrouch() const {
    if (const auto input = activeInput()) input->ToggleCrouch();
}

// ---- What the local player does

void WorldShooterController::OnActionAim(ShooterPlayerController&, bool p_isAiming) {
    // The mode is checked first, so outside it isAiming keeps its value. The exchange then drops
    // repeats: reports of true, true, false send two messages, not three.
    if (!isShooterMode || std::exchange(isAiming, p_isAiming) == p_isAiming) return;
    if (playPanel && isAiming) playPanel->ShowCrossHairAim();
    else if (playPanel) playPanel->ShowCrossHairNormal();
    syncGameAction->SendAim(isAiming);
}

void WorldShooterController::OnActionCrouch(ShooterPlayerController&, bool p_isCrouching) {
    // Works like the aim, but without asking for the mode, as an avatar can crouch at any time.
    if (std::exchange(isCrouching, p_isCrouching) != p_isCrouching) syncGameAction->SendCrouch(isCrouching);
}

void WorldShooterController::OnActionChangeWeapon(WeaponInventory&, const Shared<WeaponInventorySlot>& p_slot, int p_index,
                                                  const Shared<AmmoInventorySlot>&) {
    if (!isShooterMode) return;
    // Without a slot there is no weapon to show, and the method must end before p_slot is read
    // below.
    if (!p_slot) return mainPlayer->PutShooterWeaponAway();
    ShowWeapon(*p_slot->weapon, p_index);
    Audio::Play("laserui_weapondisplay_changeweapon");
}

// Shows the weapon in hand to the other players, and on the HUD.
void WorldShooterController::ShowWeapon(const WeaponVO& p_weapon, int p_index) const {
    // The weapon goes out both ways, and on the other clients DoChangeWeapon acts on whichever
    // message comes first.
    syncGameAction->SendWeaponChange(p_weapon.id);
    SocialGameActionDAO::Perform(SocialGameActionDAO::SHOOTER_CHANGE_WEAPON, p_weapon.id);
    if (playPanel) playPanel->SetWeapon(p_index);
}

// ---- Actions on the channel, one's own as well

static std::optional<bool> ReadFlag(const std::string& p_text) {
    // Only the two exact texts count. Anything else gives no value, so a malformed message is
    // ignored instead of being taken for false.
    return p_text == ToText(true) || p_text == ToText(false) ? std::optional(p_text == ToText(true)) : std::nullopt;
}

void WorldShooterController::SyncActionAim(GameActionDAO& p_action) const {
    const Ref<WorldPlayerController> player = GetPlayer(p_action.user);
    // The condition asks whether a flag was read, not whether it is true. A sent false still gets
    // through and lowers the aim.
    if (const std::optional<bool> aims = ReadFlag(p_action.target); aims && player) player->ShowAim(*aims);
}

void WorldShooterController::SyncActionCrouch(GameActionDAO& p_action) const {
    const Ref<WorldPlayerController> player = GetPlayer(p_action.user);
    if (const std::optional<bool> crouches = ReadFlag(p_action.target); crouches && player) player->locomotion()->SetManualCrouching(*crouches);
}

void WorldShooterController::SyncActionChangeWeapon(GameActionDAO& p_action) const { DoChangeWeapon(GetPlayer(p_action.user), p_action.target); }

void WorldShooterController::SyncActionReload(GameActionDAO& p_action) const {
    const Ref<WorldPlayerController> player = GetPlayer(p_action.user);
    // One's own reload is what sent this action, so it is not run again here.
    if (player && !player->isMe() && player->isShooterMode && player->isModelLoaded()) player->OnReload();
}

// A player may report only their own hits, and none harder than a weapon's.
void WorldShooterController::SyncActionHit(GameActionDAO& p_action) const {
    constexpr float MAX_DAMAGE = 100;
    // The fields read the other way round from their names: player holds the id of whoever was
    // hit, and target that of the shooter. SendHit is given them in that order.
    const Ref<PlayerBaseController> target = GetPlayerBase(p_action.player);
    const Ref<WorldPlayerController> shooter = GetPlayer(p_action.target);
    // Comparing the shooter with the sender enforces the first rule, and the range the second:
    // damage of 100 passes, while 0 or 101 is dropped.
    if (!target || !shooter || p_action.target != p_action.user || p_action.damage <= 0 || p_action.damage > MAX_DAMAGE) return;
    // Only an enemy loses health through this message. If a player was hit it just makes the
    // sound, because players lose health in DoHit.
    if (const auto enemy = target.As<AIEnemyController>()) HitEnemy(*shooter, *enemy, p_action.damage);
    else Audio::Play("dari_lasertag_gethit_option", &shooter->object());
}

void WorldShooterController::SyncActionDie(GameActionDAO& p_action) const {
    // The cast gives null for a player or an unknown id, so this action can end only enemies.
    if (const auto enemy = GetPlayerBase(p_action.player).As<AIEnemyController>()) enemy->OnDeath();
}

// ---- Judging hits

void WorldShooterController::OnActionHitTarget(PlayerBaseController& p_shooter, Ref<PlayerBaseController> p_target, BulletController&,
                                               float p_damage) {
    // The enemies' host keeps their health. The channel applies the hit here as well.
    if (&p_shooter == mainPlayer.Get() && p_target.As<AIEnemyController>())
        syncGameAction->SendHit(GetPlayerID(*p_target), GetPlayerID(p_shooter), p_damage);
    else if (p_target) DoHit(p_shooter, *p_target, p_damage);
}

// The local player's hits on enemies do not come here. OnActionHitTarget sends them over the
// channel, and applying them here too would count them twice.
void WorldShooterController::DoHit(PlayerBaseController& p_shooter, PlayerBaseController& p_target, float p_damage) {
    // Every client sees an enemy hit another, but only their host counts the damage, and sends the health that is left.
    if (auto* enemy = dynamic_cast<AIEnemyController*>(&p_target)) return HitEnemy(p_shooter, *enemy, enemy->isHost ? p_damage : 0);
    auto* player = dynamic_cast<WorldPlayerController*>(&p_target);
    if (!player) return;
    // This client lowers the health of any player it sees hit, remote ones included, but acts only
    // when its own player's runs out. What becomes of the others is for their own clients to
    // judge.
    player->DecreaseHealth(p_damage);
    Audio::Play("dari_lasertag_gethit_option", &p_shooter.object());
    if (player->isMe() && player->health <= 0) Defeat();
}

void WorldShooterController::HitEnemy(PlayerBaseController& p_shooter, AIEnemyController& p_enemy, float p_damage) const {
    // Clients that are not the host pass 0 here for a hit between enemies, so the enemy still
    // learns who hit it without this client counting the damage.
    p_enemy.OnTakeDamage(p_damage, &p_shooter.object());
    // The health must be read after the damage was taken. At 0 or below the death is only reported
    // here, and SyncActionDie calls OnDeath when the action comes in.
    if (p_enemy.currentHealth <= 0) syncGameAction->SendDie(p_enemy.userName, GetPlayerID(p_shooter));
    Audio::Play("dari_lasertag_gethit_option", &p_shooter.object());
    Audio::Play("laserui_enemyhealthbar_losehealth", {.position = p_enemy.object().position()});
}

void WorldShooterController::Defeat() {
    // The loading check comes first, so isDefeated stays unset while a scene loads. The exchange
    // lets only the first of several fatal hits through.
    if (SceneLoader::isLoadingScene() || std::exchange(isDefeated, true)) return;  // somebody on the way out gets there
    // The mode ends before the room changes, so that the room being left is told and the camera
    // has its walking settings back. With isDefeated set, it cannot be enabled again in between.
    DisableShooterMode();
    worldController->handlerRoom->SwitchWorldRoom(WorldRoomManager::GetRoom(GameConfig::DEFAULT_ROOM));
    NotificationDialogManager::ShowMessage("KNOCKED OUT", "You're back in town, safe and sound.", "OK");  // shown on arrival
}

}  // namespace game
