#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Reports objects that enter the trigger collider on this object.
class ColliderTriggers : public Component {
    EXPOSE(ColliderTriggers, Component, destroyOnTrigger)
public:
    Callback<void(SceneObject&)> OnColliderTrigger;
    bool destroyOnTrigger = false;  // after the first report

    virtual void OnTrigger(SceneObject& p_entered);

    void OnTriggerBegin(Collider& p_other) override;
};

}  // namespace game
