#pragma once

#include <vector>

#include "game/character/LockPositionData.h"
#include "game/world/objects/actions/WorldActionArea.h"

namespace game {

// The seats or lying spaces of a piece of furniture. A tap asks the realm for the nearest free one. A player who sits there is kept in place.
class WorldActionLockPosition : public WorldActionArea {
    EXPOSE(WorldActionLockPosition, WorldActionArea, positions)
public:
    std::vector<Shared<LockPositionData>> positions;

    Shared<LockPositionData> GetAvailablePositionNear(const Vector3& p_point) const;  // null when all are taken
    Shared<LockPositionData> GetLockPositionById(const std::string& p_id) const;
    bool IsTakenBy(const SceneObject& p_target) const;
    void Lock(const Ref<SceneObject>& p_target, const Shared<LockPositionData>& p_seat, bool p_lock);

    void Init(Ref<WorldObject> p_mainObject) override;
    void CallDestroy() override;
    using WorldActionArea::TriggerAction;
    void TriggerAction() override;
    void EventOnSelect(int) override { TriggerAction(); }
    void OnLateFrame() override;
};

}  // namespace game
