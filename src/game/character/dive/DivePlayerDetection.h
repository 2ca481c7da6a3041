#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// A trigger or surface for sky divers. A trigger allows or forces the local diver's parachute; solid ground and water land remote divers.
class DivePlayerDetection : public Component {
    EXPOSE(DivePlayerDetection, Component, isForceParachute, isTriggerType)
public:
    bool isForceParachute = false;
    bool isTriggerType = true;

    void OnTriggerBegin(Collider& p_other) override;
    void OnCollisionBegin(const Collision& p_collision) override;
};

}  // namespace game
