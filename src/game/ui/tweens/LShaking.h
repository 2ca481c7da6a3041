#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Shakes one or more objects for a while, all alike, and puts them back where they were.
class LShaking : public Component {
    EXPOSE(LShaking, Component)
public:
    // By at most so much to the sides, up and down. An object that shakes already shakes anew.
    static LShaking& StartShaking(SceneObject& p_object, float p_dx, float p_dy, float p_time, float p_delay = 0, Callback<void()> p_onComplete = {});
    static LShaking& StartShaking(const std::vector<Ref<SceneObject>>& p_objects, float p_dx, float p_dy, float p_time, float p_delay = 0,
                                  Callback<void()> p_onComplete = {});
    static void ClearShaking(SceneObject& p_object);  // puts all of them back at once

    void OnFrame() override;

private:
    void PutBack(const Vector3& p_offset = {});
    void End();

    struct Shaken {
        Ref<SceneObject> object;
        Vector3 rest;
    };
    std::vector<Shaken> targets;
    float dx = 0, dy = 0;
    float timeLeft = 0, delay = 0;
    Callback<void()> onComplete;
};

}  // namespace game
