/*
 * Runs the shop's main screen: a bar of toggles picks a category, and its screen, the item view,
 * the friend list and the previews take turns around it. Init must fill the table of screens by
 * name, because TogglePanel looks them up there when a toggle changes. Selections arrive through
 * ShopManager's events and lead either to the item view or to the confirmation panel, which
 * reports a successful purchase back to OnPurchased. The item last selected is kept in
 * selectedItem, from which the preview can be restored after the friend list closes.
 */
#include "game/shop/ShopCatalogPanel.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/ui/Touches.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/progression/guide/videos/VideoConfig.h"
#include "game/shop/ShopAvatarPreviewPanel.h"
#include "game/shop/ShopConfirmationPanel.h"
#include "game/shop/ShopFriendListPanel.h"
#include "game/shop/ShopItemViewPanel.h"
#include "game/shop/ShopPetPreviewPanel.h"
#include "game/ui/InstantiatePanel.h"

namespace game {

REGISTER(ShopCatalogPanel)

ShopCatalogPanel& ShopCatalogPanel::GeneratePanel(const std::string& p_path) { return InstantiatePanel<ShopCatalogPanel>(p_path); }

void ShopCatalogPanel::Init() {
    Parent::Init();
    PopulateCategoryTable();
    friendListPanel->Init();
    avatarPreviewPanel->SetUser(PlayerManager::playerData());
    petPreviewPanel->SetPetData(PetType::ANIMAL);
    // The object name of a button is captured by value, and is the key under which TogglePanel
    // finds the screen. A click on the button's touch area is handled apart from the toggle, since
    // clicking the category that is already open changes no toggle but must still lead back from
    // an item to the list.
    for (SelectableItem& button : LiveList(categoryBtn)) {
        button.Init();
        if (button.toggleBtn)
            button.toggleBtn->EventChange.Add({this, [this, name = button.object().name](bool p_isSet) { TogglePanel(p_isSet, name); }});
        if (const Ref<TouchArea> area = button.object().Get<TouchArea>()) area->EventClick.Add(Call<&ShopCatalogPanel::LeaveItemView>(this));
    }
    if (backButton) backButton->Set(true);
}

void ShopCatalogPanel::AddEvents() {
    Parent::AddEvents();
    ShopManager::EventSelectItem.Add(Call<&ShopCatalogPanel::SelectShopItem>(this));
    ShopManager::EventTriggerGiftItem.Add(Call<&ShopCatalogPanel::OnTriggerGiftItem>(this));
    itemViewPanel->EventSwitchItem = Call<&ShopCatalogPanel::OnSwitchItem>(this);
    itemViewPanel->EventGoBack = Call<&ShopCatalogPanel::OnHideItemView>(this);
    friendListPanel->OnHidePanel = Call<&ShopCatalogPanel::RestorePreview>(this);
    Listen(PlayerManager::EVENT_UPDATE_AVATAR, Call<&ShopCatalogPanel::EventUpdateAvatar>(this));
}

// Each handler is named by building the same Call again, so these lines must match those in
// AddEvents.
void ShopCatalogPanel::RemoveEvents() {
    ShopManager::EventSelectItem.Remove(Call<&ShopCatalogPanel::SelectShopItem>(this));
    ShopManager::EventTriggerGiftItem.Remove(Call<&ShopCatalogPanel::OnTriggerGiftItem>(this));
    Parent::RemoveEvents();
}

// ---- Opening and closing

void ShopCatalogPanel::Show() {
    Parent::Show();
    TurnOnCategoryButtons(true, "");
    container->SetActive(true);
    constexpr float INTERVAL = 10;  // seconds
    // The shop can be shown repeatedly, and without this each Show would start one more
    // repetition. The first check runs with no delay, the next ones every 10 seconds.
    CancelCall(Call<&ShopCatalogPanel::RenewOffers>(this));
    CallRepeatedly(0, INTERVAL, Call<&ShopCatalogPanel::RenewOffers>(this));
    NarrativeManager::Instance().CheckAndShowInstructionVideo(VideoConfig::HELP_SHOPGIFT);
}

// Asks the server for new shop data as soon as one featured item is marked as on sale although its
// sale has ended. While such an item stays in the list, each further check asks again.
void ShopCatalogPanel::RenewOffers() {
    const auto isOver = [](const Shared<ItemShopData>& p_item) { return p_item->isOnSale && p_item->IsSaleOver(); };
    if (std::ranges::any_of(ShopManager::GetFeaturedItems(), isOver)) SFSManager::handlerExtension().SendGetShopData();
}

void ShopCatalogPanel::Show(const std::string& p_categoryName) {
    constexpr float DELAY = 0.1f;
    Show();
    // The delayed call takes no argument, so the name waits in a member. If two categories are
    // requested within the 0.1 seconds, the later name wins.
    currentCategoryName = p_categoryName;
    CallLater(DELAY, Call<&ShopCatalogPanel::ShowCategory>(this));
}

// Setting the toggle does the rest through TogglePanel. A name without a matching button leaves
// the current screen open.
void ShopCatalogPanel::ShowCategory() {
    for (SelectableItem& button : LiveList(categoryBtn))
        if (button.object().name == currentCategoryName && button.toggleBtn) return button.toggleBtn->Set(true);
}

// Goes back to the list and the home screen before the event goes out, so the shop is not left on
// an item.
void ShopCatalogPanel::CloseShop() {
    LeaveItemView();
    backButton->Set(true);
    EventManager::DispatchEvent(WorldUIEventId::SHOW_SHOP, PanelState::TOGGLE);
}

// ---- Categories

void ShopCatalogPanel::PopulateCategoryTable() {
    // If two screens share a name, try_emplace keeps the first.
    for (BasePanel& screen : LiveList(categoryPanels)) categoryPanelTable.try_emplace(screen.object().name, &screen);
}

// Runs for the toggle that goes off as well as for the one that goes on. Going off just hides its
// own screen. Going on also sets the highlights, closes the item view and the preview of the
// former category, and remembers the screen for SelectShopItem.
void ShopCatalogPanel::TogglePanel(bool p_isSelected, const std::string& p_name) {
    const bool isHome = homePanel && homePanel->object().name == p_name;
    // Home lights up all the buttons. Another name, such as "Category_Pets", gives false and that
    // name, so only its button is selected.
    if (p_isSelected) TurnOnCategoryButtons(isHome, isHome ? "" : p_name);
    const auto found = categoryPanelTable.find(p_name);
    if (found == categoryPanelTable.end()) return;
    if (!p_isSelected) return found->second->Hide();
    found->second->Show();
    if (itemViewPanel->isShow()) itemViewPanel->Hide();
    HidePreviewPanel();
    currentScreen = found->second;
}

// Returns from an item to the list of its category. The button of the open category does this.
void ShopCatalogPanel::LeaveItemView() {
    if (itemViewPanel->isShow()) itemViewPanel->OnBack();
}

void ShopCatalogPanel::TurnOnCategoryButtons(bool p_on, const std::string& p_selectedName) {
    for (SelectableItem& button : LiveList(categoryBtn)) {
        button.forceHighLight = p_on;
        button.Select(p_on || button.object().name == p_selectedName);
    }
}

// ---- Selected items

void ShopCatalogPanel::SelectShopItem(const Shared<ItemShopData>& p_entry, bool p_isViewOnly, const std::string& p_friendUserName) {
    if (!isShow()) return;  // the quick purchase panel handles the selection
    selectedItem = p_entry;
    // The item view also receives the open category screen. A purchase goes to the confirmation
    // instead, where a friend's name that is not empty makes it a gift.
    if (p_isViewOnly) itemViewPanel->OnViewItem(selectedItem, currentScreen);
    else confirmationPanel->OnConfrimation(selectedItem, p_friendUserName, Call<&ShopCatalogPanel::OnPurchased>(this));
}

void ShopCatalogPanel::OnPurchased() {
    itemViewPanel->SetPurchaseButtonState();
    if (friendListPanel->isShow()) friendListPanel->OnUIClickClose();
}

void ShopCatalogPanel::OnTriggerGiftItem(const Shared<ItemShopData>& p_entry) {
    if (!isShow()) return;
    friendListPanel->Show(p_entry);
    HidePreviewPanel();
}

// ---- Previews

void ShopCatalogPanel::OnSwitchItem(const Shared<ItemShopData>& p_entry) {
    selectedItem = p_entry;
    ShowPreview(*p_entry);
}

void ShopCatalogPanel::RestorePreview() {
    // OnTriggerGiftItem hid the preview when the friend list opened. It comes back only while the
    // item view is still open, as a category list has no selected item to preview.
    if (selectedItem && itemViewPanel->isShow()) OnSwitchItem(selectedItem);
}

void ShopCatalogPanel::OnHideItemView() {
    if (friendListPanel->isShow()) friendListPanel->Hide();
    // Hidden last, because closing the friend list is tied to RestorePreview, which can bring the
    // preview back.
    HidePreviewPanel();
}

// Makes a new copy from the changed avatar, so items that were being tried on come off.
void ShopCatalogPanel::EventUpdateAvatar() { avatarPreviewPanel->SetUser(PlayerManager::playerData()); }

}  // namespace game
