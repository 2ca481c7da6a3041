/*
 * Clears walkByDefault for whoever enters the trigger and sets it when he leaves; colliders whose
 * object has no CharacterLocomotion are ignored.
 */
#include "game/sandbox/SprintLane.h"

#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"

namespace game {

REGISTER(SprintLane)

static void SetWalking(const Collider& p_collider, bool p_walks) {
    if (const auto locomotion = p_collider.object().Get<CharacterLocomotion>()) locomotion->speed.walkByDefault = p_walks;
}

void SprintLane::OnTriggerBegin(Collider& p_other) { SetWalking(p_other, false); }
void SprintLane::OnTriggerEnd(Collider& p_other) { SetWalking(p_other, true); }

}  // namespace game
