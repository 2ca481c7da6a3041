#pragma once

#include <string>
#include <vector>

#include "game/data/UserData.h"
#include "game/world/space/SpaceHandlers.h"

namespace engine {
struct ServerUser;
}

namespace game {

class ChatVO;
class SpaceBasePlayerController;

// The ships of all players in space. A remote one gets its model from the variable "sh", and is shown once "rd" says that its pilot is ready.
class SpaceHandlerPlayer : public SpaceHandlerBase {
    EXPOSE(SpaceHandlerPlayer, SpaceHandlerBase)
public:
    using Player = Ref<SpaceBasePlayerController>;
    using Names = std::vector<std::string>;

    Player mainPlayer;
    std::vector<Player> remotePlayers;

    Ref<SpaceRoomProcess> roomProcess() const;
    void SetMainPlayer(const Player& p_player) { mainPlayer = p_player; }
    void InitMainPlayerReady();  // others see the ship from now on
    Player GetPlayer(int p_id) const;
    Player GetPlayer(const std::string& p_userName) const;
    Player GetRemotePlayer(int p_id) const;
    Player GetRemotePlayer(const std::string& p_userName) const;
    SpaceBasePlayerController& GenerateMainPlayer();

    void AddEvents() override;
    void OnWorldReady() override;
    void CallDestroy() override;

private:
    SpaceBasePlayerController& GeneratePlayer(const Ref<SceneObject>& p_template, const std::string& p_prefix, const Shared<UserData>& p_user);
    void GenerateRemotePlayer(const Shared<UserData>& p_user);
    void RemoveRemotePlayer(const Player& p_player);
    static void UpdatePlayerShip(SpaceBasePlayerController& p_player);
    static void UpdatePlayerName(SpaceBasePlayerController& p_player);
    void UpdatePlayerReady(SpaceBasePlayerController& p_player) const;

    void EventUserEnterRoom(const Shared<ServerUser>& p_user, const Shared<ServerRoom>&, bool);
    void EventUserExitRoom(const Shared<ServerUser>& p_user, const Shared<ServerRoom>&);
    void AddUser(const Shared<ServerUser>& p_user);
    void EventUserVariablesUpdate(const Shared<ServerUser>& p_user, const Names& p_changed) const;
    void EventPlayerSendChat(const Shared<ChatVO>& p_chat) const;
    void EventPlayerReceiveChat(const Shared<ChatVO>& p_chat) const;
};

}  // namespace game
