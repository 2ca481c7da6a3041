#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/gameserver/ServerClient.h"
#include "engine/object/Callback.h"
#include "game/net/sync/SFSSyncData.h"

namespace game {

// A channel of discrete actions. Each record is passed to the handler that is mapped for its action name, on this client and on the others in the
// room. T is the class of the records, a BaseDAO.
template <class T> class SFSSyncAction : public SFSSyncData {
    EXPOSE(SFSSyncAction, SFSSyncData)
public:
    using ActionProcess = Callback<void(T&)>;

    void MapActionProcess(std::string_view p_action, ActionProcess p_process) {
        mapActions.insert_or_assign(std::string(p_action), std::move(p_process));
    }

    // Sends an action. With p_isForwardBack it is also handled on this client.
    void SendAction(T& p_action, bool p_isForwardBack = true) {
        if (!isSender) return;
        data = p_action.ToString();
        ForceSyncData();
        if (p_isForwardBack && !IsInServerOrder(p_action.action)) ReceivedActionDAO(p_action);
    }

    void CallDestroy() override {
        mapActions.clear();
        SFSSyncData::CallDestroy();
    }

    void ReceivedSyncText(const Shared<ServerUser>& p_sender, std::string_view p_text) override {
        if (!p_sender || p_text.empty()) return;
        if (p_sender->isItMe && !IsInServerOrder(p_text.substr(0, p_text.find('|')))) return;  // this client has handled it when it was sent
        SFSSyncData::ReceivedSyncText(p_sender, p_text);
        const auto action = T::GetNewDAO();
        action->user = p_sender->name;
        action->Parse(p_text);
        CheckReceived(*p_sender, *action);
        ReceivedActionDAO(*action);
    }

protected:
    virtual bool IsInServerOrder(std::string_view /*p_action*/) const { return false; }         // true: handled here only when relayed back
    virtual void CheckReceived(const ServerUser& /*p_sender*/, const T& /*p_action*/) const {}  // throws an error to reject the record
    virtual void ReceivedActionDAO(T& p_action) {
        if (const auto process = mapActions.find(p_action.action); process != mapActions.end()) process->second(p_action);
    }

private:
    std::map<std::string, ActionProcess, std::less<>> mapActions;
};

}  // namespace game
