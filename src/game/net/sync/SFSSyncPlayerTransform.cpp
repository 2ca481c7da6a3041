/*
 * Adds a move target to the synchronised transform. The sender compares the target with the last
 * one it sent and puts it into the next text or table record only if it changed. The receiver
 * keeps the last target and reports it through the process, if there is one, and the event.
 */
#include "game/net/sync/SFSSyncPlayerTransform.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSVariable.h"

namespace game {

REGISTER(SFSSyncPlayerTransform)

void SFSSyncPlayerTransform::SetTarget(Vector3 p_target) {
    // Differences below the rounding cause no new record: 1.231 and 1.234 both become 1.23.
    target = RoundToHundredths(p_target);
    isHasTarget = true;
}

void SFSSyncPlayerTransform::LoadReceiverData() {
    if (isFirstSync) return;
    if (isSyncPos) ReceivedSyncPosition(lastPos);
    if (isSyncRot) ReceivedSyncRotation(lastRot);
    if (isSyncScale) ReceivedSyncScale(lastScale);
}

// ---- Sending

void SFSSyncPlayerTransform::OnLateFrame() {
    // A change made during the wait isn't lost, since the comparison below is with the last values
    // sent. A target that changes and returns within the wait sends nothing.
    if (!isSender || Clock::time() - lastSyncTime < minSyncTime) return;
    if (isSyncTarget && (isHasTarget != isLastHasTarget || (isHasTarget && lastTarget != target))) {
        isChangeTarget = true;
        isLastHasTarget = isHasTarget;
        if (isHasTarget) lastTarget = target;
    }
    isDirty = isChangeTarget;
    SFSSyncTransform::OnLateFrame();
}

void SFSSyncPlayerTransform::UpdateDataToSync() {
    SFSSyncTransform::UpdateDataToSync();
    // An empty value after the letter tells receivers that there is no target any more. Clearing
    // the flag keeps the target out of later records until it changes again.
    if (std::exchange(isChangeTarget, false)) data += Text("t:", isHasTarget ? ToText(lastTarget) : "");
}

void SFSSyncPlayerTransform::UpdateExtDataToSync() {
    SFSSyncTransform::UpdateExtDataToSync();
    if (!std::exchange(isChangeTarget, false)) return;
    extData[Key::TARGET] = isHasTarget;
    if (isHasTarget) SFSExtensions::PutVector3(extData, Key::TARGET, lastTarget);
}

// ---- Receiving

void SFSSyncPlayerTransform::ReceivedSyncDataItem(char p_letter, std::string_view p_value) {
    if (p_letter == 't') ReceivedSyncTarget(!p_value.empty(), FromText<Vector3>(p_value));
    else SFSSyncTransform::ReceivedSyncDataItem(p_letter, p_value);
}

void SFSSyncPlayerTransform::ReceivedSyncDataItem(const Table& p_table) {
    SFSSyncTransform::ReceivedSyncDataItem(p_table);
    // Without the key the target hasn't changed, which differs from a key that holds false.
    if (!p_table.Has(Key::TARGET)) return;
    const bool hasTarget = p_table.Get<bool>(Key::TARGET);
    ReceivedSyncTarget(hasTarget, hasTarget ? SFSExtensions::GetVector3(p_table, Key::TARGET) : Vector3());
}

void SFSSyncPlayerTransform::ReceivedSyncTarget(bool p_hasTarget, Vector3 p_target) {
    CheckPosition(p_target);
    // With a process, a record that isn't newer leaves the kept target alone but is still passed
    // on with its time. The event then reports the kept target, not the one just received.
    if (!process || isNewer()) {
        isLastHasTarget = p_hasTarget;
        lastTarget = p_target;
    }
    if (process) process->ReceivedSyncTarget(p_hasTarget, p_target, newSyncTime);
    EventReceiveSyncTarget(isLastHasTarget, lastTarget);
}

}  // namespace game
