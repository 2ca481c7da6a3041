#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Runs the routines of static code. Its object outlives every scene.
class CoroutineSurrogate : public Component {
    EXPOSE(CoroutineSurrogate, Component)
public:
    static CoroutineSurrogate& Instance();

private:
    static inline Ref<CoroutineSurrogate> instance;
};

}  // namespace game
