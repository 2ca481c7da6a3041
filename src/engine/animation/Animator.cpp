/*
 * Plays a state machine on the objects below its own. Start binds a machine: it carries values
 * over, binds the skeleton and makes one player per layer. OnAnimation then smooths the
 * parameters, steps the players, lays their poses over the stance, shows the result and calls the
 * events last. Since code called on the way may replace the machine, its loops compare it with the
 * one they began with.
 */
#include "engine/animation/Animator.h"

#include "engine/animation/LayerPlayer.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER(StateBehaviour)
REGISTER(Animator)

Animator::Animator() = default;
Animator::~Animator() = default;

// ---- Parameters

void Animator::SetFloat(NameHash p_parameter, float p_value) {
    if (const int index = machine ? machine->IndexOf(p_parameter) : -1; index >= 0) values[static_cast<std::size_t>(index)] = p_value;
}

float Animator::GetFloat(NameHash p_parameter) const {
    const int index = machine ? machine->IndexOf(p_parameter) : -1;
    return index >= 0 ? values[static_cast<std::size_t>(index)] : 0;
}

// ---- States

void Animator::Play(NameHash p_state, int p_layer, float p_from) {
    // Only the first match is entered: without a layer, a state found on layers 0 and 2 starts on
    // layer 0 alone. An unknown state or layer changes nothing.
    for (int i = 0; i < layerCount(); ++i) {
        if (p_layer >= 0 && p_layer != i) continue;
        const auto& states = machine->layers[static_cast<std::size_t>(i)].states;
        const auto state = std::ranges::find_if(states, [&](const auto& p_one) { return p_one.name == p_state; });
        if (state != states.end()) return layers[static_cast<std::size_t>(i)]->Enter(static_cast<std::size_t>(state - states.begin()), 0, p_from);
    }
}

StateInfo Animator::GetState(int p_layer) const {
    return p_layer >= 0 && p_layer < layerCount() ? layers[static_cast<std::size_t>(p_layer)]->info() : StateInfo();
}

int Animator::layerCount() const { return static_cast<int>(layers.size()); }

float Animator::GetLayerWeight(int p_layer) const {
    return p_layer >= 0 && p_layer < layerCount() ? layers[static_cast<std::size_t>(p_layer)]->weight : 0;
}

void Animator::SetLayerWeight(int p_layer, float p_weight) {
    if (p_layer >= 0 && p_layer < layerCount()) layers[static_cast<std::size_t>(p_layer)]->weight = p_weight;
}

// ---- Starting

void Animator::OnCreate() {
    isCreated = true;
    Start(false);
}

void Animator::OnChange() {
    // Other fields change too, so only a different machine leads to a new start.
    if (isCreated && machine.get() != controller->get()) Start(true);
}

void Animator::Rebind() {
    // Without an old machine, Start carries nothing over and applies the initial values again.
    machine = nullptr;
    Start(false);
}

// The id of the state machine that this one is derived from, or its own: machines of one family have the same states.
static const std::string& FamilyOf(const StateMachine& p_machine) { return p_machine.base.empty() ? p_machine.id : p_machine.base; }

void Animator::Start(bool p_keepsStates) {
    const Shared<StateMachine>& next = controller;
    // A machine with the base "Human" and the one with the id "Human" are one family, so playing
    // states go on between them.
    const bool goesOn = p_keepsStates && machine && next && FamilyOf(*machine) == FamilyOf(*next);
    // States are left while machine, values and players still belong together.
    for (std::size_t i = 0; !goesOn && i < layers.size(); ++i) layers[i]->Leave();
    const Shared<StateMachine> before = std::exchange(machine, controller);
    const std::vector<float> oldValues = std::exchange(values, {});
    // Earlier changes in the same frame may have retired players already. With two in the list,
    // the predecessor of layer 0 is number 2.
    const std::size_t firstRetired = retired.size();
    for (auto& layer : std::exchange(layers, {})) retired.push_back(std::move(layer));
    if (!machine) return;
    for (const StateMachine::Parameter& parameter : machine->parameters) {
        // Values are matched by name, as the same parameter may have another index in the new
        // machine.
        const int known = before ? before->IndexOf(parameter.name) : -1;
        values.push_back(known >= 0 ? oldValues[static_cast<std::size_t>(known)] : parameter.value);
    }
    // Only on a fresh start; later these would overwrite what the game has set.
    if (!before)
        for (const auto& [name, value] : parameters) SetFloat(name, value);
    // Smoothed values begin at their goals, so nothing blends in from 0.
    softValues = values;
    skeleton.Bind(object(), *machine->clips->joints);
    for (std::size_t i = 0; i < machine->layers.size(); ++i) {
        layers.push_back(std::make_unique<LayerPlayer>(*this, static_cast<int>(i)));
        if (goesOn) layers[i]->GoOnFrom(*retired[firstRetired + i]);
    }
}

Ref<SceneObject> Animator::GetBone(HumanBone p_bone) const {
    std::string name;
    // A name such as LEFT_FOREARM becomes "LeftForearm".
    for (const std::string_view word : Split(NameOf(p_bone), "_")) name += Text(word[0], ToLower(word.substr(1)));
    return object().FindBelow(Rig::ObjectName(name));
}

// ---- Each frame

void Animator::OnAnimation() {
    const Shared<StateMachine> kept = machine;  // a behaviour or an event may replace the state machine
    if (!kept) return;
    retired.clear();
    // Takes the unscaled time, since the object's movement does not depend on the speed of its
    // animation.
    MeasurePace(Clock::delta());
    const float seconds = Clock::delta() * speed;
    FollowParameters(seconds);
    std::vector<const Clip::Event*> due;
    // Events are only collected here and called after the bones are placed, so that they find this
    // frame's pose.
    for (std::size_t i = 0; machine == kept && i < layers.size(); ++i) layers[i]->Step(seconds, due);
    if (machine == kept) {
        static Pose pose;
        pose = kept->clips->stance;
        for (const auto& layer : layers) layer->Lay(pose);
        skeleton.Show(pose);
    }
    for (std::size_t i = 0; machine == kept && i < layers.size(); ++i) layers[i]->NotifyPlaced();
    for (const Clip::Event* event : due)
        if (isOn()) object().CallOperation(event->operation, event->argument);  // an earlier event may have disabled the animator
}

// Measures the ground speed of the object for the parameter "pace". A teleport does not count as running.
void Animator::MeasurePace(float p_seconds) {
    constexpr float FASTEST = 20, TIME = 0.1f;
    static constexpr NameHash PACE = "pace";
    if (p_seconds <= 0) return;
    // The first call has no earlier place to compare with, so it measures 0.
    const float measured = hasPlace ? (object().position() - lastPosition).flat().length() / p_seconds : 0;
    hasPlace = true;
    lastPosition = object().position();
    // With 0.1 metres in 0.02 seconds, 5 is measured and the pace goes a fifth of the way there,
    // from 0 to 1.
    if (measured < FASTEST) pace = Lerp(pace, measured, p_seconds / TIME);
    if (const int index = machine->IndexOf(PACE); index >= 0) values[static_cast<std::size_t>(index)] = pace;
}

void Animator::FollowParameters(float p_seconds) {
    for (std::size_t i = 0; i < values.size(); ++i) {
        const float time = machine->parameters[i].soft;
        // The exponential makes the result independent of the frame rate: for a soft time of 0.2,
        // one step of 0.2 seconds covers 63 percent of the way, and so do two steps of 0.1.
        softValues[i] = time > 0 ? Lerp(softValues[i], values[i], 1 - std::exp(-p_seconds / time)) : values[i];
    }
}

}  // namespace engine
