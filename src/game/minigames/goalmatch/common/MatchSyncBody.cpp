#include "game/minigames/goalmatch/common/MatchSyncBody.h"

#include <algorithm>
#include <utility>

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"

namespace game::goalmatch {

REGISTER(MatchSyncBody)

static constexpr float RECORD_SECONDS = 0.04f;

MatchSyncBody::MatchSyncBody() {
    isSyncRot = false;
    minSyncTime = RECORD_SECONDS;
    forceSyncTime = 2 * RECORD_SECONDS;  // also while the body rests, so that it comes to rest in the same place on every client
}

void MatchSyncBody::SetUp(std::string_view p_id) {
    rigid = object().Get<RigidBody>();
    id = p_id;
    SetBothSenderReceiver();
}

void MatchSyncBody::BecomeHost() {
    ResetSyncTime();
    correction = {};
}

float MatchSyncBody::roundTrip() const {
    constexpr float LONGEST = 0.3f;  // seconds; a longer prediction is worse than being late
    const float ping = static_cast<float>(SFSManager::pingTime() + hostPing) / 1000;
    return std::min(ping + RECORD_SECONDS, LONGEST);
}

void MatchSyncBody::TrustOwn() {
    correction = {};
    trustedUntil = Clock::time() + roundTrip() + 2 * RECORD_SECONDS;
}

// ---- The host

// A body that has just been let go with a kick has its velocity only after the next physics step.
void MatchSyncBody::OnLateFrame() {
    if (SFSManager::userName() == GetAgentHost() && !rigid->isKinematic && isSimulated) SFSSyncTransform::OnLateFrame();
}

void MatchSyncBody::UpdateExtDataToSync() {
    SFSSyncTransform::UpdateExtDataToSync();
    SFSExtensions::PutVector3(extData, "", rigid->position());  // a puck is too small for hundredths of a metre
    SFSExtensions::PutVector3(extData, Key::VELOCITY, rigid->velocity);
    extData[Key::PING_TIME] = SFSManager::pingTime();
}

// ---- The others

void MatchSyncBody::ReceivedSyncTable(const Shared<ServerUser>& p_sender, const Table& p_table) {
    if (!IsHost(p_sender) || p_sender->isItMe) return;
    const double last = lastSyncTime;
    SFSSyncTransform::ReceivedSyncTable(p_sender, p_table);
    if (newSyncTime <= last || !enabled || rigid->isKinematic || Clock::time() < trustedUntil) return;
    const Motion there = Foresee({lastPos, lastVelocity}, roundTrip());
    const Vector3 offset = there.position - rigid->position(), before = std::exchange(predicted, there.position);
    const bool isFar = offset.length() >= snapDistance;
    // A prediction can miss a player who moves, and the next one hits them again.
    if (isFar && Distance(before, there.position) >= snapDistance) return;
    rigid->velocity = there.velocity;
    correction = offset;
    if (!isFar) return;
    object().SetPosition(there.position);
    correction = {};
}

void MatchSyncBody::ReceivedSyncDataItem(const Table& p_table) {
    const Vector3 velocity = SFSExtensions::GetVector3(p_table, Key::VELOCITY);
    CheckPosition(velocity);
    SFSSyncTransform::ReceivedSyncDataItem(p_table);
    lastVelocity = velocity;
    hostPing = std::clamp(p_table.Get<int>(Key::PING_TIME), 0, 1000);
}

void MatchSyncBody::ReceivedSyncPosition(Vector3 p_position) {
    CheckPosition(p_position);
    lastPos = p_position;
}

MatchSyncBody::Motion MatchSyncBody::Foresee(Motion p_motion, float p_seconds) const {
    constexpr float SLACK = 0.9f;  // sweeps a slightly smaller body, so that what it already touches does not stop it
    for (int bounces = 0; bounces < 3 && p_seconds > 0; ++bounces) {
        const float speed = p_motion.velocity.length();
        const Vector3 direction = p_motion.velocity.normalized();
        const Hit wall = Physics::CastSphere({p_motion.position, direction}, radius * SLACK, speed * p_seconds, obstacles, Triggers::IGNORE);
        const float length = wall ? wall.distance : speed * p_seconds;
        p_motion.position += direction * length;
        if (!wall) break;
        p_motion.velocity = Reflect(p_motion.velocity, wall.normal);
        p_seconds -= length / speed;
    }
    return p_motion;
}

void MatchSyncBody::OnPhysicsStep() {
    constexpr float PART = 0.2f;  // of the correction in each step
    isSimulated = !rigid->isKinematic;
    if (correction == Vector3() || rigid->isKinematic) return;
    rigid->MoveTo(rigid->position() + correction * PART);
    correction *= 1 - PART;
    if (correction.length() < 0.001f) correction = {};
}

}  // namespace game::goalmatch
