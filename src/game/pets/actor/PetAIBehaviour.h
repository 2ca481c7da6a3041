#pragma once

#include <optional>

#include "game/pets/PetItems.h"

namespace game {

class AIManager;
class PetController;
class PetLocomotion;

enum class PetAIActionState { NotDoingAction, DoingAction };

// Steers the local player's pet: it follows its owner round obstacles, hops onto blocks, and comes after an owner whom it has lost. It also chooses
// the face that goes with the pet's hunger and affection.
class PetAIBehaviour : public Component {
    EXPOSE(PetAIBehaviour, Component, targetChangeTolerance, idleTimeToWander, wanderTime, m_LateralWanderDistance, m_LateralWanderSpeed)
public:
    Callback<void()> onChangeAP;  // a change of affection has led to another face

    PetAIState state = PetAIState::idle;
    PetAIActionState actionState = PetAIActionState::NotDoingAction;
    float targetChangeTolerance = 1;                                 // as far as the owner may move before the pet strays about another place
    float idleTimeToWander = 7, wanderTime = 4;                      // seconds left
    float m_LateralWanderDistance = 3, m_LateralWanderSpeed = 0.1f;  // of a straying pet
    Ref<PetController> petController;
    Ref<AIManager> AI;  // finds its paths

    virtual void ChangeAIState(PetAIState p_state) { state = p_state; }
    virtual void ChangeActionAIState(PetAIActionState p_state) { actionState = p_state; }
    void SetTarget(const Ref<SceneObject>& p_target, float p_stopDistance, bool p_force);  // none: it stays
    void SetDestination(const Vector3& p_point, float p_stopDistance);
    float GetRemainingDistance() const;  // to either of them
    virtual void FollowTargetWithWander();
    virtual void OnTargetReached(AIManager& p_agent);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;
    void OnPhysicsStep() override;
    void OnDestroy() override;

private:
    PetLocomotion& locomotion() const;
    std::optional<Vector3> goal() const;
    void RiseWithGround();
    void UpdateFace();
    void UpdateState();
    Vector3 DirectionTo(const Vector3& p_goal);
    void KeepUp();
    void Rejoin(const SceneObject& p_owner);
    void SendGoal(const std::optional<Vector3>& p_goal) const;

    Ref<SceneObject> target;
    std::optional<Vector3> destination;
    float stopDistance = 0;
    float previousAP = 0;                          // the affection that its face was last chosen for
    double expressionRate = 0, checkStatRate = 0;  // times from which on it shows its face again, and may choose another one
    float m_RandomPerlin = 0;                      // strays in a way of its own
    Vector3 targetPos;                             // about which it strays
    Vector3 lastPlace;                             // from which it has been trying to get on
    float triedFor = 0;                            // seconds
};

}  // namespace game
