/*
 * Turns the text form of a state machine into parameters, layers, states and transitions. Read
 * fills one MachineText, first from the base file if there is one and then from the machine's own
 * content, and passes the result to a MachineReader. The order of reading matters: names of clips
 * and parameters are resolved while the layers are read, so the clip set and all parameters must
 * be there before. Names that cannot be resolved throw a DataError.
 */
#include "engine/animation/StateMachine.h"

#include "engine/resources/Described.h"

namespace engine {

namespace {

struct MachineText {
    EXPOSE(MachineText, void, use, swap, clips, parameters, soft, layers)
public:
    std::string use, clips;
    Table swap, parameters, soft, layers;
};
REGISTER(MachineText)

struct LayerText {
    EXPOSE(LayerText, void, weight, adds, states, any)
public:
    float weight = 1;
    bool adds = false;
    Table states, any;
};
REGISTER(LayerText)

struct StateText {
    EXPOSE(StateText, void, plays, fade, speed, anywhere, to, behaviours)
public:
    // Kept as a raw value, because it is either the name of a clip or a table that describes a
    // blend.
    Value plays;
    float fade = 0.2f, speed = 1;
    bool anywhere = false;
    Table to, behaviours;
};
REGISTER(StateText)

// Parses the text form of a state machine.
class MachineReader {
public:
    MachineReader(StateMachine& p_machine, const Table& p_swap) : machine(p_machine), swap(p_swap) {}

    // The type of the start value decides the kind: true or false gives a flag, "trigger" a
    // trigger that starts at 0, and a number keeps the default kind. The smoothing times come in a
    // second pass, since each is looked up by name among the parameters declared in the first.
    void ReadParameters(const Table& p_parameters, const Table& p_soft) {
        for (const auto& [name, value] : p_parameters)
            InPlace(name, value.line, [&, &name = name, &value = value] {
                StateMachine::Parameter parameter{name};
                if (value.Is<bool>()) {
                    parameter.kind = StateMachine::Kind::FLAG;
                    // Flags share the float of the numbers: true is stored as 1 and false as 0.
                    parameter.value = value.As<bool>();
                } else if (!value.Is<std::string>()) {
                    parameter.value = value.As<float>();
                } else if (value.As<std::string>() == "trigger") {
                    parameter.kind = StateMachine::Kind::TRIGGER;
                } else {
                    throw DataError("a number, true, false or \"trigger\" belongs here");
                }
                machine.parameters.push_back(parameter);
            });
        for (const auto& [name, value] : p_soft)
            InPlace(name, value.line, [&, &name = name, &value = value] { machine.parameters[ParameterOf(name)].soft = value.As<float>(); });
    }

    void ReadLayer(const LayerText& p_text) {
        StateMachine::Layer& layer = machine.layers.emplace_back();
        layer.weight = p_text.weight;
        layer.isAdded = p_text.adds;
        // All names are gathered before the first state is read, so that a transition can lead to
        // a state further down. An index into stateNames is also one into layer.states, because
        // both follow the order of the same table; ReadState must therefore append one state for
        // each entry.
        stateNames.clear();
        for (const auto& [name, state] : p_text.states) stateNames.push_back(name);
        for (const auto& [name, state] : p_text.states)
            InPlace(name, state.line, [&, &name = name, &state = state] { ReadState(name, state.As<Table>(), layer); });
        InPlace("any", 0, [&] { ReadChanges(p_text.any, layer.changes); });
        if (layer.states.empty()) throw DataError("a layer has at least one state");
    }

private:
    void ReadState(const std::string& p_name, const Table& p_content, StateMachine::Layer& p_layer) {
        StateText text;
        ReadDescribed(p_content, text);
        // The reference holds until the end of the method only because nothing below appends
        // another state to this layer.
        StateMachine::State& state = p_layer.states.emplace_back(StateMachine::State{p_name});
        if (!text.plays.isAbsent()) state.motion = InPlace("plays", text.plays.line, [&] { return ReadMotion(text.plays); });
        state.fade = text.fade;
        state.speed = text.speed;
        state.isAnywhere = text.anywhere;
        state.behaviours = text.behaviours;
        InPlace("to", 0, [&] { ReadChanges(text.to, state.changes); });
    }

    // "Walk", or { "by": "inputPower", "0": "Idle", "1": "Run" }; by two parameters the points are written "0,1".
    StateMachine::Motion ReadMotion(const Value& p_value) const {
        StateMachine::Motion motion;
        if (p_value.Is<std::string>()) {
            const auto& own = p_value.As<std::string>();
            // A derived machine exchanges clips here without repeating the states: if swap maps
            // "Walk" to "Limp", a state that plays "Walk" gets the clip "Limp". The new name is
            // not looked up in swap again.
            const std::string name = swap.Has(own) ? swap.Get<std::string>(own) : own;
            motion.clip = machine.clips->Find(name);
            if (!motion.clip) throw DataError(Text("there is no clip ", name));
            return motion;
        }
        const Table& content = p_value.As<Table>();
        const Value& by = content.Find("by");
        // One name or a list of names is accepted; either way the code below works with a list.
        const auto names = by.Is<Value::List>() ? by.As<std::vector<std::string>>() : std::vector{by.As<std::string>()};
        if (names.size() > 2) throw DataError("clips are mixed by one parameter or two");
        for (const std::string& name : names) motion.parameters.push_back(ParameterOf(name));
        for (const auto& [point, value] : content)
            if (point != "by")
                InPlace(point, value.line, [&, &point = point, &value = value] {
                    Vector2 place;
                    if (names.size() == 1) FromText(point, place.x);
                    else ReadFields(point, ",", place.x, place.y);
                    // points[i] belongs to motions[i], so both lists grow together. For { "by":
                    // "inputPower", "0": "Idle", "1": "Run" } the points have x = 0 and x = 1. The
                    // value may be a table itself, which nests one blend in another.
                    motion.points.push_back(place);
                    motion.motions.push_back(ReadMotion(value));
                });
        return motion;
    }

    // { "Jump": "Jump & isGrounded | verticalVelocity > 2" }
    void ReadChanges(const Table& p_content, std::vector<StateMachine::Change>& p_changes) const {
        for (const auto& [name, value] : p_content)
            InPlace(name, value.line, [&, &name = name, &value = value] {
                const auto state = std::ranges::find(stateNames, name);
                if (state == stateNames.end()) throw DataError("there is no such state in this layer");
                StateMachine::Change& change = p_changes.emplace_back();
                change.state = static_cast<std::size_t>(state - stateNames.begin());
                // Splitting at | first makes & bind more tightly: "Jump & isGrounded |
                // verticalVelocity > 2" becomes two alternatives, one with the conditions Jump and
                // isGrounded, the other with the comparison alone.
                for (const std::string_view alternative : Split(value.As<std::string>(), "|")) {
                    auto& conditions = change.alternatives.emplace_back();
                    for (const std::string_view condition : Split(alternative, "&")) conditions.push_back(ReadCondition(Trim(condition)));
                }
            });
    }

    StateMachine::Condition ReadCondition(const std::string& p_text) const {
        using Test = StateMachine::Condition::Test;
        // The spaces belong to the signs. In "verticalVelocity > 2" the sign is found at 16, so
        // the name is the first 16 characters and the number starts at 19. Written as
        // "verticalVelocity>2", the whole text would be taken for a parameter's name and rejected.
        static constexpr std::pair<std::string_view, Test> TESTS[] = {{" < ", Test::LESS}, {" > ", Test::MORE}, {" = ", Test::EQUAL}};
        for (const auto& [sign, test] : TESTS)
            if (const auto at = p_text.find(sign); at != std::string::npos)
                return {WhatOf(p_text.substr(0, at)), test, FromText<float>(p_text.substr(at + sign.size()))};
        return p_text.starts_with('!') ? StateMachine::Condition{WhatOf(p_text.substr(1)), Test::UNSET} : StateMachine::Condition{WhatOf(p_text)};
    }

    // The two built-in names are tested first, so a condition cannot reach a parameter called
    // "played" or "seconds". Their codes are negative and cannot collide with an index.
    int WhatOf(const std::string& p_name) const {
        if (p_name == "played") return StateMachine::Condition::PLAYED;
        if (p_name == "seconds") return StateMachine::Condition::SECONDS;
        return static_cast<int>(ParameterOf(p_name));
    }

    std::size_t ParameterOf(const std::string& p_name) const {
        const int index = machine.IndexOf(p_name);
        // An unknown name must not get through as -1, since WhatOf would return it and a condition
        // would read it as PLAYED.
        return index >= 0 ? static_cast<std::size_t>(index) : throw DataError(Text("there is no parameter ", p_name));
    }

    StateMachine& machine;
    // Belongs to the caller, as the machine does, so a reader must not outlive the MachineText it
    // was made with.
    const Table& swap;
    // Holds the names of the layer being read, which is why a transition cannot lead into another
    // layer.
    std::vector<std::string> stateNames;
};

}  // namespace

Shared<StateMachine> StateMachine::Find(const std::string& p_name) { return FindDescribed<StateMachine>(p_name); }

void StateMachine::Read(const Table& p_content) {
    MachineText text;
    // Only the machine's own "use" is followed. One inside the base file does not load a further
    // file here.
    base = p_content.Get<std::string>("use");
    if (const std::string file = Text("assets/", FOLDER, "/", base, ".json"); !base.empty())
        InFile(file, [&] { ReadDescribed(ReadJson<Table>(file), text); });
    // Goes into the same object as the base and after it, so that the machine's own entries come
    // on top.
    ReadDescribed(p_content, text);
    if (!text.clips.empty()) clips = ClipSet::FindSet(text.clips);
    MachineReader reader(*this, text.swap);
    InPlace("parameters", 0, [&] { reader.ReadParameters(text.parameters, text.soft); });
    for (const auto& [name, content] : text.layers)
        InPlace(Text("layers/", name), content.line, [&, &content = content] {
            LayerText layer;
            ReadDescribed(content.As<Table>(), layer);
            reader.ReadLayer(layer);
        });
}

// Compares hashes, not texts, and returns the first match. Conditions and blends store this index,
// so the order of the parameters must not change once the layers have been read.
int StateMachine::IndexOf(NameHash p_parameter) const {
    for (std::size_t i = 0; i < parameters.size(); ++i)
        if (parameters[i].name == p_parameter) return static_cast<int>(i);
    return -1;
}

void ReadField(const Value& p_value, const Scope&, Shared<StateMachine>& p_field) {
    p_field = p_value.isAbsent() ? nullptr : StateMachine::Find(p_value.As<std::string>());
}

}  // namespace engine
