#include "engine/object/Scheduler.h"

#include <algorithm>
#include <map>
#include <vector>

#include "engine/data/EnumTable.h"
#include "engine/object/SceneObject.h"

namespace engine {

namespace {

struct DelayedCall {
    Ref<const Object> owner;
    double due;
    Callback<void()> call;
    float interval;  // below 0 for a single call
    int number = 0;  // counts up in the order of creation
};

struct RunningRoutine {
    Ref<Component> owner;
    Routine routine;
};

constexpr EnumTable<Step, void (Component::*)()> METHODS({&Component::OnStart, &Component::OnPhysicsStep, &Component::OnFrame,
                                                          &Component::OnAnimation, &Component::OnLateFrame, &Component::OnConstraint,
                                                          &Component::OnOverlay, &Component::OnQuit});

// The components that override one step, by the ORDER of their classes and then by their creation. Components are removed before they are deleted.
using Turns = std::map<int, std::vector<Component*>>;
EnumTable<Step, Turns> steppers;
std::vector<DelayedCall> calls;  // sorted by the time at which they are due
int callCount = 0;
std::vector<RunningRoutine> routines;
std::vector<Ref<SceneObject>> markedObjects;
std::vector<Ref<Component>> markedComponents;
bool isAnyoneLeaving = false;  // whether components have been destroyed that are still listed in `steppers`

}  // namespace

// ---- Steps

void Scheduler::Add(Component& p_component) {
    const ClassInfo& type = p_component.classInfo();
    for (const Step step : {Step::PHYSICS, Step::FRAME, Step::ANIMATION, Step::LATE_FRAME, Step::CONSTRAINT, Step::OVERLAY, Step::QUIT})
        if (type.steps >> static_cast<int>(step) & 1) steppers[step][type.order].push_back(&p_component);
}

void Scheduler::AwaitStart(Component& p_component) {
    if (p_component.classInfo().steps) steppers[Step::START][p_component.classInfo().order].push_back(&p_component);
}

void Scheduler::RunStartSteps() {
    for (auto& [order, waiting] : steppers[Step::START]) {
        for (std::size_t i = 0; i < waiting.size(); ++i) {  // a start step may add further components
            Component& component = *waiting[i];
            if (component.on && !std::exchange(component.isStarted, true)) Run(component, &Component::OnStart);
        }
        waiting.clear();  // disabled ones are added again when they are enabled
    }
}

void Scheduler::RunSteps(Step p_step) {
    const auto run = [method = METHODS[p_step]](const std::vector<Component*>& p_components) {
        for (std::size_t i = 0; i < p_components.size(); ++i)
            if (p_components[i]->on && p_components[i]->isStarted) Run(*p_components[i], method);
    };
    Turns& turns = steppers[p_step];
    if (p_step == Step::LATE_FRAME)
        for (auto turn = turns.rbegin(); turn != turns.rend(); ++turn) run(turn->second);
    else
        for (const auto& turn : turns) run(turn.second);
}

void Scheduler::Run(Component& p_component, void (Component::*p_method)()) {
    Guard(p_component, [&] { (p_component.*p_method)(); });
}

// ---- Delayed calls

static void Schedule(DelayedCall p_call) {
    p_call.number = ++callCount;
    const auto isBefore = [](const DelayedCall& p_one, const DelayedCall& p_other) { return p_one.due < p_other.due; };
    calls.insert(std::upper_bound(calls.begin(), calls.end(), p_call, isBefore), std::move(p_call));
}

void Scheduler::CallLater(const Object& p_owner, float p_seconds, Callback<void()> p_call, float p_interval) {
    Schedule({&p_owner, Clock::timeIn(p_seconds), std::move(p_call), p_interval});
}

void Scheduler::CancelCalls(const Object& p_owner, const Callback<void()>* p_call) {
    std::erase_if(calls, [&](const DelayedCall& p_delayed) { return p_delayed.owner == &p_owner && (!p_call || p_delayed.call == *p_call); });
}

void Scheduler::RunCalls() {
    const int newest = callCount;  // calls that are added now wait for the next frame
    const auto isOld = [newest](const DelayedCall& p_call) { return p_call.number <= newest; };
    for (;;) {  // searches again each time, since a call may cancel others
        const auto next = std::ranges::find_if(calls, isOld);
        if (next == calls.end() || !Clock::isPast(next->due)) return;
        DelayedCall call = std::move(*next);
        calls.erase(next);
        if (!call.owner) continue;
        if (call.interval >= 0) {  // repeats at its interval, but at most once a frame
            call.due = std::max(call.due + call.interval, Clock::time());
            Schedule(call);
        }
        Guard(call.call, [&] { call.call(); });
    }
}

// ---- Routines

Routine Scheduler::StartRoutine(Component& p_owner, Routine p_routine) {
    if (p_owner.destroyed || !p_owner.object().isActive()) {
        Guard(p_owner, [&] { throw std::logic_error(Text("an inactive object starts no ", p_routine.state->name)); });
        p_routine.Stop();
        return p_routine;
    }
    routines.push_back({&p_owner, p_routine});
    Guard(p_owner, [&] { p_routine.Resume(); });
    return p_routine;
}

void Scheduler::RunRoutines(Routine::Moment p_moment) {
    const std::size_t count = routines.size();  // a routine may start further ones
    for (std::size_t i = 0; i < count; ++i) {
        auto [owner, routine] = routines[i];
        if (routine.isRunning()) Guard(*owner, [&, &routine = routine] { routine.Run(p_moment); });
    }
    std::erase_if(routines, [](const RunningRoutine& p_running) { return !p_running.routine.isRunning(); });
}

void Scheduler::StopRoutines(const Component& p_owner, std::string_view p_name) {
    for (std::size_t i = 0; i < routines.size(); ++i) {
        auto [owner, routine] = routines[i];
        if (owner.Get() == &p_owner && routine.isRunning() && (p_name.empty() || routine.state->name == p_name)) routine.Stop();
    }
}

// ---- Destroying

void Scheduler::Mark(Component& p_component) { markedComponents.push_back(&p_component); }
void Scheduler::Mark(SceneObject& p_object) { markedObjects.push_back(&p_object); }

void Scheduler::Leave(const Component& p_component) { isAnyoneLeaving |= p_component.classInfo().steps != 0; }

void Scheduler::DestroyMarked() {
    std::vector<SceneObject*> parents;                      // collected so that each parent's children are searched only once
    for (std::size_t i = 0; i < markedObjects.size(); ++i)  // a destroy step may mark further ones
        if (SceneObject* object = markedObjects[i].Get()) {
            object->End();
            if (parents.empty() || parents.back() != object->parentObject) parents.push_back(object->parentObject);
        }
    for (SceneObject* parent : parents) parent->RemoveDestroyedChildren();
    markedObjects.clear();
    for (std::size_t i = 0; i < markedComponents.size(); ++i)
        if (const Ref<Component> component = markedComponents[i]) component->End();

    if (std::exchange(isAnyoneLeaving, false))
        for (Turns& turns : steppers)
            for (auto& turn : turns) std::erase_if(turn.second, [](const Component* p_component) { return p_component->isEnded; });
    for (const Ref<Component>& component : markedComponents)
        if (component) component->owner->Delete(*component);
    markedComponents.clear();
    SceneObject::DeleteDestroyed();
}

}  // namespace engine
