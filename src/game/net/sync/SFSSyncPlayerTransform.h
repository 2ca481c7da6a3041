#pragma once

#include "game/net/sync/SFSSyncTransform.h"

namespace game {

// Synchronises a player's transform and move target, so that remote copies walk there instead of sliding.
class SFSSyncPlayerTransform : public SFSSyncTransform {
    EXPOSE(SFSSyncPlayerTransform, SFSSyncTransform, isSyncTarget)
public:
    static Ref<SFSSyncPlayerTransform> Sync(Ref<SceneObject> p_object, std::string_view p_id, bool p_isSender, SFSSyncMode p_syncMode) {
        return SFSSyncData::Sync<SFSSyncPlayerTransform>(p_object, p_id, p_isSender, !p_isSender, p_syncMode);
    }

    void SetTarget(Vector3 p_target);
    void SetNoTarget() { isHasTarget = false; }
    virtual void LoadReceiverData();  // applies the last received state again

    Callback<void(bool, Vector3)> EventReceiveSyncTarget;  // whether there is a target, and its position
    bool isSyncTarget = true;

    void OnLateFrame() override;

protected:
    void UpdateDataToSync() override;
    void UpdateExtDataToSync() override;
    void ReceivedSyncDataItem(char p_letter, std::string_view p_value) override;
    void ReceivedSyncDataItem(const Table& p_table) override;
    void ReceivedSyncTarget(bool p_hasTarget, Vector3 p_target);

    bool isChangeTarget = false;  // the next record contains the target
    bool isHasTarget = false;
    Vector3 target;

    // The last values that were sent (sender) or received (receiver).
    bool isLastHasTarget = false;
    Vector3 lastTarget;
};

}  // namespace game
