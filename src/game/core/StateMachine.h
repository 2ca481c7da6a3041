#pragma once

#include <typeinfo>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::states {

// One state of a StateMachine. It decides which state follows.
class BaseState : public Record {
public:
    explicit BaseState(SceneObject& p_object) : gameObject(&p_object) {}

    // Updates the state in each frame. Returns the class of the next state, such as &typeid(Chasing), or null to stay.
    virtual const std::type_info* Tick() = 0;

protected:
    Ref<SceneObject> gameObject;
};

// Runs the states of its object, one at a time, starting with the first.
class StateMachine : public Component {
    EXPOSE(StateMachine, Component)
public:
    Signal<BaseState&> OnStateChanged;
    Shared<BaseState> currentState;  // setting it raises no event

    void SetStates(std::vector<Shared<BaseState>> p_states) { availableStates = std::move(p_states); }
    void SwitchToNewState(const std::type_info& p_nextState);

    void OnFrame() override;

private:
    std::vector<Shared<BaseState>> availableStates;
};

}  // namespace game::states
