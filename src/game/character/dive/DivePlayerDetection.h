#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// A place that sky divers come through or down to. A trigger tells the local diver that he may open the parachute now, or opens it; solid
// ground and water land the others, as the local one's own body does for him.
class DivePlayerDetection : public Component {
    EXPOSE(DivePlayerDetection, Component, isForceParachute, isTriggerType)
public:
    bool isForceParachute = false;
    bool isTriggerType = true;

    void OnTriggerBegin(Collider& p_other) override;
    void OnCollisionBegin(const Collision& p_collision) override;
};

}  // namespace game
