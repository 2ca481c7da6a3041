/*
 * Creates, readies and updates the ships of the space realm. GeneratePlayer makes each ship hidden
 * and without physics. The local one is announced and shown by InitMainPlayerReady, and
 * OnWorldReady gives the pilot control; a remote one appears when its user's ready variable
 * arrives in UpdatePlayer. The room process may be absent, so it is checked before each use.
 */
#include "game/world/space/SpaceHandlerPlayer.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/net/sync/SFSSyncVehicleProcess.h"
#include "game/world/space/ShipControllers.h"
#include "game/world/space/ShipInput.h"
#include "game/world/space/ShipLocomotion.h"
#include "game/world/space/SpaceRoomProcess.h"
#include "game/world/space/SpaceWorldController.h"

namespace game {

REGISTER(SpaceHandlerPlayer)

Ref<SpaceRoomProcess> SpaceHandlerPlayer::roomProcess() const { return worldController->handlerRoom->roomInfo.As<SpaceRoomProcess>(); }

void SpaceHandlerPlayer::OnWorldReady() {
    RealmPlayers::OnWorldReady();
    mainPlayer->input()->isAllowControl = true;
    AddPresentUsers();
}

// ---- Ships

SpaceBasePlayerController& SpaceHandlerPlayer::GeneratePlayer(const Ref<SceneObject>& p_template, const std::string& p_prefix,
                                                              const Shared<UserData>& p_user) {
    SpaceBasePlayerController& player = *p_template->Instantiate().Get<SpaceBasePlayerController>();
    player.object().name = p_prefix + p_user->username;
    // Has to come before SetUserData, which reads the camera from the world controller for the
    // local player.
    player.SetWorldController(*worldController);
    player.SetUserData(p_user);
    player.EnablePhysics(false);
    // There is no model yet, so this mainly stores the flag that LoadModel applies to the model
    // once it is loaded.
    player.HideShip();
    player.GenerateObjectPlayer();
    return player;
}

// A player without a ship gets the dinghy, which everybody owns.
static void ChooseShip(PlayerData& p_me) {
    // A record that names no ship counts as having none.
    if (p_me.shipData && p_me.shipData->ship) return;
    const auto dinghy = std::make_shared<ShipData>();
    dinghy->ship = ItemManager::GetItem<ShipVO>("Ship_Dinghy");
    p_me.SetShipData(dinghy);
}

SpaceBasePlayerController& SpaceHandlerPlayer::GenerateMainPlayer() {
    const Shared<PlayerData>& me = PlayerManager::playerData();
    // Has to come before LoadShip, which would load nothing from an empty record and leave the
    // player without a model.
    ChooseShip(*me);
    mainPlayer = &GeneratePlayer(WorldRoomManager::currentRoom->mainPlayerPrefab, "MainPlayer_", me);
    mainPlayer->LoadShip(me->shipData);
    mainPlayer->AddUIHandler();
    // The input was added by SetUserData within GeneratePlayer and allows control by default, so
    // it is switched off here until OnWorldReady.
    mainPlayer->input()->isAllowControl = false;
    return *mainPlayer;
}

void SpaceHandlerPlayer::InitMainPlayerReady() {
    const Shared<PlayerData>& me = PlayerManager::playerData();
    // Sends the position ahead of the ready variable, so that others can know the place of the
    // ship by the time they show it.
    mainPlayer->AddSyncTransform(me->username, true)->ForceSyncData();
    Table variables = me->DefaultInfoToUserVariables();
    variables[SFSVariable::SUB_ROOM] = "Main";
    // Travels in the same update as the player's other variables. On the other clients it leads to
    // UpdatePlayerReady, which shows the ship.
    variables[SFSVariable::IS_READY] = true;
    SFSManager::handlerUser().UpdateUserVariables(variables);
    mainPlayer->EnablePhysics(true);
    mainPlayer->ShowShip();
    if (const auto process = roomProcess()) process->AddPlayer(*mainPlayer);
}

void SpaceHandlerPlayer::AddRemotePlayer(const Shared<UserData>& p_user) {
    SpaceBasePlayerController& player = GeneratePlayer(WorldRoomManager::currentRoom->remotePlayerPrefab, "RemotePlayer_", p_user);
    player.AddSyncTransform(p_user->username, false)->AddSyncProcess<SFSSyncVehicleProcess>();
    remotePlayers.push_back(&player);
}

void SpaceHandlerPlayer::RemoveRemotePlayer(const Player& p_player) {
    if (!p_player) return;
    PlayerManager::RemoveUser(p_player->userData);
    std::erase(remotePlayers, p_player);
    if (const auto process = roomProcess()) process->RemovePlayer(*p_player);
    p_player->CallDestroy();
}

// ---- Users

void SpaceHandlerPlayer::UpdatePlayer(SpaceBasePlayerController& p_player, const ServerUser& p_user, const Names& p_changed) {
    const auto hasChanged = [&](std::string_view p_name) { return Contains(p_changed, p_name); };
    // One update can carry several changes. Ship and name are handled before readiness, so that
    // the model and the name are already in hand when the ship is shown.
    if (hasChanged(SFSVariable::SHIP)) UpdatePlayerShip(p_player);
    if (hasChanged(SFSVariable::NAME)) UpdatePlayerName(p_player);
    // Only a change to ready counts; a change to not ready leaves the ship as it is.
    if (hasChanged(SFSVariable::IS_READY) && SFSExtensions::GetIsReady(p_user)) UpdatePlayerReady(p_player);
}

void SpaceHandlerPlayer::UpdatePlayerShip(SpaceBasePlayerController& p_player) {
    p_player.userData->LoadShipFromSFS();
    // The first record loads the model. Later ones only raise EventModelUpdated and keep the model
    // that is there.
    if (p_player.isModelLoaded()) p_player.UpdateShip(p_player.userData->shipData);
    else p_player.LoadShip(p_player.userData->shipData);
}

// A pilot who has just arrived does not know yet where this ship is: while it stands still, it seldom says so.
void SpaceHandlerPlayer::UpdatePlayerReady(SpaceBasePlayerController& p_player) const {
    // The name is read before AddUIHandler creates the display that shows it.
    p_player.userData->LoadNameFromSFS();
    p_player.userData->LoadIsReadyFromSFS();
    p_player.ShowShip();
    p_player.AddUIHandler();
    if (const auto process = roomProcess()) process->AddPlayer(p_player);
    // The main ship gets its synchronisation in InitMainPlayerReady, so a pilot who becomes ready
    // before that triggers nothing here.
    if (mainPlayer && mainPlayer->syncTransform) mainPlayer->syncTransform->ForceSyncData();
}

}  // namespace game
