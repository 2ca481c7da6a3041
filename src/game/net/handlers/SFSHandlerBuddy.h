#pragma once

#include <string>
#include <string_view>

#include "game/net/handlers/SFSHandler.h"

namespace game {

// Buddy requests, removal and blocking, the player's buddy variables (name, avatar, level), and presence updates. Without a user name, nothing is
// sent.
class SFSHandlerBuddy : public SFSHandler {
public:
    using SFSHandler::SFSHandler;
    void InitSFSEvents() override;

    void InitBuddyList() { sfs().InitBuddyList(); }

    void SendMyBuddyInfo();  // name, avatar and level
    void SetMyVariables(const Table& p_variables);
    void SetMyVariable(std::string_view p_name, const Value& p_value) { SetMyVariables({{std::string(p_name), p_value}}); }
    void SetNickName(const std::string& p_name);
    void SetAvatar(const std::string& p_avatar);  // as text
    void SetLevel(int p_level);

    void AddBuddyRequest(const std::string& p_userName);
    void AcceptBuddyRequest(const std::string& p_userName);
    void RefuseBuddyRequest(const std::string& p_userName);
    void AddBuddy(const std::string& p_userName);  // makes the server report their presence
    void RemoveBuddy(const std::string& p_userName);
    void BlockUser(const std::string& p_userName, bool p_isBlocked);
    void ReportUser(const std::string& p_userName, int p_reason);
    void SummonModerator(const std::string& p_userName);

private:
    void OnBuddyListInit();
    void OnBuddyError(const ServerEvent& p_event);
    void OnBuddyVariableUpdate(const ServerEvent& p_event);
    void OnBuddyMessage(ServerEvent& p_event);
    void SendAbout(std::string_view p_command, const std::string& p_userName);
};

}  // namespace game
