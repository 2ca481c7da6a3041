#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// How something floats from one point to another: in waves across the straight way, which die out towards the goal.
struct FloatingPath {
    Vector2 from, to;
    float flyingTime = 1;
    float segmentLength = 100, segmentHeight = 50;  // of half a wave, as near as it fits, and of the first one
    float initAngle = 0;                            // where the first wave begins, in radians; below 0: to either side by chance
    bool isWorldPosition = false;

    Vector2 At(float p_part) const;
};

// Lets its object float along such a path, and goes with the object or alone when it is there.
class LFloatingMovement : public Component {
    EXPOSE(LFloatingMovement, Component)
public:
    static Ref<LFloatingMovement> Play(Ref<SceneObject> p_target, const FloatingPath& p_path, Callback<void()> p_onComplete = {},
                                       bool p_isDestroyingObject = true);
    static void Stop(SceneObject& p_object);

    void OnFrame() override;

private:
    void ShowPlace();

    FloatingPath path;
    float part = 0;
    bool isDestroyingObject = true;
    Callback<void()> onComplete;
};

}  // namespace game
