#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Shakes one or more objects for a while, all in the same way, and then restores their positions.
class LShaking : public Component {
    EXPOSE(LShaking, Component)
public:
    // p_dx and p_dy are the greatest offsets. An object that is already shaking starts again.
    static LShaking& StartShaking(SceneObject& p_object, float p_dx, float p_dy, float p_time, float p_delay = 0, Callback<void()> p_onComplete = {});
    static LShaking& StartShaking(const std::vector<Ref<SceneObject>>& p_objects, float p_dx, float p_dy, float p_time, float p_delay = 0,
                                  Callback<void()> p_onComplete = {});
    static void ClearShaking(SceneObject& p_object);  // restores the positions at once

    void OnFrame() override;

private:
    void PutBack(const Vector3& p_offset = {});
    void End();

    struct Shaken {
        Ref<SceneObject> object;
        Vector3 posInit;
    };
    std::vector<Shaken> targets;
    float dx = 0, dy = 0;
    float timeLeft = 0, delay = 0;
    Callback<void()> onComplete;
};

}  // namespace game
