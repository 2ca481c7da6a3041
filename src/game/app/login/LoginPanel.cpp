/*
 * Checks the name and password, sends the login and follows the server's events until the player's
 * data is there. The form is locked while a request is under way and unlocked by an error, a lost
 * connection or the next Show. The event handlers do nothing while the panel is hidden, because
 * the registration panel logs in through the same events.
 */
#include "game/app/login/LoginPanel.h"

#include "engine/Application.h"
#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/GameConfig.h"
#include "game/core/LocalizationManager.h"
#include "game/core/ServerConfig.h"
#include "game/core/StorageManager.h"
#include "game/net/AccountChecks.h"
#include "game/net/FPS.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerConnection.h"
#include "game/ui/FormControls.h"
#include "game/ui/StatusBanner.h"

namespace game {

REGISTER(LoginPanel)

void LoginPanel::AddEvents() {
    Listen(SFSEventId::CONNECTION_ERROR, Call<&LoginPanel::EventLoginError>(this));
    Listen(SFSEventId::CONNECTION_LOST, Call<&LoginPanel::EventConnectionLost>(this));
    Listen(SFSEventId::LOGIN_ERROR, Call<&LoginPanel::EventLoginError>(this));
    Listen(SFSEventId::LOGIN, Call<&LoginPanel::EventLogin>(this));
}

void LoginPanel::Show() {
    BasePanel::Show();
    containerLogin->SetActive(true);
    containerNewVersion->SetActive(false);
    ClearResponse();
    AllowLogin(true);
    // A name that is already in the field is left alone.
    if (inputUsername->text().empty()) inputUsername->SetText(StorageManager::loginUserName());  // the name of the last login on this device
    if (inputUsernameCorrection) inputUsernameCorrection->text = WithoutMarks(inputUsername->text());
    // The password comes through a callback, perhaps later, so FillInPassword checks the form
    // again.
    if (!StorageManager::loginUserName().empty()) StorageManager::FindPassword(Call<&LoginPanel::FillInPassword>(this));
}

void LoginPanel::FillInPassword(const std::string& p_password) {
    // The name may have changed since the password was requested. If the stored name is "anna" and
    // AutoLogin has entered "ben" meanwhile, the password of "anna" is dropped. A password already
    // in the field is kept as well.
    const bool isForUser = inputUsername->text() == StorageManager::loginUserName();
    if (isForUser && inputPassword->text().empty()) inputPassword->SetText(p_password);
}

void LoginPanel::AllowLogin(bool p_allow) { Allow(p_allow, {btnLogin, btnRegister}, {inputUsername, inputPassword}); }
void LoginPanel::SetResponse(std::string_view p_message) { ShowMessage(*lblResponse, p_message); }
void LoginPanel::SetErrorResponse(std::string_view p_error) { ShowError(*lblResponse, p_error); }

// ---- Login

void LoginPanel::OnUIClickLogin() {
    ClearResponse();
    const std::string userName = inputUsername->text(), password = inputPassword->text();
    // Comes before CheckLogin, since a code is entered without a password.
    if (TakeDeveloperCode(userName)) return;
    if (const std::string_view error = CheckLogin(userName, password); !error.empty()) return SetErrorResponse(error);
    // Locked before the request goes out, so that a second click cannot send another, and an error
    // that arrives during the call still unlocks the form afterwards.
    AllowLogin(false);
    SetResponse("login_wait");
    // A listener, if there is one, replaces the login below rather than adding to it.
    if (EventClickLogin) EventClickLogin(userName, password);
    else DoLogin(userName, password);
}

// Testers choose another server, or hide the frame rate, by entering a code as their name. Returns whether the name was such a code.
bool LoginPanel::TakeDeveloperCode(const std::string& p_userName) {
    // An empty code has to be ruled out, because every name starts with the empty string.
    const auto isCode = [&](const std::string& p_code) { return FPS::instance() && !p_code.empty() && p_userName.starts_with(p_code); };
    if (isCode(GameConfig::CODE_SELECT_SERVER)) {
        // Removes the code and keeps the rest as the host: with the code "xx", the name "xxhost"
        // gives "host".
        ServerConfig::HOST = Join(Split(p_userName, GameConfig::CODE_SELECT_SERVER), "");
        SFSManager::handlerConnection().LoadServerConfig();
        return true;
    }
    if (!isCode(GameConfig::CODE_HIDE_FPS)) return false;
    FPS::HideOverlay();
    return true;
}

void LoginPanel::DoLogin(const std::string& p_userName, const std::string& p_password) {
    SFSManager::Login(p_userName, p_password, ServerConfig::ZONE, ServerConfig::ZONE != ServerConfig::ZONE_PLAY_NO_CUSTOM_LOGIN);
}

void LoginPanel::AutoLogin(const std::string& p_userName, const std::string& p_password) {
    inputUsername->SetText(p_userName);
    inputPassword->SetText(p_password);
    // Takes the same way as a click, so the checks, the lock and the listener apply here too.
    OnUIClickLogin();
}

// ---- Results of the login

void LoginPanel::EventLogin(const ServerEvent& p_event) {
    if (!isShow()) return;
    // The event can come before the login is complete. Then only the message changes, and the form
    // stays locked.
    if (SFSExtensions::GetLoginStepComplete(p_event)) SetLoginSuccess();
    else SetResponse("loading_data");
}

void LoginPanel::SetLoginSuccess() {
    SetResponse("login_success");
    // Cleared before the listener runs, so the password does not stay in the form once the game
    // moves on.
    inputPassword->SetText("");
    EventLoginSuccess();
    Audio::Play("oru_select_login");
}

void LoginPanel::EventLoginError(const ServerEvent& p_event) {
    if (!isShow()) return;
    const std::string error = SFSExtensions::GetErrorMessage(p_event);
    SetErrorResponse(error);
    AllowLogin(true);
    // When the server refuses this version of the game, another attempt is pointless, so the
    // notice about a new version takes the place of the form. Show brings the form back.
    const bool isOutdated = error == SFSErrorCode::VERSION_UNAVAILABLE;
    containerLogin->SetActive(!isOutdated);
    containerNewVersion->SetActive(isOutdated);
}

void LoginPanel::EventConnectionLost() {
    if (!isShow()) return;
    SetErrorResponse("error_disconnect");
    AllowLogin(true);
}

// ---- Links

void LoginPanel::OnUIClickRegister() {
    Audio::Play("oru_select_register");
    ClearResponse();
    // Show unlocks the form again when the player returns from the registration.
    AllowLogin(false);
    EventClickRegister();
}

void LoginPanel::OnUIClickForgotAccount() {
    Audio::Play("ui_positive");
    const std::string& page = SFSManager::FORGOT_PASS_URL;
    // A page named by SFSManager takes precedence over the default one on the website.
    StatusBanner::OpenLink(page.empty() ? ServerConfig::WEB_HOST + "/forget-password?player=true" : page);
}

void LoginPanel::OnUIClickQuit() { Application::Quit(); }

}  // namespace game
