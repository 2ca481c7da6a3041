#pragma once

#include "game/core/EventManager.h"
#include "game/data/WorldRoomVO.h"
#include "game/world/objects/WorldHandlerObject.h"

namespace game {

class SpaceRoomProcess;
class SpaceWorldController;
class WorldRoomInfo;

// The base of all that looks after one side of the space realm, like WorldHandlerBase for the others.
class SpaceHandlerBase : public Component {
    EXPOSE(SpaceHandlerBase, Component)
public:
    Ref<SpaceWorldController> worldController;
    bool isReady() const;

    virtual void Init(SpaceWorldController& p_controller);
    virtual void AddEvents() {}  // with Listen
    virtual void RemoveEvents() { listeners.Clear(); }
    virtual void OnWorldReady() { AddEvents(); }
    virtual void CallDestroy();
    void OnDestroy() override;

protected:
    void Listen(std::string_view p_id, const EventProcess& p_listener) { listeners.Add(p_id, p_listener); }

private:
    EventListeners listeners;
};

// Owns the realm's content, and leaves for other realms.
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
    void EventTriggerSwitchRoom(const EventObject& p_event);
    void EventTriggerPlayerRealm(const EventObject& p_event);
};

// What can be touched in space reacts as in any other realm.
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
