/*
 * Shows a timed event on the shield of the town. The event's start and end arrive through two
 * listeners, and OnWorldReady goes through the same CheckEvent, so that a player who enters in the
 * middle of the event sees the swarm too.
 */
#include "game/world/social/WorldCommunityRoomProcess.h"

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/progression/events/GameEventManager.h"
#include "game/world/social/ForceShieldAnimator.h"

namespace game {

REGISTER(WorldCommunityRoomProcess)

void WorldCommunityRoomProcess::AddEvents() {
    WorldRoomProcess::AddEvents();
    for (const auto& id : {GameEventManager::ACTIVE_GAME_EVENT, GameEventManager::END_GAME_EVENT})
        Listen(id, {this, [this](const Shared<GameEventDAO>& p_event) { CheckEvent(*p_event); }});
}

void WorldCommunityRoomProcess::OnWorldReady() {
    WorldRoomProcess::OnWorldReady();
    const Shared<GameEventDAO> running = eventVO ? GameEventManager::GetGameEvent(eventVO->id) : nullptr;
    if (running) CheckEvent(*running);
}

void WorldCommunityRoomProcess::CheckEvent(const GameEventDAO& p_event) {
    // A room without an eventVO ignores all events, and any status other than the two below leaves
    // the shield as it is.
    if (!eventVO || p_event.gameEventVO != eventVO) return;
    if (p_event.status == GameEventStatus::ONGOING) StartBugInvasion();
    else if (p_event.status == GameEventStatus::END) StopBugInvasion();
}

void WorldCommunityRoomProcess::StartBugInvasion() {
    // The draw starts at 1, because 0 stops the swarm.
    if (forceShield) forceShield->PlaySwarmAnimation(Random::Int(1, 5));
}

void WorldCommunityRoomProcess::StopBugInvasion() {
    if (forceShield) forceShield->PlaySwarmAnimation(0);
}

}  // namespace game
