#pragma once

#include <vector>

#include "game/combat/agents/AICombatant.h"

namespace game {

class AIBehaviourBase;

enum class AIType { NONE, TURRET, PATROL, HUMANOID, BOSS };

// The movement settings of a walker.
struct AINavigationModule {
    EXPOSE(AINavigationModule, void, moveSpeed, angularSpeed, acceleration, pathReachingRadius, orientationSpeed)
public:
    float moveSpeed = 3;           // metres per second
    float angularSpeed = 360;      // degrees per second
    float acceleration = 20;       // metres per second squared
    float pathReachingRadius = 1;  // metres; a nearer node counts as reached
    float orientationSpeed = 10;   // the part of the angle to the target that is covered in a second
};

// The patrol route of a walker.
class AIPatrolPath : public Component {
    EXPOSE(AIPatrolPath, Component, pathNodes)
public:
    std::vector<Ref<SceneObject>> pathNodes;

    float GetDistanceToNode(const Vector3& p_origin, int p_index) const;  // -1 if there is no such node
    Vector3 GetPositionOfPathNode(int p_index) const;                     // zero if there is no such node

private:
    Ref<SceneObject> GetNode(int p_index) const;
};

// A robot of the battle arena. The state machine in the AIBehaviourBase on its object makes it a walker or a turret.
class AIController : public AICombatant {
    EXPOSE(AIController, AICombatant, aiPatrolPath)
public:
    Ref<AIBehaviourBase> aiBehaviour;
    Ref<AIPatrolPath> aiPatrolPath;  // optional
    int pathDestinationNodeIndex = 0;

    void Reset() override;
    void Reset(bool p_isHost);
    void SetUserName(const std::string& p_userName) { SetUsername(p_userName); }
    AIType aiType() const;
    const AINavigationModule& aiNavigationModule() const;

    void OnDetectTarget(SceneObject& p_target) override;
    void OnLostTarget() override;

    // ---- Movement, which only the host calculates
    void SetNavDestination(const Vector3& p_point);
    void OrientTowards(const Vector3& p_point);

    // ---- The patrol path
    bool IsPathValid() const { return aiPatrolPath && !aiPatrolPath->pathNodes.empty(); }
    void ResetPathDestination() { pathDestinationNodeIndex = 0; }
    void SetPathDestinationToClosestNode();
    void UpdatePathDestination(bool p_inverseOrder = false);  // selects the next node once the current one is reached
    Vector3 GetDestinationOnPath() const;                     // without a path, the present position
};

}  // namespace game
