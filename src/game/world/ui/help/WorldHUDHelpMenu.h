#pragma once

#include "game/world/ui/WorldBaseMenuPanel.h"

namespace game {

// The HUD's menu of help, settings, the moderator call, promo codes and account linking.
class WorldHUDHelpMenu : public WorldBaseMenuPanel {
    EXPOSE(WorldHUDHelpMenu, WorldBaseMenuPanel, btnLinkAccount, OnUIClickModerator, OnUIClickHelp, OnUIClickSettings, OnUIClickPromoCode,
           OnUIClickLinkAccount)
public:
    Ref<Widget> btnLinkAccount;  // dimmed once the account is linked

    void ShowMenu(bool p_show) override;

    void OnUIClickModerator();
    void OnUIClickHelp();
    void OnUIClickSettings();
    void OnUIClickPromoCode();
    void OnUIClickLinkAccount();
};

}  // namespace game
