/*
 * Leads the session from the server's configuration through the connection to the login and the
 * data after it. Login stores the account in the shared connect config and calls Connect if there
 * is no connection. Connect downloads the configuration first if it has to, and OnConnection then
 * calls Login again to send the request. After that, nextStep holds the listener for the next
 * response: player data, then buddies, then the step "complete". isLoggingIn marks a wanted login
 * all along and ends with its success, its failure or a logout.
 */
#include "game/net/handlers/SFSHandlerConnection.h"

#include <cmath>
#include <utility>

#include "engine/device/CrashRecords.h"
#include "engine/gameserver/KnownServers.h"
#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "engine/web/Web.h"
#include "game/core/GameConfig.h"
#include "game/core/ServerConfig.h"
#include "game/core/SoundConfig.h"
#include "game/core/StorageManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/DeviceData.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerBuddy.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/net/handlers/SFSHandlerGameEvent.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/pets/PetManager.h"

namespace game {

void SFSHandlerConnection::InitSFSEvents() {
    sfs().AddEventListener(ServerEventType::CONNECTION, Call<&SFSHandlerConnection::OnConnection>(this));
    sfs().AddEventListener(ServerEventType::CONNECTION_LOST, Call<&SFSHandlerConnection::OnConnectionLost>(this));
    sfs().AddEventListener(ServerEventType::CONNECTION_RETRY, Call<&SFSHandlerConnection::OnConnectionRetry>(this));
    sfs().AddEventListener(ServerEventType::CONNECTION_RESUME, Call<&SFSHandlerConnection::OnConnectionResume>(this));
    sfs().AddEventListener(ServerEventType::SOCKET_ERROR, Call<&SFSHandlerConnection::OnSocketError>(this));
    sfs().AddEventListener(ServerEventType::LOGIN, Call<&SFSHandlerConnection::OnLogin>(this));
    sfs().AddEventListener(ServerEventType::LOGIN_ERROR, Call<&SFSHandlerConnection::OnLoginError>(this));
    sfs().AddEventListener(ServerEventType::LOGOUT, Call<&SFSHandlerConnection::OnLogout>(this));
    sfs().AddEventListener(ServerEventType::UDP_INIT, Call<&SFSHandlerConnection::OnUdpInit>(this));
    sfs().AddEventListener(ServerEventType::PING_PONG, Call<&SFSHandlerConnection::OnPingPong>(this));
    // Starts the download early, so that Connect may find the configuration ready.
    if (!isLoadedServerConfig) LoadServerConfig();
}

SFSConnectConfig& SFSHandlerConnection::connectConfig() const { return sfserver.connectConfig; }

// ---- The server's configuration

void SFSHandlerConnection::LoadServerConfig() {
    if (!isLoadingServerConfig) sfserver.StartRoutine(DownloadServerConfig());
}

static std::string AddressOfConfig() {
    // The random number varies the address, so that a cache is unlikely to answer with an old
    // configuration.
    const std::string address = Text(ServerConfig::WEB_HOST, "/config/?ver=", GameConfig::VERSION, "&rnd=", Random::Int(100, 1'000'000));
    return ServerConfig::HOST == ServerConfig::HOST_PROD ? address : Text(address, "&mode=", ServerConfig::HOST);
}

Routine SFSHandlerConnection::DownloadServerConfig() {
    isLoadingServerConfig = true;
    const bool wasOffline = SFSManager::IS_SERVER_OFFLINE;  // the local configuration can set this too, and then it stays set
    Log("<color=yellow> === Load server config === </color>");
    // AddressOfConfig sends HOST as the mode. The value is kept because loading the configuration
    // can replace it.
    const std::string selector = ServerConfig::HOST;
    const Shared<WebAnswer> answer = Web::Get(AddressOfConfig(), {.bytes = 1 << 20});
    co_await answer->Done();
    const bool hasFailed = !answer->error.empty();
    // Set by each download, so a later success clears it. Connect then reports this cause instead
    // of the offline message.
    hasNewCertificate = answer->error == KnownServers::NEW_CERTIFICATE;
    if (!hasFailed) {
        GameConfig::LoadConfigData(answer->content);
        if (SFSManager::IS_SERVER_OFFLINE) ServerConfig::HOST = selector;  // the next login requests the configuration again
        Log(answer->content);
    } else {
        // A failed download counts as offline, so a waiting Connect ends with a connection error.
        SFSManager::IS_SERVER_OFFLINE = true;
        LogError(Text("Connection failed: no configuration comes from ", ServerConfig::WEB_HOST, ": ", answer->error));
    }
    // Both flags are settled before Connect runs, or it would wait for a configuration once more.
    isLoadedServerConfig = true;
    isLoadingServerConfig = false;
    if (isConnectAfterConfig) Connect();
    // If the offline flag was set before a successful download, isServerAway stays as it is and
    // the next Connect does not lift the flag. After a failure it is true, and the next Connect
    // tries a new download.
    if (hasFailed || !wasOffline) isServerAway = SFSManager::IS_SERVER_OFFLINE;  // after Connect, which would load the configuration again
}

// ---- The connection

void SFSHandlerConnection::Connect() {
    if (!SFSManager::IsInternetAvailable()) return ThrowCustomConnectionError(std::string(SFSErrorCode::NO_CONNECTION));
    // Say the downloaded configuration reported the server offline. The next Connect clears both
    // flags here, passes the offline test and reaches the download below. The exchange makes this
    // happen once per such result.
    if (std::exchange(isServerAway, false)) SFSManager::IS_SERVER_OFFLINE = isLoadedServerConfig = false;  // the server may be available again
    if (SFSManager::IS_SERVER_OFFLINE)
        return ThrowCustomConnectionError(hasNewCertificate ? std::string(KnownServers::NEW_CERTIFICATE) : SFSManager::SERVER_OFFLINE_MESSAGE);
    if (isLoadingServerConfig || !isLoadedServerConfig) {
        // DownloadServerConfig calls Connect again at its end, and that call gets past this point.
        isConnectAfterConfig = true;
        return LoadServerConfig();
    }
    SFSConnectConfig& config = connectConfig();
    // A waiting login has already chosen its zone, which the next call can overwrite. Without a
    // login, the zone of the configuration stands.
    const std::string wantedZone = isLoggingIn ? config.zone : "";
    ServerConfig::GetSFSConnectConfig(config);
    if (!wantedZone.empty()) config.zone = wantedZone;
    Log(Text("Start SFS Connection: ", config.host, ":", config.port));
    sfs().Connect(config);
}

void SFSHandlerConnection::OnConnection(ServerEvent& p_event) {
    // Real answers and those made by ThrowCustomConnectionError both come through here, so every
    // failure is logged and dispatched alike.
    isConnectedStatus = SFSExtensions::GetSuccess(p_event);
    if (!isConnectedStatus) {
        LogWarning(Text("<color=red>Connection failed: ", SFSExtensions::GetErrorMessage(p_event), "</color>"));
        SFSExtensions::FilterError(p_event);
        return EventManager::DispatchEvent(SFSEventId::CONNECTION_ERROR, p_event);
    }
    Log("<color=green>Connection success</color>");
    Log(Text(sfs().version(), " / ", sfs().connectionMode()));
    EventManager::DispatchEvent(SFSEventId::CONNECTION_OK, p_event);
    // Continues a login that was requested before there was a connection. CONNECTION_OK goes out
    // first, so its listeners run before the login request is sent.
    if (isLoggingIn && !connectConfig().username.empty()) Login();
}

void SFSHandlerConnection::OnConnectionLost(ServerEvent& p_event) {
    isConnectedStatus = isInRegistration = isRetrying = false;
    // Logout events still expected from the old connection must not swallow a real logout on the
    // next one.
    silentLogouts = 0;
    nextStep.Clear();
    sfserver.handlerRoom->ForgetRooms();
    const std::string cause = SFSExtensions::GetParam<std::string>(p_event, "reason");
    // Stays for causes that are not recognised below. An unknown cause during the login of a
    // normal account is taken as too many failed attempts; for a temporary user it remains
    // unknown. This relies on isLoggingIn, which is therefore not cleared above.
    std::string reason = "disconnect_unknown";
    if (cause == DisconnectReason::MANUAL) reason = "disconnect_manual";
    else if (cause == DisconnectReason::IDLE) reason = "disconnect_idle";
    else if (cause == "disconnect_multiple_logins") reason = cause;
    else if (cause == DisconnectReason::UNKNOWN && isLoggingIn && !connectConfig().isTempUser) reason = "disconnect_max_login_failed";
    // Derived from cause, the copy of the original text, since listeners get the translated reason
    // in the same event.
    p_event.params["isManual"] = cause == DisconnectReason::MANUAL;
    p_event.params["reason"] = reason;
    LogError(Text("<color=red>Connection was lost: ", reason, "</color>"));
    EventManager::DispatchEvent(SFSEventId::CONNECTION_LOST, p_event);
}

void SFSHandlerConnection::OnConnectionRetry() {
    // The login flags and nextStep are kept, because a resume continues the same session. If none
    // comes, OnConnectionLost clears up.
    isRetrying = true;
    LogError("<color=yellow>Connection retry!</color>");
    EventManager::DispatchEvent(SFSEventId::CONNECTION_RETRY);
}

void SFSHandlerConnection::OnConnectionResume() {
    isRetrying = false;
    LogError("<color=green>Connection resume!</color>");
    EventManager::DispatchEvent(SFSEventId::CONNECTION_RESUME);
}

void SFSHandlerConnection::OnSocketError(const ServerEvent& p_event) {
    LogError(Text("<color=red>Socket error: ", SFSExtensions::GetErrorMessage(p_event), "</color>"));
}

void SFSHandlerConnection::OnUdpInit(ServerEvent& p_event) {
    if (SFSExtensions::GetSuccess(p_event)) {
        Log("UDP initialization success!");
        return EventManager::DispatchEvent(SFSEventId::UDP_INIT_OK, p_event);
    }
    LogWarning("UDP initialization failed: " + SFSExtensions::GetErrorMessage(p_event));
    EventManager::DispatchEvent(SFSEventId::UDP_INIT_ERROR, p_event);
}

void SFSHandlerConnection::OnPingPong(const ServerEvent& p_event) {
    // Half the round trip in whole milliseconds: a lag of 85 gives 42. This replaces the first
    // estimate from TakeServerData.
    sfserver.pingTime = SFSExtensions::GetParam<int>(p_event, "lagValue") / 2;
    const auto serverTime = SFSExtensions::GetParam<std::int64_t>(p_event, "serverTime");
    if (serverTime != 0) FollowServerTime(serverTime);
}

// Estimates the server's clock again when it has been set since the login, and asks for what had been announced by the old time. A single answer may
// only be late, so two have to agree.
void SFSHandlerConnection::FollowServerTime(std::int64_t p_time) {
    constexpr float TOLERANCE = 10;  // seconds
    // Positive if the server's clock is ahead of our estimate: put forward by 60 seconds, it gives
    // about 60.
    const float error = sfserver.ToLocalTime(p_time) - Clock::realTime();
    const bool isOff = std::abs(error) > TOLERANCE;
    // The first answer that is off only sets the flag and returns. A second in a row gets through,
    // while a good one in between resets the flag.
    if (!std::exchange(isServerTimeOff, isOff) || !isOff) return;
    // Corrected before the requests, so that their answers are converted with the new estimate.
    sfserver.SetServerTime(Clock::realTime(), p_time);
    sfserver.handlerGameEvent->SendExtGetEvents();
    sfserver.handlerExtension->SendGetShopData();
    PlayerManager::playerData()->nextDailyReward = 0;
    for (const Shared<EggData>& egg : PetManager::eggs) {
        // These times are local ones, made with the old estimate. With an error of 60, the egg is
        // due 60 seconds sooner.
        egg->startTime -= error;
        egg->endTime -= error;
    }
}

// ---- The login

void SFSHandlerConnection::Login(const std::string& p_userName, const std::string& p_password, const std::string& p_zone, bool p_getPlayerData) {
    // Set before the other Login runs, since Connect keeps the wanted zone only while a login is
    // under way.
    isLoggingIn = true;
    SFSConnectConfig& config = connectConfig();
    config.username = p_userName;
    config.password = p_password;
    config.isAutoGetData = p_getPlayerData;
    // An empty zone keeps the one already in the config.
    if (!p_zone.empty()) config.zone = p_zone;
    Login();
}

void SFSHandlerConnection::Login() {
    isLoggingIn = true;
    if (!isConnected()) {
        // With an attempt under way, no second one is started. Either way OnConnection comes back
        // here later.
        if (!isConnecting()) Connect();
        return;
    }
    // The connection still belongs to the temporary user, who has to leave before another account
    // can log in.
    if (isInRegistration) LeaveRegistration();
    SFSConnectConfig& config = connectConfig();
    // Derived from the zone at each login. OnLogin decides by it whether this is a registration or
    // a real session.
    config.isTempUser = config.zone == ServerConfig::ZONE_REGISTER;
    if (config.zone == ServerConfig::ZONE_PLAY_NO_CUSTOM_LOGIN) config.isAutoGetData = false;
    // TakeServerData measures the round trip from here, so this has to stay close to the request.
    timerStartLogin = Clock::realTime();
    Log(Text("Logging in.... ", config.username, " / ", config.zone));
    // The client's own password argument stays empty; the password travels in the table, beside
    // the version and the device data.
    sfs().Login(config.username, "", config.zone,
                {{"version", GameConfig::VERSION}, {"password", config.password}, {"device", DeviceData::Own().ToTable()}});
}

// Logs out, so that the player can log in with another account after a failed registration.
void SFSHandlerConnection::LeaveRegistration() {
    isInRegistration = isLoggedIn = false;
    // Counted before the request, so that OnLogout finds the count and ends neither the new login
    // nor the game's session.
    ++silentLogouts;
    sfs().Logout();
}

void SFSHandlerConnection::ForgetPassword() {
    std::string& password = connectConfig().password;
    // clear alone only resets the length and would leave the characters in the buffer.
    std::ranges::fill(password, '\0');
    password.clear();
}

void SFSHandlerConnection::OnLogin(ServerEvent& p_event) {
    isLoggingIn = false;
    isLoggedIn = true;
    const SFSConnectConfig& config = connectConfig();
    const Shared<ServerUser> user = SFSExtensions::GetUser(p_event);
    Log(Text("<color=green>", config.isTempUser ? "Temp user! " : "", "Logged in: ", user->id, " / ", user->name, " / ", config.username,
             "</color>"));
    Log(Text("<color=green>Room count: ", sfs().roomList().size(), "</color>"));
    isInRegistration = config.isTempUser;
    // A temporary user gets no stored login, no token, no lag monitor and no UDP.
    if (isInRegistration) return EventManager::DispatchEvent(SFSEventId::LOGIN, p_event);

    StorageManager::server = ServerConfig::NameOf(config);
    StorageManager::SetLogin(user->name, config.password);  // the name as the server spells it, not as it was typed
    GameConfig::CheckAndResetQuality();
    SoundConfig::CheckAudioSettings();
    // Only after SetLogin, which is the last to need the password.
    ForgetPassword();
    // Read before the new token is stored below, because the crash reports go out with the token
    // of the earlier session.
    const std::string previousToken = StorageManager::GetString("token", SFServer::NO_TOKEN);
    // Runs before the LOGIN event, so that listeners already find the new token and server time.
    TakeServerData(p_event);
    sfs().EnableLagMonitor(true, 2, 5);
    Log("<color=yellow>Activate Lag Monitor</color>");
    sfs().InitUdp();

    // Marks the first of several login steps; the later ones come from ThrowCustomLoginSuccess.
    // Without automatic data, the event has no step.
    if (config.isAutoGetData) p_event.params["step"] = "login";
    EventManager::DispatchEvent(SFSEventId::LOGIN, p_event);
    sfserver.handlerBuddy->InitBuddyList();
    if (config.isAutoGetData) {
        nextStep.Clear();
        // Added before the request is sent, so that the answer cannot be missed. The Clear above
        // removes a listener left by an earlier login.
        nextStep.Add(AnswerTo(SFSCommand::PLAYER_GET_DATA), Call<&SFSHandlerConnection::OnGetPlayerData>(this));
        sfserver.handlerUser->SendExtPlayerGetData();
    }
    SendCrashReports(previousToken);
    StorageManager::SetString("token", sfserver.token);
    StorageManager::Save();
}

// Estimates the server's clock: the response was sent half a round trip ago.
void SFSHandlerConnection::TakeServerData(const ServerEvent& p_event) {
    const float duration = Clock::realTime() - timerStartLogin;
    // A login that took 0.3 seconds gives about 150 ms. This holds until the first lag
    // measurement.
    sfserver.pingTime = static_cast<int>(std::nearbyint(duration * 1000 * 0.5f));
    // Without data, the clock and the token keep their values; only the ping time is new.
    if (!SFSExtensions::HasParam(p_event, "data")) return;
    const Table data = SFSExtensions::GetData(p_event);
    // If the login began at 100 and took 0.3 seconds, the received time is matched with 100.15 on
    // the local clock.
    sfserver.SetServerTime(timerStartLogin + duration * 0.5f, data.Get<std::int64_t>("time"));
    sfserver.token = data.Get<std::string>("token");
}

void SFSHandlerConnection::SendCrashReports(const std::string& p_previousToken) {
    const std::vector<CrashRecord> records = CrashRecords::All(StorageManager::server);
    if (records.empty()) return;
    std::string text = Text("Num crash: ", records.size(), "\n=====================\n");
    // The first record is recognised by its address and gets no separator, which works because the
    // loop goes by reference.
    for (const CrashRecord& record : records)
        text += Text(&record == &records.front() ? "" : "\n\n\n=====================\n", FormatTime("dd/MM/yyyy", record.time), "\n", record.text);
    // The text holds its own copy of the records by now, so they can go before it is sent.
    CrashRecords::DeleteAll(StorageManager::server);
    sfserver.handlerExtension->SendCrashReport(p_previousToken, text, DeviceData::Own().ToTable());
}

void SFSHandlerConnection::OnLoginError(ServerEvent& p_event) {
    isLoggingIn = isLoggedIn = connectConfig().isTempUser = false;
    // A rejected password is not kept, so the next attempt has to supply it again.
    ForgetPassword();
    SFSExtensions::FilterError(p_event);
    LogWarning(Text("<color=red>Login failed: ", SFSExtensions::GetErrorMessage(p_event), "</color>"));
    EventManager::DispatchEvent(SFSEventId::LOGIN_ERROR, p_event);
}

// ---- Data after the login. When an event is handled here, the owner of the response has received it already.

bool SFSHandlerConnection::EndWithError(const std::string& p_error) {
    // Cleared on success as well, since the step is done and the caller may add the next one.
    nextStep.Clear();
    if (p_error.empty()) return false;
    // Reported before the logout, so that listeners learn the cause before LOGOUT reaches them.
    ThrowCustomLoginError(p_error);
    Logout();
    return true;
}

void SFSHandlerConnection::OnGetPlayerData(const Table&, const std::string& p_error) {
    if (EndWithError(p_error)) return;
    ThrowCustomLoginSuccess(SFSCommand::PLAYER_GET_DATA);
    // Only the buddies are waited for. The answers to the shop and event requests do not hold up
    // the end of the login.
    nextStep.Add(AnswerTo(SFSCommand::BUDDY_GET_BUDDY), Call<&SFSHandlerConnection::OnGetBuddyData>(this));
    sfserver.handlerUser->SendExtPlayerGetBuddies();
    sfserver.handlerExtension->SendGetShopData();
    sfserver.handlerGameEvent->SendExtGetEvents();
}

void SFSHandlerConnection::OnGetBuddyData(const Table&, const std::string& p_error) {
    if (EndWithError(p_error)) return;
    ThrowCustomLoginSuccess(SFSCommand::BUDDY_GET_BUDDY);
    ThrowCustomLoginSuccess("complete");
}

// ---- The logout

void SFSHandlerConnection::Logout() {
    // With no connection there is no session to end, so no LOGOUT event follows.
    if (!isConnected() && !isConnecting()) return;
    connectConfig().isTempUser = false;
    // Logged before the request, while the local user is still known.
    Log(Text("<color=red>Logout ", SFSManager::userName(), "</color>"));
    sfs().Logout();
}

void SFSHandlerConnection::OnLogout(ServerEvent& p_event) {
    // This answers LeaveRegistration. Going on would clear isLoggingIn and break off the login
    // that caused it.
    if (silentLogouts > 0) {
        --silentLogouts;
        return;
    }
    isLoggingIn = isLoggedIn = isInRegistration = false;
    nextStep.Clear();
    LogWarning("<color=red>Logout</color>");
    EventManager::DispatchEvent(SFSEventId::LOGOUT, p_event);
}

// ---- Synthetic events

void SFSHandlerConnection::ThrowCustomConnectionError(const std::string& p_error) {
    const auto event = std::make_shared<ServerEvent>(ServerEventType::CONNECTION);
    event->params = {{"success", false}, {"errorMessage", p_error}, {"isManual", true}};
    // Calls the handler directly, so that the state and the log change as after a real failure.
    OnConnection(*event);
}

void SFSHandlerConnection::ThrowCustomLoginError(const std::string& p_errorMessage) {
    const auto event = std::make_shared<ServerEvent>(ServerEventType::LOGIN_ERROR);
    event->params["errorMessage"] = p_errorMessage;
    // Dispatched directly, past OnLoginError, so the login flags stay as they are. EndWithError
    // follows it with Logout, whose event clears them.
    EventManager::DispatchEvent(SFSEventId::LOGIN_ERROR, *event);
}

void SFSHandlerConnection::ThrowCustomLoginSuccess(std::string_view p_step) {
    const auto event = std::make_shared<ServerEvent>(ServerEventType::LOGIN);
    // Listeners find the user here as in a real login event.
    event->params["user"] = sfs().mySelf();
    if (!p_step.empty()) event->params["step"] = p_step;
    EventManager::DispatchEvent(SFSEventId::LOGIN, *event);
}

void SFSHandlerConnection::ThrowCustomDisconnect(std::string_view p_reason) {
    const auto event = std::make_shared<ServerEvent>(ServerEventType::CONNECTION_LOST);
    // An empty reason counts as unknown. OnConnectionLost then translates the reason and clears
    // the state; the client itself is not told to disconnect here.
    event->params = {{"user", sfs().mySelf()}, {"reason", p_reason.empty() ? DisconnectReason::UNKNOWN : p_reason}};
    OnConnectionLost(*event);
}

}  // namespace game
