#pragma once

#include <optional>

#include "engine/object/Layers.h"
#include "game/core/EventManager.h"
#include "game/pets/PetItems.h"

namespace game {

class AIManager;
class PetController;
class PetLocomotion;

enum class PetAIActionState { NotDoingAction, DoingAction };

// Steers the local player's pet. The pet follows its owner round obstacles, hops onto blocks, and catches up with an owner whom it has lost. Its face
// is chosen here, too, from its hunger and affection.
class PetAIBehaviour : public Component {
    EXPOSE(PetAIBehaviour, Component, targetChangeTolerance, idleTimeToWander, wanderTime, m_LateralWanderDistance, m_LateralWanderSpeed)
public:
    Callback<void()> onChangeAP;  // called when a change of affection has led to another face

    PetAIState state = PetAIState::idle;
    PetAIActionState actionState = PetAIActionState::NotDoingAction;
    float targetChangeTolerance = 1;                                 // metres that the owner may move before the pet wanders around another place
    float idleTimeToWander = 7, wanderTime = 4;                      // seconds left until the pet wanders, and until it stops
    float m_LateralWanderDistance = 3, m_LateralWanderSpeed = 0.1f;  // how far and how quickly a wandering pet moves sideways
    Ref<PetController> petController;
    Ref<AIManager> AI;  // the navigation agent, which finds the pet's paths

    virtual void ChangeAIState(PetAIState p_state) { state = p_state; }
    virtual void ChangeActionAIState(PetAIActionState p_state) { actionState = p_state; }
    void SetTarget(const Ref<SceneObject>& p_target, float p_stopDistance, bool p_force);  // without a target the pet stays where it is
    void SetDestination(const Vector3& p_point, float p_stopDistance);
    bool WaitBeside(const Vector3& p_way);  // from the owner, until the pet returns; false if there is no room, or if it is busy or asleep
    void ReturnToOwner();
    float GetRemainingDistance() const;  // to the target or the destination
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
    bool IsFree(const Vector3& p_from, const Vector3& p_to, LayerMask p_obstacles) const;
    bool HasRoomBeside(const Vector3& p_way, float p_height, LayerMask p_obstacles) const;
    bool StayBesideOwner();
    Vector3 DirectionTo(const Vector3& p_goal);
    bool isOwnerOnOtherFloor() const;
    void KeepUp();
    void ComeAlong();
    void GiveUp(const SceneObject& p_owner);
    void Rejoin(const SceneObject& p_owner);
    void SendGoal(const std::optional<Vector3>& p_goal) const;

    EventListeners listeners;
    Ref<SceneObject> target;
    std::optional<Vector3> destination;
    float stopDistance = 0;
    float previousAP = 0;                          // the affection at the last check
    double expressionRate = 0, checkStatRate = 0;  // earliest times for showing the face again, and for choosing a new one
    float m_RandomPerlin = 0;                      // noise offset, so that each pet wanders differently
    Vector3 targetPos;                             // the point around which the pet wanders
    Vector3 lastPlace;                             // where the pet last made progress
    float triedFor = 0;                            // seconds without progress
};

}  // namespace game
