#pragma once

#include "engine/maths/Curve.h"
#include "engine/object/Callback.h"
#include "engine/object/SceneObject.h"

namespace engine {

// Moves, turns or scales its object from one value to another. It runs while it is enabled, and switches itself off at the end.
class Tweener : public Component {
    EXPOSE(Tweener, Component, from, to, duration, delay, curve)
public:
    Vector3 from, to;
    float duration = 0.25f, delay = 0;
    Curve curve;
    Signal<> EventFinished;

    void Restart();  // from the beginning
    void Finish();   // is at its end at once, if it runs

    void OnFrame() override;

private:
    virtual void Apply(const Vector3& p_value) = 0;
    void Show(float p_part);
    float passed = 0;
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

}  // namespace engine
