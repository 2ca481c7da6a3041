#pragma once

#include "game/combat/agents/AICombatant.h"

namespace game {

enum class ENEMY_TYPE { IDLE, PATROL, SURPRISE };

// A hostile agent of a realm or a battle game, which an AIEnemyHandler has spawned.
class AIEnemyController : public AICombatant {
    EXPOSE(AIEnemyController, AICombatant)
public:
    int enemyIndex = 0;  // the index of its spawn point among those of the same type
    ENEMY_TYPE enemyType = ENEMY_TYPE::IDLE;

    void SetIndex(int p_index) { enemyIndex = p_index; }
    void SetType(ENEMY_TYPE p_type) { enemyType = p_type; }
};

}  // namespace game
