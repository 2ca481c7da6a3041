#pragma once

#include "engine/render/Renderer.h"
#include "engine/ui/Sprite.h"
#include "game/ui/tweens/LTweenBase.h"

namespace game {

// The settings of a tween:
//     LTweenScale::Play(&icon, {.from = Vector3::ONE * 0.7f, .to = Vector3::ONE, .time = 0.3f});
template <class Value> struct LTweenStart {
    Value from{}, to{};
    float time = 1, delay = 0;
    LTweenEase ease = LTweenEase::Linear;
    LTweenBase::Completed onComplete;
    bool autoDestroyWhenComplete = true;
    bool replaceCurrentTween = false;  // true: replaces a tween of the same class on the object; false: both run
    int loop = 0;
    bool isPingPong = false;
};

// The base of tweens for values of one type.
template <class Value> class LTweenOf : public LTweenBase {
    EXPOSE(LTweenOf, LTweenBase, from, to)
public:
    Value from{}, to{};
    Value current{};  // the present value

    // Sets the duration from the distance between the values. p_timePerRange is in seconds per unit.
    void GetTimeFromRange(float p_timePerRange) {
        if constexpr (std::same_as<Value, float>) duration = std::abs(to - from) * p_timePerRange;
        else duration = Distance(from, to) * p_timePerRange;
    }

    void Reverse() override {
        std::swap(from, to);
        LTweenBase::Reverse();
    }

protected:
    virtual void ShowValue() {}

private:
    void UpdateFixTime(float p_part) override {
        current = from + (to - from) * p_part;
        ShowValue();
    }
};

// The base of tweens that write their value to an object or one of its components.
template <class Tween, class Value, class Target> class LTweenOn : public LTweenOf<Value> {
    EXPOSE(LTweenOn, LTweenOf<Value>, target)
public:
    Ref<Target> target;  // by default that of this object

    using LTweenBase::Play;
    static Ref<Tween> Play(Ref<Target> p_target, const LTweenStart<Value>& p_start) {  // null without a target
        const Ref<Tween> tween = Make(p_target, p_start.replaceCurrentTween);
        if (tween) tween->Play(p_start);
        return tween;
    }
    void Play(const LTweenStart<Value>& p_start);

    void OnStart() override {
        if (!target) target = FindOwn();
        LTweenBase::OnStart();
    }

protected:
    static Ref<Tween> Make(Ref<Target> p_target, bool p_isReplacing);

private:
    Ref<Target> FindOwn() const {
        if constexpr (std::same_as<Target, SceneObject>) return &this->object();
        else return this->object().template Get<Target>();
    }
    static SceneObject& ObjectOf(Target& p_target) {
        if constexpr (std::same_as<Target, SceneObject>) return p_target;
        else return p_target.object();
    }
};

class LTweenPosition : public LTweenOn<LTweenPosition, Vector3, SceneObject> {
    EXPOSE(LTweenPosition, LTweenOn, updateLocalPosition)
public:
    bool updateLocalPosition = true;  // false: in world space

    static Ref<LTweenPosition> PlayWorldPos(Ref<SceneObject> p_target, const LTweenStart<Vector3>& p_start);

private:
    void ShowValue() override { updateLocalPosition ? target->SetLocalPosition(current) : target->SetPosition(current); }
};

class LTweenScale : public LTweenOn<LTweenScale, Vector3, SceneObject> {
    EXPOSE(LTweenScale, LTweenOn)
    void ShowValue() override { target->SetLocalScale(current); }
};

// Interpolates the three Euler angles in degrees, each of them linearly.
class LTweenRotation : public LTweenOn<LTweenRotation, Vector3, SceneObject> {
    EXPOSE(LTweenRotation, LTweenOn)
    void ShowValue() override { target->SetLocalRotation(Quaternion::FromEuler(current)); }
};

class LTweenAlphaUIWidget : public LTweenOn<LTweenAlphaUIWidget, float, Widget> {
    EXPOSE(LTweenAlphaUIWidget, LTweenOn)
    void ShowValue() override { target->alpha = current; }
};

class LTweenWidthUIWidget : public LTweenOn<LTweenWidthUIWidget, float, Widget> {
    EXPOSE(LTweenWidthUIWidget, LTweenOn)
    void ShowValue() override { target->SetWidth(static_cast<float>(Truncate(current))); }
};

class LTweenFillUIWidget : public LTweenOn<LTweenFillUIWidget, float, Sprite> {
    EXPOSE(LTweenFillUIWidget, LTweenOn)
    void ShowValue() override { target->fill = current; }
};

class LTweenRendererAlpha : public LTweenOn<LTweenRendererAlpha, float, SurfaceRenderer> {
    EXPOSE(LTweenRendererAlpha, LTweenOn)
    void ShowValue() override { target->OwnMaterial().color.a = current; }
};

// Tweens a number, which other code reads.
class LTweenNumber : public LTweenOf<float> {
    EXPOSE(LTweenNumber, LTweenOf)
};

template <class Tween, class Value, class Target> Ref<Tween> LTweenOn<Tween, Value, Target>::Make(Ref<Target> p_target, bool p_isReplacing) {
    if (!p_target) return nullptr;
    SceneObject& object = ObjectOf(*p_target);
    if (p_isReplacing) LTweenBase::Stop<Tween>(object, false, true);
    Tween& tween = object.Add<Tween>();
    tween.target = p_target;
    return &tween;
}

template <class Tween, class Value, class Target> void LTweenOn<Tween, Value, Target>::Play(const LTweenStart<Value>& p_start) {
    this->from = p_start.from;
    this->to = p_start.to;
    this->duration = p_start.time;
    this->delay = p_start.delay;
    this->ease = p_start.ease;
    this->loop = p_start.loop;
    this->isPingPong = p_start.isPingPong;
    this->OnCompleted = p_start.onComplete;
    this->isAutoDestroyWhenComplete = p_start.autoDestroyWhenComplete;
    this->isAutoPlay = false;
    this->Play();
}

}  // namespace game
