/*
 * Keeps the player's own character and those of the other users in the room in step with the
 * server. GenerateMainPlayer has to run before InitMainPlayerReady and OnWorldReady, which both
 * work on the character it makes. OnWorldReady starts the listeners and adds the users already
 * present; later server events go through AddUser, UpdateUser and RemoveRemotePlayer. Remote
 * characters are looked up in remotePlayers, and one whose user has left waits in npcPlayers until
 * OnFrame destroys it.
 */
#include "game/world/realm/WorldHandlerPlayer.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/input/InputController.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/ActionRecords.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"
#include "game/progression/LootManager.h"
#include "game/progression/chat/ChatManager.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerRoom.h"
#include "game/world/realm/WorldHandlerTerrain.h"

namespace game {

REGISTER(WorldHandlerPlayer)

// ---- The player himself

WorldPlayerController& WorldHandlerPlayer::GeneratePlayer(const Ref<SceneObject>& p_template, const std::string& p_name,
                                                          const Shared<UserData>& p_user) {
    WorldPlayerController& player = *p_template->Instantiate().Get<WorldPlayerController>();
    player.object().name = p_name + p_user->username;
    player.SetUserData(p_user);
    player.SetWorldController(*worldController);
    // A new character stays hidden and without physics until its place is settled:
    // InitMainPlayerReady turns both on for the player, UpdatePlayerReady for the others.
    player.EnablePhysics(false);
    player.HideCharacter();
    player.GenerateObjectPlayer();
    return player;
}

void WorldHandlerPlayer::GenerateMainPlayer() {
    const Shared<PlayerData>& me = PlayerManager::playerData();
    mainPlayer = &GeneratePlayer(WorldRoomManager::currentRoom->mainPlayerPrefab, "MainPlayer_", me);
    mainPlayer->LoadCharacter(me->avatarData);
    mainPlayer->AddUIHandler();
    // Control stays off while the realm loads; OnWorldReady gives it back.
    mainPlayer->input()->isAllowControl = false;
}

void WorldHandlerPlayer::InitMainPlayerReady() {
    const Shared<PlayerData>& me = PlayerManager::playerData();
    // The transform sync comes before IS_READY is published below, because UpdatePlayerReady loads
    // the synced transform as soon as it learns that a user is ready.
    mainPlayer->AddSyncTransform<SFSSyncPlayerUVTransform>(me->username, true)->ForceSyncData();
    const Shared<WorldSubRoomInfo> subRoom = worldController->currentSubRoom();
    Table variables = me->DefaultInfoToUserVariables();
    // Without a current sub room the variable is still sent, with "main" as its value.
    variables[SFSVariable::SUB_ROOM] = subRoom ? subRoom->id : "main";
    variables[SFSVariable::IS_READY] = true;
    SFSManager::handlerUser().UpdateUserVariables(variables);
    mainPlayer->currentSubRoom = subRoom;
    mainPlayer->EnablePhysics(true);
    mainPlayer->ShowCharacter();
}

void WorldHandlerPlayer::SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room) {
    // Entering a temporary room leaves the player where he stands; for others he is moved before
    // the switch.
    if (!p_room->isTempRoom) mainPlayer->object().SetPosition(worldController->handlerRoom->roomInfo->GetSpawnPositionFromPreviousSubRoom());
    mainPlayer->SwitchSubRoom(p_room);
    for (WorldPlayerController& player : LiveList(remotePlayers)) player.ReloadSubRoom();
}

// ---- Who is there

template <class IsIt> static Ref<WorldPlayerController> Find(const std::vector<Ref<WorldPlayerController>>& p_players, const IsIt& p_isIt) {
    // Characters without user data are passed over, and the first match wins; callers get null if
    // there is none.
    for (WorldPlayerController& player : LiveList(p_players))
        if (player.userData && p_isIt(*player.userData)) return &player;
    return nullptr;
}

Ref<WorldPlayerController> WorldHandlerPlayer::GetRemotePlayer(int p_id) const {
    return Find(remotePlayers, [p_id](const UserData& p_user) { return p_user.id == p_id; });
}

Ref<WorldPlayerController> WorldHandlerPlayer::GetRemotePlayer(const std::string& p_userName) const {
    return Find(remotePlayers, [&](const UserData& p_user) { return p_user.username == p_userName; });
}

Ref<WorldPlayerController> WorldHandlerPlayer::GetPlayer(const std::string& p_userName) const {
    // The player himself is tested first, since AddUser never puts him into remotePlayers. An
    // unknown name gives null.
    return mainPlayer && mainPlayer->userData->username == p_userName ? mainPlayer : GetRemotePlayer(p_userName);
}

// The base class calls this from OnWorldReady, so none of these events arrive while the realm is
// loading. OnWorldReady makes up for missed entries and variables by walking the room's user list.
void WorldHandlerPlayer::AddEvents() {
    Listen(SFSEventId::USER_ENTER_ROOM, Call<&WorldHandlerPlayer::EventUserEnterRoom>(this));
    Listen(SFSEventId::USER_EXIT_ROOM, Call<&WorldHandlerPlayer::EventUserExitRoom>(this));
    Listen(SFSEventId::USER_VARIABLES_UPDATE, Call<&WorldHandlerPlayer::EventUserVariablesUpdate>(this));
    Listen(PlayerManager::EVENT_UPDATE_AVATAR, Call<&WorldHandlerPlayer::EventUpdatePlayerAvatar>(this));
    Listen(WorldEventId::TRIGGER_LOCK_POSITION, Call<&WorldHandlerPlayer::EventPlayerLockPosition>(this));
    Listen(WorldEventId::TRIGGER_UNLOCK_POSITION, Call<&WorldHandlerPlayer::EventPlayerUnlockPosition>(this));
    Listen(SFSCommand::PROCESS_PLAYER_LOCK_POSITION, Call<&WorldHandlerPlayer::EventExtensionPlayerLockPosition>(this));
    Listen(WorldEventId::COMMAND_CHARACTER_ACTION, Call<&WorldHandlerPlayer::EventCommandCharacterAction>(this));
    Listen(ChatManager::PLAYER_SEND_MESSAGE, Call<&WorldHandlerPlayer::EventPlayerSendChat>(this));
    Listen(ChatManager::NEW_MESSAGE, Call<&WorldHandlerPlayer::EventPlayerReceiveChat>(this));
}

// Whoever has been there before the player is told of now.
void WorldHandlerPlayer::OnWorldReady() {
    WorldHandlerBase::OnWorldReady();
    mainPlayer->input()->isAllowControl = true;
    mainPlayer->SetTerrain(worldController->handlerTerrain->voxelTerrain);
    const Shared<ServerRoom> room = SFSManager::currentRoom();
    if (!room) return;
    // The loop runs over a copy of the user list, so a change to the room's own list during the
    // loop cannot invalidate the iteration.
    for (const Shared<ServerUser>& user : std::vector(room->users)) {
        AddUser(user);
        // All variable names are passed as if they had just changed, which takes a user who was
        // there earlier through the same steps as a live update.
        UpdateUser(user, SFSExtensions::GetVariableNames(user->variables));
    }
}

void WorldHandlerPlayer::EventUserEnterRoom(const EventObject& p_event) { AddUser(SFSExtensions::GetUser(p_event.data.As<ServerEvent>())); }

void WorldHandlerPlayer::AddUser(const Shared<ServerUser>& p_user) {
    // A user may come both from the list in OnWorldReady and from an enter event; the name check
    // keeps him from getting a second character.
    if (!p_user || p_user->isItMe || GetRemotePlayer(p_user->name)) return;
    GenerateRemotePlayer(PlayerManager::AddUser(p_user));
}

// Only the bare character is made here. Its avatar, sub room and visibility follow from the user's
// variables in UpdateUser.
void WorldHandlerPlayer::GenerateRemotePlayer(const Shared<UserData>& p_user) {
    WorldPlayerController& player = GeneratePlayer(WorldRoomManager::currentRoom->remotePlayerPrefab, "RemotePlayer_", p_user);
    player.locomotion()->SetRemoteCharacter(true);
    player.AddSyncTransform<SFSSyncPlayerUVTransform>(p_user->username, false);
    remotePlayers.push_back(&player);
    EventManager::DispatchEvent(WorldEventId::UPDATE_REMOTE_PLAYER_LIST, remotePlayers);
}

// ---- What their variables say

void WorldHandlerPlayer::EventUserVariablesUpdate(const EventObject& p_event) {
    const auto& event = p_event.data.As<ServerEvent>();
    UpdateUser(SFSExtensions::GetUser(event), SFSExtensions::GetChangedVariables(event));
}

void WorldHandlerPlayer::UpdateUser(const Shared<ServerUser>& p_user, const std::vector<std::string>& p_changed) {
    if (!p_user || p_user->isItMe) return;
    const Ref<WorldPlayerController> player = GetRemotePlayer(p_user->name);
    if (!player) return;
    // Being ready is only noted in the loop and acted on after it, because the names can come in
    // any order. With IS_READY before AVATAR, for example, the avatar is still handled before the
    // character is shown.
    bool isReady = false;
    for (const std::string& name : p_changed) {
        // The user data is refreshed first, since the avatar and name steps below read from it.
        if (name == SFSVariable::AVATAR || name == SFSVariable::NAME) player->userData->SetUser(p_user);
        if (name == SFSVariable::AVATAR) UpdatePlayerAvatar(*player);
        if (name == SFSVariable::NAME) player->ReloadName();
        if (name == SFSVariable::SUB_ROOM) UpdatePlayerSubRoom(*player, *p_user);
        if (name == SFSVariable::IS_READY) isReady = SFSExtensions::GetIsReady(*p_user);
    }
    if (isReady) UpdatePlayerReady(*player, *p_user);
    // The lock comes last, so that the ready step, which places the character from its synced
    // transform, does not run after the seat has been applied.
    if (std::find(p_changed.begin(), p_changed.end(), SFSVariable::LOCK_DATA) != p_changed.end())
        ReloadPlayerLockPosition(*player, SFSExtensions::GetLockPosition(*p_user));
}

// A model that is already loaded is updated; otherwise this is the first load.
void WorldHandlerPlayer::UpdatePlayerAvatar(WorldPlayerController& p_player) const {
    if (p_player.isModelLoaded()) p_player.UpdateCharacter(p_player.userData->avatarData);
    else p_player.LoadCharacter(p_player.userData->avatarData);
}

void WorldHandlerPlayer::UpdatePlayerSubRoom(WorldPlayerController& p_player, const ServerUser& p_user) const {
    // The sub room is read from the user's variables, not from the list of changes, so
    // UpdatePlayerReady can call this even when SUB_ROOM did not change.
    p_player.SwitchSubRoom(worldController->handlerRoom->roomInfo->GetSubRoom(SFSExtensions::GetSubRoom(p_user)));
}

// He appears where he is now, and does not slide there from where he was made.
void WorldHandlerPlayer::UpdatePlayerReady(WorldPlayerController& p_player, const ServerUser& p_user) {
    UpdatePlayerSubRoom(p_player, p_user);
    p_player.syncTransform->SetFirstSync();
    p_player.syncTransform->LoadReceiverData();
    // Physics and visibility come only after the received transform has been loaded above.
    p_player.EnablePhysics(true);
    p_player.ShowCharacter();
    p_player.AddUIHandler();
}

void WorldHandlerPlayer::EventUpdatePlayerAvatar(const EventObject& p_event) {
    const auto& user = p_event.data.As<UserData>();
    if (const Ref<WorldPlayerController> player = GetPlayer(user.username)) player->UpdateCharacter(user.avatarData);
}

// A tap on somebody shows his card, and one on a bench is for sitting down.
void WorldHandlerPlayer::CheckSelection() const {
    const InputController& input = *worldController->inputControl;
    // Only a short tap without much movement, outside the UI and on a collider, counts as a
    // selection.
    if (!input.isMainTouchRelease || input.isOverUI || input.isLongPress() || input.isBigMovement() || !input.raycastHitCollider) return;
    SceneObject& hit = input.raycastHitCollider->object();
    const Ref<WorldPlayerController> player = hit.Get<WorldPlayerController>();
    if (player && player->userData && !player->isMe()) EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PREVIEW, 1, player->userData);
    // Unlike the player check, which looks at the hit object alone, this one climbs through the
    // parents, so a tap on a part of the furniture counts too.
    const Ref<WorldActionLockPosition> furniture = hit.GetInParents<WorldActionLockPosition>();
    if (!furniture) return;
    // The hit point is handed over for the choice of seat; if no seat is free, nothing happens.
    if (const auto seat = furniture->FindFreeSeat(input.raycastHit.point))
        EventManager::DispatchEvent(WorldEventId::TRIGGER_LOCK_POSITION, {}, seat, true);
}

// ---- What they do

void WorldHandlerPlayer::SendCharacterAction(const std::string& p_action, const std::string& p_data) {
    const auto action = CharacterActionDAO::GetNewDAO();
    action->Set(PlayerManager::userName(), p_action);
    action->SetData(p_data);
    SFSManager::handlerMessage().SendCharacterAction(*action);
    // The action is also dispatched locally, so the player's own character performs it through
    // EventCommandCharacterAction, where GetPlayer finds him by his user name.
    EventManager::DispatchEvent(WorldEventId::COMMAND_CHARACTER_ACTION, action);
}

void WorldHandlerPlayer::EventCommandCharacterAction(const EventObject& p_event) {
    const auto& action = p_event.data.As<CharacterActionDAO>();
    const Ref<WorldPlayerController> player = GetPlayer(action.user);
    // An action for an unknown user or for a model that is not loaded yet is dropped and not made
    // up for later.
    if (!player || !player->isModelLoaded()) return;
    ModelCharacterController& model = *player->character->modelController;
    // The data "1" turns the morph on, and any other text turns it off.
    if (action.action == CharacterActionDAO::TERRAFORM) model.Morph(action.data == "1");
    if (action.action != CharacterActionDAO::DO_EXPRESSION) return;
    // The expression comes as the text of its number and is compared with each value from 0 to
    // FLOSS. "2" picks the expression with value 2, while "-1" or "x" matches nothing and leaves
    // the model as it is.
    for (int number = 0; number <= static_cast<int>(Expression::FLOSS); ++number)
        if (action.data == ToText(number)) model.SetExpression(static_cast<Expression>(number));
}

void WorldHandlerPlayer::EventPlayerSendChat(const EventObject& p_event) { mainPlayer->ShowMessage(p_event.data.As<Shared<ChatVO>>()); }

void WorldHandlerPlayer::EventPlayerReceiveChat(const EventObject& p_event) {
    const auto chat = p_event.data.As<Shared<ChatVO>>();
    // The player's own messages are skipped here because EventPlayerSendChat shows them.
    if (chat->isProfanity || chat->isMe) return;
    if (const Ref<WorldPlayerController> player = GetRemotePlayer(chat->senderId)) player->ShowMessage(chat);
}

// ---- Going

void WorldHandlerPlayer::EventUserExitRoom(const EventObject& p_event) {
    const Shared<ServerUser> user = SFSExtensions::GetUser(p_event.data.As<ServerEvent>());
    // The player's own exit is ignored, and a user without a character gives null, which
    // RemoveRemotePlayer accepts.
    if (user && !user->isItMe) RemoveRemotePlayer(GetRemotePlayer(user->name));
}

// He stops, and may still be seen for a moment.
void WorldHandlerPlayer::RemoveRemotePlayer(const Ref<WorldPlayerController>& p_player) {
    constexpr float SECONDS = 2;
    if (!p_player) return;
    // Someone who leaves at real time 100 gets 102 here, and the first frame at or after that time
    // removes him.
    p_player->timerCheckRemove = Clock::realTime() + SECONDS;
    p_player->syncTransform->RemoveEvents();
    p_player->syncTransform->enabled = false;
    p_player->locomotion()->StopFollowTarget();
    // From here on GetRemotePlayer no longer finds him. If the same user returns within the two
    // seconds, AddUser makes him a new character while the old one runs out its own time.
    npcPlayers.push_back(p_player);
    std::erase(remotePlayers, p_player);
    EventManager::DispatchEvent(WorldEventId::UPDATE_REMOTE_PLAYER_LIST, remotePlayers);
}

void WorldHandlerPlayer::OnFrame() {
    if (isReady()) LootManager::CheckDailyReward();
    std::erase_if(npcPlayers, [this](const Ref<WorldPlayerController>& p_player) {
        // This runs whether or not the realm is ready. An entry whose character is already gone is
        // dropped without further steps.
        if (p_player && Clock::realTime() < p_player->timerCheckRemove) return false;
        if (p_player) RemoveNPCPlayer(*p_player);
        return true;
    });
    // The ready check also ensures that there is a controller, which CheckSelection needs for its
    // input.
    if (isReady()) CheckSelection();
}

// Whoever has come back meanwhile is still known.
void WorldHandlerPlayer::RemoveNPCPlayer(WorldPlayerController& p_player) {
    const Shared<UserData> user = p_player.userData;
    // The name is looked up among the remote players only, where this character no longer is, so a
    // match means a newer character that still uses the user's entry.
    if (user && !GetRemotePlayer(user->username)) PlayerManager::RemoveUser(user);
    p_player.CallDestroy();
}

void WorldHandlerPlayer::CallDestroy() {
    // The base goes first and removes the listeners, so that no event is handled for characters
    // that are being destroyed below.
    WorldHandlerBase::CallDestroy();
    if (mainPlayer) mainPlayer->CallDestroy();
    for (WorldPlayerController& player : LiveList(remotePlayers)) player.CallDestroy();
}

}  // namespace game
