/*
 * Forwards the game's static network calls to one server object and its handlers. Initialise
 * creates that object and has to run before any call that goes through sfserver; isLoggedIn,
 * userName and Close also work without it. Requests and state queries hold no state of their own
 * here: they read or call the handler in charge.
 */
#include "game/net/SFSManager.h"

#include <algorithm>
#include <set>

#include "engine/data/Pattern.h"
#include "engine/device/Device.h"
#include "engine/object/SceneObject.h"
#include "game/core/ServerConfig.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerConnection.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/net/handlers/SFSHandlerUser.h"

namespace game {

SFServer& SFSManager::Initialise() {
    if (sfserver) return *sfserver;
    DbLog::Log("===== INITIALISE SFS Ombrik.MMO.SFS.SFServer =====");
    SceneObject& object = SceneObject::Make("Game Server");
    object.isKept = true;
    // Stored before InitSFS runs, so that code called from there can already use the static
    // accessors.
    sfserver = &object.Add<SFServer>();
    sfserver->InitSFS();
    return *sfserver;
}

void SFSManager::Close() {
    // Only the client is released. sfserver stays set, so a later Initialise returns the same
    // object without running InitSFS again.
    if (sfserver) sfserver->sfs.reset();
}

void SFSManager::LoadConfig(const Table& p_config) {
    // The present value serves as the default, so a partial configuration changes only the keys
    // that it contains.
    IS_SERVER_OFFLINE = p_config.Get("server_off", IS_SERVER_OFFLINE);
    SERVER_OFFLINE_MESSAGE = p_config.Get("server_off_message", SERVER_OFFLINE_MESSAGE);
    FORGOT_PASS_URL = p_config.Get("forgot_url", FORGOT_PASS_URL);
    SFSHandlerRoom::DISABLE_SERVER_HOST_APP = p_config.Get("disable_server_host", SFSHandlerRoom::DISABLE_SERVER_HOST_APP);
    SFSHandlerExtension::FULL_EXTENSION_LOG = p_config.Get("extension_log", SFSHandlerExtension::FULL_EXTENSION_LOG);
}

std::string SFSManager::userName() {
    const auto self = sfserver ? sfs().mySelf() : nullptr;
    return self ? self->name : "";
}

bool SFSManager::isConnected() { return handlerConnection().isConnected(); }
bool SFSManager::isConnecting() { return handlerConnection().isConnecting(); }
bool SFSManager::isLoggingIn() { return handlerConnection().isLoggingIn; }
// Unlike the queries above, this one can be asked before Initialise and then returns false.
bool SFSManager::isLoggedIn() { return sfserver && handlerConnection().isLoggedIn; }
bool SFSManager::isJoiningRoom() { return handlerRoom().isJoiningRoom; }
const std::string& SFSManager::joinRoomName() { return handlerRoom().joinRoomName; }
Shared<ServerRoom> SFSManager::currentRoom() { return handlerRoom().currentRoom(); }

// Estimates the latency of messages from another user: their time to the server, which each player publishes, and ours from the server.
float SFSManager::LatencyFrom(const Shared<ServerUser>& p_sender) {
    constexpr int HIGHEST = 1000;
    // Another client publishes this value, so neither its type nor its range is taken for granted.
    const Value theirs = p_sender ? p_sender->variables.Find(SFSVariable::PING_TIME) : Value();
    // With 40 ms here and 60 ms there, the result is 0.1 seconds. A published 5000 counts as 1000
    // and gives 1.04. Without a number, our own time stands in for theirs: 0.08.
    return static_cast<float>(pingTime() + (theirs.Is<int>() ? std::clamp(theirs.As<int>(), 0, HIGHEST) : pingTime())) / 1000;
}

void SFSManager::Connect() { handlerConnection().Connect(); }
void SFSManager::Login() { handlerConnection().Login(); }
void SFSManager::Login(const std::string& p_userName, const std::string& p_password, const std::string& p_zone, bool p_getPlayerData) {
    handlerConnection().Login(p_userName, p_password, p_zone, p_getPlayerData);
}
void SFSManager::Logout() { handlerConnection().Logout(); }
void SFSManager::Register(const std::string& p_userName, const std::string& p_password, const std::string& p_email, const std::string& p_displayName,
                          const std::string& p_promoCode, int p_age) {
    handlerExtension().SendRegister(p_userName, p_password, p_email, p_displayName, p_promoCode, p_age);
}
void SFSManager::GetPlayerData() { handlerUser().SendExtPlayerGetData(); }
void SFSManager::JoinRoom(const std::string& p_roomName, const std::string& p_roomPass, bool p_asSpectator) {
    handlerRoom().JoinRoom(p_roomName, p_roomPass, p_asSpectator, true);
}
void SFSManager::SendAnalytics(const std::string& p_name, const Table& p_data) { handlerExtension().SendAnalytics(p_name, p_data); }

void SFSManager::LogFault(const std::string& p_kind, const std::string& p_text) {
    constexpr std::size_t MAX_COUNT = 1000;
    static std::set<std::string> known;
    // The size is tested first, so the set stops growing at 1000 kinds and nothing is logged from
    // then on. Before that, insert reports whether the kind is new.
    if (known.size() < MAX_COUNT && known.insert(p_kind).second) LogError(p_text);
}

// Returns whether the server can be reached. A server on this machine needs no network.
bool SFSManager::IsInternetAvailable() {
    // The lookahead demands a port, a path or the end after the host, so localhost:8080 matches
    // but localhost.example does not.
    static const Pattern THIS_MACHINE(R"(^https?://(localhost|127\.[\d.]+|\[::1\])(?=:|/|$))", Pattern::Letters::ANY_CASE);
    return !THIS_MACHINE.FindAll(ServerConfig::WEB_HOST).empty() || Device::isNetworkReachable();
}

}  // namespace game
