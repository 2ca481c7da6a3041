#pragma once

#include <string>

#include "engine/ui/Controls.h"
#include "game/data/ShopManager.h"
#include "game/ui/BasePanel.h"
#include "game/ui/ItemPictures.h"

namespace game {

class ShopSFXHandler;

// One entry of the coin shop seen closely, with buttons to buy it, to give it away and to go on to the next one. Whoever hosts the panel may
// take over what its buttons do; otherwise ShopManager passes it on.
class ShopItemViewPanel : public BasePanel {
    EXPOSE(ShopItemViewPanel, BasePanel, icon, height, picture, timeLimitObj, onSaleObj, newItemObj, bonusObj, btnPurchase, lblPurchaseBtn, lblName,
           lblCost, lblDescription, lblBonusDescription, lblTimer, arrows, sfxHandler, OnBuyItem, OnBuyItemAsGift, OnBack, Next, Previous)
public:
    using EntryEvent = Callback<void(const Shared<ItemShopData>&)>;
    EntryEvent EventBuyItem, EventGiftItem, EventSwitchItem;
    Callback<void()> EventGoBack;

    Ref<Sprite> icon;
    int height = 500;          // of the icon
    Ref<ItemPicture> picture;  // of the item's model, in place of the icon
    Ref<SceneObject> timeLimitObj, onSaleObj, newItemObj, bonusObj;
    Ref<Button> btnPurchase;
    Ref<Label> lblPurchaseBtn, lblName, lblCost, lblDescription, lblBonusDescription, lblTimer;
    std::vector<Ref<SceneObject>> arrows;  // seen where there is a next entry
    Ref<ShopSFXHandler> sfxHandler;

    Shared<ItemShopData> shopData;
    Ref<BasePanel> currentScreen;  // the list that the entry was opened from; none outside of the full shop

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
