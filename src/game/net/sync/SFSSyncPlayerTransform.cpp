#include "game/net/sync/SFSSyncPlayerTransform.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/net/SFSExtensions.h"

namespace game {

REGISTER(SFSSyncPlayerTransform)

void SFSSyncPlayerTransform::SetTarget(Vector3 p_target) {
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
    if (std::exchange(isChangeTarget, false)) data += Text("t:", isHasTarget ? ToText(lastTarget) : "");
}

void SFSSyncPlayerTransform::UpdateExtDataToSync() {
    SFSSyncTransform::UpdateExtDataToSync();
    if (!std::exchange(isChangeTarget, false)) return;
    extData["t"] = isHasTarget;
    if (isHasTarget) SFSExtensions::PutVector3(extData, "t", lastTarget);
}

// ---- Receiving

void SFSSyncPlayerTransform::ReceivedSyncPart(char p_letter, std::string_view p_value) {
    if (p_letter == 't') ReceivedSyncTarget(!p_value.empty(), FromText<Vector3>(p_value));
    else SFSSyncTransform::ReceivedSyncPart(p_letter, p_value);
}

void SFSSyncPlayerTransform::ReceivedSyncParts(const Table& p_table) {
    SFSSyncTransform::ReceivedSyncParts(p_table);
    if (!p_table.Has("t")) return;
    const bool hasTarget = p_table.Get<bool>("t");
    ReceivedSyncTarget(hasTarget, hasTarget ? SFSExtensions::GetVector3(p_table, "t") : Vector3());
}

void SFSSyncPlayerTransform::ReceivedSyncTarget(bool p_hasTarget, Vector3 p_target) {
    CheckPosition(p_target);
    if (!process || isNewer()) {
        isLastHasTarget = p_hasTarget;
        lastTarget = p_target;
    }
    if (process) process->ReceivedSyncTarget(p_hasTarget, p_target, newSyncTime);
    EventReceiveSyncTarget(isLastHasTarget, lastTarget);
}

}  // namespace game
