#pragma once

#include <string>
#include <vector>

#include "game/net/handlers/SFSHandler.h"

namespace game {

// Moderator chat commands ("/..."): reward, move and kick players, start and end timed events, and toggle debug views. The server checks the rights
// again.
class SFSHandlerTool : public SFSHandler {
public:
    using SFSHandler::SFSHandler;
    void InitSFSEvents() override;

    void ProcessCommand(const std::string& p_line);

    void SendExtModAddExp(const std::string& p_user, double p_exp);
    void SendExtModSetLevel(const std::string& p_user, int p_level);
    void SendExtModRewardItem(const std::string& p_user, const std::string& p_itemId, int p_amount);
    void SendExtModAddCoin(const std::string& p_user, int p_coins);
    void SendExtModKick(const std::string& p_user, const std::string& p_message, int p_delay);
    void SendExtModBan(const std::string& p_user, int p_minutes, const std::string& p_message, int p_delay);
    void SendExtModUnBan(const std::string& p_user);
    void SendExtModMessage(const std::string& p_targets, const std::string& p_message);
    void SendExtModCommand(const std::string& p_text);
    void SendExtModHatchEgg(const std::string& p_user, const std::string& p_eggId, float p_seconds);
};

}  // namespace game
