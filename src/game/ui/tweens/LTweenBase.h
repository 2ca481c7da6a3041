#pragma once

#include <vector>

#include "engine/maths/Curve.h"
#include "engine/object/SceneObject.h"
#include "game/Engine.h"
#include "game/ui/tweens/LTweenEase.h"

namespace game {

// The base of tweens, which interpolate a value over time, once or in a loop. Code starts the kinds in LTweens.h with their static Play; one in a
// template plays by itself.
class LTweenBase : public Component {
    EXPOSE(LTweenBase, Component, animationCurve, isAutoPlay, isAutoDestroyWhenComplete, delay, delayLoop, duration, isResetWhenComplete, loop,
           isPingPong, ease, ignoresTimeScale, subTweens, Play, Pause, Resume, ResetTween, Reverse)
public:
    using Completed = Callback<void(LTweenBase&)>;

    float duration = 1;              // of one cycle, in seconds
    float delay = 0, delayLoop = 0;  // before the first cycle, which shows the start already, and between two of them
    int loop = 0;                    // how often it is repeated; without end below 0
    bool isPingPong = false;         // every repetition runs the other way
    LTweenEase ease = LTweenEase::Linear;
    Curve animationCurve;  // for UseCurve
    bool isAutoPlay = true;
    bool ignoresTimeScale = false;     // runs while the game is paused
    bool isResetWhenComplete = false;  // back to the start
    bool isAutoDestroyWhenComplete = false;
    std::vector<Ref<LTweenBase>> subTweens;  // do what this one is told to do

    Completed OnCompleted, OnUpdateEvent;
    Callback<void(int, LTweenBase&)> OnLoopCompleted;  // with the number of cycles so far

    bool isPlaying = false;
    bool isReverseMode = false;
    float currentTime = 0;  // the part of the present cycle that is shown, before the ease

    virtual void Play();   // goes on when it is under way
    virtual void Pause();  // holds what is seen; the time runs on
    virtual void Resume();
    virtual void Stop(bool p_toEnd);
    virtual void ResetTween();  // stops at the start
    virtual void Reverse();     // from now on towards the old start
    void SetReverseMode(bool p_isReverse);
    virtual void CompleteTween();
    virtual void CallDestroy();

    void UpdateByDeltaTime(float p_seconds);  // each frame does so
    void UpdateRawTime(float p_seconds);      // shows that moment of a cycle, and raises OnUpdateEvent
    void UpdatePercentTime(float p_part);     // likewise by the part of the cycle, without the event

    // Stops the first tween of a kind that an object has.
    template <class Tween> static void Stop(SceneObject& p_object, bool p_toEnd, bool p_destroy) {
        const Ref<Tween> tween = p_object.Get<Tween>();
        if (!tween) return;
        tween->Stop(p_toEnd);
        if (p_destroy) tween->CallDestroy();
    }

    void OnStart() override;
    void OnFrame() override;

protected:
    virtual void UpdateFixTime(float /*p_part*/) {}  // shows the point after that part of the way

private:
    void EndCycle();

    float playTime = 0;  // in the present cycle; below 0 during a delay
    int loopCount = 0;
    bool isStarted = false, isReversePingPong = false;
};

// Up to four tweens that start together.
class LTweenBaseViewer : public Component {
    EXPOSE(LTweenBaseViewer, Component, tween1, tween2, tween3, tween4, tween1Active, tween2Active, tween3Active, tween4Active, Play, ResetTween)
public:
    Ref<LTweenBase> tween1, tween2, tween3, tween4;
    bool tween1Active = false, tween2Active = false, tween3Active = false, tween4Active = false;

    float lastTime = 0;  // when they were played last, in real time

    void Play();
    void ResetTween();

private:
    std::vector<Ref<LTweenBase>> ActiveTweens() const;
};

}  // namespace game
