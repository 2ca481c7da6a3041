/*
 * Checks that an AnimatorController can show a single layer and swap the state machine of its
 * Animator, and that a state listener reaches a component of the animated object. The listener
 * test needs no running state machine: it calls OnStateEnter() itself.
 */
#include "game/core/AnimatorController.h"

#include <gtest/gtest.h>

#include "engine/object/Register.h"
#include "support/Make.h"

namespace game {

namespace {

TEST(AnimatorControllerTest, PlaysOneLayerAloneAndChangesToAnotherMachine) {
    auto& controller = Make<AnimatorController>(R"({
        "Animator": { "controller": "Human" }, "AnimatorController": { "animatorOverride": ["Animal"] },
    })");
    Animator& animator = *controller.animator;
    ASSERT_GT(animator.layerCount(), 1);
    controller.SetLayer(1);
    EXPECT_EQ(animator.GetLayerWeight(0), 0);
    EXPECT_EQ(animator.GetLayerWeight(1), 1);
    // The index counts within animatorOverride, so 0 means "Animal" and not the "Human" machine it
    // began with.
    controller.ChangeAnimator(0);
    EXPECT_EQ(animator.controller->get(), controller.animatorOverride[0].get());
}

// Counts how often its object enters a state.
class Counter : public Component {
    EXPOSE(Counter, Component)
public:
    int entered = 0;
};
// Registered so that Make() can build the component from its name in the JSON text.
REGISTER(Counter)

class CountingListener : public AnimatorStateListener<Counter> {
    EXPOSE(CountingListener, AnimatorStateListener)
public:
    void OnStateEnter(Animator& p_animator, const StateInfo&, int) override { ++component(p_animator)->entered; }
};

TEST(AnimatorStateListenerTest, StateListenersCallTheAnimatedObject) {
    auto& counter = Make<Counter>(R"({ "Animator": {}, "Counter": {} })");
    CountingListener listener;
    // The listener belongs to no object; component() finds the Counter through the animator it is
    // given.
    for (int i = 0; i < 2; ++i) listener.OnStateEnter(*counter.object().Get<Animator>(), {}, 0);
    EXPECT_EQ(counter.entered, 2);
}

}  // namespace

}  // namespace game
