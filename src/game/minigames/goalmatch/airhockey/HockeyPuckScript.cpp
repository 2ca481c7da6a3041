#include "game/minigames/goalmatch/airhockey/HockeyPuckScript.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/minigames/goalmatch/airhockey/HockeyPowerups.h"

namespace game::goalmatch {

REGISTER(HockeyPuckScript)
REGISTER(HockeyWallCollision)

static constexpr float SLOWEST = 0.5f;  // metres per second, of a puck that moves at all

void HockeyPuckScript::AddSyncTransform(std::string_view p_id) {
    syncTransform = object().Get<MatchSyncBody>();
    syncTransform->SetUp(p_id);
}

void HockeyPuckScript::SetHost(bool p_isHost) {
    if (p_isHost && !isHost) syncTransform->BecomeHost();
    isHost = p_isHost;
}

void HockeyPuckScript::Reset(const Vector3& p_position) {
    object().SetPosition(p_position);
    rb->velocity = rb->angularVelocity = lastFrameVelocity = {};
    lastPlayerTouch = nullptr;
}

void HockeyPuckScript::BounceOnWall(const Vector3& p_normal) {
    if (Dot(lastFrameVelocity, p_normal) >= 0) return;  // the puck is already moving away from the wall
    rb->velocity = Reflect(lastFrameVelocity.normalized(), p_normal) * std::max(lastFrameVelocity.length(), SLOWEST);
}

// ---- Each step

void HockeyPuckScript::OnPhysicsStep() {
    KeepOnTable();
    rb->velocity = rb->velocity.flat();
    const float speed = rb->velocity.length();
    if (speed > 0.02f) rb->velocity = rb->velocity / speed * std::clamp(speed, SLOWEST, maxVelocity);
    else if (IsInGoalMouth()) rb->velocity = {0, 0, std::copysign(SLOWEST, rb->position().z)};  // it slides in, since no mallet reaches it there
    else if (!IsInReach()) rb->velocity = (middleOfHalf() - rb->position().flat()).normalized() * SLOWEST;
    lastFrameVelocity = rb->velocity;
}

bool HockeyPuckScript::IsInGoalMouth() const { return std::abs(rb->position().x) < goalHalfWidth && std::abs(rb->position().z) > halfLength; }

Vector3 HockeyPuckScript::middleOfHalf() const { return {0, 0, std::copysign(0.5f, rb->position().z)}; }

// Whether a normal mallet can touch the puck. A large one can leave it in a corner where that is not so.
bool HockeyPuckScript::IsInReach() const {
    using Mallet = HockeyPlayerBaseController;
    constexpr float CONTACT = 0.11f;  // metres between mallet and puck, and a little less than when they touch
    const Vector3 place = rb->position().flat() - middleOfHalf();
    const float back = place.z * std::copysign(1.f, rb->position().z);  // from the middle of the half
    const float aside = std::max(0.f, std::abs(place.x) - Mallet::REACH);
    return std::hypot(aside, back - std::clamp(back, -Mallet::REACH_AHEAD, Mallet::REACH)) < CONTACT;
}

// Puts the puck back onto the table, and turns its velocity inwards, when two mallets, or a mallet and a wall, have pressed it through an edge.
void HockeyPuckScript::KeepOnTable() {
    const Vector3 place = rb->position();
    const bool isInGoal = std::abs(place.x) < goalHalfWidth;
    const float length = isInGoal ? halfLength + 0.3f : halfLength;
    const Vector3 kept{std::clamp(place.x, -halfWidth, halfWidth), object().localPosition().y, std::clamp(place.z, -length, length)};
    if (kept.x == place.x && kept.z == place.z) return;
    if (kept.x != place.x) rb->velocity.x = -std::copysign(rb->velocity.x, place.x);
    if (kept.z != place.z) rb->velocity.z = -std::copysign(rb->velocity.z, place.z);
    rb->MoveTo(kept);
}

// ---- What it meets

void HockeyPuckScript::ShowHit(const Ref<SceneObject>& p_effect) const { p_effect->Instantiate(object().position(), {}); }

void HockeyPuckScript::OnCollisionBegin(const Collision& p_collision) {
    const std::string& tag = p_collision.other.object().tag;
    if (const auto mallet = p_collision.otherObject.Get<HockeyPlayerBaseController>()) {
        lastPlayerTouch = mallet;
        if (mallet->isMe() && !isHost) syncTransform->TrustOwn();
        if (mallet->userData) DbLog::Log("LAST TOUCH: " + mallet->userData->username);
        Audio::Play("air_paddlehitspuck", &object());
    } else if (tag == "BLOCK") {
        ShowHit(wallEffects);
        Audio::Play("air_puckhitsside", &object());
    } else if (tag == "Finish") {
        Audio::Play("air_powerup_puckhitshield", &object());
    } else if (tag == "Respawn") {
        ShowHit(bumperEffects);
        Audio::Play("air_powerup_puckhitbumper", &object());
    }
}

void HockeyPuckScript::OnTriggerBegin(Collider& p_other) {
    if (!isHost) return;
    const std::string& tag = p_other.object().tag;
    if (tag == "BlueTeamGoal") OnRedTeamGoal(lastPlayerTouch);
    if (tag == "RedTeamGoal") OnBlueTeamGoal(lastPlayerTouch);
    if (tag == "BlueTeamGoal" || tag == "RedTeamGoal") Audio::Play("air_puckentersgoal");
    const auto powerup = p_other.object().Get<HockeyPowerupController>();
    if (powerup && lastPlayerTouch) OnPowerupActivate(*lastPlayerTouch, powerup->powerup);
}

void HockeyWallCollision::OnCollisionBegin(const Collision& p_collision) {
    if (const auto puck = p_collision.otherObject.Get<HockeyPuckScript>()) puck->BounceOnWall(-p_collision.normal);
}

}  // namespace game::goalmatch
