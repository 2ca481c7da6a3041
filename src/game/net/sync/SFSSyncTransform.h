#pragma once

#include "game/net/sync/SFSSyncData.h"
#include "game/net/sync/SFSSyncTransformProcess.h"

namespace game {

// Transform synchronisation. The sender sends changes, and a full record now and then; the receiver snaps to the first record and interpolates
// towards later ones.
class SFSSyncTransform : public SFSSyncData {
    EXPOSE(SFSSyncTransform, SFSSyncData, minSyncTime, forceSyncTime, isForceSyncTime, isSyncPos, isSyncRot, isSyncScale, isLocalPosition,
           isLocalRotation)
public:
    SFSSyncTransform();

    static Ref<SFSSyncTransform> Sync(Ref<SceneObject> p_object, std::string_view p_id, bool p_isSender, SFSSyncMode p_syncMode) {
        return SFSSyncData::Sync<SFSSyncTransform>(p_object, p_id, p_isSender, !p_isSender, p_syncMode);
    }

    void SetForceSyncTime(bool p_isForced, float p_seconds);
    void UpdateSyncInfo(std::string_view p_id, bool p_isSender, SFSSyncMode p_syncMode);
    void SetFirstSync();  // applies the next record at once, without interpolation

    // Adds a component that interpolates the object in place of this one.
    template <class T = SFSSyncTransformProcess> T& AddSyncProcess() {
        T& added = object().Add<T>();
        SetSyncProcess(added);
        return added;
    }
    void SetSyncProcess(SFSSyncTransformProcess& p_process);

    virtual float latency() const;  // seconds that a record is on its way

    void ResetSyncTime() override;
    void LoadCurrentData() override;
    void ForceSyncData() override;
    void CallDestroy() override;
    void ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) override;
    void ReceivedSyncTable(const Shared<ServerUser>& p_sender, const Table& p_table) override;

    float minSyncTime = 0.04f;  // the least time between two records
    float forceSyncTime = 2;    // seconds without a record after which everything is sent again
    bool isForceSyncTime = true;
    bool isSyncPos = true;
    bool isSyncRot = true;
    bool isSyncScale = false;
    bool isLocalPosition = false;
    bool isLocalRotation = false;
    Ref<SFSSyncTransformProcess> process;
    bool isFirstSync = true;

    // Sender: the parts of the next record. Receiver: the parts that are being interpolated.
    bool isChangePos = false;
    bool isChangeRot = false;
    bool isChangeScale = false;

    // The last values that were sent (sender) or received (receiver).
    Vector3 lastPos;
    Quaternion lastRot;
    Vector3 lastScale;

    void OnFrame() override;
    void OnLateFrame() override;

protected:
    void UpdateDataToSync() override;
    void UpdateExtDataToSync() override;

    virtual void ReceivedSyncDataItem(char p_letter, std::string_view p_value);
    virtual void ReceivedSyncDataItem(const Table& p_table);
    virtual void ReceivedSyncPosition(Vector3 p_position);
    virtual void ReceivedSyncRotation(Quaternion p_rotation);
    virtual void ReceivedSyncScale(Vector3 p_scale);

    void FinishReceiving();
    bool isNewer() const { return newSyncTime > lastSyncTime; }
    static void CheckPosition(const Vector3& p_position);  // throws an error for positions far outside every realm

private:
    bool isEased() const { return syncMode != SFSSyncMode::NONE && !isFirstSync; }
    void ProcessPosition();
    void ProcessRotation();
};

}  // namespace game
