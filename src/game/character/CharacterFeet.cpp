#include "game/character/CharacterFeet.h"

#include "engine/animation/Animator.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/CharacterBaseController.h"
#include "game/character/CharacterLocomotion.h"

namespace game {

REGISTER(CharacterFeet)

namespace {

constexpr float FAR = 20;               // metres from the camera; farther away feet are not adjusted
constexpr float REACH = 0.45f;          // how far above or below the character a foot may stand, in metres
constexpr float STEP_SPEED = 6;         // metres per second; a faster change of height is a step
constexpr float TIME_CONSTANT = 0.06f;  // of the exponential smoothing, in seconds

float Eased(float p_value, float p_wanted) { return Lerp(p_wanted, p_value, std::exp(-Clock::delta() / TIME_CONSTANT)); }

}  // namespace

void CharacterFeet::OnStart() { locomotion = object().Get<CharacterLocomotion>(); }

void CharacterFeet::OnConstraint() {
    constexpr float LYING = 0.5f, LEVEL = 0.9999f;  // cosines of the angles to the vertical, of the trunk and of the ground's normal
    const bool isOnGround = FindBones() && IsOnGround(), isLying = isOnGround && hips->up().y < LYING;
    const float wanted = isOnGround && !isLying ? 1 : 0;
    presence = Eased(presence, wanted);
    lyingSlope = Lerp(lyingSlope, isLying ? FindSlope() : Vector3::UP, Eased(1, 0)).normalized();
    SmoothStep();
    if (hips && lyingSlope.y < LEVEL) LieAlongSlope();
    if (presence < 0.01f || !hips) return;
    if (wanted > 0)
        for (Leg& leg : legs) LookAtGround(leg);

    std::array<std::pair<Vector3, Quaternion>, 2> places;  // the feet as the animation clip places them
    for (int i : {0, 1}) places[i] = {legs[i].foot->position(), legs[i].foot->rotation()};
    MoveHips();
    for (int i : {0, 1}) MoveFoot(legs[i], places[i].first, places[i].second);
}

bool CharacterFeet::FindBones() {
    const Ref<Animator> present = locomotion->animator();
    if (present == animator) return bool(hips);
    animator = present;
    hips = nullptr;
    if (!animator) return false;
    legs[0] = {animator->GetBone(HumanBone::LEFT_THIGH), animator->GetBone(HumanBone::LEFT_SHIN), animator->GetBone(HumanBone::LEFT_FOOT)};
    legs[1] = {animator->GetBone(HumanBone::RIGHT_THIGH), animator->GetBone(HumanBone::RIGHT_SHIN), animator->GetBone(HumanBone::RIGHT_FOOT)};
    if (legs[0].foot && legs[1].foot) hips = animator->GetBone(HumanBone::HIPS);
    return bool(hips);
}

bool CharacterFeet::IsOnGround() const {
    const Ref<CharacterBaseController> character = locomotion->characterController;
    if (!locomotion->isGrounded || locomotion->isJumping || locomotion->isInWater || locomotion->isSliding || locomotion->isDead) return false;
    if (locomotion->isOnVehicle || (character && character->isLockPosition())) return false;
    const Ref<Camera> camera = Camera::Main();
    return camera && Distance(camera->object().position(), object().position()) < FAR;
}

Hit CharacterFeet::FindGround(const Vector3& p_place) const {
    const Vector3 above{p_place.x, object().position().y + REACH, p_place.z};
    return Physics::CastRay({above, -Vector3::UP}, 2 * REACH, locomotion->groundLayer, Triggers::IGNORE);
}

void CharacterFeet::LookAtGround(Leg& p_leg) {
    const Hit hit = FindGround(p_leg.foot->position());
    p_leg.rise = Eased(p_leg.rise, hit ? hit.point.y - object().position().y : 0);
    p_leg.slope = Lerp(p_leg.slope, hit && hit.normal.y > 0.5f ? hit.normal : Vector3::UP, Eased(1, 0)).normalized();
}

// Returns the normal of the ground that a body covers from head to foot, and from hand to hand.
Vector3 CharacterFeet::FindSlope() const {
    constexpr float LENGTH = 0.7f;  // metres from the hips
    const auto rise = [&](const Vector3& p_way) {
        const Hit ahead = FindGround(object().position() + p_way), behind = FindGround(object().position() - p_way);
        return p_way * 2 + Vector3::UP * (ahead && behind ? ahead.point.y - behind.point.y : 0);
    };
    return Cross(rise(object().forward() * LENGTH), rise(object().right() * LENGTH)).normalized();
}

void CharacterFeet::LieAlongSlope() {
    const Vector3 place = object().position();
    const Quaternion tilt = Quaternion::Between(Vector3::UP, lyingSlope);
    hips->SetPlace(place + tilt * (hips->position() - place), tilt * hips->rotation());
}

void CharacterFeet::SmoothStep() {
    const float height = object().position().y, climbed = height - std::exchange(lastHeight, height);
    if (presence > 0.5f && std::abs(climbed) > STEP_SPEED * Clock::delta() && std::abs(climbed) < 2 * REACH) lag -= climbed;
    lag = Eased(lag, 0);
}

void CharacterFeet::MoveHips() {
    constexpr float RUNNING = 0.3f;  // a runner's hips hardly go down, since the lower foot is about to leave the ground
    const float lowest = std::min({legs[0].rise, legs[1].rise, 0.f});
    lower = Eased(lower, locomotion->isMoving ? lowest * RUNNING : lowest);
    hips->SetPosition(hips->position() + Vector3::UP * ((lower + lag) * presence));
}

// Solves the leg's IK: bends the knee until the leg is as long as the distance from hip to ankle, and then swings it there.
void CharacterFeet::MoveFoot(Leg& p_leg, const Vector3& p_ankle, const Quaternion& p_rotation) {
    const Vector3 goal = p_ankle + Vector3::UP * (p_leg.rise * presence);
    const Vector3 hip = p_leg.thigh->position(), knee = p_leg.shin->position(), thigh = knee - hip, shin = p_leg.foot->position() - knee;
    const float upper = thigh.length(), lower = shin.length();
    const float distance = std::clamp(Distance(hip, goal), std::abs(upper - lower) + 0.01f, upper + lower - 0.001f);
    const float bend = 180 - std::acos((upper * upper + lower * lower - distance * distance) / (2 * upper * lower)) * DEGREES;
    const Vector3 bent = Cross(thigh, shin), axis = bent.length() > 1e-4f ? bent : object().right();
    p_leg.shin->SetRotation(Quaternion::About(axis, bend - Angle(thigh, shin)) * p_leg.shin->rotation());
    p_leg.thigh->SetRotation(Quaternion::Between(p_leg.foot->position() - hip, goal - hip) * p_leg.thigh->rotation());
    p_leg.foot->SetRotation(Lerp(Quaternion(), Quaternion::Between(Vector3::UP, p_leg.slope), presence) * p_rotation);
}

}  // namespace game
