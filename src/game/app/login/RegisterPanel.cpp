/*
 * Carries a registration through several server events, each of which starts the next step. The
 * form's data is kept in registration between the steps, and isRegistered tells the logout that
 * follows a success from any other. The handlers do nothing while the panel is hidden, because the
 * login panel listens to some of the same events.
 */
#include "game/app/login/RegisterPanel.h"
#include "game/ui/FormControls.h"

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/core/ServerConfig.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"

namespace game {

REGISTER(RegisterPanel)

void RegisterPanel::AddEvents() {
    Listen(SFSEventId::CONNECTION_ERROR, Call<&RegisterPanel::EventLoginError>(this));
    Listen(SFSEventId::LOGIN_ERROR, Call<&RegisterPanel::EventLoginError>(this));
    Listen(SFSEventId::LOGIN, Call<&RegisterPanel::EventLogin>(this));
    Listen(SFSEventId::LOGOUT, Call<&RegisterPanel::EventLogout>(this));
    Listen(AnswerTo(SFSCommand::USER_REGISTER), Call<&RegisterPanel::EventRegistered>(this));
}

void RegisterPanel::Show() {
    BasePanel::Show();
    ClearResponse();
    AllowRegister(true);
}

void RegisterPanel::AllowRegister(bool p_allow) {
    Allow(p_allow, {btnRegister, btnBack}, {inputEmail, inputUsername, inputPassword, inputRetypePassword, inputDisplayName, inputPromoCode});
}

void RegisterPanel::SetResponse(std::string_view p_message) { ShowMessage(*lblResponse, p_message); }
void RegisterPanel::SetErrorResponse(std::string_view p_error) { ShowError(*lblResponse, p_error); }

void RegisterPanel::OnUIClickBack() {
    Audio::Play("oru_select_register");
    EventClickLogin();
}

// ---- Registration

void RegisterPanel::OnUIClickRegister() {
    Audio::Play("oru_select_login");
    ClearResponse();
    // The trimmed text goes back into the fields, so the player sees exactly what is checked and
    // sent. Passwords are not trimmed, as a space may belong to them.
    for (const Ref<TextField>& field : {inputUsername, inputDisplayName}) field->SetText(Trim(field->text()));
    const Registration form{inputUsername->text(), inputPassword->text(),    inputRetypePassword->text(),
                            inputEmail->text(),    inputDisplayName->text(), inputPromoCode->text()};
    // Nothing is locked or sent yet, so the player can correct the form at once.
    if (const std::string_view error = CheckRegistration(form); !error.empty()) return SetErrorResponse(error);
    AllowRegister(false);
    SetResponse("register_wait");
    if (EventClickRegister) EventClickRegister(form);
    else DoRegister(form);
}

void RegisterPanel::DoRegister(const Registration& p_form) {
    constexpr int MAX_NUMBER = 9'999'999;  // large, so that two temporary names hardly ever collide
    // Copied, because the request is sent from a later event, when p_form may no longer exist.
    registration = p_form;
    isRegistered = false;
    // After a refused registration the temporary login stays open, so the next attempt can send
    // its request at once.
    if (SFSManager::isLoggedIn()) return SendRegistration();
    // The name "anna" might become "anna_4821903". This login needs no password, since it serves
    // only to reach the zone.
    SFSManager::Login(Text(p_form.userName, "_", Random::Int(1, MAX_NUMBER + 1)), "", ServerConfig::ZONE_REGISTER, false);
}

void RegisterPanel::EventLogin(const ServerEvent& p_event) {
    // Waits for the last step of the login; earlier LOGIN events are ignored.
    if (isShow() && SFSExtensions::GetLoginStepComplete(p_event)) SendRegistration();
}

void RegisterPanel::SendRegistration() {
    constexpr int UNKNOWN_AGE = -1;
    SFSManager::Register(registration.userName, registration.password, registration.email, registration.displayName, registration.promoCode,
                         UNKNOWN_AGE);
}

void RegisterPanel::EventRegistered(const Table&, const std::string& p_error) {
    if (!isShow()) return;
    isRegistered = p_error.empty();
    if (isRegistered) {
        PlayerData& player = *PlayerManager::playerData();
        player.username = registration.userName;
        player.name = registration.displayName;
        player.inviteCode = inputPromoCode->text();
        // The new account cannot be used from this session, so EventLogout carries on from here.
        return SFSManager::Logout();
    }
    // The field for the code may be hidden until the server asks for one, so this answer brings it
    // into view.
    if (p_error == SFSErrorCode::CODE_BLANK || p_error == SFSErrorCode::CODE_INVALID) inputPromoCode->object().SetActive(true);
    SetErrorResponse(p_error);
    // Unlocks the form but does not log out, which DoRegister relies on at the next attempt.
    AllowRegister(true);
}

void RegisterPanel::EventLogout() {
    // Reading the flag also clears it, so one registration is reported once, and a logout for
    // another reason is ignored.
    if (!isShow() || !std::exchange(isRegistered, false)) return;
    SetResponse("register_success");
    // Taken out before the call, because the listener switches panels and logs in. The password no
    // longer remains in this panel either.
    const Registration made = std::exchange(registration, {});
    EventRegisterSuccess(made.userName, made.password);
}

// Also covers a temporary login that fails: no request has been sent then, and the player can try
// again.
void RegisterPanel::EventLoginError(const ServerEvent& p_event) {
    if (!isShow()) return;
    SetErrorResponse(SFSExtensions::GetErrorMessage(p_event));
    AllowRegister(true);
}

}  // namespace game
