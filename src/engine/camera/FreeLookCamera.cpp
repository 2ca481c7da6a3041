/*
 * Turns an orbit camera round its target by a heading and a height on three rings. Where there is
 * a target to follow, Move first lets the center trail it, then updates the heading and the
 * height, and derives the place from all three; the shoulder shift is added last. Turn and
 * FindMotif read that state, so they have to run after Move. FindShoulder and TurnAside ask the
 * CameraProtection, whose start and detour stem from the frame before.
 */
#include "engine/camera/FreeLookCamera.h"

#include "engine/camera/CameraProtection.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER(CameraAxis)
REGISTER(Recentering)
REGISTER(Orbit)
REGISTER(FreeLookCamera)

static float HeadingOf(const Vector3& p_direction) { return std::atan2(p_direction.x, p_direction.z) * DEGREES; }

FreeLookCamera::FreeLookCamera() {
    horizontal.speed = 180;
    vertical.value = 0.5f;
}

void FreeLookCamera::RecenterHeading() { headingReturn.isAsked = true; }
void FreeLookCamera::RecenterVertical() { verticalReturn.isAsked = true; }

// Starts behind the target.
void FreeLookCamera::Begin() {
    if (!follow) return;
    middle = follow->position();
    // Only the direction counts: without a shoulder, TurnRound reads the first heading of a
    // trailing camera from it, before Move overwrites the place.
    place = middle - follow->forward();
}

Vector3 FreeLookCamera::Move(float p_seconds) {
    constexpr float SHOULDER_DAMPING = 0.4f;
    if (!follow) return object().position();
    middle += (follow->position() - middle) * DampingPart(damping, p_seconds);
    TurnRound(p_seconds);
    TurnAside();
    Rise(p_seconds);
    // Stays without the shift, because TurnRound takes the trailing heading from it in the next
    // frame, and the camera would turn while a shift eases out.
    place = wantedPlace();
    shift = Lerp(shift, FindShoulder(), DampingPart(SHOULDER_DAMPING, p_seconds));
    return place + right() * shift;
}

Vector3 FreeLookCamera::right() const { return Quaternion::About(Vector3::UP, angle) * Vector3::RIGHT; }

// Looks over the left shoulder where a wall on the right would otherwise pull the camera into the target, and shifts the view less where there are
// walls on both sides. From straight behind, the target would hide what it aims at.
float FreeLookCamera::FindShoulder() const {
    constexpr float STEP = 0.1f;
    const Ref<CameraProtection> guard = protection();
    if (!guard || shoulder <= 0) return shoulder;
    const auto pullAt = [&](float p_shift) {
        const Vector3 position = place + right() * p_shift;
        return Distance(guard->KeepInSight(position), position);
    };
    const float inevitable = pullAt(0) + STEP;
    const auto findRoom = [&](float p_side) {
        // With a shoulder of 0.25, this tries 0.25, 0.15 and 0.05, and the last step to -0.05 ends
        // as 0.
        float room = shoulder;
        while (room > 0 && pullAt(p_side * room) > inevitable) room -= STEP;
        return std::max(room, 0.f);
    };
    // With a shoulder of 0.5, the right side wins with 0.25 metres of room, but from the left only
    // with the full 0.5. Otherwise the roomier side wins, and the right one if they are equal.
    const float roomOnTheRight = findRoom(1), enough = shift < 0 ? shoulder : shoulder / 2;  // it does not change sides at every pillar
    if (roomOnTheRight >= enough) return roomOnTheRight;
    const float roomOnTheLeft = findRoom(-1);
    return roomOnTheLeft > roomOnTheRight ? -roomOnTheLeft : roomOnTheRight;
}

// The change of an axis by input in this frame.
static float Read(const CameraAxis& p_axis) {
    const float input = p_axis.inputAxis.empty() ? p_axis.inputValue : Input::Axis(p_axis.inputAxis);
    // Takes the time from the clock, since Step makes p_seconds huge in the first frame. At a
    // speed of 180, full input gives 3 degrees in a sixtieth of a second.
    return input * p_axis.speed * Clock::delta() * (p_axis.isInverted ? -1.f : 1.f);
}

void FreeLookCamera::TurnRound(float p_seconds) {
    const bool isTrailing = heading == Heading::TRAILING;
    horizontal.value += Read(horizontal);
    // A change by code counts as input, too, and also cancels a recentering that was asked for.
    if (horizontal.value != lastHorizontal) {
        headingReturn = {};
        turnedAt = follow->position();
    }
    // The last place, seen from the moved center, gives the heading: a target that walks sideways
    // turns the camera, and one that walks straight away only drags it along.
    if (isTrailing && shoulder <= 0) angle = HeadingOf(middle - place);
    angle = isTrailing ? angle + horizontal.value : horizontal.value;
    const float left = AngleBetween(angle, HeadingOf(follow->forward()));
    angle += left * headingReturn.PartOf(headingRecentering, left / 180, p_seconds);
    lastHorizontal = horizontal.value = isTrailing ? 0 : angle;
}

// Swings a trailing camera past what hides its target. The player steers by the view, so it turns slowly, and stays where the player has turned it
// until the target moves on.
void FreeLookCamera::TurnAside() {
    constexpr float SPEED = 30;    // degrees per second
    constexpr float MOVED_ON = 1;  // metres
    if (turnedAt && Distance(*turnedAt, follow->position()) < MOVED_ON) return;
    const float most = SPEED * Clock::delta();
    const Ref<CameraProtection> guard = heading == Heading::TRAILING && shoulder <= 0 ? protection() : nullptr;
    if (guard) angle += std::clamp(guard->detour(), -most, most);
}

void FreeLookCamera::Rise(float p_seconds) {
    vertical.value = std::clamp(vertical.value + Read(vertical), 0.f, 1.f);
    if (vertical.value != lastVertical) verticalReturn = {};
    const float left = 0.5f - vertical.value;
    vertical.value += left * verticalReturn.PartOf(verticalRecentering, left, p_seconds);
    lastVertical = vertical.value;
}

float FreeLookCamera::Return::PartOf(const Recentering& p_recentering, float p_left, float p_seconds) {
    sinceInput += p_seconds;
    // A request ends within 0.9 degrees of the heading, which is 0.005 of 180, or within 0.005 of
    // the middle vertical value.
    isAsked &= std::abs(p_left) > 0.005f;
    return isAsked || (p_recentering.isEnabled && sinceInput > p_recentering.wait) ? DampingPart(p_recentering.time, p_seconds) : 0;
}

// Interpolates smoothly between the three rings.
Orbit FreeLookCamera::OrbitAt(float p_vertical) const {
    const Orbit &top = orbits.at(0), &middleOne = orbits.at(1), &bottom = orbits.at(2);
    const Orbit &from = p_vertical < 0.5f ? bottom : middleOne, &to = p_vertical < 0.5f ? middleOne : top;
    const float part = p_vertical < 0.5f ? p_vertical * 2 : p_vertical * 2 - 1;
    const auto curve = [&](float Orbit::*p_size) {
        // Both halves pass the middle ring at the same slope, so that the path has no kink there.
        // The default heights give (4.5 - 0.4) / 2 = 2.05, between the straight 2.1 below it and 2
        // above it.
        const float slope = (top.*p_size - bottom.*p_size) / 2, straight = to.*p_size - from.*p_size;
        const float slopeIn = &from == &bottom ? straight : slope, slopeOut = &to == &top ? straight : slope;
        return Curve({{0, from.*p_size, 0, slopeIn}, {1, to.*p_size, slopeOut, 0}}).At(part);
    };
    return {curve(&Orbit::height) + addedHeight,
            std::max(0.1f, curve(&Orbit::radius)) + addedRadius,
            {Lerp(from.aim.offset, to.aim.offset, part), Lerp(from.aim.horizontalDamping, to.aim.horizontalDamping, part),
             Lerp(from.aim.verticalDamping, to.aim.verticalDamping, part)}};
}

Vector3 FreeLookCamera::PlaceOn(const Orbit& p_orbit) const {
    return middle + Vector3::UP * p_orbit.height - Quaternion::About(Vector3::UP, angle) * Vector3::FORWARD * p_orbit.radius;
}

Quaternion FreeLookCamera::Turn(const Vector3& p_position, float p_seconds) {
    return lookAt ? TurnTo(FindMotif(), p_position, OrbitAt(vertical.value).aim, p_seconds) : object().rotation();
}

// The point is shifted as far as the camera is, so the view moves sideways instead of turning.
Vector3 FreeLookCamera::FindMotif() const {
    return (lookAt ? lookAt->ToWorld(OrbitAt(vertical.value).aim.offset) : follow->position()) + right() * shift;
}

// Takes the position on the rings that is nearest to the given one.
void FreeLookCamera::ForcePlace(const Vector3& p_position, const Quaternion& p_rotation) {
    VirtualCamera::ForcePlace(p_position, p_rotation);
    if (!follow) return;
    middle = follow->position();
    place = p_position;
    angle = HeadingOf(middle - place);
    lastHorizontal = horizontal.value = heading == Heading::TRAILING ? 0 : angle;
    const auto distanceAt = [&](float p_vertical) { return Distance(PlaceOn(OrbitAt(p_vertical)), p_position); };
    // Needs the center and the heading set above, as PlaceOn reads both. The current height stays
    // unless one of the 101 steps is nearer.
    for (int i = 0; i <= 100; ++i)
        if (const float height = static_cast<float>(i) / 100; distanceAt(height) < distanceAt(vertical.value)) vertical.value = height;
    lastVertical = vertical.value;
}

}  // namespace engine
