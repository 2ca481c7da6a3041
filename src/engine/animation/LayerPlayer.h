#pragma once

#include "engine/animation/Animator.h"

namespace engine {

// Plays one animator layer: the current state, cross-faded over those that came before.
class LayerPlayer {
public:
    LayerPlayer(Animator& p_animator, int p_index);

    float weight;

    void Step(float p_seconds, std::vector<const Clip::Event*>& p_due);  // adds the events that are due
    void Lay(Pose& p_pose) const;                                        // blends this layer over the pose of those below
    void NotifyPlaced();
    void Leave();  // tells the behaviours that the state ends, when another player takes the place of this one

    void Enter(std::size_t p_state, float p_fade, float p_from = 0);
    StateInfo info() const;
    void GoOnFrom(const LayerPlayer& p_other);  // takes over the states of a player whose machine has the same ones

private:
    // A state that is playing: the current one, or one that still shows beneath it during a cross-fade.
    struct Stay {
        std::size_t state = 0;
        double seconds = 0, round = 0;  // since the state was entered; cycles that its walking clips have completed
        float fade = 0, presence = 1;   // the length of its cross-fade in seconds, and how far that has come
        bool isNew = true;
    };
    struct Share {  // a clip of a state, with its blend weight
        const Clip* clip;
        float part;
    };
    using Shares = std::vector<Share>;
    using Reaction = void (StateBehaviour::*)(Animator&, const StateInfo&, int);

    bool Holds(const StateMachine::Condition& p_condition) const;
    const StateMachine::Change* FindChange(const std::vector<StateMachine::Change>& p_changes, bool& p_isTriggered);
    bool UseTriggers(const std::vector<StateMachine::Condition>& p_conditions);  // resets the triggers among them; whether there were any
    void Follow(bool p_isFirstStep);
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
    std::vector<Stay> stays;                                      // the last one is the current state
    std::vector<std::vector<Shared<StateBehaviour>>> behaviours;  // of each state
};

}  // namespace engine
