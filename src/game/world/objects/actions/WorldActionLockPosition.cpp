#include "game/world/objects/actions/WorldActionLockPosition.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldActionLockPosition)

Shared<LockPositionData> WorldActionLockPosition::FindFreeSeat(const Vector3& p_near) const {
    Shared<LockPositionData> nearest;
    const auto distance = [&](const LockPositionData& p_seat) { return Distance(p_seat.lockContainer->position(), p_near); };
    for (const Shared<LockPositionData>& seat : positions)
        if (!seat->isOccupied && (!nearest || distance(*seat) < distance(*nearest))) nearest = seat;
    return nearest;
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
