#pragma once

#include "engine/maths/Curve.h"
#include "engine/object/Callback.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Action.h"

namespace engine {

// The base of tweens, which animate a property of their object between two values. A tween runs while it is enabled, and disables itself at the end.
class Tweener : public Component {
    EXPOSE(Tweener, Component, from, to, duration, delay, curve, repeat, finished)
public:
    Vector3 from, to;
    float duration = 0.25f, delay = 0;
    Curve curve;
    enum class Repeat { ONCE, LOOP, PING_PONG };  // PING_PONG swings back and forth, each way in `duration`
    Repeat repeat = Repeat::ONCE;                 // a repeating tween never ends, and its delay only shifts the phase
    Action finished;
    Signal<> EventFinished;

    void Restart();                // from the beginning
    void Finish();                 // jumps to the end if it is running
    void Play(bool p_isForwards);  // from the current state to the end, or back to the beginning
    void Reset();                  // to the beginning, without running

    void OnFrame() override;

private:
    virtual void Apply(const Vector3& p_value) = 0;
    float Progress() const;
    void Show();
    void NotifyEnd();
    double passed = 0;  // seconds; some tweens repeat for days
    bool isBackwards = false;
};

class PositionTween final : public Tweener {
    EXPOSE(PositionTween, Tweener)
    void Apply(const Vector3& p_value) override { object().SetLocalPosition(p_value); }
};

class RotationTween final : public Tweener {
    EXPOSE(RotationTween, Tweener)
    void Apply(const Vector3& p_value) override { object().SetLocalRotation(Quaternion::FromEuler(p_value)); }
};

class ScaleTween final : public Tweener {
    EXPOSE(ScaleTween, Tweener)
    void Apply(const Vector3& p_value) override { object().SetLocalScale(p_value); }
};

// Fades the widget on its object. The alpha is the x of both values.
class AlphaTween final : public Tweener {
    EXPOSE(AlphaTween, Tweener)
    void Apply(const Vector3& p_value) override;
};

// Rotates its object for a loading indicator, regardless of the time scale.
class Spin : public Component {
    EXPOSE(Spin, Component, degreesPerSecond)
public:
    float degreesPerSecond = -270;

    void OnFrame() override;
};

}  // namespace engine
