/*
 * Declares the login form, whose owner learns of success or of a wish to register through
 * callbacks. Messages and errors share one label, and AllowLogin switches the buttons and fields
 * together.
 */
#pragma once

#include <string>
#include <string_view>

#include "engine/ui/TextField.h"
#include "game/ui/BasePanel.h"

namespace game {

// The login form. It validates the input, and follows the login until the player's data has been loaded.
class LoginPanel : public BasePanel {
    EXPOSE(LoginPanel, BasePanel, containerLogin, containerNewVersion, inputUsername, inputPassword, inputUsernameCorrection, lblResponse, btnLogin,
           btnRegister, OnUIClickLogin, OnUIClickRegister, OnUIClickForgotAccount, OnUIClickQuit)
public:
    // Optional: without a listener the panel logs in by itself through DoLogin.
    Callback<void(const std::string&, const std::string&)> EventClickLogin;  // with name and password; the listener logs in
    // Both are called without a check, so the owner sets them when it shows the panel.
    Callback<void()> EventClickRegister, EventLoginSuccess;

    // At most one of the two is visible: the form itself, or the notice that this version is no
    // longer accepted.
    Ref<SceneObject> containerLogin, containerNewVersion;
    Ref<TextField> inputUsername, inputPassword;
    Ref<Label> inputUsernameCorrection, lblResponse;
    Ref<SceneObject> btnLogin, btnRegister;

    void AddEvents() override;
    void Show() override;

    virtual void AllowLogin(bool p_allow);
    virtual void AutoLogin(const std::string& p_userName, const std::string& p_password);
    virtual void DoLogin(const std::string& p_userName, const std::string& p_password);
    virtual void ClearResponse() { lblResponse->text.clear(); }
    virtual void SetResponse(std::string_view p_message);
    virtual void SetErrorResponse(std::string_view p_error);
    virtual void SetLoginSuccess();

    virtual void OnUIClickLogin();
    virtual void OnUIClickRegister();
    virtual void OnUIClickForgotAccount();
    virtual void OnUIClickQuit();

private:
    void FillInPassword(const std::string& p_password);
    // Runs before validation; when it returns true, no login is attempted.
    bool TakeDeveloperCode(const std::string& p_userName);
    void EventLogin(const ServerEvent& p_event);
    void EventLoginError(const ServerEvent& p_event);
    void EventConnectionLost();
};

}  // namespace game
