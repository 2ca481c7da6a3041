#pragma once

#include "game/core/EventManager.h"
#include "game/net/sync/SFSSyncPlayerTransform.h"

namespace engine {
struct ServerRoom;
}

namespace game {

// Synchronises a shared object's transform through the room variable that is named by its sync id.
class SFSSyncObjectRVTransform : public SFSSyncPlayerTransform {
    EXPOSE(SFSSyncObjectRVTransform, SFSSyncPlayerTransform, isServerOwner)
public:
    static Ref<SFSSyncObjectRVTransform> Sync(Ref<SceneObject> p_object, std::string_view p_id, bool p_isSender, bool p_isReceiver,
                                              SFSSyncMode p_syncMode) {
        return SFSSyncData::Sync<SFSSyncObjectRVTransform>(p_object, p_id, p_isSender, p_isReceiver, p_syncMode);
    }

    void AddEvents() override;
    void RemoveEvents() override;
    void SyncData() override;
    void LoadReceiverData() override;

    bool isServerOwner = false;  // the server's extension sets the variable

private:
    void EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed);
    void TakeVariable(const Table& p_variables);
};

}  // namespace game
