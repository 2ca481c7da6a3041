#pragma once

#include <vector>

#include "game/combat/agents/enemies/AIEnemyController.h"

namespace game {

enum class SHOW_DIRECTION { UP, DOWN, LEFT, RIGHT };

// The spawn point of a patrolling enemy, with its route.
class AIPatrolPoints : public Component {
    EXPOSE(AIPatrolPoints, Component, patrolPoints)
public:
    std::vector<Ref<SceneObject>> patrolPoints;  // the child objects, unless the template lists others

    void OnCreate() override;
};

// The spawn point of a hidden enemy, with a trigger volume that reveals it once, when a player walks in.
class AISurprisePoints : public Component {
    EXPOSE(AISurprisePoints, Component, direction)
public:
    Callback<void(const Ref<AIEnemyController>&, SHOW_DIRECTION)> OnShowObject;
    SHOW_DIRECTION direction = SHOW_DIRECTION::UP;
    Ref<AIEnemyController> enemy;
    bool isTriggered = false;

    void Trigger();

    void OnTriggerBegin(Collider& p_other) override;
};

}  // namespace game
