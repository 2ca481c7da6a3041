#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/data/ShopManager.h"
#include "game/ui/BasePageItem.h"
#include "game/ui/BasePanel.h"
#include "game/ui/ItemPictures.h"

namespace game {

// Asks the player to confirm a purchase, sends it, and shows the result.
class ShopConfirmationPanel : public BasePanel {
    EXPOSE(ShopConfirmationPanel, BasePanel, purchaseResponsePanel, purchaseGiftResponsePanel, lblConfirmationHeader, lblConfirmationMessage,
           lblPriceCrypto, lblPurchaseResponse, lblSentGiftMessage, iconHeight, iconWidth, itemIcon, itemPicture, busy, itemVFX,
           OnUIClickConfirmPurchase, OnCancel)
public:
    // Only one of three views is visible: the question, which is the panel's container, the result of a purchase, or that of a gift.
    Ref<SceneObject> purchaseResponsePanel, purchaseGiftResponsePanel;
    Ref<Label> lblConfirmationHeader, lblConfirmationMessage, lblPriceCrypto, lblPurchaseResponse, lblSentGiftMessage;
    int iconHeight = 275, iconWidth = 320;
    Ref<Sprite> itemIcon;
    Ref<ItemPicture> itemPicture;  // the model of the item; replaces the icon
    Ref<SceneObject> busy;         // turns in the place of the item until the server has answered
    Ref<SceneObject> itemVFX;      // plays after a successful purchase

    Shared<ItemShopData> shopData;
    std::string friendUserName;         // the recipient of a gift
    Callback<void()> purchaseCallback;  // called once, after a successful purchase

    void OnCreate() override;
    void OnConfrimation(const Shared<ItemShopData>& p_entry, const std::string& p_friendUserName, const Callback<void()>& p_callback);
    void ConfirmPurchase();
    void OnShopPurchaseResponse(const Shared<PurchaseData>& p_purchase, PurchaseStatus p_status);
    void OnPurchaseResponse(const std::string& p_message);  // a text or a localisation key
    void OnSentGiftResponse(const std::string& p_message);
    void SetHeader(const std::string& p_text);
    void SetIcon(const std::string& p_spriteName) { ShowIcon(itemIcon, p_spriteName, iconHeight, iconWidth); }
    void Hide() override;
    void OnCancel() { Hide(); }
    void OnUIClickConfirmPurchase() { ConfirmPurchase(); }

private:
    void ShowPrice();
    void ShowView(const Ref<SceneObject>& p_view);
    void ShowItem(const ItemShopData* p_entry);  // null hides the item
    void ShowSuccess(const PurchaseData& p_purchase);
    void ShowFailure(const PurchaseData& p_purchase);
};

}  // namespace game
