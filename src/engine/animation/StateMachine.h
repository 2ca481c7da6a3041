#pragma once

#include <string>
#include <vector>

#include "engine/animation/Clip.h"
#include "engine/animation/NameHash.h"

namespace engine {

// An animation state machine: states with their clips, and transitions whose conditions read the game's parameters. "Human" is
// assets/Animators/Human.json (docs/animation.md).
class StateMachine final : public Asset {
public:
    static constexpr const char* FOLDER = "Animators";

    enum class Kind { NUMBER, FLAG, TRIGGER };  // a trigger stays set until a transition uses it
    struct Parameter {
        NameHash name;
        Kind kind = Kind::NUMBER;
        float value = 0;  // at the start
        float soft = 0;   // smoothing: about how many seconds blends take to follow it
    };

    // A clip, or a blend space: several motions that are mixed by one parameter or two.
    struct Motion {
        Shared<Clip> clip;
        std::vector<std::size_t> parameters;
        std::vector<Vector2> points;  // the parameter values at which each motion is played alone
        std::vector<Motion> motions;
    };

    struct Condition {
        enum class Test { SET, UNSET, LESS, MORE, EQUAL };
        int parameter = 0;  // an index, PLAYED or SECONDS
        Test test = Test::SET;
        float value = 0;
        static constexpr int PLAYED = -1;   // how often the state's clip has been played through, 0.5 after half of it
        static constexpr int SECONDS = -2;  // seconds since the state was entered
    };
    // A transition to another state.
    struct Change {
        std::size_t state = 0;
        std::vector<std::vector<Condition>> alternatives;  // all conditions of one of them must hold
    };

    struct State {
        NameHash name;
        Motion motion;
        float fade = 0.2f;  // seconds of the cross-fade from the state before
        float speed = 1;
        bool isAnywhere = false;  // each animator starts at another point of the clip, so that a crowd does not move in step
        std::vector<Change> changes;
        Table behaviours;  // class names of the behaviours, with their fields
    };
    struct Layer {
        float weight = 1;
        bool isAdded = false;         // additive; otherwise it overrides the layers below
        std::vector<State> states;    // it starts in the first one
        std::vector<Change> changes;  // from any state, by priority
    };

    Shared<ClipSet> clips;
    std::vector<Parameter> parameters;
    std::vector<Layer> layers;  // from the bottom to the top

    // The id of the machine that this one is derived from, with other clips. An animator that changes from one to the other stays in its states.
    std::string base;

    static Shared<StateMachine> Find(const std::string& p_name);
    void Read(const Table& p_content);

    int IndexOf(NameHash p_parameter) const;  // -1 for an unknown one
};

void ReadField(const Value& p_value, const Scope& p_scope, Shared<StateMachine>& p_field);  // by its name

}  // namespace engine
