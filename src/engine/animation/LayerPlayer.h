#pragma once

#include "engine/animation/Animator.h"

namespace engine {

// Plays one animator layer: the current state, cross-faded over those that came before.
class LayerPlayer {
public:
    LayerPlayer(Animator& p_animator, int p_index);

    float weight;

    void Step(float p_seconds, std::vector<const Clip::Event*>& p_due);  // adds the events that are due
    void Lay(Pose& p_pose) const;                                        // over what the layers below have made of it
    void NotifyPlaced();

    void Enter(std::size_t p_state, float p_fade, float p_from = 0);
    StateInfo info() const;
    void GoOnFrom(const LayerPlayer& p_other);  // one of another machine with the same states

private:
    // A time spent in one state.
    struct Stay {
        std::size_t state = 0;
        float seconds = 0, round = 0;  // the second one counts the rounds of clips that walk
        float fade = 0, presence = 1;  // seconds that it takes to come in, and how far it has
        bool isNew = true;
    };
    struct Share {  // of a clip in what a state plays
        const Clip* clip;
        float part;
    };
    using Shares = std::vector<Share>;
    using Reaction = void (StateBehaviour::*)(Animator&, const StateInfo&, int);

    bool Holds(const StateMachine::Condition& p_condition) const;
    const StateMachine::Change* FindChange(const std::vector<StateMachine::Change>& p_changes, bool& p_isTriggered);
    bool UseTriggers(const std::vector<StateMachine::Condition>& p_conditions);  // whether there were any
    void Follow();
    void Advance(Stay& p_stay, float p_seconds, std::vector<const Clip::Event*>& p_due);
    void AddShares(const StateMachine::Motion& p_motion, float p_part, Shares& p_shares) const;
    const Shares& SharesOf(const Stay& p_stay) const;
    void Mix(const Stay& p_stay, const Pose& p_below, Pose& p_pose) const;
    void Notify(Reaction p_method);

    const StateMachine::Layer& layer() const { return machine->layers[static_cast<std::size_t>(index)]; }
    const StateMachine::State& StateOf(const Stay& p_stay) const { return layer().states[p_stay.state]; }

    Animator& animator;
    const Shared<StateMachine> machine;
    const int index;
    std::vector<Stay> stays;                                      // the last one is the present one
    std::vector<std::vector<Shared<StateBehaviour>>> behaviours;  // of each state
};

}  // namespace engine
