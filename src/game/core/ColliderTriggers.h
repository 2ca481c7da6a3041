#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Reports what enters the trigger collider on its object.
class ColliderTriggers : public Component {
    EXPOSE(ColliderTriggers, Component, destroyOnTrigger)
public:
    Callback<void(SceneObject&)> OnColliderTrigger;
    bool destroyOnTrigger = false;  // only of the first one

    virtual void OnTrigger(SceneObject& p_entered);

    void OnTriggerBegin(Collider& p_other) override;
};

}  // namespace game
