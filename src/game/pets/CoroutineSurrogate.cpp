#include "game/pets/CoroutineSurrogate.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(CoroutineSurrogate)

CoroutineSurrogate& CoroutineSurrogate::Instance() {
    if (!instance) {
        SceneObject& host = SceneObject::Make("Coroutine Surrogate");
        host.isKept = true;
        instance = &host.Add<CoroutineSurrogate>();
    }
    return *instance;
}

}  // namespace game
