#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "game/Engine.h"

namespace game {

// Wraps its object's animator, so that derived classes can intercept the parameters that the game sets.
class AnimatorController : public Component {
    EXPOSE(AnimatorController, Component, animator, animatorOverride)
public:
    Ref<Animator> animator;                              // by default the animator of this object
    std::vector<Shared<StateMachine>> animatorOverride;  // alternative state machines for ChangeAnimator

    void OnCreate() override { Init(); }
    virtual void Init();
    virtual void ChangeAnimator(int p_index);
    virtual void SetLayer(int p_index);  // plays only this layer
    virtual void Play(NameHash p_state) { animator->Play(p_state); }
    virtual void Play(NameHash p_state, int p_layer) { animator->Play(p_state, p_layer); }
    virtual void SetTrigger(NameHash p_parameter) { animator->SetTrigger(p_parameter); }
    virtual void SetFloat(NameHash p_parameter, float p_value) { animator->SetFloat(p_parameter, p_value); }
    virtual float GetFloat(NameHash p_parameter) { return animator->GetFloat(p_parameter); }
    virtual void SetInt(NameHash p_parameter, int p_value) { animator->SetInt(p_parameter, p_value); }
    virtual void SetBool(NameHash p_parameter, bool p_value) { animator->SetBool(p_parameter, p_value); }
    virtual void SetCurrentState(NameHash) {}  // for derived classes that store the current state
};

// The base of state behaviours that notify a component of the animated object:
//     void OnStateEnter(Animator& p_animator, const StateInfo&, int) override { component(p_animator)->StartWalking(); }
template <class T> class AnimatorStateListener : public StateBehaviour {
    EXPOSE(AnimatorStateListener, StateBehaviour)
protected:
    Ref<T> component(const Animator& p_animator) {
        if (!found) found = p_animator.object().Get<T>();
        return found;
    }

private:
    Ref<T> found;
};

}  // namespace game
