#pragma once

#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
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

// Plays a sound when its state is entered: the avatars of others are heard as one's own.
class SoundBehaviour final : public StateBehaviour {
    EXPOSE(SoundBehaviour, StateBehaviour, sound, endsWithState)
public:
    std::string sound;
    bool endsWithState = false;

    void OnStateEnter(Animator& p_animator, const StateInfo& p_state, int p_layer) override;
    void OnStateExit(Animator& p_animator, const StateInfo& p_state, int p_layer) override;

private:
    Ref<Sound> playing;
};

}  // namespace game
