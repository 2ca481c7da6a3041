#pragma once

#include <map>
#include <string>

#include "game/net/handlers/SFSHandler.h"

namespace game {

class SFSSyncData;

// Sends the records of the synchronisation components, and delivers received ones to the component that is registered under the record's key: its
// sync id, "==" and its data head.
class SFSHandlerSync : public SFSHandler {
public:
    using SFSHandler::SFSHandler;

    static constexpr std::string_view DATA_TRANSFORM = "tr", DATA_RIGID = "ri", DATA_ACTION_SHOOT = "sh", DATA_HEALTH = "hl";
    static constexpr std::string_view SPLITTER_ID = "==", SPLITTER_DATA = "][";

    void AddListener(SFSSyncData& p_sync);
    void RemoveListener(SFSSyncData& p_sync);

    void SyncData(SFSSyncData& p_sync);
    void ReceivedSyncData(const Shared<ServerUser>& p_sender, std::string_view p_text);
    void ReceivedSyncData(const Shared<ServerUser>& p_sender, const Table& p_record);

private:
    bool MaySend(std::string_view p_key, const Shared<ServerUser>& p_sender) const;
    template <class Data> using Receivers = std::map<std::string, Callback<void(const Shared<ServerUser>&, Data)>, std::less<>>;
    // p_received: all that has arrived, for the log
    template <class Data>
    void Deliver(const Receivers<Data>& p_receivers, std::string_view p_key, const Shared<ServerUser>& p_sender, Data p_data, Data p_received);

    Receivers<std::string_view> eventHandlers, echoHandlers;  // for the messages of other clients, and for this client's own
    Receivers<const Table&> eventExtHandlers;
};

}  // namespace game
