#pragma once

#include <string>
#include <vector>

#include "engine/gameserver/ServerRecords.h"
#include "game/data/UserData.h"
#include "game/world/realm/WorldHandlerBase.h"

namespace game {

class WorldPlayerController;
struct WorldSubRoomInfo;

// All who are in a realm: the player himself, the others in his room on the server, and for two seconds those who have left. Others come
// without looks and are seen as soon as they say that they are ready; from then on they follow what their variables say.
class WorldHandlerPlayer : public WorldHandlerBase {
    EXPOSE(WorldHandlerPlayer, WorldHandlerBase)
public:
    Ref<WorldPlayerController> mainPlayer;
    std::vector<Ref<WorldPlayerController>> remotePlayers;  // in the order in which they came
    std::vector<Ref<WorldPlayerController>> npcPlayers;     // who have left

    void GenerateMainPlayer();   // unseen, and without a body, until
    void InitMainPlayerReady();  // the realm is there: others see him from now on
    void SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room);

    Ref<WorldPlayerController> GetRemotePlayer(int p_id) const;
    Ref<WorldPlayerController> GetRemotePlayer(const std::string& p_userName) const;
    Ref<WorldPlayerController> GetPlayer(const std::string& p_userName) const;  // also the player himself
    void SendCharacterAction(const std::string& p_action, const std::string& p_data);

    void AddEvents() override;
    void OnWorldReady() override;
    void CallDestroy() override;
    void OnFrame() override;

private:
    void CheckSelection() const;
    WorldPlayerController& GeneratePlayer(const Ref<SceneObject>& p_template, const std::string& p_name, const Shared<UserData>& p_user);
    void GenerateRemotePlayer(const Shared<UserData>& p_user);
    void RemoveRemotePlayer(const Ref<WorldPlayerController>& p_player);
    void RemoveNPCPlayer(WorldPlayerController& p_player);

    void EventUserEnterRoom(const EventObject& p_event);
    void EventUserExitRoom(const EventObject& p_event);
    void EventUserVariablesUpdate(const EventObject& p_event);
    void EventUpdatePlayerAvatar(const EventObject& p_event);
    void EventCommandCharacterAction(const EventObject& p_event);
    void EventPlayerSendChat(const EventObject& p_event);
    void EventPlayerReceiveChat(const EventObject& p_event);
    void EventPlayerLockPosition(const EventObject& p_event);
    void EventExtensionPlayerLockPosition(const EventObject& p_event);
    void EventPlayerUnlockPosition();
    void ReloadPlayerLockPosition(WorldPlayerController& p_player, const Value& p_seat) const;
    void AddUser(const Shared<ServerUser>& p_user);
    void UpdateUser(const Shared<ServerUser>& p_user, const std::vector<std::string>& p_changed);

    void UpdatePlayerReady(WorldPlayerController& p_player, const ServerUser& p_user);
    void UpdatePlayerAvatar(WorldPlayerController& p_player) const;
    void UpdatePlayerSubRoom(WorldPlayerController& p_player, const ServerUser& p_user) const;
};

}  // namespace game
