#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// A trigger in which those who otherwise walk and then run, run and then sprint.
class SprintLane : public Component {
    EXPOSE(SprintLane, Component)
public:
    void OnTriggerBegin(Collider& p_other) override;
    void OnTriggerEnd(Collider& p_other) override;
};

}  // namespace game
