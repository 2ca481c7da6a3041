#pragma once

#include "game/data/WorldRoomVO.h"
#include "game/world/realm/WorldHandlerBase.h"
#include "game/world/realm/WorldRoomInfo.h"

namespace game {

// Holds what a realm consists of, and moves the player: to another sub room, or to another realm. The ground is saved before he goes.
class WorldHandlerRoom : public WorldHandlerBase {
    EXPOSE(WorldHandlerRoom, WorldHandlerBase)
public:
    Ref<WorldRoomInfo> roomInfo;

    Shared<WorldSubRoomInfo> currentSubRoom() const { return roomInfo ? roomInfo->currentSubRoom : nullptr; }

    void AddEvents() override;
    void OnWorldReady() override;
    void CallDestroy() override;

    void LoadRoom(WorldRoomInfo& p_info);
    void SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room);
    void SwitchWorldRoom(const Shared<WorldRoomVO>& p_room);
    void SwitchPlayerRealm(const Shared<WorldDAO>& p_realm);

private:
    void SaveTerrain() const;
    void EventForceExitRoom();
    void EventTriggerPlayerRealm(const EventObject& p_event);
};

}  // namespace game
