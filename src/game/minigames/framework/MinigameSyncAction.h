#pragma once

#include <map>
#include <string>
#include <tuple>

#include "engine/data/EnumTable.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/net/sync/SFSSyncAction.h"

namespace game {

// Which senders an action is accepted from.
enum class ActionSender {
    PLAYER,        // any player in a slot of the room, and the host
    HOST,          // the host only
    NAMED_PLAYER,  // only the one whom the record's field `player` names, or `target` where it has no such field
};

// When the sender's own client applies an action.
enum class ActionOrder {
    AT_ONCE,
    SERVER,  // as soon as the server has relayed it. So all clients apply such actions in one order, and agree on who was first.
};

// For a record's Validate: an error unless the value lies within both limits.
template <class Number> void RequireInRange(Number p_value, Number p_lowest, Number p_highest) {
    if (!(p_value >= p_lowest && p_value <= p_highest)) throw DataError(Text(p_value, " is not between ", p_lowest, " and ", p_highest));
}

template <Enumeration Enum> constexpr int HIGHEST = VALUE_COUNT<Enum> - 1;
template <Enumeration Enum> void RequireValue(int p_value) { RequireInRange(p_value, 0, HIGHEST<Enum>); }

// The room-wide action channel of a minigame. The sender applies an action at once, unless its order is SERVER. A received record is checked for its
// sender and, where it has a method Validate, for its ranges. A record that fails is dropped, and logged once for each sender.
template <class T> class MinigameSyncAction : public SFSSyncAction<T> {
    EXPOSE(MinigameSyncAction, SFSSyncAction<T>)
public:
    static constexpr std::string_view ROOM_ID = "~~";

    MinigameSyncAction() { this->dataHead = "act"; }

    Ref<MinigameController> controller;

    // Adds a game's channel to the object of its controller.
    template <class Channel> static Ref<Channel> Sync(MinigameController& p_controller, std::string_view p_id = ROOM_ID, bool p_isSender = true,
                                                      bool p_isReceiver = true, SFSSyncMode p_syncMode = SFSSyncMode::NONE) {
        const Ref<Channel> channel = SFSSyncData::Sync<Channel>(&p_controller.object(), p_id, p_isSender, p_isReceiver, p_syncMode);
        channel->controller = &p_controller;
        return channel;
    }

    void MapActionProcess(std::string_view p_action, typename SFSSyncAction<T>::ActionProcess p_process, ActionSender p_sender = ActionSender::PLAYER,
                          ActionOrder p_order = ActionOrder::AT_ONCE) {
        SFSSyncAction<T>::MapActionProcess(p_action, std::move(p_process));
        rules.insert_or_assign(std::string(p_action), Rule{p_sender, p_order});
    }

    // A blank record of the local player, to fill and pass to SendAction.
    Shared<T> NewAction(std::string_view p_action) const {
        const Shared<T> record = T::GetNewDAO();
        record->user = controller->gatewayHandler->mainPlayer->username;
        record->action = p_action;
        return record;
    }

    // Removes "|" from the texts, so that a player's name or words cannot shift the fields behind them.
    void SendAction(T& p_action, bool p_isForwardBack = true) {
        std::apply([](auto&... p_fields) { (RemoveSeparators(p_fields), ...); }, p_action.Fields());
        SFSSyncAction<T>::SendAction(p_action, p_isForwardBack);
    }

    void CallDestroy() override {
        controller = nullptr;
        SFSSyncAction<T>::CallDestroy();
    }

    bool isEchoed() const override { return true; }

protected:
    bool IsInServerOrder(std::string_view p_action) const override {
        const auto rule = rules.find(p_action);
        return rule != rules.end() && rule->second.order == ActionOrder::SERVER;
    }

    void CheckReceived(const ServerUser& p_sender, const T& p_action) const override {
        const auto rule = rules.find(p_action.action);
        if (rule == rules.end()) return;  // no handler is mapped to this action
        if (!IsAllowed(rule->second.sender, p_sender, p_action)) throw DataError(Text(p_sender.name, " may not send ", p_action.action));
        if constexpr (requires { p_action.Validate(); }) p_action.Validate();
    }

private:
    struct Rule {
        ActionSender sender;
        ActionOrder order;
    };

    bool IsAllowed(ActionSender p_rule, const ServerUser& p_sender, const T& p_action) const {
        const GameGatewayHandler& gateway = *controller->gatewayHandler;
        if (p_rule == ActionSender::HOST) return gateway.IsHost(p_sender);
        if (p_rule == ActionSender::PLAYER) return gateway.FindPlayer(p_sender.name) || gateway.IsHost(p_sender);
        if (!gateway.FindPlayer(p_sender.name)) return false;
        if constexpr (requires { p_action.player; }) return p_action.player == p_sender.name;
        else if constexpr (requires { p_action.target; }) return p_action.target == p_sender.name;
        else return false;
    }

    template <class Field> static void RemoveSeparators(Field& p_field) {
        if constexpr (std::is_same_v<Field, std::string>) std::erase(p_field, '|');
    }

    std::map<std::string, Rule, std::less<>> rules;
};

}  // namespace game
