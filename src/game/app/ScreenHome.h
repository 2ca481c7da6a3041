#pragma once

#include <string>

#include "game/app/login/ConnectionPanel.h"
#include "game/core/ScreenBase.h"

namespace game {

class AvatarCustomizationPanel;
class MinigameVO;
class WorldInitRealmTeleportPanel;
class WorldRoomVO;
struct WorldTriggerGameData;

// Where players log in or make an account, and design their first avatar. On their first two logins they choose where to go; after that they
// go straight to town.
class ScreenHome : public ScreenBase {
    EXPOSE(ScreenHome, ScreenBase, connectionPanel, debugButtons, title, OnUIClickQuit, OnUIClickPos1, OnUIClickPos2)
public:
    static inline std::string news;             // the code of an error that has brought the player back here; shown once
    static inline bool isLogoutWanted = false;  // the player has left a realm in order to log out

    Ref<ConnectionPanel> connectionPanel;
    std::vector<Ref<SceneObject>> debugButtons;  // for developers; hidden after the login
    Ref<SceneObject> title;
    Ref<AvatarCustomizationPanel> avatarCustomizationPanel;  // while the first avatar is designed
    Ref<WorldInitRealmTeleportPanel> teleportPanel;          // while the player chooses where to go

    void AddEvents() override;
    void RemoveEvents() override { listeners.Clear(); }

    void EventLoginComplete();
    void StartIntro();  // the intro battle, if the catalogue has it
    void ShowTeleportPanel();
    void TeleportToCentralRealm();
    void TeleportToPlayerRealm();  // creates a realm first for a player who has none
    void TeleportToQuest(const WorldTriggerGameData& p_gameData);
    void GoNextScene(bool p_isGame);
    void OnUIClickQuit();

    // Two invisible buttons: five taps on the first and then five on the second show or hide the frame rate.
    void OnUIClickPos1() { ClickTestUI(0); }
    void OnUIClickPos2() { ClickTestUI(1); }
    void ClickTestUI(int p_index);

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    void ComeBack();
    void ShowLogin();
    void ClosePanels();
    void EventLogout();
    void ShowAvatarPanel();
    void RepeatIntro();
    void CreateFirstWorld();
    void EventCreateWorld(const Table& p_reply, const std::string& p_error);
    void GoToRoom(const Shared<WorldRoomVO>& p_room);
    void GoToGame(const Shared<MinigameVO>& p_game);

    EventListeners listeners;
    bool isCreatingWorld = false;
    bool isClickTestUI = false;
    int testCounter = 0;
};

}  // namespace game
