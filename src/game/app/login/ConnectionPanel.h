/*
 * Groups the panels of the login screen and reports a single event to its owner, once a login is
 * complete.
 */
#pragma once

#include "game/app/login/LoginPanel.h"
#include "game/app/login/RegisterPanel.h"

namespace game {

// Switches between the login and registration panels.
class ConnectionPanel : public BasePanel {
    EXPOSE(ConnectionPanel, BasePanel, loginPanel, registerPanel, zoneSelectionPanel, OnUIClickPrivacy, OnUIClickTerms)
public:
    // Called without a check, so the owner sets it before a login can succeed.
    Callback<void()> EventLoginComplete;

    Ref<LoginPanel> loginPanel;
    Ref<RegisterPanel> registerPanel;
    Ref<BasePanel> zoneSelectionPanel;

    void Init() override;
    void CallDestroy() override;

    void ShowLogin();
    void ShowRegister();
    void HideAllPanels();

    void OnUIClickPrivacy();
    void OnUIClickTerms();

    void OnCreate() override;

private:
    // Init, CallDestroy and HideAllPanels all use this list; a new sub-panel must be added here.
    std::vector<Ref<BasePanel>> panels() const { return {loginPanel, registerPanel, zoneSelectionPanel}; }
    void OnLoginSuccess();
    void OnRegisterSuccess(const std::string& p_userName, const std::string& p_password);
};

}  // namespace game
