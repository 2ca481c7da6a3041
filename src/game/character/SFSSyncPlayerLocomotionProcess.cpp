#include "game/character/SFSSyncPlayerLocomotionProcess.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"

namespace game {

REGISTER(SFSSyncPlayerLocomotionProcess)

static constexpr float LONGEST_GAP = 0.3f;     // seconds; a moving player sends records more often, unless they are far away in a crowd
static constexpr float LONGEST_GUESS = 0.12f;  // seconds of extrapolation after the last record
static constexpr float TELEPORTED = 30;        // metres per second; from one record to the next, nobody speeds up to that
static constexpr float LONGEST_STEP = 0.1f;    // seconds for which a player moves between two records
static constexpr float STEP_ASIDE = 1.5f;      // metres; whoever was put elsewhere within this distance walks there
static constexpr float CATCH_UP = 8;           // the part of the remaining distance that is caught up in a second
static constexpr float FASTEST_CATCH_UP = 4;
static constexpr float BRAKING = 15, BRAKES_FOR = 0.3f;  // per second, and seconds; whoever still moves after that is carried by something
static constexpr float STUCK_FOR = 1, STUCK_AT = 0.5f;   // seconds, and metres from a player who hardly moves: an edge has held the avatar up

void SFSSyncPlayerLocomotionProcess::SetLocomotion(const Ref<CharacterLocomotion>& p_locomotion) {
    locomotion = p_locomotion;
    rigid = locomotion ? locomotion->rigid : nullptr;
}

void SFSSyncPlayerLocomotionProcess::CallDestroy() {
    locomotion = nullptr;
    SFSSyncTransformProcess::CallDestroy();
}

void SFSSyncPlayerLocomotionProcess::ReceivedSyncPosition(Vector3 p_position, double p_time) {
    if (p_time > lastSyncTime) {
        const float interval = p_time - lastSyncTime;
        const Vector3 way = isFirstSync ? Vector3() : p_position - lastPos, observed = way / interval;
        const float lastStep = std::exchange(step, way.length());
        const bool isJump = step > maxDistance && lastStep < maxDistance / 2;  // the player has not run there, and does not go on like that
        // Whoever sets out after a record sends more on the way. Those of a runner may have been held up by a stalled line.
        const float longest = isHasTarget || TravelTime(interval) > 0 ? interval : LONGEST_STEP;
        hasTeleported |= step > TELEPORTED * std::min(interval, longest) && pace.length() < TELEPORTED / 2;
        // Small differences are rounding errors, and are smoothed.
        pace = isJump ? Vector3() : Lerp(pace, observed, std::clamp(Distance(pace, observed) / 2, 0.3f, 1.f));
        travelTime = isFirstSync || isJump ? 0 : TravelTime(interval);
        silence = 0;
    }
    SFSSyncTransformProcess::ReceivedSyncPosition(p_position, p_time);
}

void SFSSyncPlayerLocomotionProcess::ProcessTarget() {
    isChangeTarget = false;
    if (!locomotion) return;
    if (isMoving()) locomotion->AutoFollow(lastTarget, locomotion->stopMoveDistance, true);
    else locomotion->StopFollowTarget();
}

bool SFSSyncPlayerLocomotionProcess::isMoving() const { return isHasTarget && (silence < LONGEST_GAP || isOnItsWay()); }

bool SFSSyncPlayerLocomotionProcess::isFollowing() const {
    return syncMode != SFSSyncMode::NONE && !isFirstSync && !rigid->isKinematic && sync && sync->isOn();
}

// Records are received between frames, so the position is compared with them here and not in the physics steps.
void SFSSyncPlayerLocomotionProcess::OnFrame() {
    if (!locomotion || !rigid) return SFSSyncTransformProcess::OnFrame();
    if (!isFollowing()) return StayHere();
    SFSSyncTransformProcess::OnFrame();
    silence += Clock::delta();
    if (isMoving() != locomotion->isAutoFollow) ProcessTarget();
    stoppedFor = isHasTarget ? 0 : stoppedFor + Clock::delta();
    if (!isHasTarget && stoppedFor < BRAKES_FOR && locomotion->isGrounded) pace *= std::exp(-BRAKING * Clock::delta());
    if (silence > LONGEST_GAP && !isOnItsWay()) pace = {};

    const bool isArriving = std::exchange(hasTeleported, false);
    const Vector3 offset = lastPos + pace * std::min(silence, LONGEST_GUESS) - PositionOf(object(), isLocalPosition);
    constexpr float SLOW = 1;  // metres per second, as somebody slides down a slope
    // Whoever has run ahead of a player whose line stalls waits there.
    const bool isWaiting = isHasTarget && silence > LONGEST_GAP && !isOnItsWay() && Dot(offset, (lastTarget - lastPos).flat()) < 0;
    behindFor = !isWaiting && offset.length() > STUCK_AT && pace.length() < SLOW ? behindFor + Clock::delta() : 0;
    const float reach = isArriving ? STEP_ASIDE : maxDistance;
    const bool isInReach = offset.length() <= reach || (isOnItsWay() && !isArriving);  // divers fall far between two records in a crowd
    if (isInReach && behindFor < STUCK_FOR) {
        if (isWaiting) velocity = {};
        else if (isOnItsWay()) velocity = (lastPos - PositionOf(object(), isLocalPosition)) / std::max(travelTime - silence, 0.1f);
        else velocity = pace + offset.normalized() * std::min(offset.length() * CATCH_UP, FASTEST_CATCH_UP);
        return;
    }
    SetPositionOf(object(), isLocalPosition, lastPos);
    if (!isArriving) return;
    pace = velocity = {};
    locomotion->EventTeleport(*locomotion);
}

// Discards the received position and target while a seat or a machine carries the player, since they are out of date afterwards.
void SFSSyncPlayerLocomotionProcess::StayHere() {
    lastPos = PositionOf(object(), isLocalPosition);
    pace = velocity = {};
    if (!isFirstSync) isHasTarget = false;  // whoever has just appeared may be on their way
}

void SFSSyncPlayerLocomotionProcess::OnPhysicsStep() {
    if (!locomotion || !rigid) return SFSSyncTransformProcess::OnPhysicsStep();
    if (!isFollowing()) return;
    rigid->velocity = velocity;
    if (locomotion->isRemoteCharacter && !isLocalPosition) locomotion->DuckToReach(lastPos);
}

}  // namespace game
