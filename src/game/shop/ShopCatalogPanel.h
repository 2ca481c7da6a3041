#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/ui/Scrolling.h"
#include "game/shop/ShopPurchasePanel.h"
#include "game/ui/SelectableItem.h"

namespace game {

// The coin shop, a full-screen panel with a bar of categories and a screen for each of them.
class ShopCatalogPanel : public ShopPurchasePanel {
    EXPOSE(ShopCatalogPanel, ShopPurchasePanel, backButton, uIScrollView, homePanel, friendListPanel, categoryBtn, categoryPanels, PanRight, PanLeft,
           CloseShop)
public:
    static ShopCatalogPanel& GeneratePanel(const std::string& p_path = "UI/ShopUI/ShopCatalogUI");

    std::map<std::string, Ref<BasePanel>> categoryPanelTable;  // the screens by the names of their objects
    Ref<Toggle> backButton;                                    // opens the home screen
    Ref<ScrollView> uIScrollView;                              // the bar of categories
    Ref<BasePanel> homePanel;
    Ref<ShopFriendListPanel> friendListPanel;
    std::vector<Ref<SelectableItem>> categoryBtn;  // each has the same name as the screen that it opens
    std::vector<Ref<BasePanel>> categoryPanels;
    Shared<ItemShopData> selectedItem;
    Ref<BasePanel> currentScreen;
    std::string currentCategoryName;

    void Init() override;
    void AddEvents() override;
    void RemoveEvents() override;
    void Show() override;
    void Show(const std::string& p_categoryName);  // "Category_Pets"
    void ShowCategory();
    void CloseShop();

    virtual void PopulateCategoryTable();
    void TogglePanel(bool p_isSelected, const std::string& p_name);
    void LeaveItemView();
    void TurnOnCategoryButtons(bool p_on, const std::string& p_selectedName);
    void PanRight() { uIScrollView->Pan({1, 0}); }
    void PanLeft() { uIScrollView->Pan({-1, 0}); }

private:
    void RenewOffers();  // once a deal is over
    void EventUpdateAvatar();
    void SelectShopItem(const Shared<ItemShopData>& p_entry, bool p_isViewOnly, const std::string& p_friendUserName);
    void OnTriggerGiftItem(const Shared<ItemShopData>& p_entry);
    void OnSwitchItem(const Shared<ItemShopData>& p_entry);
    void OnHideItemView();
    void RestorePreview();
    void OnPurchased();
};

}  // namespace game
