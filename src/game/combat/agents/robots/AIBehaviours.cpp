/*
 * Runs the state machines of the arena robots, one for walkers and one for turrets. The controller
 * reports found and lost targets, which change aiState, and each frame the base class first
 * updates the transitions and then acts on the resulting state. Movement, target data and attacks
 * go through the controller. A turret spreads its work over two steps: the frame update computes
 * the wanted aim, and the late update writes it to the pivot and keeps it as the start of the next
 * turn.
 */
#include "game/combat/agents/robots/AIBehaviours.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(AIBehaviourBase)
REGISTER(AIBehaviourPatrol)
REGISTER(AIBehaviourTurret)

void AIBehaviourBase::OnFrame() {
    // AIController::Reset sets aiBehaviour, so nothing runs before that.
    if (!aiController->aiBehaviour || aiController->isOutOfPlay()) return;
    UpdateAIStateTransitions();
    UpdateCurrentAIState();
}

void AIBehaviourBase::ShootAt(const SceneObject& p_target) {
    if (aiController->TryAttack(p_target)) Audio::Play("dari_shoot_option", &object());
}

// Flags travel as floats too: true arrives as 1 and false as 0.
void AIBehaviourBase::Animate(NameHash p_parameter, float p_value) {
    if (aiController->animator) aiController->animator->SetFloat(p_parameter, p_value);
}

// ---- Walkers

void AIBehaviourPatrol::Reset() {
    aiController->SetPathDestinationToClosestNode();
    aiState = AIState::PATROL;
}

void AIBehaviourPatrol::OnDetectTarget() {
    if (aiState == AIState::PATROL) aiState = AIState::FOLLOW;
    Animate("Alerted", true);
}

void AIBehaviourPatrol::OnLostTarget() {
    // IDLE is left alone, so losing a target does not set an idle walker moving.
    if (aiState == AIState::FOLLOW || aiState == AIState::ATTACK) aiState = AIState::PATROL;
    Animate("Alerted", false);
}

void AIBehaviourPatrol::UpdateAIStateTransitions() {
    // Leaving ATTACK depends on range alone, while entering it also needs sight. A walker that
    // loses sight within range therefore stays in ATTACK until the controller reports the target
    // as lost.
    if (aiState == AIState::ATTACK && !aiController->isTargetInAttackRange()) aiState = AIState::FOLLOW;
    if (aiState == AIState::FOLLOW && aiController->isTargetSeen() && aiController->isTargetInAttackRange()) aiState = AIState::ATTACK;
}

void AIBehaviourPatrol::UpdateCurrentAIState() {
    Animate("MoveSpeed", aiController->groundSpeed());
    if (aiState == AIState::PATROL) {
        aiController->UpdatePathDestination();
        return aiController->SetNavDestination(aiController->GetDestinationOnPath());
    }
    const Ref<SceneObject> target = aiController->detectedTarget();
    if (aiState == AIState::IDLE || !target) return;
    const bool closesIn = aiState == AIState::FOLLOW || aiController->IsFartherThan(attackStopDistanceRatio);
    // Its own position as the destination makes the walker stop. With a ratio of 0.5 and an attack
    // range of 10, it keeps approaching while it shoots from 10 down to 5, then stands.
    aiController->SetNavDestination(closesIn ? target->position() : object().position());
    aiController->OrientTowards(target->position());
    if (aiState == AIState::ATTACK) ShootAt(*target);
}

// ---- Turrets

void AIBehaviourTurret::Reset() {
    // The pivot's rotation relative to the whole object, taken from the pose at this moment.
    // Multiplying a look rotation by it turns "the object faces there" into "the pivot faces
    // there".
    rotationWeaponForwardToPivot = object().rotation().inverse() * turretPivot->rotation();
    previousPivotAimingRotation = pivotAimingRotation = turretPivot->rotation();
    aiState = AIState::IDLE;
}

// Each hit counts as a detection, too, so that a turret under steady fire does not shoot back.
void AIBehaviourTurret::OnDetectTarget() {
    aiState = AIState::ATTACK;
    timeStartedDetection = Clock::time();
    Animate("IsActive", true);
}

void AIBehaviourTurret::OnLostTarget() {
    aiState = AIState::IDLE;
    timeLostDetection = Clock::time();
    Animate("IsActive", false);
}

void AIBehaviourTurret::UpdateCurrentAIState() {
    const Ref<SceneObject> target = aiController->detectedTarget();
    if (aiState != AIState::ATTACK || !target) return;
    const bool fires = Clock::time() > timeStartedDetection + detectionFireDelay;
    const Quaternion aim = Quaternion::Looking((target->position() - turretAimPoint->position()).normalized()) * rotationWeaponForwardToPivot;
    const float sharpness = fires ? aimRotationSharpness : lookAtRotationSharpness;
    // The turn starts from the rotation last shown. At a sharpness of 5 and a frame of 0.02 s it
    // covers 0.1 of the rest; the cap at 1 keeps a long frame from turning past the target.
    pivotAimingRotation = Slerp(previousPivotAimingRotation, aim, std::min(sharpness * Clock::delta(), 1.f));
    if (fires) ShootAt(*target);
}

void AIBehaviourTurret::OnLateFrame() {
    // While attacking, the factor is 0 and the aim is shown unchanged. With a blend time of 1 s,
    // 0.25 s after the loss the pivot is a quarter of the way from its last aim to its parent's
    // rotation.
    const float towardsRest = aiState == AIState::ATTACK ? 0 : (Clock::time() - timeLostDetection) / aimingTransitionBlendTime;
    previousPivotAimingRotation = Slerp(pivotAimingRotation, turretPivot->parent()->rotation(), std::min(towardsRest, 1.f));
    turretPivot->SetRotation(previousPivotAimingRotation);
}

}  // namespace game
