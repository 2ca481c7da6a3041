/*
 * Hands out the seats in positions and looks after whoever sits there. A tap does not occupy a
 * seat: TriggerAction only dispatches a request with the nearest free one, and Lock fills or frees
 * it. Init announces each seat with an event, and OnLateFrame calls KeepInPlace on each.
 */
#include "game/world/objects/actions/WorldActionLockPosition.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/character/PlayerDataController.h"
#include "game/character/input/InputController.h"
#include "game/core/EventManager.h"
#include "game/core/WorldEventId.h"
#include "game/world/objects/WorldObject.h"

namespace game {

REGISTER(WorldActionLockPosition)

void WorldActionLockPosition::Init(Ref<WorldObject> p_mainObject) {
    WorldActionArea::Init(p_mainObject);
    for (const auto& seat : positions) EventManager::DispatchEvent(WorldEventId::LOAD_LOCK_POSITION, seat);
}

// Lets the players who sit here stand up. They would otherwise hang in the air, or be destroyed with the furniture.
void WorldActionLockPosition::CallDestroy() {
    for (const auto& seat : positions) {
        const auto sitter = seat->target ? seat->target->Get<PlayerDataController>() : nullptr;
        // The event goes out before Unlock, while the seat still has its target. Unlock itself
        // runs for each seat, whether or not a player was found.
        if (sitter) EventManager::DispatchEvent(WorldEventId::TRIGGER_UNLOCK_POSITION, &sitter->object(), seat, sitter->isMe());
        seat->Unlock();
    }
    WorldActionArea::CallDestroy();
}

void WorldActionLockPosition::TriggerAction() {
    if (!isInReach()) return;
    // The point where the touch hit the furniture decides which seat is meant. Nothing is sent
    // when all are taken.
    if (const auto seat = GetAvailablePositionNear(InputController::instance->raycastHit.point))
        EventManager::DispatchEvent(WorldEventId::TRIGGER_LOCK_POSITION, nullptr, seat, true);
}

Shared<LockPositionData> WorldActionLockPosition::GetAvailablePositionNear(const Vector3& p_point) const {
    Shared<LockPositionData> nearest;
    const auto distance = [&](const LockPositionData& p_seat) { return Distance(p_seat.lockContainer->position(), p_point); };
    // With free seats at 1.2 and 0.4 m and a taken one at 0.1 m, the one at 0.4 m wins. Of two
    // equally near, the earlier in the list stays.
    for (const Shared<LockPositionData>& seat : positions)
        if (!seat->isOccupied && (!nearest || distance(*seat) < distance(*nearest))) nearest = seat;
    return nearest;
}

Shared<LockPositionData> WorldActionLockPosition::GetLockPositionById(const std::string& p_id) const {
    for (const Shared<LockPositionData>& seat : positions)
        if (seat->uniqueId == p_id) return seat;
    return nullptr;
}

bool WorldActionLockPosition::IsTakenBy(const SceneObject& p_target) const {
    return std::ranges::any_of(positions, [&](const auto& p_seat) { return p_seat->target.Get() == &p_target; });
}

void WorldActionLockPosition::Lock(const Ref<SceneObject>& p_target, const Shared<LockPositionData>& p_seat, bool p_lock) {
    if (!p_target || !p_seat) return;
    if (p_lock) p_seat->Lock(p_target);
    else if (p_seat->target == p_target) p_seat->Unlock();
}

void WorldActionLockPosition::OnLateFrame() {
    for (const auto& seat : positions) seat->KeepInPlace();
}

}  // namespace game
