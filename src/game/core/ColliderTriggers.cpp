/*
 * Hands each object that enters the trigger to OnTrigger, which reports it first and then destroys
 * the component if destroyOnTrigger is set.
 */
#include "game/core/ColliderTriggers.h"

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"

namespace game {

REGISTER(ColliderTriggers)

void ColliderTriggers::OnTriggerBegin(Collider& p_other) {
    if (!isDestroyed()) OnTrigger(p_other.object());
}

void ColliderTriggers::OnTrigger(SceneObject& p_entered) {
    OnColliderTrigger(p_entered);
    if (destroyOnTrigger) Destroy();
}

}  // namespace game
