#pragma once

#include <string>
#include <vector>

#include "engine/gameserver/ServerRecords.h"
#include "game/data/UserData.h"
#include "game/world/realm/WorldHandlerBase.h"

namespace game {

class ChatVO;
class SpaceBasePlayerController;
class WorldPlayerController;

// The players of a realm, on foot or in ships: the local one, and those of the other users in the server room, who come and go with them.
template <class Handler, class T> class RealmPlayers : public Handler {
    EXPOSE(RealmPlayers, Handler)
public:
    using Player = Ref<T>;
    using Names = std::vector<std::string>;

    Player mainPlayer;
    std::vector<Player> remotePlayers;  // in order of arrival

    void SetMainPlayer(const Player& p_player) { mainPlayer = p_player; }
    Player GetPlayer(int p_id) const;
    Player GetPlayer(const std::string& p_userName) const;
    Player GetRemotePlayer(int p_id) const;
    Player GetRemotePlayer(const std::string& p_userName) const;

    void AddEvents() override;
    void CallDestroy() override;

protected:
    virtual void AddRemotePlayer(const Shared<UserData>& p_user) = 0;  // hidden until its user is ready
    virtual void RemoveRemotePlayer(const Player& p_player) = 0;       // null changes nothing
    virtual void UpdatePlayer(T& p_player, const ServerUser& p_user, const Names& p_changed) = 0;
    void AddPresentUsers();  // those who were in the room before the realm was ready
    static void UpdatePlayerName(T& p_player);

private:
    void AddUser(const Shared<ServerUser>& p_user);
    void EventUserEnterRoom(const Shared<ServerUser>& p_user, const Shared<ServerRoom>&, bool) { AddUser(p_user); }
    void EventUserExitRoom(const Shared<ServerUser>& p_user, const Shared<ServerRoom>&) { RemoveRemotePlayer(GetRemotePlayer(p_user->name)); }
    void EventUserVariablesUpdate(const Shared<ServerUser>& p_user, const Names& p_changed);
    void EventPlayerSendChat(const Shared<ChatVO>& p_chat) const;
    void EventPlayerReceiveChat(const Shared<ChatVO>& p_chat) const;
};

extern template class RealmPlayers<WorldHandlerBase, WorldPlayerController>;
extern template class RealmPlayers<SpaceHandlerBase, SpaceBasePlayerController>;

}  // namespace game
