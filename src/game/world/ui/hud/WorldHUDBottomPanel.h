#pragma once

#include <vector>

#include "game/data/WorldRoomVO.h"
#include "game/world/ui/WorldBaseMenuPanel.h"

namespace game {

class NotificationMessageDAO;
class WorldHUDButtons;
class WorldHUDCharacterActionPanel;
class WorldHUDChatPanel;
class WorldHUDNotificationMessagePanel;
class WorldHUDTerraformActionPanel;

// The HUD's buttons and menus, itself a menu that an arrow opens and closes. It keeps one menu open at a time, passes the realm's permissions
// on, and counts the notifications. All of its parts are optional.
class WorldHUDBottomPanel : public WorldBaseMenuPanel {
    EXPOSE(WorldHUDBottomPanel, WorldBaseMenuPanel, chatPanel, emoticonPanel, characterActionPanel, quickActionPanel, terraformActionPanel,
           shooterPanel, petPanel, helpPanel, notificationPanel, hudButtons, panelButtons, lblNotificationCounter, arcticRealm, desertRealm,
           hideBtnIcon, OpenChat, OnUIClickBtnCamera, OnUIClickBtnBuddies, OnUIClickBtnHome, OnUIClickBtnPet, OnUIClickBtnShop, OnUIClickBtnCrafting,
           OnUIClickBtnShooterMode)
public:
    static constexpr const char *hideBtnNormal = "Arrow-White", *hideBtnSelected = "Arrow-Green";  // while the bar is open, and closed

    Ref<WorldHUDChatPanel> chatPanel;
    Ref<WorldHUDCharacterActionPanel> characterActionPanel;
    Ref<WorldHUDTerraformActionPanel> terraformActionPanel;
    Ref<WorldBaseMenuPanel> emoticonPanel, quickActionPanel, shooterPanel, petPanel, helpPanel;
    Ref<WorldHUDNotificationMessagePanel> notificationPanel;
    Ref<WorldHUDButtons> hudButtons;               // the buttons of the menus
    std::vector<Ref<TouchArea>> panelButtons;      // the buttons that open large panels
    Ref<Label> lblNotificationCounter;             // its parent is the badge
    Shared<WorldRoomVO> arcticRealm, desertRealm;  // where snow angels can be made
    Ref<Sprite> hideBtnIcon;

    void Init() override;
    void AddEvents() override;
    void CallDestroy() override;
    void OnEnable() override;
    void LockControl(bool p_lock) override;  // locks everything but the arrow
    void ShowMenu(bool p_show) override;

    void SetNotificationCounter(int p_count);
    bool hasOpenMenu() const;
    void HideAllMenu(const Ref<BaseButtonUI>& p_except);
    void OpenChat();                                      // the return key does so while the bar is closed, too
    void ForceHideBottomHUD() { ForceBottomHUD(false); }  // also disables the arrow
    void ForceShowBottomHUD() { ForceBottomHUD(true); }
    bool isSnowAngelAllowable() const;

    void OnUIClickBtnCamera();
    void OnUIClickBtnBuddies();  // shows a waiting notification first, if there is one
    void OnUIClickBtnHome();
    void OnUIClickBtnPet();
    void OnUIClickBtnShop();
    void OnUIClickBtnCrafting();
    void OnUIClickBtnShooterMode();

private:
    std::vector<Ref<WorldBaseMenuPanel>> Menus() const;
    void InitMenuButtons();
    void ForceBottomHUD(bool p_show);

    void EventNewNotification(const Shared<NotificationMessageDAO>& p_message);
    void ShowWaitingInvitation();
    void ToggleFriendsWindow() const;
    void EventCatch(bool p_isPlaying);
    void EventSnowAngel();
    void EventSkyDive(bool p_dives) { p_dives ? ForceHideBottomHUD() : ForceShowBottomHUD(); }
};

}  // namespace game
