/*
 * Shows one entry in detail and passes on what the player does with it. OnViewItem stores the
 * entry and the screen it came from, hides that screen if it is a list, fills in the fixed texts
 * and opens the panel. Reload handles what can change meanwhile: price, sale, ownership and the
 * buy button. The arrows ask the originating list for a neighbour and run OnViewItem again, and
 * OnBack makes the list visible once more.
 */
#include "game/shop/ShopItemViewPanel.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/combat/weapons/WeaponVO.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/shop/ShopFeaturePanel.h"
#include "game/shop/ShopSFXHandler.h"

namespace game {

REGISTER(ShopItemViewPanel)

void ShopItemViewPanel::OnViewItem(const Shared<ItemShopData>& p_entry, const Ref<BasePanel>& p_screen) {
    shopData = p_entry;
    currentScreen = p_screen;
    if (isFromList()) currentScreen->object().SetActive(false);
    // Without a list behind the panel there is nothing to step through, so the arrows are hidden.
    for (SceneObject& arrow : LiveList(arrows)) arrow.SetActive(isFromList());
    EventSwitchItem(shopData);
    SetName(shopData->name);
    // An amount of 5 adds "Comes in a pack of 5." on a new line; an amount of 1 adds nothing.
    const int amount = shopData->rewardItemAmount;
    SetDescription(Text(shopData->itemVO->description, amount > 1 ? Text("\nComes in a pack of ", amount, ".") : ""));
    SetOnLimitedTime(false);
    SetIcon(shopData->itemVO->icon);
    if (picture) picture->Show(shopData->itemVO);
    Show();
}

// A deal may end, and a friend may give the item, while it is shown.
void ShopItemViewPanel::AddEvents() { ReloadOn({AnswerTo(SFSCommand::PLAYER_GET_SHOP_DATA), PlayerManager::EVENT_INVENTORY_ITEM_UPDATE}); }

void ShopItemViewPanel::Reload() {
    if (!shopData) return;
    SetPurchaseButtonState();
    SetPrice(shopData->priceText());
    SetOnSale(shopData->IsOnSaleNow());
    ShowText(lblSale, Text("SALE <sprite=Coin> ", FormatNumber(shopData->GetDiscountedPrice(), "0.##")));
    SetOnNewtItem(shopData->isNew);
    // An earlier timed reload is dropped, so at most one waits however often Reload runs.
    CancelCalls();
    // The next reload is set 0.1 seconds after the end of the sale: with 12 seconds left, it runs
    // after 12.1. A sale without an end time schedules nothing.
    if (shopData->IsOnSaleNow() && shopData->saleEndTime > 0)
        CallLater(shopData->saleEndTime - Clock::realTime() + 0.1f, Call<&ShopItemViewPanel::Reload>(this));
}

// Returns whether the item was opened from a list with a next item. Other screens, such as that of realm sizes, have none.
bool ShopItemViewPanel::isFromList() const { return currentScreen.As<ShopCategoryTabsPanel>() || currentScreen.As<ShopFeaturePanel>(); }

void ShopItemViewPanel::SetPurchaseButtonState() {
    if (!shopData) return;
    const bool isOwned = shopData->IsOwned();
    lblPurchaseBtn->text = isOwned ? "OWNED" : "BUY ITEM!";
    btnPurchase->enabled = !isOwned;
}

// ---- Buttons

void ShopItemViewPanel::OnBuyItem() {
    const auto weapon = shopData->itemVO.As<WeaponVO>();
    // A weapon can be bought only if the inventory holds its defaultWeapon. For other items the
    // cast gives null and the check is skipped.
    if (weapon && !PlayerManager::inventory().HasItem(weapon->defaultWeapon, 1)) return NotifyLocked();
    // A handler set by the owner replaces both the sound and the call to ShopManager, so it must
    // play its own sound.
    if (EventBuyItem) return EventBuyItem(shopData);
    sfxHandler->PlaySFXStoreBuy();
    ShopManager::SelectItem(shopData, false, "");
}

void ShopItemViewPanel::NotifyLocked() {
    constexpr int DEPTH = 99;
    constexpr float Z = -1000;  // in front of the shop
    NotificationDialogManager::ShowMessage("Purchase Locked", "Base item needs to be owned first!", "OK", "", true);
    const Ref<NotificationDialogMessage> dialog = NotificationDialogManager::GetCurrentDialogMessage();
    if (!dialog) return;
    dialog->SetPanelDepth(DEPTH);
    dialog->SetPanelLocalPosition_Z(Z);
}

void ShopItemViewPanel::OnBuyItemAsGift() {
    if (EventGiftItem) EventGiftItem(shopData);
    else ShopManager::TriggerGiftItem(shopData);
}

void ShopItemViewPanel::OnBack() {
    // Undoes the hiding in OnViewItem; other screens were not hidden and are left alone.
    if (isFromList()) currentScreen->object().SetActive(true);
    Hide();
    EventGoBack();
}

void ShopItemViewPanel::ShowNeighbour(int p_step) {
    if (const auto tabs = currentScreen.As<ShopCategoryTabsPanel>(); tabs && tabs->selectedList()) {
        // The tab's list loads its data before it is asked for a neighbour.
        tabs->selectedList()->LoadData();
        ShowNeighbourIn(*tabs->selectedList(), p_step);
    } else if (const auto featured = currentScreen.As<ShopFeaturePanel>()) {
        ShowNeighbourIn(*featured, p_step);
    }
}

// Works with any list that has GetNextItem, GetPreviousItem and UpdateSelectedItem. Only the sign
// of the step counts. Without a neighbour, the current item stays.
template <class List> void ShopItemViewPanel::ShowNeighbourIn(List& p_list, int p_step) {
    const Shared<ItemShopData> entry = p_step > 0 ? p_list.GetNextItem() : p_list.GetPreviousItem();
    if (!entry) return;
    OnViewItem(entry, currentScreen);
    // The list's selection moves along, so that the next step starts from the item now shown.
    p_list.UpdateSelectedItem(entry);
    if (sfxHandler) sfxHandler->PlaySelectItemAudio(*entry);
}

// ---- Texts, icon and badges

void ShopItemViewPanel::SetName(const std::string& p_text) { ShowText(lblName, p_text); }
void ShopItemViewPanel::SetPrice(const std::string& p_text) { ShowText(lblCost, p_text); }
void ShopItemViewPanel::SetDescription(const std::string& p_text) { ShowText(lblDescription, p_text); }
void ShopItemViewPanel::SetBonusDescription(const std::string& p_text) { ShowText(lblBonusDescription, p_text); }
void ShopItemViewPanel::SetOnSale(bool p_on) { ShowBadge(onSaleObj, p_on); }
void ShopItemViewPanel::SetOnNewtItem(bool p_on) { ShowBadge(newItemObj, p_on); }
void ShopItemViewPanel::SetOnLimitedTime(bool p_on) { ShowBadge(timeLimitObj, p_on); }
void ShopItemViewPanel::SetHasBonus(bool p_on) { ShowBadge(bonusObj, p_on); }

void ShopItemViewPanel::SetIcon(const std::string& p_spriteName) { ShowIcon(icon, p_spriteName, height); }

}  // namespace game
