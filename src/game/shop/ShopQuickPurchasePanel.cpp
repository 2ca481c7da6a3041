/*
 * Sells a single item outside the full shop. Show opens the detail view with a preview; from there
 * the player buys the item or first chooses a buddy, and both ways meet in BuyItem, which opens
 * the confirmation. OnFrame then waits for the confirmation to close and hides the whole panel.
 */
#include "game/shop/ShopQuickPurchasePanel.h"

#include <utility>

#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"
#include "game/shop/ShopAvatarPreviewPanel.h"
#include "game/shop/ShopConfirmationPanel.h"
#include "game/shop/ShopFriendListPanel.h"
#include "game/shop/ShopItemViewPanel.h"
#include "game/shop/ShopSFXHandler.h"
#include "game/ui/InstantiatePanel.h"

namespace game {

REGISTER(ShopQuickPurchasePanel)

ShopQuickPurchasePanel& ShopQuickPurchasePanel::GeneratePanel(const std::string& p_path) { return InstantiatePanel<ShopQuickPurchasePanel>(p_path); }

void ShopQuickPurchasePanel::AddEvents() {
    Parent::AddEvents();
    // With these handlers set, the detail view and the friend list report here instead of to
    // ShopManager.
    itemViewPanel->EventBuyItem = Call<&ShopQuickPurchasePanel::EventBuyItem>(this);
    itemViewPanel->EventGiftItem = Call<&ShopQuickPurchasePanel::EventGiftItem>(this);
    itemViewPanel->EventGoBack = Call<&ShopQuickPurchasePanel::Hide>(this);
    friendPanel->EventSendGift = Call<&ShopQuickPurchasePanel::EventSendGift>(this);
    friendPanel->OnHidePanel = Call<&ShopQuickPurchasePanel::CheckPreviewPanel>(this);
}

void ShopQuickPurchasePanel::Show(const Shared<ItemShopData>& p_entry) {
    if (!p_entry) return Hide();
    sfxHandler->PlaySelectItemAudio(*p_entry);
    currentItem = p_entry;
    // Cleared before the panel opens, or a wait left from an earlier purchase would let OnFrame
    // hide it at once.
    isWaitComplete = false;
    Show();
    friendPanel->Hide();
    confirmationPanel->Hide();
    // No screen is passed, so the detail view shows no arrows and has no list to restore.
    itemViewPanel->OnViewItem(currentItem, nullptr);
    if (avatarPreviewPanel) avatarPreviewPanel->SetUser(PlayerManager::playerData());
    CheckPreviewPanel();
}

void ShopQuickPurchasePanel::OnFrame() {
    // The flag limits this to the time after BuyItem; before that, the confirmation is hidden as
    // well and the panel would close.
    if (!isWaitComplete || confirmationPanel->isShow()) return;
    isWaitComplete = false;
    Hide();
}

// ---- Buying and giving

void ShopQuickPurchasePanel::BuyItem(const Shared<ItemShopData>& p_entry, bool p_autoConfirm, const std::string& p_friendUserName) {
    itemViewPanel->Hide();
    friendPanel->Hide();
    HidePreviewPanel();
    confirmationPanel->OnConfrimation(p_entry, p_friendUserName, nullptr);
    if (p_autoConfirm) confirmationPanel->ConfirmPurchase();
    // The wait begins only after the confirmation has been opened. If it is already closed by the
    // next frame, the panel closes then.
    isWaitComplete = true;
}

void ShopQuickPurchasePanel::EventBuyItem(const Shared<ItemShopData>& p_entry) {
    sfxHandler->PlaySFXStoreBuy();
    BuyItem(p_entry, false, "");
}

void ShopQuickPurchasePanel::EventGiftItem(const Shared<ItemShopData>& p_entry) {
    friendPanel->Show(p_entry);
    // The preview gives way to the friend list; closing that list calls CheckPreviewPanel, which
    // brings it back.
    HidePreviewPanel();
}

void ShopQuickPurchasePanel::EventSendGift(const Shared<ItemShopData>& p_entry, const std::string& p_friendUserName) {
    BuyItem(p_entry, false, p_friendUserName);
}

// Shows the preview for the current item. Equipment for minigames can only be tried on in the full shop.
void ShopQuickPurchasePanel::CheckPreviewPanel() {
    // ShowPreview would put this category on the avatar, so it is caught here first.
    if (currentItem->shopInfo().category == ShopCategory::LOADOUT) HidePreviewPanel();
    else ShowPreview(*currentItem);
}

}  // namespace game
