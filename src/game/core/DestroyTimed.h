#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Destroys its object after a delay.
class DestroyTimed : public Component {
    EXPOSE(DestroyTimed, Component, destroyTime)
public:
    float destroyTime = 2;            // seconds
    Callback<void()> EventOnDestroy;  // also raised when the object is destroyed earlier

    void OnStart() override { object().Destroy(destroyTime); }
    void OnDestroy() override { std::exchange(EventOnDestroy, nullptr)(); }
};

}  // namespace game
