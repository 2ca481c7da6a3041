#pragma once

#include <string_view>

#include "engine/object/Component.h"

namespace engine {

// Runs the steps, delayed calls and coroutines of all components, and catches their exceptions.
class Scheduler {
public:
    static void RunStartSteps();  // of components that have become active since the last call
    static void RunSteps(Step p_step);
    static void RunCalls();
    static void RunRoutines(Routine::Moment p_moment);
    static void DestroyMarked();  // also deletes what has been destroyed since the last call

private:
    friend class Component;
    friend class SceneObject;

    static void Add(Component& p_component);
    static void AwaitStart(Component& p_component);
    static void Leave(const Component& p_component);
    static void Mark(Component& p_component);
    static void Mark(SceneObject& p_object);
    static void CallLater(const Object& p_owner, float p_seconds, Callback<void()> p_call, float p_interval = -1);
    static void CancelCalls(const Object& p_owner, const Callback<void()>* p_call);  // nullptr: all calls of the owner
    static Routine StartRoutine(Component& p_owner, Routine p_routine);
    static void StopRoutines(const Component& p_owner, std::string_view p_name);  // an empty name: all routines of the owner
    static void Run(Component& p_component, void (Component::*p_method)());
};

}  // namespace engine
