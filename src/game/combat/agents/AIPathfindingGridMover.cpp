/*
 * Makes the local player's object the navigation mover's target once the world is ready.
 */
#include "game/combat/agents/AIPathfindingGridMover.h"

#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(AIPathfindingGridMover)

void AIPathfindingGridMover::OnCreate() {
    listeners.Add(WorldEventId::WORLD_READY, Call<&AIPathfindingGridMover::EventRoomStateReady>(this));
    // The world may have become ready before this object existed; the listener alone would then
    // have missed the event.
    if (WorldController::instance && WorldController::instance->isReady) EventRoomStateReady();
}

void AIPathfindingGridMover::EventRoomStateReady() { target = &WorldController::instance->mainPlayer()->object(); }

}  // namespace game
