#pragma once

#include "game/combat/agents/AIChaser.h"
#include "game/combat/agents/AICombatant.h"

namespace game {

// A player's companion in a battle: built like an enemy, but nobody's to spawn or to shoot at.
class AIDroneController : public AICombatant {
    EXPOSE(AIDroneController, AICombatant)
};

// A drone that follows its owner, the origin, and leaves them to attack the targets that it sees.
class AIAttackDrone : public AIChaser<AIDroneController> {
    EXPOSE(AIAttackDrone, AIChaser)
    std::string_view shotSound() const override { return "dari_shoot_option"; }
};

}  // namespace game
