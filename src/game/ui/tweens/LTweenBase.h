#pragma once

#include <vector>

#include "engine/maths/Curve.h"
#include "engine/object/SceneObject.h"
#include "game/Engine.h"
#include "game/ui/tweens/LTweenEase.h"

namespace game {

// The base of tweens, which interpolate a value over time, once or in a loop. Code starts the classes in LTweens.h with their static Play; a tween in
// a template starts by itself.
class LTweenBase : public Component {
    EXPOSE(LTweenBase, Component, animationCurve, isAutoPlay, isAutoDestroyWhenComplete, delay, delayLoop, duration, isResetWhenComplete, loop,
           isPingPong, ease, ignoresTimeScale, subTweens, Play, Pause, Resume, ResetTween, Reverse)
public:
    using Completed = Callback<void(LTweenBase&)>;

    float duration = 1;              // of one cycle, in seconds
    float delay = 0, delayLoop = 0;  // before the first cycle, during which the start value is shown, and between two cycles
    int loop = 0;                    // the number of repetitions; below 0: endless
    bool isPingPong = false;         // every second cycle runs backwards
    LTweenEase ease = LTweenEase::Linear;
    Curve animationCurve;  // for UseCurve
    bool isAutoPlay = true;
    bool ignoresTimeScale = false;     // runs while the game is paused
    bool isResetWhenComplete = false;  // returns to the start
    bool isAutoDestroyWhenComplete = false;
    std::vector<Ref<LTweenBase>> subTweens;  // controlled together with this tween

    Completed OnCompleted, OnUpdateEvent;
    Callback<void(int, LTweenBase&)> OnLoopCompleted;  // with the number of completed cycles

    bool isPlaying = false;
    bool isReverseMode = false;
    float currentTime = 0;  // the progress of the present cycle, before easing

    virtual void Play();   // continues if it is already running
    virtual void Pause();  // freezes the value, while the time runs on
    virtual void Resume();
    virtual void Stop(bool p_toEnd);
    virtual void ResetTween();  // stops at the start
    virtual void Reverse();     // changes the direction
    void SetReverseMode(bool p_isReverse);
    virtual void CompleteTween();
    virtual void CallDestroy();

    void UpdateByDeltaTime(float p_seconds);  // called in each frame
    void UpdateRawTime(float p_seconds);      // sets the time within a cycle, and raises OnUpdateEvent
    void UpdatePercentTime(float p_part);     // sets the progress of the cycle, without the event

    // Stops the first tween of a class on an object.
    template <class Tween> static void Stop(SceneObject& p_object, bool p_toEnd, bool p_destroy) {
        const Ref<Tween> tween = p_object.Get<Tween>();
        if (!tween) return;
        tween->Stop(p_toEnd);
        if (p_destroy) tween->CallDestroy();
    }

    void OnStart() override;
    void OnFrame() override;

protected:
    virtual void UpdateFixTime(float /*p_part*/) {}  // applies the value after that part of the way

private:
    void EndCycle();

    float playTime = 0;  // the time within the present cycle; below 0 during a delay
    int loopCount = 0;
    bool isStarted = false, isReversePingPong = false;
};

// Up to four tweens that start together.
class LTweenBaseViewer : public Component {
    EXPOSE(LTweenBaseViewer, Component, tween1, tween2, tween3, tween4, tween1Active, tween2Active, tween3Active, tween4Active, Play, ResetTween)
public:
    Ref<LTweenBase> tween1, tween2, tween3, tween4;
    bool tween1Active = false, tween2Active = false, tween3Active = false, tween4Active = false;

    double lastTime = 0;  // the real time of the last Play

    void Play();
    void ResetTween();

private:
    std::vector<Ref<LTweenBase>> ActiveTweens() const;
};

}  // namespace game
