/*
 * Directs an agent through two partners on its object: the NavigationAgent, which receives the
 * path settings, and the current behaviour, which holds the target. SetBehavior replaces the
 * current behaviour, and the target methods act on whichever is current, so a behaviour has to be
 * chosen before a target is set. Turning bypasses both and writes the object's rotation directly.
 * Arrival is noticed through the path's event and also by a check in OnFrame.
 */
#include "game/combat/agents/AIManager.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/combat/agents/AIBehaviors.h"

namespace game {

REGISTER(AIManager)

void AIManager::OnCreate() {
    aiPath = object().Get<NavigationAgent>();
    SetBehaviorList();
}

void AIManager::SetBehaviorList() {
    // Runs only at creation, so a behaviour that is added to the object later cannot be found or
    // selected.
    behaviorList.clear();
    for (const auto& component : object().components())
        if (auto* behavior = CastTo<AIBehaviorBase>(*component)) behaviorList.push_back(behavior);
}

void AIManager::OnEnable() {
    if (aiPath) aiPath->EventTargetReached.Add(Call<&AIManager::OnTargetReached>(this));
}

void AIManager::OnDisable() {
    if (aiPath) aiPath->EventTargetReached.Remove(Call<&AIManager::OnTargetReached>(this));
}

// Enables the initial behaviour, unless the owner has chosen another one since it created the agent.
void AIManager::OnStart() {
    DisableAllBehaviors();
    if (currentBehavior) EnableBehavior(currentBehavior);
    else SetInitialBehavior();
}

void AIManager::OnFrame() {
    if (isGameOver || isDisabled || !aiPath || !aiPath->hasReachedDestination()) return;
    isAtDestination = !isAtDestination;
    if (isAtDestination) OnTargetReached();
}

// ---- Path following

void AIManager::SetDestination(const Vector3& p_point, float p_stopDistance) {
    if (aiPath) aiPath->destination = p_point;
    SetStopDistance(p_stopDistance);
}

void AIManager::SetOrientation(const Vector3& p_point) {
    if (aiPath) TurnTowards(p_point, Clock::delta() * aiPath->turnSpeed);
}

void AIManager::SetLookAt(const SceneObject& p_target) { TurnTowards(p_target.position(), 1); }

void AIManager::TurnTowards(const Vector3& p_point, float p_part) {
    constexpr float NEAREST = 0.2f;  // metres; an agent that stands on the point would spin
    // Height is ignored: a point 3 metres overhead and 0.1 metres aside counts as 0.1 metres away,
    // which is too near to turn to.
    const Vector3 offset = (p_point - object().position()).flat();
    if (offset.length() < NEAREST || (syncTransform && syncTransform->isReceiver)) return;
    // The cap keeps a long frame from turning the agent past the point.
    object().SetRotation(Slerp(object().rotation(), Quaternion::Looking(offset.normalized()), std::min(p_part, 1.f)));
}

// ---- The current behaviour's target

void AIManager::SetTarget(const Ref<SceneObject>& p_target) {
    if (currentBehavior) currentBehavior->SetTarget(p_target);
}

void AIManager::SetTarget(const Vector3& p_point) {
    if (currentBehavior) currentBehavior->SetDestination(p_point);
}

void AIManager::RemoveTarget() {
    if (currentBehavior) currentBehavior->RemoveTarget();
}

Ref<SceneObject> AIManager::GetTarget() const { return currentBehavior ? currentBehavior->target : nullptr; }

// ---- Behaviours

void AIManager::SetBehavior(const Ref<AIBehaviorBase>& p_behavior) {
    // An unknown behaviour arrives as null, which leaves the agent without a current one.
    // Disabling comes before enabling, so that choosing the current behaviour again leaves it
    // enabled. The target is not carried over, since it belongs to the behaviour.
    previousBehavior = std::exchange(currentBehavior, GetBehavior(p_behavior));
    DisableBehavior(previousBehavior);
    EnableBehavior(currentBehavior);
}

void AIManager::SetInitialBehavior() {
    // The first marked behaviour in component order wins; if none is marked, nothing changes.
    for (AIBehaviorBase& behavior : LiveList(behaviorList))
        if (behavior.startWhenEnabled) return SetBehavior(Ref<AIBehaviorBase>(&behavior));
}

Ref<AIBehaviorBase> AIManager::GetBehavior(std::string_view p_name) const {
    for (AIBehaviorBase& behavior : LiveList(behaviorList))
        if (behavior.behaviorName == p_name) return &behavior;
    return nullptr;
}

Ref<AIBehaviorBase> AIManager::GetBehavior(const Ref<AIBehaviorBase>& p_behavior) const {
    return Contains(behaviorList, p_behavior) ? p_behavior : nullptr;
}

void AIManager::EnableBehavior(const Ref<AIBehaviorBase>& p_behavior) {
    if (p_behavior) p_behavior->SetEnable();
}

void AIManager::DisableBehavior(const Ref<AIBehaviorBase>& p_behavior) {
    if (p_behavior) p_behavior->SetDisable();
}

void AIManager::DisableAllBehaviors() {
    // currentBehavior is kept, so that OnStart can enable it again after this call.
    for (const Ref<AIBehaviorBase>& behavior : behaviorList) DisableBehavior(behavior);
}

}  // namespace game
