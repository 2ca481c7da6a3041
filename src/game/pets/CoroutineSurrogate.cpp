/*
 * Makes the shared instance on first use; Instance relies on OnCreate having stored it by the time
 * Add returns.
 */
#include "game/pets/CoroutineSurrogate.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(CoroutineSurrogate)

CoroutineSurrogate& CoroutineSurrogate::Instance() {
    if (!instance) SceneObject::Make("Coroutine Surrogate").Add<CoroutineSurrogate>();
    return *instance;
}

void CoroutineSurrogate::OnCreate() {
    instance = this;
    object().isKept = true;
}

}  // namespace game
