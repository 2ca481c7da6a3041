/*
 * Carries a shared object's transform in a room variable instead of through the sync handler. A
 * sender writes its table under the sync id; a receiver listens for changed room variables and
 * reads the table under the same id. Both the first load and later updates go through
 * TakeVariable.
 */
#include "game/net/sync/SFSSyncObjectRVTransform.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerRoom.h"

namespace game {

REGISTER(SFSSyncObjectRVTransform)

void SFSSyncObjectRVTransform::AddEvents() {
    if (!isReceiver) return;
    EventManager::AddListener(SFSEventId::ROOM_VARIABLES_UPDATE, Call<&SFSSyncObjectRVTransform::EventRoomVariablesUpdate>(this));
    // The variable may have been set before this object began to listen, so its present value is
    // read at once.
    LoadReceiverData();
}

void SFSSyncObjectRVTransform::RemoveEvents() {
    if (isReceiver) EventManager::RemoveListener(SFSEventId::ROOM_VARIABLES_UPDATE, Call<&SFSSyncObjectRVTransform::EventRoomVariablesUpdate>(this));
}

void SFSSyncObjectRVTransform::SyncData() {
    UpdateExtDataToSync();
    isDirty = false;
    lastSyncTime = Clock::time();
    if (isServerOwner) SFSManager::handlerRoom().UpdateRoomVariableServer(id, extData);
    else SFSManager::handlerRoom().UpdateRoomVariable(id, extData);
}

void SFSSyncObjectRVTransform::LoadReceiverData() {
    const Shared<ServerRoom> room = SFSManager::currentRoom();
    if (room && !id.empty()) TakeVariable(room->variables);
}

// The client that made a shared object is sender and receiver at once, and ignores its own updates.
void SFSSyncObjectRVTransform::EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed) {
    if (!isSender && Contains(p_changed, id)) TakeVariable(p_room->variables);
}

void SFSSyncObjectRVTransform::TakeVariable(const Table& p_variables) {
    const Value& record = p_variables.Find(id);
    // A variable that isn't there leaves the object as it is.
    if (record.isAbsent()) return;
    // A faulty table is logged under the sync id, and the error doesn't reach the caller.
    try {
        ReceivedSyncDataItem(record.As<Table>());
    } catch (const DataError& error) {
        SFSManager::LogFault(id, Text("Faulty place of ", id, ": ", error.what()));
    }
}

}  // namespace game
