/*
 * Chooses an agent's target and remembers it for a while. HandleTargetDetection first drops a
 * target that has been out of sight too long, then searches the candidates, and finally compares
 * the result with isTargetKnown to report a gain or a loss.
 */
#include "game/combat/agents/AIDetectionModule.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"

namespace game {

REGISTER(AIDetectionModule)

void AIDetectionModule::HandleTargetDetection(const Colliders& p_ownColliders) {
    // isTargetSeen still holds the previous call's result here, so it must be read before it is
    // cleared. With a timeout of 4, a target last seen at second 10 is forgotten after second 14.
    if (!isTargetSeen && Clock::time() - timeLastSeenTarget > knownTargetTimeout) detectedTarget = nullptr;
    isTargetSeen = false;
    if (!targetList || !detectionSourcePoint) return;

    LookForTarget(p_ownColliders);
    isTargetInAttackRange = detectedTarget && Distance(object().position(), detectedTarget->position()) <= attackRange;
    if (detectedTarget && !isTargetKnown) OnActionDetectTarget(*detectedTarget);
    if (!detectedTarget && isTargetKnown) OnActionLostTarget();
    isTargetKnown = bool(detectedTarget);
}

void AIDetectionModule::LookForTarget(const Colliders& p_ownColliders) {
    // Distances are compared as squares. A range of 20 gives a limit of 400; a visible candidate
    // at 5 metres lowers it to 25, and one at 7 metres (49) is then skipped without a ray.
    float closest = detectionRange * detectionRange;
    for (SceneObject& candidate : LiveList(*targetList)) {
        const float squaredDistance = (candidate.position() - detectionSourcePoint->position()).squaredLength();
        if (squaredDistance >= closest || !CanSee(candidate, p_ownColliders)) continue;
        closest = squaredDistance;
        detectedTarget = &candidate;
        isTargetSeen = true;
        timeLastSeenTarget = Clock::time();
    }
}

// Casts a ray to the middle of the candidate's body, since a ray to its feet would end in the ground.
bool AIDetectionModule::CanSee(const SceneObject& p_candidate, const Colliders& p_ownColliders) const {
    const Ref<Collider> body = p_candidate.Get<Collider>();
    if (!body || !body->isOn()) return false;
    const Vector3 eyes = detectionSourcePoint->position(), offset = body->bounds().center() - eyes;
    std::vector<Hit> hits = Physics::CastRayAll({eyes, offset.normalized()}, offset.length(), ~LayerMask(), Triggers::IGNORE);
    // The agent's own colliders may lie between its eyes and the candidate, and would otherwise
    // count as the nearest obstacle.
    std::erase_if(hits, [&](const Hit& p_hit) { return Contains(p_ownColliders, p_hit.collider); });
    return !hits.empty() && &std::ranges::min(hits, {}, &Hit::distance).collider->object() == &p_candidate;
}

void AIDetectionModule::OnTakeDamage(SceneObject& p_source) {
    // Restarts the timeout, so that an attacker out of sight is not forgotten at the next
    // detection. A candidate that is seen then replaces it.
    timeLastSeenTarget = Clock::time();
    detectedTarget = &p_source;
    OnActionDetectTarget(p_source);
}

}  // namespace game
