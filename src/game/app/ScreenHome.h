#pragma once

#include <string>

#include "game/app/login/ConnectionPanel.h"
#include "game/core/ScreenBase.h"

namespace game {

class AvatarCustomizationPanel;
class WorldRoomVO;

// Where players come in: they log in or make an account, and go on from here, into their own realm or that of all.
class ScreenHome : public ScreenBase {
    EXPOSE(ScreenHome, ScreenBase, connectionPanel, debugButtons, welcome, lblWelcome, lblNews, title, avatarPlace, OnUIClickPlayerRealm,
           OnUIClickCentralRealm, OnUIClickAvatar, OnUIClickLogout, OnUIClickQuit, OnUIClickPos1, OnUIClickPos2)
public:
    Ref<ConnectionPanel> connectionPanel;
    std::vector<Ref<SceneObject>> debugButtons;  // for developers; they go with the login
    Ref<SceneObject> welcome;                    // greets who has logged in
    Ref<Label> lblWelcome;
    Ref<Label> lblNews;
    static inline std::string news;  // the code of an error that has brought the player here; told once
    Ref<SceneObject> title;
    Ref<SceneObject> avatarPlace;                            // where the player's avatar walks
    Ref<AvatarCustomizationPanel> avatarCustomizationPanel;  // while he designs it

    void AddEvents() override;
    void RemoveEvents() override { listeners.Clear(); }

    void EventLoginComplete();
    void EventAvatarPanelClickPlay() { ShowWelcome(); }
    void OnUIClickPlayerRealm() { TeleportToPlayerRealm(); }
    void OnUIClickCentralRealm() { TeleportToCentralRealm(); }
    void OnUIClickAvatar();
    void OnUIClickLogout();
    void OnUIClickQuit();

    void TeleportToPlayerRealm();  // whoever has none gets his first one
    void TeleportToCentralRealm();

    // Two buttons that nobody sees: five taps on the first and then five on the second show or hide the frame rate.
    void OnUIClickPos1() { ClickTestUI(0); }
    void OnUIClickPos2() { ClickTestUI(1); }
    void ClickTestUI(int p_index);

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    void ComeBack();
    void EventLogout();
    void ShowWelcome();
    void ShowAvatarPanel(bool p_isAvatarAlreadyCreated);
    void CloseAvatarPanel();
    void CreateFirstWorld();
    void EventCreateWorld(const EventObject& p_event);
    void Teleport(const Shared<WorldRoomVO>& p_room);
    void ShowNews(const std::string& p_error);

    EventListeners listeners;
    bool isCreatingWorld = false;
    bool isClickTestUI = false;
    int testCounter = 0;
};

}  // namespace game
