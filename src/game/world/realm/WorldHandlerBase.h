#pragma once

#include "engine/object/Component.h"
#include "game/core/EventManager.h"

namespace game {

class SpaceWorldController;
class WorldController;

// The base of all that looks after one side of a realm: its rooms, its players, its ground. They stand beside the controller, hear nothing
// before the realm is ready, and end with it. Space has a controller of its own.
template <class Controller> class RealmHandler : public Component {
    EXPOSE(RealmHandler, Component)
public:
    Ref<Controller> worldController;
    virtual bool isReady() const;

    virtual void Init(Controller& p_controller);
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

extern template class RealmHandler<WorldController>;
extern template class RealmHandler<SpaceWorldController>;

class WorldHandlerBase : public RealmHandler<WorldController> {
    EXPOSE(WorldHandlerBase, RealmHandler)
};

class SpaceHandlerBase : public RealmHandler<SpaceWorldController> {
    EXPOSE(SpaceHandlerBase, RealmHandler)
};

}  // namespace game
