/*
 * Turns a target into orders for the NavigationAgent: a destination, a stop distance and whether
 * the agent rotates the body itself. The follower tracks one moving object, while the patrol steps
 * through a list and keeps a wait time between legs.
 */
#include "game/combat/agents/AIBehaviors.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(AIBehaviorBase)
REGISTER(AIBehaviorFollow)
REGISTER(AIBehaviorPatrol)

void AIBehaviorBase::OnCreate() {
    aiController = object().Get<AIManager>();
    aiPath = object().Get<NavigationAgent>();
}

void AIBehaviorBase::SetTarget(const Ref<SceneObject>& p_target) {
    if (p_target) target = p_target;
}

void AIBehaviorBase::SetDestination(const Vector3& p_point) {
    if (aiPath) aiPath->destination = p_point;
}

void AIBehaviorFollow::OnEnable() {
    if (aiPath) aiPath->EventBeforeSearch.Add(Call<&AIBehaviorFollow::OnFrame>(this));
}

void AIBehaviorFollow::OnDisable() {
    if (aiPath) aiPath->EventBeforeSearch.Remove(Call<&AIBehaviorFollow::OnFrame>(this));
}

void AIBehaviorFollow::OnFrame() {
    constexpr float DISTANCE_FROM_CHARACTERS = 5;
    if (!aiPath) return;
    const bool isCharacter = target && target->Get<PlayerBaseController>();
    aiPath->updatesRotation = !isCharacter;
    aiPath->endDistance = isCharacter ? DISTANCE_FROM_CHARACTERS : 0;
    if (!target) return;
    aiPath->destination = target->position();
    aiController->SetLookAt(*target);
}

// Sets the stop distance in each frame. The one that a chase leaves behind would end each leg of the patrol five metres too early.
void AIBehaviorPatrol::OnFrame() {
    constexpr float STOP_DISTANCE = 0.2f;
    if (targetList.empty() || !aiPath) return;
    aiPath->updatesRotation = true;
    aiPath->endDistance = STOP_DISTANCE;
    // While a search is pending, the reached end may still belong to the previous leg, so the wait
    // does not begin until the search is over.
    if (!switchTime && aiPath->hasReachedEndOfPath() && !aiPath->isPathPending()) switchTime = Clock::timeIn(searchDelay);

    const bool goesOn = switchTime && Clock::isPast(*switchTime);
    // goesOn counts as 0 or 1: with three points, index 2 becomes (2 + 1) % 3 = 0. The modulo also
    // brings the index back into range if the list has become shorter.
    targetIndex = (targetIndex + goesOn) % targetList.size();
    aiPath->destination = targetList[targetIndex]->position();
    if (!goesOn) return;
    switchTime.reset();
    aiPath->SearchPath();
}

}  // namespace game
