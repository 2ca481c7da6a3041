#pragma once

#include "game/core/ConnectionPanel.h"
#include "game/core/ScreenBase.h"

namespace game {

class AvatarCustomizationPanel;

// Where players come in: they log in or make an account, and go on from here.
class ScreenHome : public ScreenBase {
    EXPOSE(ScreenHome, ScreenBase, connectionPanel, debugButtons, welcome, lblWelcome, title, avatarPlace, OnUIClickAvatar, OnUIClickLogout,
           OnUIClickQuit, OnUIClickPos1, OnUIClickPos2)
public:
    Ref<ConnectionPanel> connectionPanel;
    std::vector<Ref<SceneObject>> debugButtons;  // for developers; they go with the login
    Ref<SceneObject> welcome;                    // greets who has logged in
    Ref<Label> lblWelcome;
    Ref<SceneObject> title;
    Ref<SceneObject> avatarPlace;                            // where the player's avatar walks
    Ref<AvatarCustomizationPanel> avatarCustomizationPanel;  // while he designs it

    void AddEvents() override;
    void RemoveEvents() override { listeners.Clear(); }

    void EventLoginComplete();
    void EventAvatarPanelClickPlay() { ShowWelcome(); }
    void OnUIClickAvatar();
    void OnUIClickLogout();
    void OnUIClickQuit();

    // Two buttons that nobody sees: five taps on the first and then five on the second show or hide the frame rate.
    void OnUIClickPos1() { ClickTestUI(0); }
    void OnUIClickPos2() { ClickTestUI(1); }
    void ClickTestUI(int p_index);

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    void EventLogout();
    void ShowWelcome();
    void ShowAvatarPanel(bool p_isAvatarAlreadyCreated);
    void CloseAvatarPanel();

    EventListeners listeners;
    bool isClickTestUI = false;
    int testCounter = 0;
};

}  // namespace game
