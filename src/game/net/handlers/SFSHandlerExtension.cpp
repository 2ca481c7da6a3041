#include "game/net/handlers/SFSHandlerExtension.h"

#include <algorithm>

#include "engine/data/Json.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerSync.h"

namespace game {

void SFSHandlerExtension::InitSFSEvents() {
    Log("<color=green>Init SFSHandlerExtension!</color>");
    sfs().AddEventListener(ServerEventType::EXTENSION_RESPONSE, Call<&SFSHandlerExtension::OnExtensionResponse>(this));
}

// ---- Sending

void SFSHandlerExtension::SendExtension(std::string_view p_command) {
    Log(Text("SendExtension: <color=green>", p_command, "</color>"));
    EventSend(p_command, Table());
    sfs().SendExtension(std::string(p_command), {});
}

void SFSHandlerExtension::SendExtension(std::string_view p_command, const Table& p_data, const Shared<ServerRoom>& p_room, bool p_useUDP) {
    Log(Text("SendExtension: <color=green>", p_command, "</color>"));
    if (FULL_EXTENSION_LOG) Log("Full extension data:\n" + Describe(p_data));
    EventSend(p_command, p_data);
    sfs().SendExtension(std::string(p_command), p_data, p_room, p_useUDP);
}

void SFSHandlerExtension::SendSyncData(const Table& p_data, bool p_isUDP) {
    static const std::string command(SFSCommand::DATA_SYNC_DATA);
    sfs().SendExtension(command, p_data, nullptr, p_isUDP);
}

// Formats data for the log without secrets: passwords, promo and link codes, and the tokens of this login and the one before.
std::string SFSHandlerExtension::Describe(const Table& p_data) const {
    constexpr std::string_view SECRETS[] = {"password", "code", SFSVariable::CODE, SFSVariable::SESSION};
    Table shown;
    for (const auto& [key, value] : p_data)
        if (!Contains(SECRETS, key) && !(value.Is<std::string>() && value.As<std::string>() == sfserver.token)) shown[key] = value;
    return ToJson(shown);
}

void SFSHandlerExtension::SendRegister(const std::string& p_userName, const std::string& p_password, const std::string& p_email,
                                       const std::string& p_displayName, const std::string& p_promoCode, int p_age) {
    SendExtension(
        SFSCommand::USER_REGISTER,
        {{"username", p_userName}, {"password", p_password}, {"email", p_email}, {"name", p_displayName}, {"code", p_promoCode}, {"age", p_age}});
}

void SFSHandlerExtension::SendLinkAccount(const std::string& p_email) { SendExtension(SFSCommand::PLAYER_LINK_ACCOUNT, {{Key::DATA, p_email}}); }
void SFSHandlerExtension::SendGetShopData() { SendExtension(SFSCommand::PLAYER_GET_SHOP_DATA); }

static Table Purchase(const std::string& p_refId, const std::string& p_itemId, int p_amount, const Table& p_data) {
    SFSManager::Log(Text("SendPurchaseItem: ", p_itemId, " - amount: ", p_amount, " - ref: ", p_refId));
    Table purchase{{Key::REF_ID, p_refId}, {Key::ITEM_ID, p_itemId}, {Key::AMOUNT, p_amount}};
    if (p_data.size() > 0) purchase[Key::DATA] = p_data;
    return purchase;
}

void SFSHandlerExtension::SendPurchaseItem(const std::string& p_refId, const std::string& p_itemId, int p_amount, const Table& p_data) {
    SendExtension(SFSCommand::PLAYER_PURCHASE_ITEM, Purchase(p_refId, p_itemId, p_amount, p_data));
}

void SFSHandlerExtension::SendPurchaseGiftItem(const std::string& p_refId, const std::string& p_itemId, const std::string& p_friendUserName,
                                               int p_amount, const Table& p_data) {
    Table gift = Purchase(p_refId, p_itemId, p_amount, p_data);
    gift[Key::FRIEND] = p_friendUserName;
    SendExtension(SFSCommand::PLAYER_GIFT_PURCHASE_ITEM, gift);
}

void SFSHandlerExtension::SendUseCoin(int p_coinAmount, const std::string& p_itemId) {
    Log(Text("Send use coin: ", p_coinAmount, p_itemId.empty() ? "" : " - item: ", p_itemId));
    Table use{{Key::COIN, p_coinAmount}};
    if (!p_itemId.empty()) use[Key::ITEM_ID] = p_itemId;
    SendExtension(SFSCommand::PLAYER_USE_COIN, use);
}

void SFSHandlerExtension::SendUseItem(const std::string& p_itemId) {
    if (p_itemId.empty()) return;
    Log("Send use item: " + p_itemId);
    SendExtension(SFSCommand::PLAYER_USE_ITEM, {{Key::ITEM_ID, p_itemId}});
}

void SFSHandlerExtension::SendUsePromo(const std::string& p_code) {
    if (p_code.empty()) return;
    Log("Send using promo code");
    SendExtension(SFSCommand::PLAYER_USE_PROMO, {{Key::CODE, p_code}});
}

void SFSHandlerExtension::SendGameInit(const std::string& p_gameId, const std::string& p_userName) {
    if (!p_userName.empty()) SendExtension(SFSCommand::GAME_INIT_GAME, {{Key::UPDATE_USER, p_userName}, {Key::ID, p_gameId}});
}

void SFSHandlerExtension::SendGameStart(const std::string& p_gameId, const std::string& p_userName) {
    if (!p_userName.empty()) SendExtension(SFSCommand::GAME_START_GAME, {{Key::UPDATE_USER, p_userName}, {Key::ID, p_gameId}});
}

void SFSHandlerExtension::SendPlayGameTime(const std::string& p_gameId, const std::string& p_userName, double p_seconds, double p_skill) {
    if (p_userName.empty()) return;
    SendExtension(SFSCommand::GAME_REWARD_PLAY_TIME,
                  {{Key::UPDATE_USER, p_userName}, {Key::ID, p_gameId}, {Key::TIME, p_seconds}, {Key::SKILL, p_skill}});
}

void SFSHandlerExtension::SendGameComplete(const std::string& p_gameId, const std::string& p_userName, double p_seconds, double p_skill,
                                           bool p_isComplete) {
    if (p_userName.empty()) return;
    SendExtension(
        SFSCommand::GAME_COMPLETE_GAME,
        {{Key::UPDATE_USER, p_userName}, {Key::ID, p_gameId}, {Key::TIME, p_seconds}, {Key::SKILL, p_skill}, {Key::COMPLETE, p_isComplete}});
}

void SFSHandlerExtension::SendAnalytics(const std::string& p_name, Table p_data) {
    if (p_name.empty()) return;
    p_data[Key::NAME] = p_name;
    SendExtension(SFSCommand::TRACK_ANALYTICS, p_data);
}

void SFSHandlerExtension::SendCrashReport(const std::string& p_previousToken, const std::string& p_text, const Table& p_device) {
    if (p_text.empty()) return;
    Table report{{Key::USER, SFSManager::userName()}, {Key::SESSION, p_previousToken}, {Key::DATA, p_text}};
    if (p_device.size() > 0) report[Key::DEVICE] = p_device;
    SendExtension(SFSCommand::TRACK_CRASH, report);
}

// ---- Receiving

void SFSHandlerExtension::OnExtensionResponse(ServerEvent& p_event) {
    const std::string command = SFSExtensions::GetParam<std::string>(p_event, "cmd");
    const Table& response = p_event.params.at("params").As<Table>();

    // Transform records are by far the most frequent response, and go straight to their handler.
    if (command == SFSCommand::DATA_SYNC_DATA) {
        if (EventManager::HasListener(SFSEventId::EXTENSION_RESPONSE))
            EventManager::DispatchEvent(SFSEventId::EXTENSION_RESPONSE, p_event, command, response);
        const auto sender = SFSExtensions::GetParam(p_event, "user", Shared<ServerUser>());  // none if it is the server itself
        sfserver.handlerSync->ReceivedSyncData(sender, response);
        if (EventManager::HasListener(AnswerTo(command))) EventManager::DispatchEvent(AnswerTo(command), response, "");
        return;
    }

    std::string error = response.Get<std::string>(Key::ERROR);
    if (error.empty()) Log(Text("Receive extension response: <color=yellow>", command, "</color>"));
    else LogWarning(Text("<color=red>Receive extension error: ", command, " / error: ", error, "</color>"));
    if (FULL_EXTENSION_LOG) Log("Full extension response:\n" + Describe(response));
    EventManager::DispatchEvent(SFSEventId::EXTENSION_RESPONSE, p_event, command, response);
    if (!ParseExtensionResponse(p_event, command, response, error) && error.empty()) error = SFSErrorCode::INVALID_DATA;
    EventManager::DispatchEvent(AnswerTo(command), response, error);
}

}  // namespace game
