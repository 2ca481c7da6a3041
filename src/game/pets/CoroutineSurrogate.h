#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Runs the coroutines of static code. Its object is kept when a scene is unloaded, including the scene that contains it.
class CoroutineSurrogate : public Component {
    EXPOSE(CoroutineSurrogate, Component)
public:
    static CoroutineSurrogate& Instance();

    void OnCreate() override;

private:
    static inline Ref<CoroutineSurrogate> instance;
};

}  // namespace game
