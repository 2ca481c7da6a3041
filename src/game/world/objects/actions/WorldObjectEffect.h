#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

enum class EffectTriggerType {
    ACTIVE,          // activates the effect itself
    SPAWN_SINGLE,    // makes one copy, and activates that from then on
    SPAWN_MULTIPLE,  // makes a copy each time
};

// A visual effect that an action shows when it fires.
struct WorldObjectEffect {
    EXPOSE(WorldObjectEffect, void, effect, triggerType, parent, localPosition)
public:
    Ref<SceneObject> effect;
    EffectTriggerType triggerType = EffectTriggerType::ACTIVE;
    Ref<SceneObject> parent;  // the parent of the copies
    Vector3 localPosition;
    std::vector<Ref<SceneObject>> trackEffects;  // the copies that DisableEffect destroys

    void TriggerEffect();
    void DisableEffect();
    SceneObject& CloneEffect() const;
    void CallDestroy();
};

}  // namespace game
