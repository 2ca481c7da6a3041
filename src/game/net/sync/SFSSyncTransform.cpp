/*
 * Sends and receives the position, rotation and scale of an object. On the sender, each late frame
 * compares the transform with the last sent values, flags the parts that differ and calls
 * SyncData; the update functions write the flagged parts as text or as a table. On the receiver,
 * the time of a record is read before its parts, which are checked and then applied or flagged for
 * easing, and FinishReceiving closes the record. If a process is attached, it gets the parts and
 * moves the object instead.
 */
#include "game/net/sync/SFSSyncTransform.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"

namespace game {

REGISTER(SFSSyncTransform)

SFSSyncTransform::SFSSyncTransform() {
    dataHead = "tr";
    isUseMessageSync = false;
}

void SFSSyncTransform::SetForceSyncTime(bool p_isForced, float p_seconds) {
    isForceSyncTime = p_isForced;
    forceSyncTime = p_seconds;
}

void SFSSyncTransform::UpdateSyncInfo(std::string_view p_id, bool p_isSender, SFSSyncMode p_syncMode) {
    // Must come first, while the old id and role are still set.
    RemoveEvents();
    id = p_id;
    if (p_isSender) SetSender();
    else SetReceiver();
    syncMode = p_syncMode;
}

void SFSSyncTransform::SetFirstSync() {
    isFirstSync = true;
    // Any record with a time of 0 or more is newer than -1, so the next one counts even if the
    // sender's clock has started again.
    lastSyncTime = -1;
    if (process) process->SetFirstSync();
}

void SFSSyncTransform::SetSyncProcess(SFSSyncTransformProcess& p_process) {
    process = &p_process;
    process->Init(*this);
}

// Assumes that the sender has the same latency to the server as this client, since the sender is not known here.
float SFSSyncTransform::latency() const { return static_cast<float>(2 * SFSManager::pingTime()) / 1000; }

void SFSSyncTransform::ResetSyncTime() {
    SFSSyncData::ResetSyncTime();
    if (process) process->ResetSyncTime();
}

// The process is told first, so that it drops its pointer to this component before the component
// goes.
void SFSSyncTransform::CallDestroy() {
    if (process) process->CallDestroy();
    process = nullptr;
    SFSSyncData::CallDestroy();
}

// ---- Sending

void SFSSyncTransform::OnLateFrame() {
    // The sender compares lastSyncTime with its own clock, whereas on a receiver the field holds
    // the time written in the latest record.
    const float silence = Clock::time() - lastSyncTime;
    if (!isSender || silence < minSyncTime) return;
    const bool isAll = isForceSyncTime && silence > forceSyncTime;

    // Both sides of the comparison are rounded, so tiny movements cause no record: 1.001 and 1.004
    // are both 1.00.
    if (const Vector3 position = RoundToHundredths(PositionOf(object(), isLocalPosition)); isSyncPos && (isAll || position != lastPos)) {
        lastPos = position;
        isChangePos = true;
    }
    // The angle is measured from the last sent rotation and not from the last frame, so slow turns
    // add up: at 0.4 degrees for each check, the third one exceeds 1 degree and is sent.
    if (const Quaternion rotation = RotationOf(object(), isLocalRotation); isSyncRot && (isAll || Angle(rotation, lastRot) > 1)) {
        lastRot = rotation;
        isChangeRot = true;
    }
    if (const Vector3 scale = object().localScale(); isSyncScale && (isAll || scale != lastScale)) {
        lastScale = scale;
        isChangeScale = true;
    }
    isDirty = isDirty || isChangePos || isChangeRot || isChangeScale;
    if (isDirty) SyncData();
}

void SFSSyncTransform::LoadCurrentData() {
    lastPos = RoundToHundredths(PositionOf(object(), isLocalPosition));
    lastRot = RotationOf(object(), isLocalRotation);
    lastScale = object().localScale();
    isDirty = false;
}

// The current values are loaded before the flags are set, so the record carries the present
// transform, but only the parts that are switched on.
void SFSSyncTransform::ForceSyncData() {
    LoadCurrentData();
    isChangePos = isSyncPos;
    isChangeRot = isSyncRot;
    isChangeScale = isSyncScale;
    SFSSyncData::ForceSyncData();
}

void SFSSyncTransform::UpdateDataToSync() {
    // The time must stay in front, because the receiver handles the items in order and judges the
    // later ones by it. A record with only a turn has the form "i:...|r:...|".
    data = Text("i:", Clock::time() - initSyncTime, "|");
    if (std::exchange(isChangePos, false)) data += Text("p:", lastPos, "|");
    if (std::exchange(isChangeRot, false)) data += Text("r:", lastRot, "|");
    if (std::exchange(isChangeScale, false)) data += Text("s:", lastScale, "|");
}

void SFSSyncTransform::UpdateExtDataToSync() {
    extData[Key::SYNC_TIME] = Clock::time() - initSyncTime;
    if (std::exchange(isChangePos, false)) SFSExtensions::PutVector3(extData, "", lastPos);
    if (std::exchange(isChangeRot, false)) SFSExtensions::PutQuaternion(extData, Key::ROTATION, lastRot);
    if (std::exchange(isChangeScale, false)) SFSExtensions::PutVector3(extData, Key::SCALE, lastScale);
}

// ---- Receiving

void SFSSyncTransform::ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) {
    if (p_text.empty()) return;
    SFSSyncData::ReceivedSyncText(p_sender, p_text);
    for (std::size_t begin = 0, end = 0; end != data.npos; begin = end + 1) {
        // The bar at the end leaves an empty last part, which the size check skips: "i:3|" gives
        // "i:3" and "".
        end = data.find('|', begin);
        const std::string_view part = std::string_view(data).substr(begin, end - begin);
        if (part.size() >= 2) ReceivedSyncDataItem(part[0], part.substr(2));
    }
    FinishReceiving();
}

void SFSSyncTransform::ReceivedSyncDataItem(char p_letter, std::string_view p_value) {
    if (p_letter == 'i') newSyncTime = FromText<float>(p_value);
    if (p_letter == 'p') ReceivedSyncPosition(FromText<Vector3>(p_value));
    if (p_letter == 'r') ReceivedSyncRotation(FromText<Quaternion>(p_value));
    if (p_letter == 's') ReceivedSyncScale(FromText<Vector3>(p_value));
}

void SFSSyncTransform::ReceivedSyncTable(const Shared<ServerUser>& p_sender, const Table& p_table) {
    SFSSyncData::ReceivedSyncTable(p_sender, p_table);
    ReceivedSyncDataItem(extData);
    FinishReceiving();
}

void SFSSyncTransform::ReceivedSyncDataItem(const Table& p_table) {
    // Without a time, the previous one stays, so after a finished record the parts of such a table
    // do not count as newer.
    newSyncTime = p_table.Get<double>(Key::SYNC_TIME, newSyncTime);
    if (p_table.Has(Key::POSITION_X)) ReceivedSyncPosition(SFSExtensions::GetVector3(p_table, ""));
    if (p_table.Has(Key::ROTATION_X)) ReceivedSyncRotation(SFSExtensions::GetQuaternion(p_table, Key::ROTATION));
    if (p_table.Has(Key::SCALE_X)) ReceivedSyncScale(SFSExtensions::GetVector3(p_table, Key::SCALE));
}

// Runs after all parts, since isNewer demands a later time: if lastSyncTime moved on after the
// position, the rotation of the same record would be dropped.
void SFSSyncTransform::FinishReceiving() {
    isFirstSync = false;
    lastSyncTime = newSyncTime;
    if (process) process->FinishReceiving(newSyncTime);
}

static void CheckReach(const Vector3& p_vector, float p_most) {
    // Written as a negation so that NaN is refused too, as every comparison with it is false.
    if (!(p_vector.length() <= p_most)) throw DataError(Text(p_vector, " is out of reach"));
}
void SFSSyncTransform::CheckPosition(const Vector3& p_position) { CheckReach(p_position, 100'000); }

void SFSSyncTransform::ReceivedSyncPosition(Vector3 p_position) {
    CheckPosition(p_position);
    if (isNewer()) lastPos = p_position;
    if (process) process->ReceivedSyncPosition(p_position, newSyncTime);
    else if (isNewer()) {
        isChangePos = isEased();
        if (!isChangePos) SetPositionOf(object(), isLocalPosition, lastPos);
    }
}

void SFSSyncTransform::ReceivedSyncRotation(Quaternion p_rotation) {
    const float size = p_rotation.x * p_rotation.x + p_rotation.y * p_rotation.y + p_rotation.z * p_rotation.z + p_rotation.w * p_rotation.w;
    // The squared length of a rotation is 1, with some room for rounding. All zeros give 0 and are
    // refused, as is NaN.
    if (!(size > 0.9f && size < 1.1f)) throw DataError(Text(p_rotation, " is no rotation"));
    if (isNewer()) lastRot = p_rotation;
    if (process) process->ReceivedSyncRotation(p_rotation, newSyncTime);
    else if (isNewer() && !isEased()) SetRotationOf(object(), isLocalRotation, lastRot);
    else if (isNewer() && Angle(RotationOf(object(), isLocalRotation), lastRot) >= 2) isChangeRot = true;
}

void SFSSyncTransform::ReceivedSyncScale(Vector3 p_scale) {
    if (!isSyncScale) return;  // a changed client could make itself a giant
    CheckReach(p_scale, 100);
    if (isNewer()) lastScale = p_scale;
    if (process) process->ReceivedSyncScale(p_scale, newSyncTime);
    else if (isNewer()) object().SetLocalScale(lastScale);
}

// ---- Interpolation, when no process does it

void SFSSyncTransform::OnFrame() {
    if (!isReceiver || process) return;
    if (isChangePos) ProcessPosition();
    if (isChangeRot) ProcessRotation();
}

void SFSSyncTransform::ProcessPosition() {
    const Vector3 position = PositionOf(object(), isLocalPosition);
    isChangePos = Distance(position, lastPos) >= 0.005f;
    // Each frame covers a fifth of the remaining way: from a distance of 1 to 0.8, then 0.64, and
    // below 0.005 after 24 frames, when the next one sets the exact position.
    SetPositionOf(object(), isLocalPosition, isChangePos ? Lerp(position, lastPos, 0.2f) : lastPos);
}

void SFSSyncTransform::ProcessRotation() {
    const Quaternion rotation = RotationOf(object(), isLocalRotation);
    const float angle = Angle(rotation, lastRot);
    // Only turns from 5 to 30 degrees are eased, by a quarter in each frame: 20 becomes about 15,
    // then 11, 8, 6 and 4.7, after which the rest is set at once. A turn of 40 degrees is also set
    // at once.
    isChangeRot = angle >= 5 && angle <= 30;
    SetRotationOf(object(), isLocalRotation, isChangeRot ? Lerp(rotation, lastRot, 0.25f) : lastRot);
}

}  // namespace game
