#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "game/data/ShopManager.h"
#include "game/ui/BasePanel.h"

namespace game {

class ShopAvatarPreviewPanel;
class ShopConfirmationPanel;
class ShopFriendListPanel;
class ShopItemViewPanel;
class ShopPetPreviewPanel;
class ShopSFXHandler;

// Sells a single entry of the coin shop, which the player has tapped somewhere in the realm.
class ShopQuickPurchasePanel : public BasePanel {
    EXPOSE(ShopQuickPurchasePanel, BasePanel, lblCoins, itemViewPanel, friendPanel, confirmationPanel, avatarPreviewPanel, petPreviewPanel,
           sfxHandler)
public:
    static ShopQuickPurchasePanel& GeneratePanel(const std::string& p_path = "UI/ShopUI/ShopQuickPurchasePanel");

    Ref<Label> lblCoins;
    Ref<ShopItemViewPanel> itemViewPanel;
    Ref<ShopFriendListPanel> friendPanel;
    Ref<ShopConfirmationPanel> confirmationPanel;
    Ref<ShopAvatarPreviewPanel> avatarPreviewPanel;
    Ref<ShopPetPreviewPanel> petPreviewPanel;
    Ref<ShopSFXHandler> sfxHandler;
    bool isWaitComplete = false;  // the panel closes together with the confirmation
    Shared<ItemShopData> currentItem;

    using BasePanel::Show;
    void Show(const Shared<ItemShopData>& p_entry);  // none hides it
    void AddEvents() override;
    void OnFrame() override;
    void SetCoins(int p_amount);
    void BuyItem(const Shared<ItemShopData>& p_entry, bool p_autoConfirm, const std::string& p_friendUserName);

private:
    void EventUpdatePlayerCoin(const EventObject& p_event);
    void EventBuyItem(const Shared<ItemShopData>& p_entry);
    void EventGiftItem(const Shared<ItemShopData>& p_entry);
    void EventSendGift(const Shared<ItemShopData>& p_entry, const std::string& p_friendUserName);
    void EventHideFriendPanel();
    void ShowPreviewPanel();
    void HidePreviewPanel();
};

}  // namespace game
