#include "game/shop/ShopConfirmationPanel.h"

#include <utility>

#include "engine/object/Register.h"
#include "game/avatar/Dressing.h"
#include "game/core/LocalizationManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/pets/PetItems.h"
#include "game/pets/ui/PetPreviewPanel.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/ui/StatusBanner.h"

namespace game {

REGISTER(ShopConfirmationPanel)

void ShopConfirmationPanel::OnCreate() {
    if (itemVFX) itemVFX->SetActive(false);
}

void ShopConfirmationPanel::Hide() {
    ShowView(nullptr);
    Parent::Hide();
}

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
    CancelCalls();
    CallRepeatedly(1, 1, Call<&ShopConfirmationPanel::ShowPrice>(this));  // a deal may end while the question is open
    ShowView(container);
}

void ShopConfirmationPanel::ShowPrice() { lblPriceCrypto->text = FormatNumber(shopData->GetDiscountedPrice(), "0.##"); }

void ShopConfirmationPanel::ConfirmPurchase() {
    if (shopData->GetDiscountedPrice() > static_cast<float>(PlayerManager::playerData()->coins)) {
        SetHeader("PURCHASE FAILED");
        OnPurchaseResponse("Not enough coins");
        return NarrativeManager::Instance().CheckAndShowInsufficientCrypto();
    }
    if (!ShopManager::Purchase(shopData, friendUserName, Call<&ShopConfirmationPanel::OnShopPurchaseResponse>(this))) return;
    SetHeader("");
    ShowItem(nullptr);
    OnPurchaseResponse("loading_data");
}

// ---- The response, which may arrive after the panel has been closed or shows another item

void ShopConfirmationPanel::OnShopPurchaseResponse(const Shared<PurchaseData>& p_purchase, PurchaseStatus p_status) {
    if (p_status == PurchaseStatus::WAIT) return;
    const bool isDone = p_status == PurchaseStatus::SUCCESS;
    Show();
    if (isDone) ShowSuccess(*p_purchase);
    else ShowFailure(*p_purchase);
    if (!isShow()) TellOutside(isDone && p_purchase->isGift ? *lblSentGiftMessage : *lblPurchaseResponse);
    if (isDone) std::exchange(purchaseCallback, nullptr)();
}

// The player has closed the shop, where the response would wait for the next visit.
void ShopConfirmationPanel::TellOutside(const Label& p_response) {
    StatusBanner::ShowNews(p_response.text);
    Hide();
}

void ShopConfirmationPanel::ShowFailure(const PurchaseData& p_purchase) {
    const bool hasReason = !p_purchase.error.empty() && p_purchase.error != "ERROR";
    const auto isFriends = [&](std::string_view p_error) { return p_purchase.isGift && p_purchase.error == p_error; };
    SetHeader("PURCHASE FAILED");
    ShowItem(p_purchase.item.get());
    if (isFriends(SFSErrorCode::PURCHASED_ITEM)) OnPurchaseResponse("Your friend has this already!");
    else if (isFriends(SFSErrorCode::PET_LIMIT_REACHED)) OnPurchaseResponse("Your friend has no room for another egg!");
    else OnPurchaseResponse(hasReason ? p_purchase.error : "Failed Purchasing " + p_purchase.item->name);
}

static std::string WhereToFind(const ItemShopData& p_bought) {
    if (const Shared<EggVO> egg = p_bought.itemVO.As<EggVO>()) return Text("\n", PetPreviewPanel::WayToEgg(egg->spawns.front().petType), ".");
    if (p_bought.itemVO.As<FoodVO>() && p_bought.shopInfo().category == ShopCategory::HOUSE) return "\nIt waits under Snack, among your gestures.";
    return p_bought.shopInfo().category == ShopCategory::HOUSE ? "\nIt waits under Build in your realm." : "";
}

void ShopConfirmationPanel::ShowSuccess(const PurchaseData& p_purchase) {
    const ItemShopData& bought = *p_purchase.item;
    shopData = p_purchase.item;
    SetHeader("PURCHASE COMPLETED!");
    ShowItem(p_purchase.isGift ? nullptr : &bought);
    if (itemVFX) itemVFX->SetActive(true);
    const std::string amount = bought.rewardItemAmount > 1 ? Text(" x", bought.rewardItemAmount) : "";
    if (p_purchase.isGift) OnSentGiftResponse("Item sent as a Gift!");
    else OnPurchaseResponse(Text("Successfully purchased\n", bought.name, amount, WhereToFind(bought)));
    OfferToWear(!p_purchase.isGift && bought.shopInfo().category == ShopCategory::AVATAR);
}

void ShopConfirmationPanel::OfferToWear(bool p_offer) {
    doneButton->SetActive(!p_offer);
    wearButtons->SetActive(p_offer);
}

void ShopConfirmationPanel::OnUIClickWear() {
    PlayerData& player = *PlayerManager::playerData();
    const Shared<AvatarData> avatar = player.avatarData->Clone();
    Wear(*avatar, shopData->itemVO);
    player.SetAvatarData(avatar);
    SFSManager::handlerUser().SendExtPlayerUpdateAvatar();
    Hide();
}

// ---- Views

void ShopConfirmationPanel::OnPurchaseResponse(const std::string& p_message) {
    LocalizationManager::SetText(*lblPurchaseResponse, p_message);
    OfferToWear(false);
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

void ShopConfirmationPanel::ShowItem(const ItemShopData* p_entry) {
    if (!itemIcon) return;
    itemIcon->object().SetActive(p_entry != nullptr);
    if (itemPicture) itemPicture->object().SetActive(p_entry != nullptr);
    if (!p_entry) return;
    SetIcon(p_entry->itemVO->icon);
    if (itemPicture) itemPicture->Show(p_entry->itemVO);
}

}  // namespace game
