#pragma once

#include <string>

#include "game/shop/ShopPurchasePanel.h"

namespace game {

class ShopSFXHandler;

// Sells a single shop item that the player has tapped in the realm.
class ShopQuickPurchasePanel : public ShopPurchasePanel {
    EXPOSE(ShopQuickPurchasePanel, ShopPurchasePanel, friendPanel, sfxHandler)
public:
    static ShopQuickPurchasePanel& GeneratePanel(const std::string& p_path = "UI/ShopUI/ShopQuickPurchasePanel");

    Ref<ShopFriendListPanel> friendPanel;
    Ref<ShopSFXHandler> sfxHandler;
    bool isWaitComplete = false;  // true: closes after the confirmation
    Shared<ItemShopData> currentItem;

    using Parent::Show;
    void Show(const Shared<ItemShopData>& p_entry);  // null hides the panel
    void AddEvents() override;
    void OnFrame() override;
    void BuyItem(const Shared<ItemShopData>& p_entry, bool p_autoConfirm, const std::string& p_friendUserName);

private:
    void EventBuyItem(const Shared<ItemShopData>& p_entry);
    void EventGiftItem(const Shared<ItemShopData>& p_entry);
    void EventSendGift(const Shared<ItemShopData>& p_entry, const std::string& p_friendUserName);
    void CheckPreviewPanel();
};

}  // namespace game
