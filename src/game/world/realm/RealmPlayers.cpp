/*
 * Keeps the remote avatars in step with the users in the server room, and passes chat messages to
 * the avatars that show them. AddPresentUsers takes in those who came earlier, the enter event
 * those who come later, and both go through AddUser, which skips the local user and names already
 * listed. Creating, removing and updating an avatar is left to the derived handler.
 */
#include "game/world/realm/RealmPlayers.h"

#include "engine/object/LiveList.h"
#include "game/data/PlayerLookup.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/progression/chat/ChatManager.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/space/ShipControllers.h"

namespace game {

template <class Handler, class T> void RealmPlayers<Handler, T>::AddEvents() {
    this->Listen(SFSEventId::USER_ENTER_ROOM, Call<&RealmPlayers::EventUserEnterRoom>(this));
    this->Listen(SFSEventId::USER_EXIT_ROOM, Call<&RealmPlayers::EventUserExitRoom>(this));
    this->Listen(SFSEventId::USER_VARIABLES_UPDATE, Call<&RealmPlayers::EventUserVariablesUpdate>(this));
    this->Listen(ChatManager::NEW_MESSAGE, Call<&RealmPlayers::EventPlayerReceiveChat>(this));
    this->Listen(ChatManager::PLAYER_SEND_MESSAGE, Call<&RealmPlayers::EventPlayerSendChat>(this));
}

template <class Handler, class T> void RealmPlayers<Handler, T>::CallDestroy() {
    // The base is torn down first, while the players still exist. Emptying the members afterwards
    // leaves a second call no players to destroy.
    Handler::CallDestroy();
    if (mainPlayer) mainPlayer->CallDestroy();
    for (T& player : LiveList(remotePlayers)) player.CallDestroy();
    mainPlayer = nullptr;
    remotePlayers.clear();
}

template <class Handler, class T> Ref<T> RealmPlayers<Handler, T>::GetPlayer(int p_id) const {
    return IsPlayerOf(mainPlayer, p_id) ? mainPlayer : GetRemotePlayer(p_id);
}
template <class Handler, class T> Ref<T> RealmPlayers<Handler, T>::GetPlayer(const std::string& p_userName) const {
    return IsPlayerOf(mainPlayer, p_userName) ? mainPlayer : GetRemotePlayer(p_userName);
}
template <class Handler, class T> Ref<T> RealmPlayers<Handler, T>::GetRemotePlayer(int p_id) const { return FindPlayerOf(remotePlayers, p_id); }
template <class Handler, class T> Ref<T> RealmPlayers<Handler, T>::GetRemotePlayer(const std::string& p_userName) const {
    return FindPlayerOf(remotePlayers, p_userName);
}

// ---- Users

template <class Handler, class T> void RealmPlayers<Handler, T>::AddPresentUsers() {
    // The loop runs over a copy of the user list, so it is not upset if that list changes while
    // avatars are added.
    if (const Shared<ServerRoom> room = SFSManager::currentRoom())
        for (const Shared<ServerUser>& user : std::vector(room->users))
            Guard(*this, [&] {  // one user's failure must not keep the others out
                AddUser(user);
                // Variables set before this user was added caused no update here, so the names of
                // all of them are passed as if they had just changed.
                EventUserVariablesUpdate(user, SFSExtensions::GetVariableNames(user->variables));
            });
}

template <class Handler, class T> void RealmPlayers<Handler, T>::AddUser(const Shared<ServerUser>& p_user) {
    if (!p_user->isItMe && !GetRemotePlayer(p_user->name)) AddRemotePlayer(PlayerManager::AddUser(p_user));
}

template <class Handler, class T> void RealmPlayers<Handler, T>::EventUserVariablesUpdate(const Shared<ServerUser>& p_user, const Names& p_changed) {
    if (const Player player = GetRemotePlayer(p_user->name)) UpdatePlayer(*player, *p_user, p_changed);
}

template <class Handler, class T> void RealmPlayers<Handler, T>::UpdatePlayerName(T& p_player) {
    p_player.userData->LoadNameFromSFS();
    p_player.ReloadName();
}

// ---- Chat

template <class Handler, class T> void RealmPlayers<Handler, T>::EventPlayerSendChat(const Shared<ChatVO>& p_chat) const {
    mainPlayer->ShowMessage(p_chat);
}

template <class Handler, class T> void RealmPlayers<Handler, T>::EventPlayerReceiveChat(const Shared<ChatVO>& p_chat) const {
    // The local player's own words are shown by EventPlayerSendChat, so handling them here too
    // would show them twice.
    if (p_chat->isProfanity || p_chat->isMe) return;
    if (const Player player = GetPlayer(p_chat->senderId)) player->ShowMessage(p_chat);  // ours shows answers to a moderator
}

// The member functions are defined in this source file, so another kind of player needs its own
// instantiation here, or code that uses it will not link.
template class RealmPlayers<WorldHandlerBase, WorldPlayerController>;
template class RealmPlayers<SpaceHandlerBase, SpaceBasePlayerController>;

}  // namespace game
