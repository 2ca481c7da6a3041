#pragma once

#include <vector>

#include "game/character/LockPositionData.h"

namespace game {

// The seats or lying spaces of a piece of furniture. They keep who sits there in place.
class WorldActionLockPosition : public Component {
    EXPOSE(WorldActionLockPosition, Component, positions)
public:
    std::vector<Shared<LockPositionData>> positions;

    Shared<LockPositionData> FindFreeSeat(const Vector3& p_near) const;  // none when all are taken
    void Lock(const Ref<SceneObject>& p_target, const Shared<LockPositionData>& p_seat, bool p_lock);

    void OnLateFrame() override;
};

}  // namespace game
