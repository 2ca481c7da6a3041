#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/data/ShopManager.h"
#include "game/ui/BasePageItem.h"
#include "game/ui/BasePanel.h"
#include "game/ui/ItemPictures.h"

namespace game {

// Asks whether to buy an entry for its price, sends the purchase, and shows the result.
class ShopConfirmationPanel : public BasePanel {
    EXPOSE(ShopConfirmationPanel, BasePanel, purchaseResponsePanel, purchaseGiftResponsePanel, lblConfirmationHeader, lblConfirmationMessage,
           lblPriceCrypto, lblPurchaseResponse, lblSentGiftMessage, iconHeight, iconWidth, itemIcon, itemPicture, itemVFX, doneButton, wearButtons,
           OnUIClickConfirmPurchase, OnUIClickWear, OnCancel)
public:
    // One of three views is seen: the question, which is the panel's container, how a purchase went, or how a gift did.
    Ref<SceneObject> purchaseResponsePanel, purchaseGiftResponsePanel;
    Ref<Label> lblConfirmationHeader, lblConfirmationMessage, lblPriceCrypto, lblPurchaseResponse, lblSentGiftMessage;
    int iconHeight = 275, iconWidth = 320;
    Ref<Sprite> itemIcon;
    Ref<ItemPicture> itemPicture;  // of the item's model, in place of the icon
    Ref<SceneObject> itemVFX;      // celebrates a purchase
    Ref<SceneObject> doneButton;   // below how a purchase went
    Ref<SceneObject> wearButtons;  // in its place when clothes have been bought

    Shared<ItemShopData> shopData;
    std::string friendUserName;         // of whom a gift is for
    Callback<void()> purchaseCallback;  // once, after a successful purchase

    void OnCreate() override;
    void OnConfrimation(const Shared<ItemShopData>& p_entry, const std::string& p_friendUserName, const Callback<void()>& p_callback);
    void ConfirmPurchase();
    void OnShopPurchaseResponse(const Shared<PurchaseData>& p_purchase, PurchaseStatus p_status);
    void OnPurchaseResponse(const std::string& p_message);  // a text, or the key of one
    void OnSentGiftResponse(const std::string& p_message);
    void SetHeader(const std::string& p_text);
    void SetIcon(const std::string& p_spriteName) { ShowIcon(itemIcon, p_spriteName, iconHeight, iconWidth); }
    void Hide() override;
    void OnCancel() { Hide(); }
    void OnUIClickConfirmPurchase() { ConfirmPurchase(); }
    void OnUIClickWear();

private:
    void ShowView(const Ref<SceneObject>& p_view);
    void OfferToWear(bool p_offer);
    void ShowItem(const ItemShopData* p_entry);  // none hides it
    void ShowSuccess(const PurchaseData& p_purchase);
    void ShowFailure(const PurchaseData& p_purchase);
};

}  // namespace game
