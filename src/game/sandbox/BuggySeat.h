#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

class WorldActionLockPosition;
struct LockPositionData;

// Lets the local player drive the buggy on its object while sitting in its first seat.
class BuggySeat : public Component {
    EXPOSE(BuggySeat, Component, seats, exit)
public:
    Ref<WorldActionLockPosition> seats;
    Ref<SceneObject> exit;  // where he stands afterwards

    void OnStart() override;

private:
    void GetIn(LockPositionData& p_seat, SceneObject& p_driver);
    void GetOut(LockPositionData& p_seat, SceneObject& p_driver);
};

}  // namespace game
