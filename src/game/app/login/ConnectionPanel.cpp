/*
 * Shows the login or the registration form, one at a time, and connects their callbacks so that
 * each can lead to the other. A successful registration goes straight into an automatic login, and
 * a successful login is passed on to the owner through EventLoginComplete.
 */
#include "game/app/login/ConnectionPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/core/ServerConfig.h"
#include "game/data/PlayerManager.h"
#include "game/ui/StatusBanner.h"

namespace game {

REGISTER(ConnectionPanel)

void ConnectionPanel::OnCreate() {
    Init();
    HideAllPanels();
}

void ConnectionPanel::Init() {
    BasePanel::Init();
    // The vector has a name so that it outlives the loop; a temporary inside the range expression
    // might be gone before the first pass.
    const auto all = panels();
    for (BasePanel& panel : LiveList(all)) panel.Init();
}

void ConnectionPanel::CallDestroy() {
    const auto all = panels();
    for (BasePanel& panel : LiveList(all)) panel.CallDestroy();
    BasePanel::CallDestroy();
}

void ConnectionPanel::HideAllPanels() {
    const auto all = panels();
    for (BasePanel& panel : LiveList(all)) panel.Hide();
}

void ConnectionPanel::ShowLogin() {
    HideAllPanels();
    // Without a login panel everything stays hidden.
    if (!loginPanel) return;
    loginPanel->Show();
    // Assigned anew at each showing, which replaces the earlier callback and so never makes it run
    // twice.
    loginPanel->EventClickRegister = Call<&ConnectionPanel::ShowRegister>(this);
    loginPanel->EventLoginSuccess = Call<&ConnectionPanel::OnLoginSuccess>(this);
}

void ConnectionPanel::ShowRegister() {
    HideAllPanels();
    if (!registerPanel) return;
    registerPanel->Show();
    registerPanel->EventClickLogin = Call<&ConnectionPanel::ShowLogin>(this);
    registerPanel->EventRegisterSuccess = Call<&ConnectionPanel::OnRegisterSuccess>(this);
}

void ConnectionPanel::OnRegisterSuccess(const std::string& p_userName, const std::string& p_password) {
    ShowLogin();
    // Must follow ShowLogin, which resets the form and sets EventLoginSuccess. In the other order,
    // Show would clear the waiting message and unlock the form during the login.
    loginPanel->AutoLogin(p_userName, p_password);
}

void ConnectionPanel::OnLoginSuccess() {
    DbLog::Log(Text("Login success: ", PlayerManager::userName(), " / ", PlayerManager::name()));
    EventLoginComplete();
}

static void OpenPage(const char* p_path) {
    Audio::Play("ui_positive");
    StatusBanner::OpenLink(ServerConfig::WEB_HOST + p_path);
}

void ConnectionPanel::OnUIClickPrivacy() { OpenPage("/privacy"); }
void ConnectionPanel::OnUIClickTerms() { OpenPage("/terms-and-conditions"); }

}  // namespace game
