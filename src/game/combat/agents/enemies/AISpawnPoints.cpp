/*
 * Collects patrol routes from child objects and reveals a hidden enemy when a player enters its
 * volume.
 */
#include "game/combat/agents/enemies/AISpawnPoints.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(AIPatrolPoints)
REGISTER(AISurprisePoints)

void AIPatrolPoints::OnCreate() {
    if (!patrolPoints.empty()) return;
    for (const auto& child : object().children()) patrolPoints.push_back(child.get());
}

void AISurprisePoints::OnTriggerBegin(Collider& p_other) {
    const Ref<PlayerBaseController> visitor = p_other.object().Get<PlayerBaseController>();
    // The cast keeps agents that are also player controllers from setting off the point.
    if (visitor && !visitor.As<AIManager>()) Trigger();
}

void AISurprisePoints::Trigger() {
    // The enemy is tested first, so a visit without one does not use up the trigger.
    if (!enemy || std::exchange(isTriggered, true)) return;  // there is none before a match begins
    OnShowObject(enemy, direction);
    object().SetActive(false);
}

}  // namespace game
