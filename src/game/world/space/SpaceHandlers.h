#pragma once

#include "game/data/WorldRoomVO.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/realm/WorldHandlerBase.h"

namespace game {

class SpaceRoomProcess;
class SpaceWorldController;
class WorldRoomInfo;
struct WorldSwitchRoomData;

// Owns the realm's content, and moves the player to other realms.
class SpaceHandlerRoom : public SpaceHandlerBase {
    EXPOSE(SpaceHandlerRoom, SpaceHandlerBase)
public:
    Ref<WorldRoomInfo> roomInfo;

    void LoadRoom(WorldRoomInfo& p_info);
    void SwitchWorldRoom(const Shared<WorldRoomVO>& p_room);
    void SwitchPlayerRealm(const Shared<WorldDAO>& p_realm);

    void AddEvents() override;
    void OnWorldReady() override;
    void CallDestroy() override;

private:
    void EventTriggerSwitchRoom(const WorldSwitchRoomData& p_destination);
    void EventTriggerPlayerRealm(const Shared<WorldDAO>& p_realm) { SwitchPlayerRealm(p_realm); }
};

// Objects in space react to touches as in any other realm.
class SpaceHandlerObject : public WorldHandlerObject {
    EXPOSE(SpaceHandlerObject, WorldHandlerObject)
public:
    using WorldHandlerObject::Init;
    void Init(SpaceWorldController& p_controller);
    bool isReady() const override;

private:
    Ref<SpaceWorldController> spaceController;
};

}  // namespace game
