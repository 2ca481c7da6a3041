#pragma once

#include <limits>
#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/object/Shared.h"
#include "engine/physics/Collider.h"
#include "game/Engine.h"

namespace game {

using AITargets = std::vector<Ref<SceneObject>>;

// The target detection of an agent. The target is the nearest candidate in range with a free line of sight, in any direction. It stays known for a
// while after it was last seen.
class AIDetectionModule : public Component {
    EXPOSE(AIDetectionModule, Component, detectionSourcePoint, detectionRange, attackRange, knownTargetTimeout)
public:
    using Colliders = std::vector<Ref<Collider>>;

    Shared<AITargets> targetList = std::make_shared<AITargets>();  // the candidates; agents may share one list
    Ref<SceneObject> detectionSourcePoint;
    float detectionRange = 20;     // metres from the source point
    float attackRange = 10;        // metres from the agent itself
    float knownTargetTimeout = 4;  // seconds

    // Neither event is raised when the target changes from one candidate to another.
    Callback<void(SceneObject&)> OnActionDetectTarget;
    Callback<void()> OnActionLostTarget;

    // The results of the latest detection.
    Ref<SceneObject> detectedTarget;
    bool isTargetInAttackRange = false, isTargetSeen = false, isTargetKnown = false;

    void SetTargetList(const Shared<AITargets>& p_targets) { targetList = p_targets; }
    void HandleTargetDetection(const Colliders& p_ownColliders);  // updates the results
    void OnTakeDamage(SceneObject& p_source);                     // makes the attacker the target at once

private:
    void LookForTarget(const Colliders& p_ownColliders);
    bool CanSee(const SceneObject& p_candidate, const Colliders& p_ownColliders) const;

    double timeLastSeenTarget = -std::numeric_limits<double>::infinity();
};

}  // namespace game
