#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/navigation/NavigationAgent.h"
#include "game/character/PlayerBaseController.h"

namespace game {

class AIBehaviorBase;

// A character that the NavigationAgent on its object moves, directed by one of the named behaviours on that object. Without a NavigationAgent the
// settings do nothing and the queries return zero; without a current behaviour there is no target.
class AIManager : public PlayerBaseController {
    EXPOSE(AIManager, PlayerBaseController, userName, isHost)
public:
    Callback<void(AIManager&)> OnActionTargetReached;  // raised on arrival, and on every second frame while the agent stays there

    Ref<NavigationAgent> aiPath;
    std::string userName;  // the agent's id, the same on every client
    bool isHost = false;   // whether this client simulates the agent
    bool isGameOver = false, isDisabled = false;
    std::vector<Ref<AIBehaviorBase>> behaviorList;
    Ref<AIBehaviorBase> currentBehavior, previousBehavior;

    void SetEnable() { isDisabled = false; }
    void SetDisable() { isDisabled = true; }
    virtual void SetHost(bool p_isHost) { isHost = p_isHost; }
    void SetUsername(const std::string& p_userName) { userName = p_userName; }

    // ---- Path following
    void SetAIShapeRadius(float p_radius) { SetPathField(&NavigationAgent::radius, p_radius); }
    void SetAIShapeHeight(float p_height) { SetPathField(&NavigationAgent::height, p_height); }
    void SetSpeed(float p_speed) { SetPathField(&NavigationAgent::maxSpeed, p_speed); }
    void SetRotationSpeed(float p_degreesPerSecond) { SetPathField(&NavigationAgent::turnSpeed, p_degreesPerSecond); }
    void SetStopDistance(float p_distance) { SetPathField(&NavigationAgent::endDistance, p_distance); }
    void SetAllowMove(bool p_isAllowed) { SetPathField(&NavigationAgent::canMove, p_isAllowed); }
    void SetDestination(const Vector3& p_point, float p_stopDistance);
    Vector3 GetDestination() const { return aiPath ? aiPath->destination.value_or(Vector3()) : Vector3(); }
    float GetRemainingDistance() const { return aiPath ? aiPath->remainingDistance() : 0; }
    float GetStoppingDistance() const { return aiPath ? aiPath->endDistance : 0; }
    Vector3 GetVelocity() const { return aiPath ? aiPath->desiredVelocity() : Vector3(); }
    virtual void OnTargetReached() { OnActionTargetReached(*this); }

    // Both turn about the vertical axis only, and do nothing if another client controls the agent.
    void SetOrientation(const Vector3& p_point);  // smoothly
    void SetLookAt(const SceneObject& p_target);  // at once

    // ---- The current behaviour's target
    void SetTarget(const Ref<SceneObject>& p_target);  // null keeps the old target
    void SetTarget(const Vector3& p_point);
    void RemoveTarget();
    Ref<SceneObject> GetTarget() const;

    // ---- Behaviours
    void SetBehavior(std::string_view p_name) { SetBehavior(GetBehavior(p_name)); }
    void SetBehavior(const Ref<AIBehaviorBase>& p_behavior);
    void SetInitialBehavior();
    Ref<AIBehaviorBase> GetBehavior(std::string_view p_name) const;
    Ref<AIBehaviorBase> GetBehavior(const Ref<AIBehaviorBase>& p_behavior) const;  // null unless it belongs to this agent
    void EnableBehavior(std::string_view p_name) { EnableBehavior(GetBehavior(p_name)); }
    void DisableBehavior(std::string_view p_name) { DisableBehavior(GetBehavior(p_name)); }
    static void EnableBehavior(const Ref<AIBehaviorBase>& p_behavior);
    static void DisableBehavior(const Ref<AIBehaviorBase>& p_behavior);
    void DisableAllBehaviors();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;
    void OnFrame() override;

protected:
    void TurnTowards(const Vector3& p_point, float p_part);  // p_part is the part of the angle to turn by

private:
    void SetBehaviorList();
    template <class T> void SetPathField(T NavigationAgent::*p_field, T p_value) {
        if (aiPath) (*aiPath).*p_field = p_value;
    }

    bool isAtDestination = false;
};

}  // namespace game
