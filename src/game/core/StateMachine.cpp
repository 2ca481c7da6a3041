/*
 * Ticks the current state in each frame and switches to the listed state whose class it returns.
 */
#include "game/core/StateMachine.h"

#include "engine/object/Register.h"

namespace game::states {

REGISTER(StateMachine)

void StateMachine::OnFrame() {
    // The first state starts without OnStateChanged; an empty list makes at() throw.
    if (!currentState) currentState = availableStates.at(0);
    const std::type_info* next = currentState->Tick();
    // A state that returns its own class goes on without an event.
    if (next && *next != typeid(*currentState)) SwitchToNewState(*next);
}

void StateMachine::SwitchToNewState(const std::type_info& p_nextState) {
    for (const Shared<BaseState>& available : availableStates) {
        if (typeid(*available) != p_nextState) continue;
        currentState = available;
        return OnStateChanged(*currentState);
    }
    throw std::logic_error(object().name + " has no state " + ReadableName(p_nextState));
}

}  // namespace game::states
