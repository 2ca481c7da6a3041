#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// A path from one point to another, with waves across the straight line that become smaller towards the end.
struct FloatingPath {
    Vector2 from, to;
    float flyingTime = 1;
    float segmentLength = 100, segmentHeight = 50;  // of half a wave: the approximate length, and the height of the first one
    float initAngle = 0;                            // the phase of the first wave in radians; below 0: a random side
    bool worldPosition = false;

    Vector2 At(float p_part) const;
};

// Moves its object along a FloatingPath. At the end it destroys the object, or only itself.
class LFloatingMovement : public Component {
    EXPOSE(LFloatingMovement, Component)
public:
    static Ref<LFloatingMovement> Play(Ref<SceneObject> p_target, const FloatingPath& p_path, Callback<void()> p_onComplete = {},
                                       bool p_autoDestroyWhenComplete = true);
    static void Stop(SceneObject& p_object);

    void OnFrame() override;

private:
    void ShowPlace();

    FloatingPath path;
    float timeAnim = 0;
    bool isAutoDestroyWhenComplete = true;
    Callback<void()> onComplete;
};

}  // namespace game
