#pragma once

#include <string>
#include <string_view>

#include "game/net/handlers/SFSHandler.h"

namespace game {

// Extension requests and their responses. Each response is published twice: as SFSEventId::EXTENSION_RESPONSE, and, after its owner has handled it,
// under its command name, with the response and the error text (absent on success).
class SFSHandlerExtension : public SFSHandler {
public:
    using SFSHandler::SFSHandler;
    void InitSFSEvents() override;

    static inline bool FULL_EXTENSION_LOG = false;  // also logs the content of requests and responses

    Signal<std::string_view, const Table&> EventSend;  // each request, but for synchronised state

    void SendExtension(std::string_view p_command);
    void SendExtension(std::string_view p_command, const Table& p_data, const Shared<ServerRoom>& p_room = nullptr, bool p_useUDP = false);
    void SendSyncData(const Table& p_data, bool p_isUDP);

    // These functions send nothing if the id, name or text that a request is about is empty.
    void SendRegister(const std::string& p_userName, const std::string& p_password, const std::string& p_email, const std::string& p_displayName,
                      const std::string& p_promoCode, int p_age);
    void SendLinkAccount(const std::string& p_email);
    void SendGetShopData();
    void SendPurchaseItem(const std::string& p_refId, const std::string& p_itemId, int p_amount, const Table& p_data = {});
    void SendPurchaseGiftItem(const std::string& p_refId, const std::string& p_itemId, const std::string& p_friendUserName, int p_amount,
                              const Table& p_data = {});
    void SendUseCoin(int p_coinAmount, const std::string& p_itemId = "");
    void SendUseItem(const std::string& p_itemId);
    void SendUsePromo(const std::string& p_code);

    void SendGameInit(const std::string& p_gameId, const std::string& p_userName);
    void SendGameStart(const std::string& p_gameId, const std::string& p_userName);
    void SendPlayGameTime(const std::string& p_gameId, const std::string& p_userName, double p_seconds, double p_skill);
    void SendGameComplete(const std::string& p_gameId, const std::string& p_userName, double p_seconds, double p_skill, bool p_isComplete);

    void SendAnalytics(const std::string& p_name, Table p_data = {});
    void SendCrashReport(const std::string& p_previousToken, const std::string& p_text, const Table& p_device);

private:
    void OnExtensionResponse(ServerEvent& p_event);
    // Defined in app/ResponseRoutes.cpp, with the table of owners.
    bool ParseExtensionResponse(ServerEvent& p_event, const std::string& p_command, const Table& p_response, const std::string& p_error);
    std::string Describe(const Table& p_data) const;
};

}  // namespace game
