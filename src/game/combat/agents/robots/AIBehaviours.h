#pragma once

#include "game/combat/agents/robots/AIController.h"

namespace game {

enum class AIState { IDLE, PATROL, FOLLOW, ATTACK };

// The state machine of the AIController on the same object. It runs on every client, while the agent is in play.
class AIBehaviourBase : public Component {
    EXPOSE(AIBehaviourBase, Component, aiType, aiNavigationModule)
public:
    Ref<AIController> aiController;
    AIState aiState = AIState::IDLE;
    AIType aiType = AIType::NONE;
    AINavigationModule aiNavigationModule;

    virtual void Reset() {}
    virtual void OnDetectTarget() {}
    virtual void OnLostTarget() {}

    void OnCreate() override { aiController = object().Get<AIController>(); }
    void OnStart() override { Reset(); }
    void OnFrame() override;

protected:
    virtual void UpdateAIStateTransitions() {}
    virtual void UpdateCurrentAIState() {}

    void ShootAt(const SceneObject& p_target);
    void Animate(NameHash p_parameter, float p_value);
};

// A walker: it patrols its path, follows a target, and closes in and shoots once that is in attack range.
class AIBehaviourPatrol : public AIBehaviourBase {
    EXPOSE(AIBehaviourPatrol, AIBehaviourBase, attackStopDistanceRatio)
public:
    float attackStopDistanceRatio = 0.5f;  // the part of the attack range within which the walker stands still

    void Reset() override;
    void OnDetectTarget() override;
    void OnLostTarget() override;

private:
    void UpdateAIStateTransitions() override;
    void UpdateCurrentAIState() override;
};

// A stationary gun: it turns towards a target, opens fire after a delay, and turns back when the target is lost.
class AIBehaviourTurret : public AIBehaviourBase {
    EXPOSE(AIBehaviourTurret, AIBehaviourBase, turretPivot, turretAimPoint, aimRotationSharpness, lookAtRotationSharpness, detectionFireDelay,
           aimingTransitionBlendTime)
public:
    Ref<SceneObject> turretPivot, turretAimPoint;
    float aimRotationSharpness = 5;        // the part of the remaining angle that is covered in a second while firing
    float lookAtRotationSharpness = 2.5f;  // the same before it fires
    float detectionFireDelay = 1;          // seconds
    float aimingTransitionBlendTime = 1;   // seconds to return to the idle orientation

    void Reset() override;
    void OnDetectTarget() override;
    void OnLostTarget() override;

    void OnLateFrame() override;

private:
    void UpdateCurrentAIState() override;

    double timeStartedDetection = 0, timeLostDetection = 0;
    Quaternion rotationWeaponForwardToPivot, previousPivotAimingRotation, pivotAimingRotation;
};

}  // namespace game
