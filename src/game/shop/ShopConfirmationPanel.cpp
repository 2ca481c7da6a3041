/*
 * Takes a purchase from the question to its result. OnConfrimation stores the item, the recipient
 * and the callback and shows the question, ConfirmPurchase checks the coins and sends the
 * purchase, and OnShopPurchaseResponse shows how it ended. ShowView switches between the question
 * and the two kinds of result. The answer comes later, so the response methods work from the
 * PurchaseData they are given and not from the item now on the panel. If the panel is gone or
 * cannot be seen, the same text goes to the StatusBanner.
 */
#include "game/shop/ShopConfirmationPanel.h"

#include <utility>

#include "engine/object/Register.h"
#include "game/combat/weapons/WeaponVO.h"
#include "game/core/LocalizationManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSErrorCode.h"
#include "game/pets/PetItems.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/ui/StatusBanner.h"

namespace game {

REGISTER(ShopConfirmationPanel)

void ShopConfirmationPanel::OnCreate() {
    if (itemVFX) itemVFX->SetActive(false);
}

void ShopConfirmationPanel::Hide() {
    // Switches off all views and the effect, so that nothing of this purchase shows when the panel
    // opens again.
    ShowView(nullptr);
    Parent::Hide();
}

// ---- How a purchase has ended

static std::string WhereToFind(const ItemShopData& p_bought) {
    // The kind of item is tested before its category, because the category texts are broader: food
    // from the HOUSE category must not get the hint about Build. For an egg the first spawn
    // decides the wording, so its list of spawns must not be empty.
    if (const Shared<EggVO> egg = p_bought.itemVO.As<EggVO>())
        return Text("\nIt waits among your ", egg->spawns.front().petType == PetType::DRONE ? "drones" : "pets", ", at the top.");
    if (p_bought.itemVO.As<ItemCreateWorldVO>()) return "\nTap the house and NEW REALM to create it.";
    if (p_bought.itemVO.As<WeaponVO>()) return "\nTap your name and CHANGE LOOK to pick it.";
    if (p_bought.itemVO.As<FoodVO>() && p_bought.shopInfo().category == ShopCategory::HOUSE) return "\nIt waits under Snack, among your gestures.";
    if (p_bought.shopInfo().category == ShopCategory::AVATAR) return "\nTap your name and CHANGE LOOK to put it on.";
    return p_bought.shopInfo().category == ShopCategory::HOUSE ? "\nIt waits under Build in your realm." : "";
}

// Two errors are reworded for gifts, where they concern the friend and not the player. Other
// errors are shown as they came, except that an empty one or a bare "ERROR" is replaced by a
// sentence with the item's name.
static std::string DescribeFailure(const PurchaseData& p_purchase) {
    const auto isFriends = [&](std::string_view p_error) { return p_purchase.isGift && p_purchase.error == p_error; };
    if (isFriends(SFSErrorCode::PURCHASED_ITEM)) return "Your friend has this already!";
    if (isFriends(SFSErrorCode::PET_LIMIT_REACHED)) return "Your friend has no room for another egg!";
    const bool hasReason = !p_purchase.error.empty() && p_purchase.error != "ERROR";
    return hasReason ? p_purchase.error : "Failed Purchasing " + p_purchase.item->name;
}

// Returns a text or a localisation key.
static std::string Describe(const PurchaseData& p_purchase) {
    if (p_purchase.status != PurchaseStatus::SUCCESS) return DescribeFailure(p_purchase);
    if (p_purchase.isGift) return "Item sent as a Gift!";
    const ItemShopData& bought = *p_purchase.item;
    // A reward of 3 adds " x3" to the name, and a reward of 1 adds nothing.
    const std::string amount = bought.rewardItemAmount > 1 ? Text(" x", bought.rewardItemAmount) : "";
    return Text("Successfully purchased\n", bought.name, amount, WhereToFind(bought));
}

// On the panel, LocalizationManager::SetText receives the text or key directly. For the banner the
// marks are removed first and the lookup is done here.
static std::string DescribeOutside(const PurchaseData& p_purchase) { return LocalizationManager::GetText(WithoutMarks(Describe(p_purchase))); }

// ---- The question

void ShopConfirmationPanel::OnConfrimation(const Shared<ItemShopData>& p_entry, const std::string& p_friendUserName,
                                           const Callback<void()>& p_callback) {
    shopData = p_entry;
    friendUserName = p_friendUserName;
    purchaseCallback = p_callback;
    Show();
    SetHeader(shopData->name);
    ShowItem(shopData.get());
    lblConfirmationMessage->text = friendUserName.empty() ? "Buy this item for?" : "Buy this item as a gift?";
    ShowPrice();
    // Stops the price updates of an earlier question before new ones start, so that they do not
    // pile up.
    CancelCalls();
    CallRepeatedly(1, 1, Call<&ShopConfirmationPanel::ShowPrice>(this));  // a deal may end while the question is open
    ShowView(container);
}

void ShopConfirmationPanel::ShowPrice() { lblPriceCrypto->text = FormatNumber(shopData->GetDiscountedPrice(), "0.##"); }

void ShopConfirmationPanel::ConfirmPurchase() {
    // The price is worked out anew at the click, so a deal that has just ended counts here too.
    // Exactly enough coins will do.
    if (shopData->GetDiscountedPrice() > static_cast<float>(PlayerManager::playerData()->coins)) {
        SetHeader("PURCHASE FAILED");
        OnPurchaseResponse("Not enough coins");
        return NarrativeManager::Instance().CheckAndShowInsufficientCrypto();
    }
    // The answer holds a Ref and tests it, because the panel may be destroyed before the server
    // replies. It uses nothing else of the panel, and the text for the banner comes from the
    // purchase alone.
    const auto answer = [panel = Ref<ShopConfirmationPanel>(this)](const Shared<PurchaseData>& p_purchase, PurchaseStatus p_status) {
        if (panel) panel->OnShopPurchaseResponse(p_purchase, p_status);
        else StatusBanner::ShowNewsInNextScene(DescribeOutside(*p_purchase));  // the player has gone to another realm or game
    };
    // If the purchase is not sent, the question stays as it is. Otherwise the result view serves
    // as the waiting screen, with the item replaced by the busy sign until the response overwrites
    // it.
    if (!ShopManager::Purchase(shopData, friendUserName, answer)) return;
    SetHeader("");
    ShowItem(nullptr);
    OnPurchaseResponse("loading_data");
}

// ---- The response, which may arrive after the panel has been closed or shows another item

void ShopConfirmationPanel::OnShopPurchaseResponse(const Shared<PurchaseData>& p_purchase, PurchaseStatus p_status) {
    // Not a result yet, so the waiting screen stays.
    if (p_status == PurchaseStatus::WAIT) return;
    const bool isDone = p_status == PurchaseStatus::SUCCESS;
    Show();
    if (isDone) ShowSuccess(*p_purchase);
    else ShowFailure(*p_purchase);
    // The result has been filled in and Show called by now, so a panel that still does not count
    // as shown cannot be seen by the player. Hide then clears the views again.
    if (!isShow()) {  // the player has closed the shop, where the response would wait for the next visit
        StatusBanner::ShowNews(DescribeOutside(*p_purchase));
        Hide();
    }
    // The member is emptied before the call, so the callback runs once, and one stored by a new
    // question during the call is not lost.
    if (isDone) std::exchange(purchaseCallback, nullptr)();
}

void ShopConfirmationPanel::ShowFailure(const PurchaseData& p_purchase) {
    SetHeader("PURCHASE FAILED");
    ShowItem(p_purchase.item.get());
    OnPurchaseResponse(Describe(p_purchase));
}

void ShopConfirmationPanel::ShowSuccess(const PurchaseData& p_purchase) {
    const ItemShopData& bought = *p_purchase.item;
    // The panel may have moved on to another item while the server was working, so it returns to
    // the one that was bought.
    shopData = p_purchase.item;
    SetHeader("PURCHASE COMPLETED!");
    ShowItem(p_purchase.isGift ? nullptr : &bought);
    // Switching to a result view leaves the effect on. It goes off when ShowView gets null, which
    // happens in Hide.
    if (itemVFX) itemVFX->SetActive(true);
    if (p_purchase.isGift) OnSentGiftResponse(Describe(p_purchase));
    else OnPurchaseResponse(Describe(p_purchase));
}

// ---- Views

void ShopConfirmationPanel::OnPurchaseResponse(const std::string& p_message) {
    LocalizationManager::SetText(*lblPurchaseResponse, p_message);
    ShowView(purchaseResponsePanel);
}

void ShopConfirmationPanel::OnSentGiftResponse(const std::string& p_message) {
    LocalizationManager::SetText(*lblSentGiftMessage, p_message);
    ShowView(purchaseGiftResponsePanel);
}

void ShopConfirmationPanel::ShowView(const Ref<SceneObject>& p_view) {
    for (const Ref<SceneObject>& view : {container, purchaseResponsePanel, purchaseGiftResponsePanel}) view->SetActive(view == p_view);
    if (itemVFX && !p_view) itemVFX->SetActive(false);
}

void ShopConfirmationPanel::SetHeader(const std::string& p_text) {
    if (lblConfirmationHeader) lblConfirmationHeader->text = p_text;
}

// The item and the busy sign exclude each other: null hides the icon and the picture and turns the
// sign on, an entry does the reverse. A panel without itemIcon has none of this, and the call does
// nothing.
void ShopConfirmationPanel::ShowItem(const ItemShopData* p_entry) {
    if (!itemIcon) return;
    itemIcon->object().SetActive(p_entry != nullptr);
    if (itemPicture) itemPicture->object().SetActive(p_entry != nullptr);
    if (busy) busy->SetActive(!p_entry);
    if (!p_entry) return;
    SetIcon(p_entry->itemVO->icon);
    if (itemPicture) itemPicture->Show(p_entry->itemVO);
}

}  // namespace game
