#pragma once

#include <map>
#include <optional>

#include "game/core/EventManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/sync/SFSSyncPlayerTransform.h"

namespace engine {
struct ServerUser;
}

namespace game {

// Returns the seconds in which a copy moves evenly to a received position, or 0 if it follows at once. In a crowd, the server sends the movement of
// those who are far away only twice a second. p_interval: seconds between the last two records.
float TravelTime(float p_interval);

// Synchronises a player's transform through user variables, which the server keeps for late joiners.
class SFSSyncPlayerUVTransform : public SFSSyncPlayerTransform {
    EXPOSE(SFSSyncPlayerUVTransform, SFSSyncPlayerTransform)
public:
    static Ref<SFSSyncPlayerUVTransform> Sync(Ref<SceneObject> p_object, std::string_view p_id, bool p_isSender, SFSSyncMode p_syncMode) {
        return SFSSyncData::Sync<SFSSyncPlayerUVTransform>(p_object, p_id, p_isSender, !p_isSender, p_syncMode);
    }

    void AddEvents() override;
    void RemoveEvents() override;
    void SyncData() override;
    void LoadReceiverData() override;
    float latency() const override;

    void OnDestroy() override;

protected:
    virtual const std::string& ownerName() const { return id; }

    // The names of the variables.
    std::string variableTime = Key::SYNC_TIME, variablePosition = Key::POSITION, variableRotation = Key::ROTATION, variableScale = Key::SCALE,
                variableTarget = Key::TARGET;

private:
    static void EventUserVariablesUpdate(const Shared<ServerUser>& p_user, const std::vector<std::string>& p_names);
    void ProcessVariablesUpdate(const ServerUser& p_user, const std::vector<std::string>& p_names);
    void ProcessVariableUpdate(const ServerUser& p_user, const std::string& p_name);

    // The receivers by the login name of their owner. If each had its own listener, the updates of a room would take quadratic time in the number of
    // players.
    using Receivers = std::map<std::string, std::vector<SFSSyncPlayerUVTransform*>, std::less<>>;
    static Receivers& receivers();
    std::optional<std::string> listedOwner;  // the key of this component in receivers()
};

// Synchronises something that a player owns, such as a machine, through the player's variables.
class SFSSyncSubPlayerUVTransform : public SFSSyncPlayerUVTransform {
    EXPOSE(SFSSyncSubPlayerUVTransform, SFSSyncPlayerUVTransform)
public:
    template <class T = SFSSyncSubPlayerUVTransform>
    static Ref<T> Sync(Ref<SceneObject> p_object, const std::string& p_mainId, const std::string& p_subId, bool p_isSender, SFSSyncMode p_syncMode) {
        const Ref<T> sync = SFSSyncData::Sync<T>(p_object, Text(p_mainId, "_", p_subId), p_isSender, !p_isSender, p_syncMode);
        if (sync) sync->SetId(p_mainId, p_subId);
        return sync;
    }

    void SetId(const std::string& p_mainId, const std::string& p_subId);  // the owner's login name and the id of the object

protected:
    const std::string& ownerName() const override { return mainId; }

private:
    std::string mainId, subId;
};

class SFSSyncPetUVTransform : public SFSSyncSubPlayerUVTransform {
    EXPOSE(SFSSyncPetUVTransform, SFSSyncSubPlayerUVTransform)
public:
    static Ref<SFSSyncPetUVTransform> PetSync(Ref<SceneObject> p_object, const std::string& p_owner, const std::string& p_petId, bool p_isSender,
                                              SFSSyncMode p_syncMode) {
        return SFSSyncSubPlayerUVTransform::Sync<SFSSyncPetUVTransform>(p_object, p_owner, p_petId, p_isSender, p_syncMode);
    }

    void OnFrame() override;

protected:
    void ReceivedSyncPosition(Vector3 p_position) override;

private:
    double arrival = 0;  // when the pet reaches the last position
};

}  // namespace game
