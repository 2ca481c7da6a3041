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

    enum class Kind { NUMBER, FLAG, TRIGGER };  // a trigger stays set until a change uses it
    struct Parameter {
        NameHash name;
        Kind kind = Kind::NUMBER;
        float value = 0;  // at the start
        float soft = 0;   // about how many seconds blends take to follow it
    };

    // A clip, or several that are mixed by one parameter or two.
    struct Motion {
        Shared<Clip> clip;
        std::vector<std::size_t> parameters;
        std::vector<Vector2> points;  // where each of these is played alone
        std::vector<Motion> motions;
    };

    struct Condition {
        enum class Test { SET, UNSET, LESS, MORE, EQUAL };
        int parameter = 0;  // or one of these two
        Test test = Test::SET;
        float value = 0;
        static constexpr int PLAYED = -1;   // how often the state's clip has been played through, 0.5 after half of it
        static constexpr int SECONDS = -2;  // in the state
    };
    struct Change {
        std::size_t state = 0;
        std::vector<std::vector<Condition>> alternatives;  // all conditions of one of them must hold
    };

    struct State {
        NameHash name;
        Motion motion;
        float fade = 0.2f;  // seconds in which it takes over from the one before
        float speed = 1;
        bool isAnywhere = false;  // begins somewhere in its round, so that many are not alike
        std::vector<Change> changes;
        Table behaviours;  // their classes and fields
    };
    struct Layer {
        float weight = 1;
        bool isAdded = false;         // to what lies below it, instead of covering that
        std::vector<float> joints;    // how much of each it moves; empty: all
        std::vector<State> states;    // the first one is where it starts
        std::vector<Change> changes;  // out of any state, the most important first
    };

    Shared<ClipSet> clips;
    std::vector<Parameter> parameters;
    std::vector<Layer> layers;  // each over those before it

    // Another one that it has taken everything from but some clips. Whoever changes between the two goes on in the same states.
    std::string base;

    static Shared<StateMachine> Find(const std::string& p_name);
    void Read(const Table& p_content);

    int IndexOf(NameHash p_parameter) const;  // -1 without one
};

void ReadField(const Value& p_value, const Scope& p_scope, Shared<StateMachine>& p_field);  // by its name

}  // namespace engine
