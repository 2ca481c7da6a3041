#pragma once

#include "game/combat/agents/AIChaser.h"
#include "game/combat/agents/AICombatant.h"

namespace game {

// A player's companion in a battle. It works like an enemy, but is neither spawned by an AIEnemyHandler nor a target.
class AIDroneController : public AICombatant {
    EXPOSE(AIDroneController, AICombatant)
};

// A drone that follows its owner, and leaves them to attack the targets that it sees. Its origin is the owner.
class AIAttackDrone : public AIChaser<AIDroneController> {
    EXPOSE(AIAttackDrone, AIChaser)
    std::string_view shotSound() const override { return "dari_shoot_option"; }
};

}  // namespace game
