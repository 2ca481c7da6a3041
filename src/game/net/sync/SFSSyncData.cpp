/*
 * Keeps an object's role as sender or receiver and moves its records to and from the sync handler.
 * Sending first fills either data or extData, then hands the object itself to the handler;
 * receiving stores into the same two fields. The roles must be set before AddEvents, which reads
 * them.
 */
#include "game/net/sync/SFSSyncData.h"

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerSync.h"

namespace game {

REGISTER(SFSSyncData)

void SFSSyncData::SetSender() {
    isSender = true;
    isReceiver = false;
    AddEvents();
}

void SFSSyncData::SetReceiver() {
    isSender = false;
    isReceiver = true;
    AddEvents();
}

void SFSSyncData::SetBothSenderReceiver() {
    isSender = isReceiver = true;
    AddEvents();
}

void SFSSyncData::AddEvents() {
    if (isReceiver) SFSManager::handlerSync().AddListener(*this);
}

void SFSSyncData::RemoveEvents() {
    if (isReceiver && SFSManager::sfserver) SFSManager::handlerSync().RemoveListener(*this);  // null at the end of the program
}

void SFSSyncData::ResetSyncTime() {
    newSyncTime = 0;
    // Lies before any time from 0 on, so even a record stamped 0 is later than it.
    lastSyncTime = -1;
    initSyncTime = Clock::time();
}

void SFSSyncData::OnLateFrame() {
    if (isSender && isDirty) SyncData();
}

void SFSSyncData::ForceSyncData() {
    isDirty = true;
    SyncData();
}

void SFSSyncData::SyncData() {
    if (isUseMessageSync) UpdateDataToSync();
    else UpdateExtDataToSync();
    isDirty = false;
    lastSyncTime = Clock::time();
    SFSManager::handlerSync().SyncData(*this);
}

void SFSSyncData::ReceivedSyncText(const Shared<ServerUser>&, std::string_view p_text) { data = p_text; }
void SFSSyncData::ReceivedSyncTable(const Shared<ServerUser>&, const Table& p_table) { extData = p_table; }

void SFSSyncData::CallDestroy() {
    // Makes a repeated call harmless: the listener is removed and Destroy is called only once.
    if (isDestroyed()) return;
    RemoveEvents();
    Destroy();
}

}  // namespace game
