#pragma once

#include "engine/data/Table.h"
#include "engine/maths/Vector.h"
#include "engine/object/Callback.h"
#include "engine/object/Clock.h"
#include "game/Engine.h"
#include "game/ui/tweens/LTweenEase.h"

namespace game {

// A tweened value without a component. Its owner has to update it.
template <class Value> class LTweenItemOf {
public:
    Value value{};
    Value init{}, target{};             // the values at the start and the end
    float totalTime = 0, playTime = 0;  // in seconds; playTime is below 0 during the delay
    bool isComplete = true;
    bool loop = false;

    LTweenItemOf& Init(const Value& p_init, const Value& p_target, float p_time, float p_delay, LTweenEase p_ease, Callback<void()> p_onComplete) {
        value = init = p_init;
        target = p_target;
        totalTime = p_time;
        playTime = -p_delay;
        ease = p_ease;
        onComplete = std::move(p_onComplete);
        isComplete = loop = false;
        return *this;
    }

    const Value& UpdateByDeltaTime(float p_delta) {
        playTime += p_delta;
        if (playTime <= 0) return value;
        const bool isAtEnd = playTime >= totalTime;
        Update(isAtEnd ? 1 : playTime / totalTime);
        if (!isAtEnd) return value;
        if (loop) {
            playTime = 0;
        } else {
            isComplete = true;
            onComplete();
        }
        return value;
    }

    const Value& Update() { return UpdateByDeltaTime(Clock::delta()); }
    const Value& Update(float p_part) {  // sets the value for that part of the way, regardless of the time
        value = init + (target - init) * Ease(ease, p_part);
        return value;
    }

    void CallDispose() { onComplete = nullptr; }

private:
    LTweenEase ease = LTweenEase::Linear;
    Callback<void()> onComplete;
};

using LTweenItem = LTweenItemOf<float>;
using LTweenItemV3 = LTweenItemOf<Vector3>;

}  // namespace game
