#pragma once

#include <string>

#include "engine/ui/Controls.h"
#include "game/data/ShopManager.h"
#include "game/ui/BasePanel.h"
#include "game/ui/ItemPictures.h"

namespace game {

class ShopSFXHandler;

// The detail view of a shop item, with buttons to buy it, to give it to a buddy, and to show the next one. The owner of the panel may handle the
// buttons itself; by default ShopManager publishes them.
class ShopItemViewPanel : public BasePanel {
    EXPOSE(ShopItemViewPanel, BasePanel, icon, height, picture, timeLimitObj, onSaleObj, newItemObj, bonusObj, btnPurchase, lblPurchaseBtn, lblName,
           lblCost, lblSale, lblDescription, lblBonusDescription, lblTimer, arrows, sfxHandler, OnBuyItem, OnBuyItemAsGift, OnBack, Next, Previous)
public:
    using EntryEvent = Callback<void(const Shared<ItemShopData>&)>;
    EntryEvent EventBuyItem, EventGiftItem, EventSwitchItem;
    Callback<void()> EventGoBack;

    Ref<Sprite> icon;
    int height = 500;          // the height of the icon
    Ref<ItemPicture> picture;  // the model of the item; replaces the icon
    Ref<SceneObject> timeLimitObj, onSaleObj, newItemObj, bonusObj;
    Ref<Button> btnPurchase;
    Ref<Label> lblPurchaseBtn, lblName, lblCost, lblSale, lblDescription, lblBonusDescription, lblTimer;
    std::vector<Ref<SceneObject>> arrows;  // shown if there is a next item
    Ref<ShopSFXHandler> sfxHandler;

    Shared<ItemShopData> shopData;
    Ref<BasePanel> currentScreen;  // the list from which the item was opened; null outside the full shop

    void AddEvents() override;
    void Reload() override;
    void OnViewItem(const Shared<ItemShopData>& p_entry, const Ref<BasePanel>& p_screen);
    void SetPurchaseButtonState();

    void OnBuyItem();
    void OnBuyItemAsGift();
    void OnBack();
    void Next() { ShowNeighbour(1); }
    void Previous() { ShowNeighbour(-1); }

    void SetName(const std::string& p_text);
    void SetPrice(const std::string& p_text);
    void SetDescription(const std::string& p_text);
    void SetBonusDescription(const std::string& p_text);
    void SetIcon(const std::string& p_spriteName);
    void SetOnSale(bool p_on);
    void SetOnNewtItem(bool p_on);
    void SetOnLimitedTime(bool p_on);
    void SetHasBonus(bool p_on);

private:
    bool isFromList() const;
    void ShowNeighbour(int p_step);
    template <class List> void ShowNeighbourIn(List& p_list, int p_step);
    static void NotifyLocked();
};

}  // namespace game
