/*
 * Gives the handlers their common helpers. Requests go through the server object that the handler
 * belongs to, but logs go to the static manager, so LogFault counts a kind once across all
 * handlers.
 */
#include "game/net/handlers/SFSHandler.h"

#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerExtension.h"

namespace game {

ServerClient& SFSHandler::sfs() const { return *sfserver.sfs; }
void SFSHandler::SendExtension(std::string_view p_command, const Table& p_data) const { sfserver.handlerExtension->SendExtension(p_command, p_data); }

void SFSHandler::Log(const std::string& p_text) { SFSManager::Log(p_text); }
void SFSHandler::LogWarning(const std::string& p_text) { SFSManager::LogWarning(p_text); }
void SFSHandler::LogError(const std::string& p_text) { SFSManager::LogError(p_text); }

void SFSHandler::LogFault(const std::string& p_kind, const std::string& p_text) { SFSManager::LogFault(p_kind, p_text); }

}  // namespace game
