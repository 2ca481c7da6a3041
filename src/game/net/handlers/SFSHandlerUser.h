#pragma once

#include <string>
#include <string_view>

#include "engine/maths/Quaternion.h"
#include "game/net/handlers/SFSHandler.h"

namespace game {

class AvatarData;
class ShipData;

// Publishes users entering and leaving and their variable changes, sets the player's own user variables, and sends the requests about the player,
// their machines, pets and loot.
class SFSHandlerUser : public SFSHandler {
public:
    using SFSHandler::SFSHandler;
    void InitSFSEvents() override;

    // ---- The player's variables, which everybody in their rooms sees. An absent value removes one.
    void UpdateUserVariable(std::string_view p_name, const Value& p_value) { UpdateUserVariables({{std::string(p_name), p_value}}); }
    void UpdateRemoveUserVariable(std::string_view p_name) { UpdateUserVariable(p_name, nullptr); }
    void UpdateUserVariables(const Table& p_variables) { sfs().SetUserVariables(p_variables); }
    void UpdateUserSubRoom(const std::string& p_subRoom);
    void SendDefaultUserInfo();  // name, level, avatar and ship
    void CleanVariables();       // called before the player changes rooms

    // ---- Requests. Nothing is sent if the id or record that a request is about is missing. Held items are passed in their wire format.
    void SendExtPlayerGetData();
    void SendExtPlayerGetBuddies();
    void SendExtPlayerUpdateAvatar(Shared<AvatarData> p_avatar = nullptr);  // by default the player's current avatar
    void SendExtPlayerUpdateShip(Shared<ShipData> p_ship = nullptr);
    void SendExtPlayerUpdatePet(const std::string& p_playerPetId, const std::vector<std::string>& p_itemIds);
    void SendExtPlayerChangeAvatarName(const std::string& p_name);
    void SendExtGetPlayerWorld(const std::string& p_userName);

    void SendExtRemoveMachine(const std::string& p_id);
    void SendExtUnSpawnMachine(const std::string& p_id);
    void SendExtUpdateAndSpawnMachine(const std::string& p_id, const std::string& p_machineData, const Value::Bytes& p_icon, Vector3 p_position,
                                      Quaternion p_rotation);
    void SendExtPlayerLockPosition(bool p_isLocked, const std::string& p_lockId = "");
    void SendExtPlayerHoldItem(bool p_isHeld, const Table& p_item = {});

    void SendExtPetChangeName(const std::string& p_petId, const std::string& p_name);
    void SendExtDoPetAction(const std::string& p_petId, const std::string& p_actionId);
    void SendExtFeedPet(const std::string& p_petId, const std::string& p_foodId);
    void SendExtOpenEgg(const std::string& p_eggId);
    void SendExtCollectEgg(const std::string& p_userName, const std::string& p_eventId);

    void SendExtCheckRandomLooting(const std::string& p_areaId);
    void SendExtCheckMonsterLooting(const std::string& p_uniqueId);
    void SendExtDailyReward();
    void SendExtTrackData(const std::string& p_dataId, double p_amount, const std::string& p_user = "");

    void SendExtPlayerInGame(const std::string& p_gameId, Vector3 p_position, Quaternion p_rotation);
    void SendExtPlayerOutGame(const std::string& p_userName = "", const std::string& p_roomName = "");

    void BlockUser(const std::string& p_userName, bool p_isBlocked);

    void OnUserEnterRoom(ServerEvent& p_event);  // also called for the users who were in the room before the player

private:
    void OnUserExitRoom(ServerEvent& p_event);
    void OnProximityListUpdate(ServerEvent& p_event);
    void OnUserVariablesUpdate(ServerEvent& p_event);
    void SendAbout(std::string_view p_command, const char* p_key, const std::string& p_id);
};

}  // namespace game
