#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/data/Table.h"
#include "engine/object/Shared.h"
#include "game/core/DbLog.h"
#include "game/net/SFServer.h"

namespace game {

// The network facade: session state, handlers and the common requests. There is one connection, which outlives all scenes.
class SFSManager {
public:
    static inline Ref<SFServer> sfserver;

    static inline bool IS_SERVER_OFFLINE = false;  // true: the client does not try to connect
    static inline std::string SERVER_OFFLINE_MESSAGE = "Server is currently down for maintenance. Please try again later.";
    static inline std::string FORGOT_PASS_URL;  // empty: the page on the game's web site is used

    static SFServer& Initialise();  // later calls do nothing
    static void Close();            // called at the end of the program; waits until the server has received everything
    static void LoadConfig(const Table& p_config);

    // ---- State
    static ServerClient& sfs() { return *sfserver->sfs; }
    static SFSConnectConfig& connectConfig() { return sfserver->connectConfig; }
    static bool isConnected();
    static bool isConnecting();
    static bool isLoggingIn();
    static bool isLoggedIn();
    static bool isJoiningRoom();
    static const std::string& joinRoomName();
    static Shared<ServerRoom> currentRoom();
    static std::string userName();  // the local player; empty before the login
    static int pingTime() { return sfserver->pingTime; }
    static float LatencyFrom(const Shared<ServerUser>& p_sender);  // seconds that messages of this user take to this client
    static const std::string& token() { return sfserver->token; }
    static bool IsInternetAvailable();

    // ---- Handlers. Whoever calls one includes its header.
    static SFSHandlerConnection& handlerConnection() { return *sfserver->handlerConnection; }
    static SFSHandlerRoom& handlerRoom() { return *sfserver->handlerRoom; }
    static SFSHandlerUser& handlerUser() { return *sfserver->handlerUser; }
    static SFSHandlerMessage& handlerMessage() { return *sfserver->handlerMessage; }
    static SFSHandlerBuddy& handlerBuddy() { return *sfserver->handlerBuddy; }
    static SFSHandlerGame& handlerGame() { return *sfserver->handlerGame; }
    static SFSHandlerWorld& handlerWorld() { return *sfserver->handlerWorld; }
    static SFSHandlerGameEvent& handlerGameEvent() { return *sfserver->handlerGameEvent; }
    static SFSHandlerExtension& handlerExtension() { return *sfserver->handlerExtension; }
    static SFSHandlerSync& handlerSync() { return *sfserver->handlerSync; }

    // ---- Common requests
    static void Connect();
    static void Login();
    static void Login(const std::string& p_userName, const std::string& p_password, const std::string& p_zone, bool p_getPlayerData);
    static void Logout();
    static void Register(const std::string& p_userName, const std::string& p_password, const std::string& p_email, const std::string& p_displayName,
                         const std::string& p_promoCode, int p_age);
    static void GetPlayerData();
    static void JoinRoom(const std::string& p_roomName, const std::string& p_roomPass = "", bool p_asSpectator = false);
    static void SendAnalytics(const std::string& p_name, const Table& p_data = {});

    // ---- Time
    static std::int64_t GetServerTime() { return sfserver->GetServerTime(); }
    static std::string GetServerTimeDate() { return sfserver->GetServerTimeDate(); }
    static std::int64_t ToServerTime(double p_localTime) { return sfserver->ToServerTime(p_localTime); }
    static double ToLocalTime(std::int64_t p_serverTime) { return sfserver->ToLocalTime(p_serverTime); }
    static bool CheckLongIdle(double p_lastPing) { return sfserver->CheckLongIdle(p_lastPing); }

    static void Log(const std::string& p_text, LogType p_type = LogType::DEFAULT) { DbLog::Log("SFSManager", p_text, p_type); }
    static void LogWarning(const std::string& p_text) { Log(p_text, LogType::WARNING); }
    static void LogError(const std::string& p_text) { Log(p_text, LogType::ERROR); }

    // Logs invalid data from other clients. Only the first fault of each kind is logged, so that they cannot flood this player's log.
    static void LogFault(const std::string& p_kind, const std::string& p_text);
};

}  // namespace game
