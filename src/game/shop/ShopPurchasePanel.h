#pragma once

#include "engine/ui/Label.h"
#include "game/data/ShopManager.h"
#include "game/ui/BasePanel.h"

namespace game {

class ShopAvatarPreviewPanel;
class ShopConfirmationPanel;
class ShopFriendListPanel;
class ShopItemViewPanel;
class ShopPetPreviewPanel;

// The base of the panels that sell items. It shows an item in detail, the avatar or pet that tries it on, and the player's coins.
class ShopPurchasePanel : public BasePanel {
    EXPOSE(ShopPurchasePanel, BasePanel, lblCoins, itemViewPanel, confirmationPanel, avatarPreviewPanel, petPreviewPanel)
public:
    Ref<ShopItemViewPanel> itemViewPanel;
    Ref<ShopConfirmationPanel> confirmationPanel;
    // These are optional.
    Ref<Label> lblCoins;
    Ref<ShopAvatarPreviewPanel> avatarPreviewPanel;
    Ref<ShopPetPreviewPanel> petPreviewPanel;

    void Init() override;
    void AddEvents() override;
    void Reload() override;
    void SetCoins(int p_amount);

protected:
    void ShowPreview(const ItemShopData& p_entry);  // shows no preview for items that cannot be worn
    void HidePreviewPanel();                        // hides both previews
};

}  // namespace game
