/*
 * Holds the content of the current realm and turns triggers and server messages into moves between
 * rooms. A sub room switch goes through roomInfo, while a move to another realm sets the next room
 * in WorldRoomManager and loads it. LoadRoom has to come first, because the sub room switches use
 * roomInfo unchecked.
 */
#pragma once

#include "game/data/WorldRoomVO.h"
#include "game/world/realm/WorldHandlerBase.h"
#include "game/world/realm/WorldRoomInfo.h"

namespace game {

struct WorldSwitchRoomData;

// Owns the realm's content and moves the player: to another sub room, or to another realm. The terrain is saved before they leave.
class WorldHandlerRoom : public WorldHandlerBase {
    EXPOSE(WorldHandlerRoom, WorldHandlerBase)
public:
    // Null until LoadRoom, and again after CallDestroy.
    Ref<WorldRoomInfo> roomInfo;

    Shared<WorldSubRoomInfo> previousSubRoom() const { return roomInfo ? roomInfo->previousSubRoom : nullptr; }
    Shared<WorldSubRoomInfo> currentSubRoom() const { return roomInfo ? roomInfo->currentSubRoom : nullptr; }
    Shared<WorldSubRoomInfo> GetSubRoom(const std::string& p_id) const { return roomInfo->GetSubRoom(p_id); }

    void LoadRoom(WorldRoomInfo& p_info);
    void Init(WorldController& p_controller) override;
    void AddEvents() override;
    void OnWorldReady() override;
    void CallDestroy() override;

    void SwitchMainRoom() { SwitchSubRoom(roomInfo->GetMainRoom()); }
    void SwitchSubRoom(const std::string& p_id) { SwitchSubRoom(GetSubRoom(p_id)); }
    // Null or the current sub room changes nothing. The event goes out even before this handler is
    // ready, but handlerPlayer is told only afterwards.
    void SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room);
    void SwitchWorldRoom(const Shared<WorldRoomVO>& p_room);
    void SwitchPlayerRealm(const Shared<WorldDAO>& p_realm);
    void LeaveClosedRoom();  // for the room before, or the town

    void CheckInitIdleUsers() const;

private:
    void EventForceExitRoom(const Shared<ServerRoom>& p_room);
    void EventTriggerSwitchRoom(const WorldSwitchRoomData& p_destination);
    void EventTriggerPlayerRealm(const Shared<WorldDAO>& p_realm) { SwitchPlayerRealm(p_realm); }
    void EventResetWorld(const Table& p_reset, const std::string&);
    void EventUpdateSetting(const Table& p_realm, const std::string&);
    // Sets the same realm record again, so that the permissions are published anew.
    void EventChangeBuddy();
    void SetWorldDAO(const Shared<WorldDAO>& p_realm);
    void EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed) const;
    // A room without a list of idle users counts as having none.
    void CheckReloadIdleUsers(const Shared<ServerRoom>& p_room) const;
    void SaveTerrain() const;
};

}  // namespace game
