#pragma once

#include "game/core/EventManager.h"

namespace game {

class WorldController;

// The base of all that looks after one side of a realm: its rooms, its players, its ground. They stand beside the controller, hear nothing
// before the realm is ready, and end with it.
class WorldHandlerBase : public Component {
    EXPOSE(WorldHandlerBase, Component)
public:
    Ref<WorldController> worldController;
    virtual bool isReady() const;

    virtual void Init(WorldController& p_controller);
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

}  // namespace game
