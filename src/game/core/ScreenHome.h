#pragma once

#include "game/avatar/editor/AvatarCustomizationPanel.h"
#include "game/core/ConnectionPanel.h"
#include "game/core/ScreenBase.h"

namespace game {

// Where players come in: they log in or make an account, design an avatar if they have none, and go on from here.
class ScreenHome : public ScreenBase {
    EXPOSE(ScreenHome, ScreenBase, connectionPanel, debugButtons, welcome, lblWelcome, title, walker, OnUIClickLogout, OnUIClickQuit, OnUIClickPos1,
           OnUIClickPos2)
public:
    Ref<ConnectionPanel> connectionPanel;
    Ref<AvatarCustomizationPanel> avatarCustomizationPanel;  // while a new player designs an avatar
    std::vector<Ref<SceneObject>> debugButtons;              // for developers; they go with the login
    Ref<SceneObject> welcome;                                // greets who has logged in
    Ref<Label> lblWelcome;
    Ref<SceneObject> title;   // the name of the game; the avatar editor has the screen for itself
    Ref<SceneObject> walker;  // whose place the player's avatar takes

    void AddEvents() override;
    void RemoveEvents() override { listeners.Clear(); }

    void EventLoginComplete();
    void EventAvatarPanelClickPlay();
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
    void Greet();
    void EventLogout();

    Ref<ModelCharacterController> avatar;
    EventListeners listeners;
    bool isClickTestUI = false;
    int testCounter = 0;
};

}  // namespace game
