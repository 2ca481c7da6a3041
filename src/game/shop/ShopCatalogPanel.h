#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/ui/Scrolling.h"
#include "game/data/ShopManager.h"
#include "game/ui/BasePanel.h"
#include "game/ui/SelectableItem.h"

namespace game {

class ShopAvatarPreviewPanel;
class ShopConfirmationPanel;
class ShopFriendListPanel;
class ShopItemViewPanel;
class ShopPetPreviewPanel;

// The coin shop, which fills the screen: a bar of categories with a screen for each, an entry seen closely, and previews that wear it.
class ShopCatalogPanel : public BasePanel {
    EXPOSE(ShopCatalogPanel, BasePanel, backButton, uIScrollView, lblCoins, homePanel, confirmationPanel, itemViewPanel, friendListPanel,
           avatarPreviewPanel, petPreviewPanel, categoryBtn, categoryPanels, PanRight, PanLeft, CloseShop)
public:
    static ShopCatalogPanel& GeneratePanel(const std::string& p_path = "UI/ShopUI/ShopCatalogUI");

    std::map<std::string, Ref<BasePanel>> categoryPanelTable;  // the screens, by the names of their objects
    Ref<Toggle> backButton;                                    // leads to the home screen
    Ref<ScrollView> uIScrollView;                              // the bar of categories
    Ref<Label> lblCoins;
    Ref<BasePanel> homePanel;
    Ref<ShopConfirmationPanel> confirmationPanel;
    Ref<ShopItemViewPanel> itemViewPanel;
    Ref<ShopFriendListPanel> friendListPanel;
    Ref<ShopAvatarPreviewPanel> avatarPreviewPanel;
    Ref<ShopPetPreviewPanel> petPreviewPanel;
    std::vector<Ref<SelectableItem>> categoryBtn;  // named as the screens that they open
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
    void SetCoins(int p_amount);
    void PanRight() { uIScrollView->Pan({1, 0}); }
    void PanLeft() { uIScrollView->Pan({-1, 0}); }

private:
    void EventUpdatePlayerCoin(const EventObject& p_event);
    void EventUpdateAvatar();
    void SelectShopItem(const Shared<ItemShopData>& p_entry, bool p_isViewOnly, const std::string& p_friendUserName);
    void OnTriggerGiftItem(const Shared<ItemShopData>& p_entry);
    void OnSwitchItem(const Shared<ItemShopData>& p_entry);
    void OnHideItemView();
    void RestorePreview();
    void OnPurchased();
    void HidePreviews();
};

}  // namespace game
