/*
 * Runs one layer of a state machine as a stack of playing states, the oldest first. Step enters
 * state 0 the first time, follows a transition, advances the clocks of the stacked states,
 * collects due clip events and drops states that are covered. Lay then blends the clips within
 * each state, the states over each other, and the result onto the pose it is given. Conditions and
 * blend weights read the animator's values, and Notify tells the behaviours of the current state
 * what happens to it.
 */
#include "engine/animation/LayerPlayer.h"

#include "engine/maths/SmoothStep.h"
#include "engine/resources/Described.h"

namespace engine {

// An unknown class, one that cannot be made and one that is no state behaviour all end in the same
// error, so the type is known to exist when the fields are read.
static Shared<StateBehaviour> MakeBehaviour(const std::string& p_class, const Value& p_fields) {
    const ClassInfo* type = ClassInfo::Find(p_class);
    const Shared<Record> made = type && type->makeRecord ? type->makeRecord() : nullptr;
    const Shared<StateBehaviour> behaviour = made.As<StateBehaviour>();
    if (!behaviour) throw DataError(Text("there is no state behaviour ", p_class), p_fields.line);
    type->Read(p_fields.As<Table>(), OwnFileScope(), made.get());
    return behaviour;
}

LayerPlayer::LayerPlayer(Animator& p_animator, int p_index) : animator(p_animator), machine(p_animator.machine), index(p_index) {
    weight = layer().weight;
    for (const StateMachine::State& state : layer().states) {
        // States without behaviours get an empty entry too, because the list is indexed by the
        // state's number.
        auto& own = behaviours.emplace_back();
        for (const auto& [name, fields] : state.behaviours) own.push_back(MakeBehaviour(name, fields));
    }
}

// ---- Which state

void LayerPlayer::Enter(std::size_t p_state, float p_fade, float p_from) {
    // Comes first, while the last entry is still the old state, so that its behaviours are the
    // ones told of the exit.
    Leave();
    Stay stay{p_state};
    // The first state has nothing to fade over. A fade of 0 means full presence at once, which
    // also keeps Advance from dividing by it.
    stay.fade = stays.empty() ? 0 : p_fade;
    stay.presence = stay.fade > 0 ? 0.f : 1.f;
    // The start is given as a fraction of the strongest clip: 0.25 of a clip of 2 seconds is 0.5
    // seconds.
    if (const Shares& shares = SharesOf(stay); !shares.empty()) stay.seconds = p_from * shares[0].clip->length;
    stay.round = p_from;
    if (stay.presence == 1) stays.clear();
    stays.push_back(stay);
    Notify(&StateBehaviour::OnStateEnter);
}

// The clocks and fades come along, and no enter or exit is raised. States are kept by number, so
// both machines must list them in the same order.
void LayerPlayer::GoOnFrom(const LayerPlayer& p_other) {
    stays = p_other.stays;
    behaviours = p_other.behaviours;  // they may hold what they have started in this state
    weight = p_other.weight;
}

StateInfo LayerPlayer::info() const {
    if (stays.empty()) return {};
    const Stay& stay = stays.back();
    const Shares& shares = SharesOf(stay);
    // Counts cycles without wrapping: 3 seconds into a clip of 2 seconds gives 1.5.
    const float played = shares.empty() ? 0 : shares[0].clip->stride > 0 ? stay.round : stay.seconds / shares[0].clip->length;
    return {StateOf(stay).name, played, static_cast<float>(stay.seconds)};
}

// Takes the first transition whose conditions are met. Those from any state come before those of the current state; one that leads back to the
// current state restarts it only if a trigger caused it. In the first step nothing has been seen yet that could fade out.
void LayerPlayer::Follow(bool p_isFirstStep) {
    bool isTriggered = false;
    const StateMachine::Change* change = FindChange(layer().changes, isTriggered);
    // As long as such a transition holds, the current state's own transitions are not looked at.
    if (change && change->state == stays.back().state && !isTriggered) return;
    if (!change) change = FindChange(StateOf(stays.back()).changes, isTriggered);
    if (change) Enter(change->state, p_isFirstStep ? 0 : layer().states[change->state].fade);
}

// The order of the transitions is their priority. One alternative is enough, but all conditions
// within it must hold, and only the triggers of that alternative are used up.
const StateMachine::Change* LayerPlayer::FindChange(const std::vector<StateMachine::Change>& p_changes, bool& p_isTriggered) {
    for (const StateMachine::Change& change : p_changes)
        for (const auto& conditions : change.alternatives)
            if (std::ranges::all_of(conditions, [this](const auto& p_condition) { return Holds(p_condition); })) {
                p_isTriggered = UseTriggers(conditions);
                return &change;
            }
    return nullptr;
}

bool LayerPlayer::UseTriggers(const std::vector<StateMachine::Condition>& p_conditions) {
    bool isTriggered = false;
    for (const auto& [parameter, test, value] : p_conditions) {
        if (parameter < 0 || test != StateMachine::Condition::Test::SET) continue;
        if (machine->parameters[static_cast<std::size_t>(parameter)].kind != StateMachine::Kind::TRIGGER) continue;
        animator.values[static_cast<std::size_t>(parameter)] = 0;
        isTriggered = true;
    }
    return isTriggered;
}

// Needs a current state, which Step ensures by entering one before it calls Follow.
bool LayerPlayer::Holds(const StateMachine::Condition& p_condition) const {
    using Condition = StateMachine::Condition;
    const float value = p_condition.parameter == Condition::PLAYED    ? info().played
                        : p_condition.parameter == Condition::SECONDS ? stays.back().seconds
                                                                      : animator.values[static_cast<std::size_t>(p_condition.parameter)];
    switch (p_condition.test) {
        case Condition::Test::SET: return value != 0;
        case Condition::Test::UNSET: return value == 0;
        case Condition::Test::LESS: return value < p_condition.value;
        case Condition::Test::MORE: return value > p_condition.value;
        case Condition::Test::EQUAL: return std::abs(value - p_condition.value) < 0.001f;
    }
    return false;
}

// ---- Time

void LayerPlayer::Step(float p_seconds, std::vector<const Clip::Event*>& p_due) {
    const bool isFirstStep = stays.empty();
    if (isFirstStep) {
        Enter(0, 0);
        static float shift = 0;
        // The shift is shared by all players and runs 6.18, 2.36, 8.54 and so on, so that players
        // starting together are not in step.
        if (layer().states[0].isAnywhere) stays.back().seconds = shift = std::fmod(shift + 6.18034f, 10.f);
    }
    Follow(isFirstStep);
    for (Stay& stay : stays) Advance(stay, p_seconds, p_due);
    const auto covering = std::find_if(stays.rbegin(), stays.rend(), [](const Stay& p_stay) { return p_stay.presence == 1; });
    // The newest fully present state is kept and all before it go: of the presences 1, 0.4, 1 and
    // 0.3, the last two remain.
    if (covering != stays.rend()) stays.erase(stays.begin(), std::prev(covering.base()));  // the states beneath a fully faded-in one are invisible
    Notify(&StateBehaviour::OnStateUpdate);
    Notify(&StateBehaviour::OnStateMove);
}

// Clips that walk are played as fast as their owner moves over the ground, so that no foot slides.
void LayerPlayer::Advance(Stay& p_stay, float p_seconds, std::vector<const Clip::Event*>& p_due) {
    constexpr float STANDING = 0.2f, SLOWEST = 0.5f, FASTEST = 1.8f;
    const float seconds = p_seconds * StateOf(p_stay).speed;
    const double secondsBefore = p_stay.seconds, roundBefore = p_stay.round;
    const Shares& shares = SharesOf(p_stay);
    // The cycle rate is averaged over the walking clips alone, but in the pace the other clips
    // count as standing still.
    float walking = 0, rounds = 0, pace = 0;
    for (const auto& [clip, part] : shares) {
        if (clip->stride <= 0) continue;
        walking += part;
        rounds += part / clip->length;
        pace += part * clip->stride / clip->length;
    }
    p_stay.seconds += seconds;
    // All walking clips of the state share this one cycle count, so their steps stay aligned. With
    // a blended pace of 1.5 and an owner moving at 3, the ratio of 2 is limited to 1.8.
    if (walking > 0) p_stay.round += seconds * rounds / walking * (animator.pace > STANDING ? std::clamp(animator.pace / pace, SLOWEST, FASTEST) : 1);
    // The fade uses the unscaled time, so the speed of the state does not change how long it
    // takes.
    if (p_stay.presence < 1) p_stay.presence = std::min(p_stay.presence + p_seconds / p_stay.fade, 1.f);

    // Only the strongest clip raises events, so blended clips do not each raise their own.
    if (shares.empty() || shares[0].clip->events.empty()) return;
    const Clip& clip = *shares[0].clip;
    const double before = clip.stride > 0 ? roundBefore * clip.length : secondsBefore;
    const double now = clip.stride > 0 ? p_stay.round * clip.length : p_stay.seconds;
    for (const Clip::Event* event : clip.EventsBetween(std::exchange(p_stay.isNew, false) ? before - 1e-4 : before, now)) p_due.push_back(event);
}

// ---- The pose

// The clips of a state with their current weights, the strongest first. Valid until the next call.
const LayerPlayer::Shares& LayerPlayer::SharesOf(const Stay& p_stay) const {
    static Shares shares;
    shares.clear();
    AddShares(StateOf(p_stay).motion, 1, shares);
    // Only the first place is settled; the other clips are in no particular order.
    for (std::size_t i = 1; i < shares.size(); ++i)
        if (shares[i].part > shares[0].part) std::swap(shares[i], shares[0]);
    return shares;
}

// The blend weight of the clip at one point of a blend space: it falls as the value moves towards any of the other points.
static float Closeness(const std::vector<Vector2>& p_points, std::size_t p_point, const Vector2& p_value) {
    float closeness = 1;
    for (std::size_t i = 0; i < p_points.size(); ++i) {
        if (i == p_point) continue;
        const Vector2 offset = p_points[i] - p_points[p_point], gone = p_value - p_points[p_point];
        // Measures how far the value has gone towards the other point. With points at 0 and 2, a
        // value of 0.5 gives them 0.75 and 0.25. The points must differ, since their squared
        // distance is the divisor.
        closeness = std::min(closeness, 1 - (offset.x * gone.x + offset.y * gone.y) / (offset.x * offset.x + offset.y * offset.y));
    }
    return std::max(closeness, 0.f);
}

void LayerPlayer::AddShares(const StateMachine::Motion& p_motion, float p_part, Shares& p_shares) const {
    if (p_motion.clip) p_shares.push_back({p_motion.clip.get(), p_part});
    if (p_motion.motions.empty()) return;
    // A missing second parameter counts as 0, so blends along one axis work the same way.
    const auto value = [&](std::size_t p_axis) { return p_axis < p_motion.parameters.size() ? animator.softValues[p_motion.parameters[p_axis]] : 0; };
    const Vector2 now{value(0), value(1)};
    float sum = 0;
    for (std::size_t i = 0; i < p_motion.points.size(); ++i) sum += Closeness(p_motion.points, i, now);
    // The closenesses need not add up to 1, hence the division by their sum. Nested motions
    // multiply their parts, and tiny ones are dropped.
    for (std::size_t i = 0; i < p_motion.points.size(); ++i)
        if (const float part = Closeness(p_motion.points, i, now) / sum; part > 0.001f) AddShares(p_motion.motions[i], p_part * part, p_shares);
}

void LayerPlayer::Mix(const Stay& p_stay, const Pose& p_below, Pose& p_pose) const {
    static Pose one;
    p_pose = p_below;
    float sum = 0;
    for (const auto& [clip, part] : SharesOf(p_stay)) {
        const float time = clip->stride > 0  ? (p_stay.round - std::floor(p_stay.round)) * clip->length
                           : clip->isLooping ? std::fmod(p_stay.seconds, clip->length)
                                             : p_stay.seconds;
        sum += part;
        if (sum == part) {
            clip->Apply(time, p_pose);
            continue;
        }
        one = p_below;
        clip->Apply(time, one);
        // Keeps a running average: parts of 0.5, 0.3 and 0.2 are mixed in at 1, 0.375 and 0.2,
        // which leaves each with its own part.
        for (std::size_t i = 0; i < one.size(); ++i) p_pose[i] = Lerp(p_pose[i], one[i], part / sum);
    }
}

void LayerPlayer::Lay(Pose& p_pose) const {
    const auto isEmpty = [this](const Stay& p_stay) { return SharesOf(p_stay).empty(); };
    // With no states this returns as well, so the first one can be read below.
    if (weight <= 0 || std::ranges::all_of(stays, isEmpty)) return;
    static Pose below, mixed, next;
    // An added layer is mixed over an empty pose, so that the result holds only its own offsets,
    // which the last loop puts on top of the given pose.
    if (layer().isAdded) below.assign(p_pose.size(), {});
    else below = p_pose;
    // The oldest state counts as fully there, whatever its presence; the later ones are faded in
    // over it.
    Mix(stays[0], below, mixed);
    for (std::size_t i = 1; i < stays.size(); ++i) {
        Mix(stays[i], below, next);
        const float part = SmoothStep(stays[i].presence);
        for (std::size_t joint = 0; joint < next.size(); ++joint) mixed[joint] = Lerp(mixed[joint], next[joint], part);
    }
    for (std::size_t i = 0; i < p_pose.size(); ++i) {
        const Offset now = weight >= 1 ? mixed[i] : Lerp(below[i], mixed[i], weight);
        Offset& pose = p_pose[i];
        pose = layer().isAdded ? Offset{pose.move + now.move, pose.turn * now.turn, Scale(pose.scale, now.scale)} : now;
    }
}

// ---- Behaviours

void LayerPlayer::Notify(Reaction p_method) {
    if (stays.empty()) return;  // it has not stepped yet
    const std::size_t state = stays.back().state;
    if (behaviours[state].empty()) return;
    // Taken once before the calls, so that each behaviour gets the same information.
    const StateInfo current = info();
    for (const Shared<StateBehaviour>& behaviour : behaviours[state]) Guard(animator, [&] { ((*behaviour).*p_method)(animator, current, index); });
}

void LayerPlayer::NotifyPlaced() { Notify(&StateBehaviour::OnStateIK); }
void LayerPlayer::Leave() { Notify(&StateBehaviour::OnStateExit); }

}  // namespace engine
