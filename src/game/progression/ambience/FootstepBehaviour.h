#pragma once

#include "engine/animation/Animator.h"
#include "game/Engine.h"

namespace game {

class CharacterLocomotion;

// The footsteps of an animator state in which a character walks or lands. The clips have a step at the beginning and one in the middle.
class FootstepBehaviour final : public StateBehaviour {
    EXPOSE(FootstepBehaviour, StateBehaviour, isLanding)
public:
    bool isLanding = false;  // both feet step at the beginning only

    void OnStateEnter(Animator& p_animator, const StateInfo& p_state, int p_layer) override;
    void OnStateUpdate(Animator& p_animator, const StateInfo& p_state, int p_layer) override;

private:
    Ref<CharacterLocomotion> locomotion;
    int count = 0;  // steps since the state was entered
};

// Plays a sound when its state is entered.
class SoundBehaviour final : public StateBehaviour {
    EXPOSE(SoundBehaviour, StateBehaviour, sound)
public:
    std::string sound;

    void OnStateEnter(Animator& p_animator, const StateInfo& p_state, int p_layer) override;
};

}  // namespace game
