#include "game/core/StateMachine.h"

#include "engine/object/Register.h"

namespace game::states {

REGISTER(StateMachine)

void StateMachine::OnFrame() {
    if (!state) state = availableStates.at(0);
    const std::type_info* next = state->Tick();
    if (next && *next != typeid(*state)) SwitchToNewState(*next);
}

void StateMachine::SwitchToNewState(const std::type_info& p_nextState) {
    for (const Shared<BaseState>& available : availableStates) {
        if (typeid(*available) != p_nextState) continue;
        state = available;
        return OnStateChanged(*state);
    }
    throw std::logic_error(object().name + " has no state " + ReadableName(p_nextState));
}

}  // namespace game::states
