#pragma once

#include "game/world/objects/actions/WorldObjectAction.h"

namespace game {

// An action that works only while the local player stands in its trigger area, or anywhere if it has none.
class WorldActionArea : public WorldObjectAction {
    EXPOSE(WorldActionArea, WorldObjectAction, areaCollider)
public:
    Ref<Collider> areaCollider;  // on the action's own object
    bool isInsideArea = false;

    void EventOnTriggerEnter(Collider& p_other) override;
    void EventOnTriggerExit(Collider& p_other) override;
    void OnDisable() override { isInsideArea = false; }

protected:
    bool isInReach() const { return !areaCollider || isInsideArea; }
    virtual void OnPlayerEnter() {}
    virtual void OnPlayerExit() {}
};

}  // namespace game
