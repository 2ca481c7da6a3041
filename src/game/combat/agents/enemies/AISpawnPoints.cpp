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
    if (p_other.object().Get<PlayerBaseController>()) Trigger();
}

void AISurprisePoints::Trigger() {
    if (std::exchange(isTriggered, true)) return;
    OnShowObject(enemy, direction);
    object().SetActive(false);
}

}  // namespace game
