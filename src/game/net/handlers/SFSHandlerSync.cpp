/*
 * Routes synchronisation records between components and the server under a key such as "bob==tr".
 * A registered component sends through SyncData, either as text in a message or as a Table to the
 * server's extension. Incoming records are looked up under the same key, checked by MaySend and
 * handed to the component's callback. The maps hold callbacks bound to the components' addresses,
 * so a component must be removed before it is destroyed.
 */
#include "game/net/handlers/SFSHandlerSync.h"

#include "engine/data/Json.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSVariable.h"
#include "game/net/SFServer.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/net/handlers/SFSHandlerMessage.h"
#include "game/net/sync/SFSSyncData.h"

namespace game {

// The suffixes that a sync id may have after a login name: the player's aim, and the turret of their tank.
static constexpr std::string_view PART_SUFFIXES[] = {"_body", "_turret"};

static std::string KeyOf(const SFSSyncData& p_sync) { return Text(p_sync.id, SFSHandlerSync::SPLITTER_ID, p_sync.dataHead); }

// A second component with the same id and data head replaces the first, as each map holds one
// callback per key.
void SFSHandlerSync::AddListener(SFSSyncData& p_sync) {
    const std::string key = KeyOf(p_sync);
    if (!p_sync.isUseMessageSync) {
        eventExtHandlers[key] = Call<&SFSSyncData::ReceivedSyncTable>(&p_sync);
        return;
    }
    eventHandlers[key] = Call<&SFSSyncData::ReceivedSyncText>(&p_sync);
    // The player's own messages are looked up in echoHandlers alone, so a component that is left
    // out here does not hear itself.
    if (p_sync.isEchoed()) echoHandlers[key] = eventHandlers[key];
}

// The key is worked out afresh, so id, dataHead and isUseMessageSync must be as they were in
// AddListener; otherwise the old entry stays behind.
void SFSHandlerSync::RemoveListener(SFSSyncData& p_sync) {
    const std::string key = KeyOf(p_sync);
    if (!p_sync.isUseMessageSync) {
        eventExtHandlers.erase(key);
        return;
    }
    eventHandlers.erase(key);
    echoHandlers.erase(key);
}

void SFSHandlerSync::SyncData(SFSSyncData& p_sync) {
    if (p_sync.id.empty()) return;
    if (!p_sync.isUseMessageSync) {
        if (p_sync.extData.size() == 0) return;
        p_sync.extData[Key::ID] = KeyOf(p_sync);
        sfserver.handlerExtension->SendSyncData(p_sync.extData, p_sync.isUseUDP && sfs().isUdpAvailable());
    } else if (!p_sync.data.empty()) {
        sfserver.handlerMessage->SendSyncData(Text(KeyOf(p_sync), SPLITTER_DATA, p_sync.data));
    }
}

// ---- Receiving

void SFSHandlerSync::ReceivedSyncData(const Shared<ServerUser>& p_sender, std::string_view p_text) {
    // "bob==tr][1,2][x" gives the key "bob==tr" and the data "1,2"; whatever follows a second
    // splitter is dropped.
    const auto end = p_text.find(SPLITTER_DATA);
    if (end == p_text.npos) return;
    const std::string_view data = p_text.substr(end + SPLITTER_DATA.size());
    Deliver(p_sender && p_sender->isItMe ? echoHandlers : eventHandlers, p_text.substr(0, end), p_sender, data.substr(0, data.find(SPLITTER_DATA)),
            p_text);
}

void SFSHandlerSync::ReceivedSyncData(const Shared<ServerUser>& p_sender, const Table& p_record) {
    const Value &key = p_record.Find(Key::ID), &name = p_record.Find(Key::SENDER);
    if (!key.Is<std::string>()) return;
    // Data is named explicitly because the map would give const Table& and the record Table, and
    // deduction would fail.
    Deliver<const Table&>(eventExtHandlers, key.As<std::string>(),
                          p_sender || !name.Is<std::string>() ? p_sender : sfs().FindUser(name.As<std::string>()), p_record, p_record);
}

// A player's transform, aim and shots are accepted from that player only, and their health also from the host of a game room.
bool SFSHandlerSync::MaySend(std::string_view p_key, const Shared<ServerUser>& p_sender) const {
    // The last splitter counts, so an id may itself contain "==".
    const auto end = p_key.rfind(SPLITTER_ID);
    if (end == p_key.npos) return true;
    const std::string_view head = p_key.substr(end + SPLITTER_ID.size());
    if (head != DATA_TRANSFORM && head != DATA_ACTION_SHOOT && head != DATA_HEALTH) return true;
    const std::string_view id = p_key.substr(0, end);
    // The whole id is tried first, then the id without its suffix: "bob_turret" belongs to "bob"
    // unless a user has that very name.
    Shared<ServerUser> owner = sfs().FindUser(id);
    for (const std::string_view suffix : PART_SUFFIXES)
        if (!owner && id.ends_with(suffix)) owner = sfs().FindUser(id.substr(0, id.size() - suffix.size()));
    if (!owner || owner == p_sender) return true;
    const Shared<ServerRoom> room = sfs().lastJoinedRoom();
    return head == DATA_HEALTH && p_sender && room && SFSExtensions::IsHostOf(*room, *p_sender);
}

static std::string Describe(std::string_view p_text) { return std::string(p_text); }
static std::string Describe(const Table& p_record) { return ToJson(p_record); }

template <class Data> void SFSHandlerSync::Deliver(const Receivers<Data>& p_receivers, std::string_view p_key, const Shared<ServerUser>& p_sender,
                                                   Data p_data, Data p_received) {
    const auto receiver = p_receivers.find(p_key);
    if (receiver == p_receivers.end()) return;
    const auto describeSender = [&] { return Text(p_sender ? p_sender->name : "", " ", p_key); };
    if (!MaySend(p_key, p_sender)) return LogFault(describeSender(), Text("HandlerSync: ", describeSender(), " is for another player to say"));
    // An exception from a component ends here in the log, so one bad record does not disturb the
    // caller.
    try {
        receiver->second(p_sender, p_data);
    } catch (const std::exception& error) {
        LogFault(describeSender(), Text("HandlerSync error! data: ", Describe(p_received), "\n", error.what()));
    }
}

}  // namespace game
