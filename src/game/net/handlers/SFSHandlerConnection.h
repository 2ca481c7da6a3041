#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/object/Routine.h"
#include "game/net/SFSConnectConfig.h"
#include "game/net/handlers/SFSHandler.h"

namespace game {

// The login sequence: fetches the server configuration, connects, logs in, and then loads the player's data, buddies, shop and timed events. Each
// step and each failure raises an event.
class SFSHandlerConnection : public SFSHandler {
public:
    using SFSHandler::SFSHandler;
    void InitSFSEvents() override;

    void LoadServerConfig();

    // Login connects first if necessary, and Connect loads the configuration first.
    void Connect();
    void Login();  // with the account of connectConfig
    void Login(const std::string& p_userName, const std::string& p_password, const std::string& p_zone, bool p_getPlayerData);
    void Logout();

    void ThrowCustomConnectionError(const std::string& p_error);
    void ThrowCustomLoginError(const std::string& p_errorMessage);
    void ThrowCustomLoginSuccess(std::string_view p_step);
    void ThrowCustomDisconnect(std::string_view p_reason);  // does not close the connection

    bool isConnected() const { return sfs().isConnected(); }
    bool isLineDown() const { return isRetrying || !isConnected(); }
    bool isConnecting() const { return sfs().isConnecting(); }
    bool isPlaying() const { return isLoggedIn && !isInRegistration; }  // false during a registration, when other players do not see the user
    SFSConnectConfig& connectConfig() const;

    bool isConnectedStatus = false;  // no disconnect has been noticed since the last connect
    bool isLoggingIn = false;
    bool isLoggedIn = false;

private:
    Routine DownloadServerConfig();

    void OnConnection(ServerEvent& p_event);
    void OnConnectionLost(ServerEvent& p_event);
    void OnConnectionRetry();
    void OnConnectionResume();
    void OnSocketError(const ServerEvent& p_event);
    void OnLogin(ServerEvent& p_event);
    void OnLoginError(ServerEvent& p_event);
    void OnLogout(ServerEvent& p_event);
    void OnUdpInit(ServerEvent& p_event);
    void OnPingPong(const ServerEvent& p_event);

    void LeaveRegistration();
    void ForgetPassword();
    void TakeServerData(const ServerEvent& p_event);
    void FollowServerTime(std::int64_t p_time);
    void SendCrashReports(const std::string& p_previousToken);
    void OnGetPlayerData(const Table& p_reply, const std::string& p_error);
    void OnGetBuddyData(const Table& p_reply, const std::string& p_error);
    bool EndWithError(const std::string& p_error);

    bool isLoadedServerConfig = false;  // also true after a failed attempt
    bool isLoadingServerConfig = false;
    bool isServerAway = false;       // the server was unreachable or offline; the next attempt loads the configuration again
    bool hasNewCertificate = false;  // the connection was refused, since the server's certificate has changed
    bool isConnectAfterConfig = false;
    bool isRetrying = false;  // the line is down, and the session may still go on
    double timerStartLogin = 0;
    bool isServerTimeOff = false;  // by the latest ping

    bool isInRegistration = false;  // logged in only to register
    int silentLogouts = 0;          // logouts in progress that raise no events
    EventListeners nextStep;        // listeners for the data that are loaded after a login
};

}  // namespace game
