#pragma once

#include "engine/navigation/NavigationMesh.h"
#include "game/core/EventManager.h"

namespace game {

// Keeps the navigation mesh on its object centered on the local player, from the moment the realm is ready.
class AIPathfindingGridMover : public NavigationMover {
    EXPOSE(AIPathfindingGridMover, NavigationMover)
public:
    void OnCreate() override;

private:
    void EventRoomStateReady();

    EventListeners listeners;
};

}  // namespace game
