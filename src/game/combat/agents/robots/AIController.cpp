/*
 * Links a robot's combat logic to its state machine, its path finder and its patrol route. Reset
 * finds the behaviour on the same object and copies its movement settings to the path finder, so
 * it has to run before targets are reported or settings are read. The behaviour then calls back to
 * set destinations, turn the robot and step through the route, whose current node is kept as an
 * index.
 */
#include "game/combat/agents/robots/AIController.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/combat/agents/robots/AIBehaviours.h"

namespace game {

REGISTER(AINavigationModule)
REGISTER(AIPatrolPath)
REGISTER(AIController)

Ref<SceneObject> AIPatrolPath::GetNode(int p_index) const { return p_index >= 0 && p_index < std::ssize(pathNodes) ? pathNodes[p_index] : nullptr; }

float AIPatrolPath::GetDistanceToNode(const Vector3& p_origin, int p_index) const {
    return GetNode(p_index) ? Distance(p_origin, GetNode(p_index)->position()) : -1;
}

Vector3 AIPatrolPath::GetPositionOfPathNode(int p_index) const { return GetNode(p_index) ? GetNode(p_index)->position() : Vector3(); }

void AIController::Reset(bool p_isHost) {
    // The role is set first, so that it is already known while the rest is reset.
    SetHost(p_isHost);
    Reset();
}

void AIController::Reset() {
    AICombatant::Reset();
    // Has to come before the settings below are read, as aiNavigationModule() goes through this
    // reference.
    aiBehaviour = object().Get<AIBehaviourBase>();
    if (!aiPath) return;
    aiPath->maxSpeed = aiNavigationModule().moveSpeed;
    aiPath->turnSpeed = aiNavigationModule().angularSpeed;
    aiPath->acceleration = aiNavigationModule().acceleration;
}

AIType AIController::aiType() const { return aiBehaviour ? aiBehaviour->aiType : AIType::NONE; }
// Needs aiBehaviour to be set, unlike aiType(), which answers NONE without it.
const AINavigationModule& AIController::aiNavigationModule() const { return aiBehaviour->aiNavigationModule; }

void AIController::OnDetectTarget(SceneObject& p_target) {
    AICombatant::OnDetectTarget(p_target);
    aiBehaviour->OnDetectTarget();
}

void AIController::OnLostTarget() {
    AICombatant::OnLostTarget();
    aiBehaviour->OnLostTarget();
}

// ---- Movement

void AIController::SetNavDestination(const Vector3& p_point) {
    // Does nothing on other clients, so the state machine can call it everywhere.
    if (isHost && aiPath) aiPath->destination = p_point;
}

// At an orientationSpeed of 10 and a frame of 0.02 s, the part passed on is 0.2.
void AIController::OrientTowards(const Vector3& p_point) { TurnTowards(p_point, Clock::delta() * aiNavigationModule().orientationSpeed); }

// ---- The patrol path

void AIController::SetPathDestinationToClosestNode() {
    ResetPathDestination();
    if (!IsPathValid()) return;
    const auto distanceTo = [this](int p_index) { return aiPatrolPath->GetDistanceToNode(object().position(), p_index); };
    // Node 0 is the first candidate, and only a strictly nearer node replaces it, so the lower
    // index wins a tie.
    for (int i = 1; i < std::ssize(aiPatrolPath->pathNodes); ++i)
        if (distanceTo(i) < distanceTo(pathDestinationNodeIndex)) pathDestinationNodeIndex = i;
}

void AIController::UpdatePathDestination(bool p_inverseOrder) {
    if (!IsPathValid() || Distance(object().position(), GetDestinationOnPath()) > aiNavigationModule().pathReachingRadius) return;
    const int count = static_cast<int>(aiPatrolPath->pathNodes.size());
    // Going back adds count - 1 rather than subtracting 1, which keeps the index from turning
    // negative. With 4 nodes, node 0 is followed by (0 + 3) % 4 = 3 in inverse order, and node 3
    // by (3 + 1) % 4 = 0 in normal order.
    pathDestinationNodeIndex = (pathDestinationNodeIndex + (p_inverseOrder ? count - 1 : 1)) % count;
}

Vector3 AIController::GetDestinationOnPath() const {
    return IsPathValid() ? aiPatrolPath->GetPositionOfPathNode(pathDestinationNodeIndex) : object().position();
}

}  // namespace game
