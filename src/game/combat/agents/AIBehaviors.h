#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/combat/agents/AIManager.h"

namespace game {

// The base of the ways in which the AIManager on the same object can move. Only the agent's current behaviour is enabled.
class AIBehaviorBase : public Component {
    EXPOSE(AIBehaviorBase, Component, target, behaviorName, startWhenEnabled)
public:
    Ref<AIManager> aiController;
    Ref<NavigationAgent> aiPath;
    Ref<SceneObject> target;
    std::string behaviorName;
    bool startWhenEnabled = false;  // makes it the initial behaviour

    void SetTarget(const Ref<SceneObject>& p_target);  // null keeps the old target
    void RemoveTarget() { target = nullptr; }
    void SetDestination(const Vector3& p_point);
    void SetName(const std::string& p_name) { behaviorName = p_name; }
    void SetEnable() { enabled = true; }
    void SetDisable() { enabled = false; }

    void OnCreate() override;
};

// Walks up to the target and faces it. It stops five metres from a character.
class AIBehaviorFollow : public AIBehaviorBase {
    EXPOSE(AIBehaviorFollow, AIBehaviorBase)
public:
    static constexpr const char* NAME = "follow";

    AIBehaviorFollow() { behaviorName = NAME; }

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
};

// Walks from point to point in a loop, and waits at each.
class AIBehaviorPatrol : public AIBehaviorBase {
    EXPOSE(AIBehaviorPatrol, AIBehaviorBase, targetList, searchDelay)
public:
    static constexpr const char* NAME = "patrol";

    AIBehaviorPatrol() { behaviorName = NAME; }

    std::vector<Ref<SceneObject>> targetList;
    float searchDelay = 0;  // seconds at each point
    std::size_t targetIndex = 0;

    void OnFrame() override;

private:
    std::optional<double> switchTime;  // when it walks on; empty while it is walking
};

}  // namespace game
