#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Runs the routines of static code. Its object outlives every scene, also the one that has brought it along.
class CoroutineSurrogate : public Component {
    EXPOSE(CoroutineSurrogate, Component)
public:
    static CoroutineSurrogate& Instance();

    void OnCreate() override;

private:
    static inline Ref<CoroutineSurrogate> instance;
};

}  // namespace game
