#pragma once

#include <string>

#include "game/data/ShopManager.h"
#include "game/ui/BasePanel.h"
#include "game/world/ui/buddies/WorldBuddyListUI.h"

namespace game {

// Lets the player choose the buddy who receives an item as a gift.
class ShopFriendListPanel : public BasePanel {
    EXPOSE(ShopFriendListPanel, BasePanel, buddyListUI, lblTotalBuddies, btnSend, SendGiftToBuddy)
public:
    Ref<WorldBuddyListUI> buddyListUI;
    Ref<Label> lblTotalBuddies;
    Ref<Button> btnSend;  // disabled until a buddy is chosen

    Shared<ItemShopData> itemSelected;
    std::string selectedBuddy;  // the login name
    Callback<void(const Shared<ItemShopData>&, const std::string&)> EventSendGift;
    Callback<void()> OnHidePanel;
    bool isInit = false;

    void Init() override;
    void AddEvents() override;
    void Show() override;
    void Show(const Shared<ItemShopData>& p_entry);
    void SendGiftToBuddy();
    void OnUIClickClose() override;

    void RebuildList();
    void ReloadUser(const Shared<UserData>& p_user);
    void ReloadTotalBuddies();

private:
    void EventSelectItem(WorldBuddyItemUI& p_row, bool p_selected);
    void EventUpdateBuddyInfo(const Shared<UserData>& p_user);
    void SelectBuddy(const std::string& p_username);
};

}  // namespace game
