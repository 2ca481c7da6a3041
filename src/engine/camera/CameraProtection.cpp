#include "engine/camera/CameraProtection.h"

#include "engine/camera/VirtualCamera.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"

namespace engine {

REGISTER(CameraProtection)

// Swings an offset towards straight above: not at all at 0, and all the way at 1.
static Vector3 Raise(const Vector3& p_offset, float p_part) {
    return Lerp(p_offset.normalized(), Vector3::UP, p_part).normalized() * p_offset.length();
}

// Three rules set the height, and each wins over those before it: the player chooses it; the camera rises to see into a pit or a gap; and unless it
// looks down steeply, it stays below what is over the target, or it would be pulled into their head.
Vector3 CameraProtection::Lift(const SceneObject& p_shown, const Vector3& p_seen, const Vector3& p_position, float p_seconds) {
    constexpr float SECONDS = 1;
    const Vector3 offset = p_position - p_seen;
    const float length = offset.length();
    if (length == 0) return p_position;
    const Vector3 waist = Lerp(p_shown.position(), p_seen, 0.4f);
    const float wanted = clearance > 0 && rises ? FindRise(waist, p_seen, offset, p_seconds) : 0;
    lifted = Lerp(lifted, wanted, DampingPart(SECONDS, p_seconds));
    Vector3 place = p_seen + Raise(offset, lifted);
    const std::optional<float> highest = ceiling || clearance == 0 ? ceiling : FindCeiling(waist, place);
    const float steepness = std::clamp(10 * (place.y - p_seen.y) / length - 4, 0.f, 1.f);  // 0 at 24 degrees above the horizon, 1 at 30
    if (highest && place.y > *highest) place.y = Lerp(*highest, place.y, steepness);
    return place;
}

// How far the camera has to swing upwards until it sees the target's waist. Below a low roof there may be no such place, and from the highest one it
// would show the top of the head.
float CameraProtection::FindRise(const Vector3& p_waist, const Vector3& p_seen, const Vector3& p_offset, float p_seconds) {
    constexpr float STEP = 0.05f, HIGHEST = 0.95f;
    const float needed = std::min(clearance, p_offset.length() / 2);
    const bool isRoofLow = IsRoofLow(p_waist), leavesGap = leavesGaps && !isRoofLow && IsInGap(p_seen, p_offset, p_seconds);
    const LayerMask obstacles = leavesGap ? layers : liftLayers;
    const float least = leavesGap && passing > 0 ? lifted : 0;  // whoever jumps in a gap lands in it again
    for (float part = least; part < HIGHEST; part += STEP)
        if (!Physics::CastSphere({p_waist, p_seen + Raise(p_offset, part) - p_waist}, radius, needed, obstacles, Triggers::IGNORE)) return part;
    return isRoofLow ? 0 : HIGHEST;
}

// Measures from the ground, since a jump brings the target nearer to the roof.
bool CameraProtection::IsRoofLow(const Vector3& p_waist) const {
    constexpr float LOW = 5;  // metres
    const Hit roof = Physics::CastRay({p_waist, Vector3::UP}, LOW, layers, Triggers::IGNORE);
    const Hit ground = roof ? Physics::CastRay({p_waist, -Vector3::UP}, LOW, layers, Triggers::IGNORE) : Hit();
    return ground && roof.distance + ground.distance < LOW;
}

// Whether there is something close both in front of the target and behind it, so that the camera would be in its head and show only the one ahead.
// A target that runs between two things is in no gap, and one that jumps is still in it, or the camera would hop.
bool CameraProtection::IsInGap(const Vector3& p_seen, const Vector3& p_offset, float p_seconds) {
    constexpr float AHEAD = 1.5f, BEHIND = 1, PASSING = 0.8f;  // metres and seconds
    const auto isNear = [&](const Vector3& p_way, float p_distance) {
        return Physics::CastSphere({p_seen, p_way.flat()}, radius, p_distance, layers, Triggers::IGNORE);
    };
    const bool isBetween = isNear(-p_offset, AHEAD) && isNear(p_offset, BEHIND);
    passing = isBetween == isInGap ? 0 : passing + p_seconds;
    if (passing > PASSING) isInGap = isBetween;
    return isInGap;
}

// The highest place below the roof over the target, if a position does not show its waist. The camera rises again once even a higher place would show
// it, or it would hop behind a swimmer who bobs near the edge of a pier.
std::optional<float> CameraProtection::FindCeiling(const Vector3& p_waist, const Vector3& p_position) {
    constexpr float MARGIN = 0.05f, HIGHER = 1;  // metres
    const float distance = Distance(p_waist, p_position);
    const auto isHiddenFrom = [&](const Vector3& p_place) {
        return bool(Physics::CastSphere({p_waist, p_place - p_waist}, radius, distance, layers, Triggers::IGNORE));
    };
    const bool isHidden = isHiddenFrom(p_position) || (isBelowRoof && isHiddenFrom(p_position + Vector3::UP * HIGHER));
    const Hit roof = isHidden ? Physics::CastRay({p_waist, Vector3::UP}, distance, layers, Triggers::IGNORE) : Hit();
    isBelowRoof = bool(roof);
    return roof ? std::optional(roof.point.y - radius - MARGIN) : std::nullopt;
}

Vector3 CameraProtection::Protect(const SceneObject& p_shown, const Vector3& p_seen, const Vector3& p_position, float p_seconds) {
    constexpr float OVERHEAD = 2;  // metres
    const SceneObject& whole = body ? *body : p_shown;
    const float left = 1 - DampingPart(damping, p_seconds);
    start = FindStart(whole, p_seen, left);
    hidden *= left;
    const Vector3 place = Lerp(p_position, start, hidden);
    const float needed = FindHiddenPart(p_position);
    // What hangs over the target may hide its upper end alone. The lintel of a door that it has gone through is farther away.
    const bool isUnderIt = needed > hidden && Distance(start, p_position) * (1 - needed) < OVERHEAD;
    const bool isWaistSeen = isUnderIt && IsFree(Lerp(whole.position(), start, 0.5f), place);
    detourAngle = needed > 0 && !isWaistSeen ? FindDetour(p_position, needed) : 0;
    // Without patience, the camera stays near until nothing is in its way, or it would leap in and out.
    if (needed <= hidden) patience = PATIENCE;
    else if (!isWaistSeen && (detourAngle == 0 || !CanMoveTo(place))) patience = 0;
    else if (!isWaistSeen && Physics::CastLine(start, place, layers, Triggers::IGNORE)) patience -= p_seconds;
    if (patience > 0) return place;
    hidden = needed;
    return Lerp(p_position, start, hidden);
}

Vector3 CameraProtection::KeepInSight(const Vector3& p_position) const { return Lerp(p_position, start, FindHiddenPart(p_position)); }

// Where the sweep towards the camera starts: inside the body, however that leans, and clear of the ground and of a low ceiling. A collider that
// the sweep starts in would be ignored.
Vector3 CameraProtection::FindStart(const SceneObject& p_body, const Vector3& p_seen, float p_left) {
    const Vector3 up = p_body.up();
    Vector3 foot = p_body.position();
    const float tall = Dot(p_seen - foot, up);
    const Hit ground = Physics::CastRay({foot + up * tall, -up}, tall, liftLayers, Triggers::IGNORE);  // not a low roof
    if (ground) foot = ground.point;  // for a moment, the feet are below ground that has been raised
    const float room = radius + 0.02f, lowest = radius + 0.1f, wanted = std::max(Dot(p_seen - foot, up), lowest);
    float height = wanted;
    if (const Hit low = Physics::CastRay({foot + up * 0.1f, up}, lowest + room, layers, Triggers::IGNORE)) height = low.distance - room;
    else if (const Hit high = Physics::CastSphere({foot + up * lowest, up}, room, wanted - lowest, layers, Triggers::IGNORE))
        height = lowest + high.distance;
    ducked = std::max(ducked * p_left, wanted - height);
    return foot + up * std::max(wanted - ducked, std::min(height, lowest));
}

float CameraProtection::FindHiddenPart(const Vector3& p_position) const {
    const Ray ray{start, p_position - start};
    const float length = ray.direction.length();
    const Hit hit = length > 0 ? Physics::CastSphere(ray, radius, length, layers, Triggers::IGNORE) : Hit();
    return hit ? 1 - hit.distance / length : 0;
}

// Whether a sweep meets nothing, not even where it starts.
bool CameraProtection::IsFree(const Vector3& p_from, const Vector3& p_to) const {
    return Physics::FindInSphere(p_from, radius, layers, Triggers::IGNORE).empty() &&
           !Physics::CastSphere({p_from, p_to - p_from}, radius, Distance(p_from, p_to), layers, Triggers::IGNORE);
}

float CameraProtection::FindDetour(const Vector3& p_position, float p_hidden) const {
    constexpr float FARTHEST = 2, STEP = 0.5f;  // metres to either side
    const Vector3 offset = p_position - start;
    const float distance = offset.length() * (1 - p_hidden);
    for (float aside = STEP; aside <= FARTHEST; aside += STEP)
        for (const float side : {aside, -aside}) {
            const float turn = std::atan2(side, distance) * DEGREES;
            if (FindHiddenPart(start + Quaternion::About(Vector3::UP, turn) * offset) == 0) return turn;
        }
    return 0;
}

// Whether there is room at a position, and no wall on the way to it from the last one. The camera may touch what it has been resting against.
bool CameraProtection::CanMoveTo(const Vector3& p_position) const {
    return Physics::FindInSphere(p_position, radius * 0.8f, layers, Triggers::IGNORE).empty() &&
           !Physics::CastLine(object().position(), p_position, layers, Triggers::IGNORE);
}

}  // namespace engine
