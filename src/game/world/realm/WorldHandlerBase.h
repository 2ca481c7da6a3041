#pragma once

#include "engine/object/Component.h"
#include "game/core/EventManager.h"

namespace game {

class SpaceWorldController;
class WorldController;

// The base of a realm's handlers, each of which manages one side of the realm, such as its rooms, its players or its ground. They are components
// beside the controller, and end with it. Before the realm is ready they receive only the events that they listen to in Init. The space realm has a
// controller class of its own.
template <class Controller> class RealmHandler : public Component {
    EXPOSE(RealmHandler, Component)
public:
    Ref<Controller> worldController;
    virtual bool isReady() const;

    virtual void Init(Controller& p_controller);
    virtual void AddEvents() {}  // registers the listeners with Listen
    virtual void RemoveEvents() { listeners.Clear(); }
    virtual void OnWorldReady() { AddEvents(); }
    virtual void CallDestroy();

    void OnDestroy() override;

protected:
    template <class... Values> void Listen(EventId<Values...> p_id, const EventListener<Values...>& p_listener) { listeners.Add(p_id, p_listener); }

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
