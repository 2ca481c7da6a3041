// Trigger volumes, states, arrays and ranges.
#include <gtest/gtest.h>

#include "engine/object/Register.h"
#include "game/core/ArrayHelper.h"
#include "game/core/ColliderTriggers.h"
#include "game/core/MinMax.h"
#include "game/core/StateMachine.h"
#include "support/Bodies.h"

namespace game::small_parts_test {

TEST(ColliderTriggersTest, ReportsTheFirstOrEveryCollider) {
    for (const bool isOnlyFirst : {true, false}) {
        BoxCollider& gate = MakeBox("Gate", {}, Vector3::ONE);
        gate.isTrigger = true;
        ColliderTriggers& triggers = gate.object().Add<ColliderTriggers>();
        triggers.destroyOnTrigger = isOnlyFirst;
        std::string entered;
        triggers.OnColliderTrigger = [&entered](SceneObject& p_entered) { entered += p_entered.name; };
        for (const char* name : {"A", "B"}) {
            // The boxes overlap the gate, and being kinematic they are not pushed away by one
            // another.
            MakeBox(name, {}, Vector3::ONE).object().Add<RigidBody>().isKinematic = true;
            Frame::Run(0.02f);
        }
        EXPECT_EQ(entered, isOnlyFirst ? "A" : "AB");
        // Removes the gate before the next turn, and before the string its handler refers to goes
        // out of scope.
        ClearScene();
    }
}

using states::BaseState, states::StateMachine;

struct Resting : BaseState {
    using BaseState::BaseState;
    const std::type_info* Tick() override;
};
struct Walking : BaseState {
    using BaseState::BaseState;
    // Tick() returns the type of the state to go to, or null to stay. Each call moves the walker 1
    // m, so the second one reaches z = 2 and asks for Resting.
    const std::type_info* Tick() override {
        gameObject->SetPosition(gameObject->position() + Vector3::FORWARD);
        return gameObject->position().z >= 2 ? &typeid(Resting) : nullptr;
    }
};
// Resting names itself in every frame, which must not count as a change.
const std::type_info* Resting::Tick() { return &typeid(Resting); }

TEST(StateMachineTest, StatesChooseWhatComesNext) {
    SceneObject& walker = SceneObject::Make("Walker");
    StateMachine& machine = walker.Add<StateMachine>();
    int changes = 0;
    machine.OnStateChanged.Add([&changes](BaseState&) { ++changes; });
    // The machine starts with the first state in the list. That start is not reported either, so
    // the one change counted is from Walking to Resting.
    machine.SetStates({std::make_shared<Walking>(walker), std::make_shared<Resting>(walker)});
    RunFrames(5, 0.1f);
    EXPECT_EQ(walker.position().z, 2);
    EXPECT_EQ(changes, 1);
    EXPECT_TRUE(machine.currentState.As<Resting>());
    // BaseState was not among the states given to SetStates().
    EXPECT_THROW(machine.SwitchToNewState(typeid(BaseState)), std::logic_error);
}

TEST(ArrayHelperTest, LeavesTheArrayAloneAtAWrongIndex) {
    std::vector<int> numbers;
    EXPECT_EQ(ArrayHelper::AddArrayElement(numbers, 3), 3);
    ArrayHelper::AddArrayElement(numbers);
    // The array is {3, 0} by now, as an element added without a value is 0. The indexes -1 and 2
    // lie outside and do nothing; index 0 then removes the 3.
    for (const int index : {-1, 2, 0}) ArrayHelper::DeleteArrayElement(numbers, index);
    EXPECT_EQ(numbers, std::vector{0});
}

TEST(MinMaxTest, ChoosesWithinItsEnds) {
    EXPECT_EQ((MinMaxFloat{2, 4}.GetValueFromRatio(0.5f)), 3);
    // Without a limit a ratio of 7 would give 2 + 7 * 2 = 16.
    EXPECT_EQ((MinMaxFloat{2, 4}.GetValueFromRatio(7)), 4);
}

}  // namespace game::small_parts_test
