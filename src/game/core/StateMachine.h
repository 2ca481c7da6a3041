#pragma once

#include <typeinfo>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::states {

// One state of a StateMachine. It chooses its own successor.
class BaseState : public Record {
public:
    explicit BaseState(SceneObject& p_object) : gameObject(&p_object) {}

    // Does what is to be done in this frame, and names the class of the next state: &typeid(Chasing), or none to stay.
    virtual const std::type_info* Tick() = 0;

protected:
    Ref<SceneObject> gameObject;
};

// Runs the states of its object, one at a time, from the first one on.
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
