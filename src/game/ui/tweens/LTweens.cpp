/*
 * Registers the concrete tween classes and gives the position tween a second way to start, in
 * world space.
 */
#include "game/ui/tweens/LTweens.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(LTweenPosition)
REGISTER(LTweenScale)
REGISTER(LTweenRotation)
REGISTER(LTweenAlphaUIWidget)
REGISTER(LTweenWidthUIWidget)
REGISTER(LTweenFillUIWidget)
REGISTER(LTweenRendererAlpha)
REGISTER(LTweenNumber)

Ref<LTweenPosition> LTweenPosition::PlayWorldPos(Ref<SceneObject> p_target, const LTweenStart<Vector3>& p_start) {
    const Ref<LTweenPosition> tween = Make(p_target, p_start.replaceCurrentTween);
    if (!tween) return nullptr;
    // Has to come before Play, which already writes the start value to the target.
    tween->updateLocalPosition = false;
    tween->Play(p_start);
    return tween;
}

}  // namespace game
