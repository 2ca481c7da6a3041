/*
 * Keeps the avatars in a minigame's room in step with its users: one for the local player and a
 * list for the others. The Event methods receive gateway, chat and world events, and most pass
 * them to an On method only while the room plays. Whoever came earlier is made up for in
 * GameReadyToStart, which has the events of all players raised again. Avatars begin hidden and are
 * shown once their user is ready. In a continuous game the room's state also drives the
 * controller's match steps.
 */
#include "game/minigames/framework/MinigamePlayerHandler.h"

#include <utility>

#include "engine/data/Contains.h"
#include "engine/data/EnumTable.h"
#include "engine/object/Register.h"
#include "game/avatar/Expression.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/WorldEventId.h"
#include "game/data/ActionRecords.h"
#include "game/data/PlayerLookup.h"
#include "game/data/PlayerManager.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/net/SFSVariable.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"
#include "game/progression/chat/ChatManager.h"

namespace game {

REGISTER(MinigamePlayerHandler)

void MinigamePlayerHandler::Init(MinigameController& p_controller, GameGatewayHandler& p_handler) {
    // Both pointers have to be set before the listeners are added, because several callbacks use
    // them without a test.
    gameController = &p_controller;
    gatewayHandler = &p_handler;
    AddEvents();
}

void MinigamePlayerHandler::AddEvents() {
    listeners.Add(GatewayEventId::ROOM_STATE_READY, Call<&MinigamePlayerHandler::EventRoomStateReady>(this));
    listeners.Add(GatewayEventId::ROOM_STATE_PLAYED, Call<&MinigamePlayerHandler::EventRoomStatePlaying>(this));
    listeners.Add(GatewayEventId::ROOM_JOIN_OK, Call<&MinigamePlayerHandler::EventRoomJoin>(this));
    listeners.Add(GatewayEventId::USER_ENTER_ROOM, Call<&MinigamePlayerHandler::EventUserEnterRoom>(this));
    listeners.Add(GatewayEventId::USER_EXIT_ROOM, Call<&MinigamePlayerHandler::EventUserExitRoom>(this));
    listeners.Add(GatewayEventId::SPECTATOR_ENTER_ROOM, Call<&MinigamePlayerHandler::EventSpectatorEnterRoom>(this));
    listeners.Add(GatewayEventId::SPECTATOR_EXIT_ROOM, Call<&MinigamePlayerHandler::EventSpectatorExitRoom>(this));
    listeners.Add(GatewayEventId::USER_IS_READY, Call<&MinigamePlayerHandler::EventUserIsReady>(this));
    listeners.Add(GatewayEventId::USER_VARIABLES_UPDATE, Call<&MinigamePlayerHandler::EventUserVariablesUpdate>(this));
    listeners.Add(ChatManager::NEW_MESSAGE, Call<&MinigamePlayerHandler::EventPlayerReceiveChat>(this));
    listeners.Add(ChatManager::PLAYER_SEND_MESSAGE, Call<&MinigamePlayerHandler::EventPlayerSendChat>(this));
    listeners.Add(WorldEventId::COMMAND_CHARACTER_ACTION, Call<&MinigamePlayerHandler::EventCommandCharacterAction>(this));
}

void MinigamePlayerHandler::CallDestroy() {
    // Listeners go first, so that no event arrives while the avatars and pointers are being
    // cleared.
    RemoveEvents();
    if (const Player player = std::exchange(mainPlayer, nullptr)) player->CallDestroy();
    // The list is moved out before the loop. A call to RemoveRemotePlayer during CallDestroy then
    // changes the empty member, not the list being walked.
    for (const Player& player : std::exchange(remotePlayers, {}))
        if (player) player->CallDestroy();
    gatewayHandler = nullptr;
    gameController = nullptr;
}

// Also false before Init and after CallDestroy, which keeps late events from reaching the On
// methods.
bool MinigamePlayerHandler::isPlaying() const { return gatewayHandler && gatewayHandler->isRoomStatePlaying; }

MinigamePlayerHandler::Player MinigamePlayerHandler::GetRemotePlayer(int p_userId) const { return FindPlayerOf(remotePlayers, p_userId); }
MinigamePlayerHandler::Player MinigamePlayerHandler::GetRemotePlayer(const std::string& p_userName) const {
    return FindPlayerOf(remotePlayers, p_userName);
}
MinigamePlayerHandler::Player MinigamePlayerHandler::GetPlayer(int p_userId) const {
    // The local player is not in remotePlayers and so has to be tested separately. GetRemotePlayer
    // alone does not find them.
    return IsPlayerOf(mainPlayer, p_userId) ? mainPlayer : GetRemotePlayer(p_userId);
}
MinigamePlayerHandler::Player MinigamePlayerHandler::GetPlayer(const std::string& p_userName) const {
    return IsPlayerOf(mainPlayer, p_userName) ? mainPlayer : GetRemotePlayer(p_userName);
}

// ---- The room

void MinigamePlayerHandler::EventRoomJoin() { gatewayHandler->UpdateUserVariables(gameController->GetInitPlayerLobbyData()); }

void MinigamePlayerHandler::MainPlayerEnterRoom(const Shared<UserData>&) {
    // The flag is set even if isAutoPlayerReady is off, because the exchange comes first. Only the
    // first entry counts, so the events raised again in GameReadyToStart do not put the player
    // back to READY_IN_LOBBY.
    if (std::exchange(isCheckedMainPlayerEnterRoom, true) || !isAutoPlayerReady) return;
    gatewayHandler->SetThisPlayerReady(GameGatewayHandler::READY_IN_LOBBY);
    RequestContinuousRoom();
}

void MinigamePlayerHandler::RequestContinuousRoom() {
    // If the host is not connected yet, nothing is requested. EventSpectatorEnterRoom tries again
    // when a spectator arrives.
    if (gatewayHandler->isContinousGame && gatewayHandler->isHostConnected) gatewayHandler->RequestRoomReady();
}

void MinigamePlayerHandler::EventRoomStateReady() {
    // In other games this event is ignored here, and the lobby's callback sets up the match
    // instead.
    if (gatewayHandler->isContinousGame) gameController->SetUpMatch();
}

void MinigamePlayerHandler::EventRoomStatePlaying() {
    if (gatewayHandler->isContinousGame) gameController->StartMatch();
}

void MinigamePlayerHandler::GameReadyToStart() {
    // The local player comes first, and is reported as ready before the others' avatars are made.
    InitMainPlayerReady();
    gatewayHandler->ThrowAllPlayersEvent(true);  // creates the avatars of those who came before the room played
}

// ---- Avatars

static PlayerBaseController& MakeHiddenPlayer(const std::string& p_template, const char* p_prefix, const Shared<UserData>& p_user) {
    // The avatar stays invisible and without physics until its data is there; InitMainPlayerReady
    // and UpdatePlayerReady undo both. With the prefix RemotePlayer_ and the login name user1 the
    // object is called RemotePlayer_user1, and without a user just RemotePlayer_.
    PlayerBaseController& player = *Templates::Instantiate<PlayerBaseController>(p_template);
    player.object().name = p_user ? p_prefix + p_user->username : p_prefix;
    player.object().SetLocalScale(Vector3::ONE);
    player.SetUserData(p_user);
    player.EnablePhysics(false);
    player.HideCharacter();
    return player;
}

MinigamePlayerHandler::Player MinigamePlayerHandler::GenerateMainPlayer() {
    // A second call returns the existing avatar, so there is never more than one for the local
    // player.
    if (mainPlayer) return mainPlayer;
    mainPlayer = &MakeHiddenPlayer(mainPlayerTemplate, "MainPlayer_", PlayerManager::playerData());
    mainPlayer->LoadCharacter(PlayerManager::avatarData());
    mainPlayer->AddUIHandler();
    if (mainPlayer->input()) mainPlayer->input()->LockControl(*mainPlayer);  // until the game begins
    return mainPlayer;
}

void MinigamePlayerHandler::InitMainPlayerReady() {
    // A game may do without an avatar for the local player. They are still reported as ready
    // below.
    if (mainPlayer) {
        // The position is synchronised before READY_IN_GAME is sent, because a client loads a
        // remote player's data when it handles the ready event.
        mainPlayer->AddSyncTransform<SFSSyncPlayerUVTransform>(PlayerManager::userName(), true)->ForceSyncData();
        mainPlayer->SetUserData(PlayerManager::playerData());
        mainPlayer->EnablePhysics(true);
        mainPlayer->ShowCharacter();
    }
    gatewayHandler->SetThisPlayerReady(GameGatewayHandler::READY_IN_GAME);
}

MinigamePlayerHandler::Player MinigamePlayerHandler::GenerateRemotePlayer(const Shared<UserData>& p_user, bool p_addToList) {
    PlayerBaseController& player = MakeHiddenPlayer(remotePlayerTemplate, "RemotePlayer_", p_user);
    if (player.locomotion()) player.locomotion()->SetRemoteCharacter(true);
    // Without a user there is no synchronisation. Such an avatar must not be given to
    // UpdatePlayerReady, which uses syncTransform without a test.
    if (p_user) player.AddSyncTransform<SFSSyncPlayerUVTransform>(p_user->username, false);
    // An avatar that is not added belongs to the caller: GetRemotePlayer does not find it, and
    // CallDestroy does not remove it.
    if (p_addToList) remotePlayers.push_back(&player);
    return &player;
}

void MinigamePlayerHandler::UpdatePlayerAvatar(const Player& p_player, const Shared<UserData>& p_user) {
    // The user's record is brought up to date even if there is no avatar to show it on.
    p_user->LoadAvatarFromSFS();
    if (!p_player) return;
    if (p_player->isModelLoaded()) p_player->UpdateCharacter(p_user->avatarData);
    else p_player->LoadCharacter(p_user->avatarData);
}

void MinigamePlayerHandler::UpdatePlayerReady(const Player& p_player, const Shared<UserData>& p_user) {
    // The local player and spectators have no entry among the remote players, so their ready
    // events end here.
    if (!p_player) return;
    p_player->syncTransform->SetFirstSync();
    // The received data is loaded while the avatar is still hidden, so that it does not first
    // appear at the place where it was created.
    p_player->syncTransform->LoadReceiverData();
    p_user->LoadNameFromSFS();
    p_user->LoadIsReadyFromSFS();
    p_player->ShowCharacter();
    p_player->EnablePhysics(true);
    p_player->AddUIHandler();
}

// Taken by value, so that an element of remotePlayers can be passed. Erasing would otherwise
// change what a reference to that element refers to.
void MinigamePlayerHandler::RemoveRemotePlayer(Player p_player) {
    if (!p_player) return;
    std::erase(remotePlayers, p_player);
    p_player->CallDestroy();
}

// ---- Users coming and going

void MinigamePlayerHandler::EventUserEnterRoom(const Shared<UserData>& p_user) {
    // The local player's entry matters before the match too, since it reports them as ready in the
    // lobby. Avatars wait until the room plays.
    if (p_user->isMe) MainPlayerEnterRoom(p_user);
    if (isPlaying()) OnUserEnterRoom(p_user);
}

void MinigamePlayerHandler::OnUserEnterRoom(const Shared<UserData>& p_user) {
    // The search by name prevents a second avatar. If user1 enters during the lobby, nothing is
    // made; the repeated event at the start makes one, and a further event for user1 finds it and
    // does nothing.
    if (!p_user->isMe && !p_user->isSpectator && !GetRemotePlayer(p_user->username)) GenerateRemotePlayer(p_user, true);
}

void MinigamePlayerHandler::EventUserExitRoom(const Shared<UserData>& p_user) {
    if (isPlaying()) OnUserExitRoom(p_user);
}

void MinigamePlayerHandler::OnUserExitRoom(const Shared<UserData>& p_user) { RemoveRemotePlayer(GetRemotePlayer(p_user->username)); }

void MinigamePlayerHandler::EventSpectatorEnterRoom(const Shared<UserData>& p_user) {
    // The local player may be a spectator themselves, and then reports as ready by the same path.
    if (p_user->isMe) MainPlayerEnterRoom(p_user);
    else if (isCheckedMainPlayerEnterRoom && isAutoPlayerReady) RequestContinuousRoom();  // the spectator may be the host application
    if (isPlaying()) OnSpectatorEnterRoom(p_user);
}

void MinigamePlayerHandler::EventSpectatorExitRoom(const Shared<UserData>& p_user) {
    if (isPlaying()) OnSpectatorExitRoom(p_user);
}

// ---- What they change and do

void MinigamePlayerHandler::EventUserVariablesUpdate(const Shared<UserData>& p_user, const std::vector<std::string>& p_changed) {
    if (isPlaying()) OnUserVariablesUpdate(p_user, p_changed);
}

void MinigamePlayerHandler::OnUserVariablesUpdate(const Shared<UserData>& p_user, const std::vector<std::string>& p_changed) {
    const Player player = GetRemotePlayer(p_user->username);
    // Other variables are left alone here, so a frequent change such as a position does not reload
    // the model.
    if (player && Contains(p_changed, SFSVariable::AVATAR)) UpdatePlayerAvatar(player, p_user);
}

void MinigamePlayerHandler::EventUserIsReady(const Shared<UserData>& p_user) {
    if (isPlaying()) OnUserIsReady(p_user);
}

void MinigamePlayerHandler::OnUserIsReady(const Shared<UserData>& p_user) { UpdatePlayerReady(GetRemotePlayer(p_user->username), p_user); }

void MinigamePlayerHandler::EventPlayerSendChat(const Shared<ChatVO>& p_chat) {
    if (isPlaying() && mainPlayer) mainPlayer->ShowMessage(p_chat);
}

void MinigamePlayerHandler::EventPlayerReceiveChat(const Shared<ChatVO>& p_chat) {
    // The player's own message is already shown by EventPlayerSendChat and would otherwise appear
    // twice.
    if (!isPlaying() || p_chat->isProfanity || p_chat->isMe) return;
    // A sender without an avatar, such as a spectator, gets no bubble here.
    if (const Player player = GetRemotePlayer(p_chat->senderId)) player->ShowMessage(p_chat);
}

void MinigamePlayerHandler::EventCommandCharacterAction(const Shared<CharacterActionDAO>& p_action) {
    // Unlike the other events, this one can concern the local player as well, hence GetPlayer.
    const Player player = isPlaying() ? GetPlayer(p_action->user) : nullptr;
    if (!player || !player->isModelLoaded() || p_action->action != CharacterActionDAO::DO_EXPRESSION) return;
    // The data is compared with the text of each valid number instead of being parsed. The text 3
    // sets expression 3 if there is one, while -1 or a word matches nothing and leaves the face as
    // it is.
    for (int number = 0; number < VALUE_COUNT<Expression>; ++number)
        if (p_action->data == ToText(number)) player->character->modelController->SetExpression(number);
}

}  // namespace game
