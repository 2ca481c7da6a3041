#pragma once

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

    // Each does first what it depends on: a login connects, and connecting loads the configuration.
    void Connect();
    void Login();  // as before
    void Login(const std::string& p_userName, const std::string& p_password, const std::string& p_zone, bool p_getPlayerData);
    void Logout();

    void ThrowCustomConnectionError(const std::string& p_error);
    void ThrowCustomLoginError(const std::string& p_errorMessage);
    void ThrowCustomLoginSuccess(std::string_view p_step);
    void ThrowCustomDisconnect(std::string_view p_reason);  // the connection itself stays open

    bool isConnected() const { return sfs().isConnected(); }
    bool isConnecting() const { return sfs().isConnecting(); }
    bool isPlaying() const { return isLoggedIn && !isInRegistration; }  // whoever only registers is seen by nobody
    SFSConnectConfig& connectConfig() const;

    bool isConnectedStatus = false;  // no loss has been noticed since the last connect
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
    void SendCrashReports(const std::string& p_previousToken);
    void OnGetPlayerData(const EventObject& p_event);
    void OnGetBuddyData(const EventObject& p_event);
    bool EndWithError(const EventObject& p_event);

    bool isLoadedServerConfig = false;  // or the attempt has failed
    bool isLoadingServerConfig = false;
    bool isServerAway = false;       // it could not be reached the last time, or said that it is offline; the next attempt asks again
    bool hasNewCertificate = false;  // it could not, because it is another server than before
    bool isConnectAfterConfig = false;
    float timerStartLogin = 0;

    bool isInRegistration = false;  // logged in only to register
    int silentLogouts = 0;          // under way, which raise no events
    EventListeners nextStep;        // of the data that follow a login
};

}  // namespace game
