#pragma once

#include <string>
#include <string_view>

#include "engine/ui/TextField.h"
#include "game/net/AccountChecks.h"
#include "game/ui/BasePanel.h"

namespace game {

// The registration form. The server registers accounts in a zone of its own: the client logs in there with a temporary name, sends the request, and
// logs out. Then it logs in with the new account.
class RegisterPanel : public BasePanel {
    EXPOSE(RegisterPanel, BasePanel, inputEmail, inputUsername, inputPassword, inputRetypePassword, inputDisplayName, inputPromoCode, lblResponse,
           btnRegister, btnBack, OnUIClickRegister, OnUIClickBack)
public:
    Callback<void(const Registration&)> EventClickRegister;  // the listener registers the account
    Callback<void()> EventClickLogin;
    Callback<void(const std::string&, const std::string&)> EventRegisterSuccess;  // with name and password

    Ref<TextField> inputEmail, inputUsername, inputPassword, inputRetypePassword, inputDisplayName, inputPromoCode;
    Ref<Label> lblResponse;
    Ref<SceneObject> btnRegister, btnBack;

    void AddEvents() override;
    void Show() override;

    virtual void AllowRegister(bool p_allow);
    virtual void DoRegister(const Registration& p_form);
    virtual void ClearResponse() { lblResponse->text.clear(); }
    virtual void SetResponse(std::string_view p_message);
    virtual void SetErrorResponse(std::string_view p_error);

    virtual void OnUIClickRegister();
    virtual void OnUIClickBack();

private:
    void SendRegistration();
    void EventLogin(const ServerEvent& p_event);
    void EventLoginError(const ServerEvent& p_event);
    void EventLogout();
    void EventRegistered(const Table& p_reply, const std::string& p_error);

    Registration registration;  // the request that is in progress
    bool isRegistered = false;
};

}  // namespace game
