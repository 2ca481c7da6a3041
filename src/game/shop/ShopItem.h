#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "game/data/ShopManager.h"
#include "game/ui/BasePageItem.h"
#include "game/ui/ItemPictures.h"

namespace game {

// From which list a card draws its background.
enum class ShopItem_PanelSize { NONE, SINGLE_BIG, SINGLE_SMALL };

// How long a sale goes on: "9 s", "45 sec", "05:09 min", "07:30 hrs", "3 d".
std::string FormatSaleTime(float p_seconds);

// For labels and badges that a template may leave out.
void ShowText(const Ref<Label>& p_label, const std::string& p_text);
void ShowBadge(const Ref<SceneObject>& p_badge, bool p_on);

// A card of the coin shop: an entry's picture, name and price, with badges for what is new, on sale or owned already. Labels and badges that a
// template leaves out are not shown.
class ShopItem : public BasePageItem {
    EXPOSE(ShopItem, BasePageItem, iconWidth, itemPicture, timeLimitObj, onSaleObj, newItemObj, ownedObj, bonusObj, discountObj, lblName, lblCost,
           lblDiscountPercent, lblDescription, lblBonusDescription, lblTimer, isPriceReduceDiscount, panelSize, panelSprite, panelSpriteNames_single,
           panelSpriteNames_dual_single)
public:
    int iconWidth = 200;           // at most
    Ref<ItemPicture> itemPicture;  // of the item's model, in place of the icon
    Ref<SceneObject> timeLimitObj, onSaleObj, newItemObj, ownedObj, bonusObj, discountObj;
    Ref<Label> lblName, lblCost, lblDiscountPercent, lblDescription, lblBonusDescription, lblTimer;
    bool isPriceReduceDiscount = false;  // the price that it shows is the reduced one
    ShopItem_PanelSize panelSize = ShopItem_PanelSize::NONE;
    Ref<Sprite> panelSprite;
    std::vector<std::string> panelSpriteNames_single, panelSpriteNames_dual_single;

    Shared<ItemShopData> entry() const { return dataObject.As<ItemShopData>(); }
    void SetEntry(const Shared<ItemShopData>& p_entry);  // all that the card shows of it

    void SetIcon(const std::string& p_spriteName) override;
    void SetName(const std::string& p_name) override;
    void SetPrice(const std::string& p_text);
    void SetDescription(const std::string& p_text);
    void SetBonusDescription(const std::string& p_text);
    void SetShopDetails();  // price, bonus and discount
    virtual void SetOnSale(bool p_on);
    virtual void SetOnLimitedTime(bool p_on);
    virtual void SetOnNewtItem(bool p_on);
    virtual void SetHasBonus(bool p_on);
    virtual void SetOwned(bool p_owned);
    void OnSetTimer();

    // A card is no toggle: only its button selects it.
    void OnSelect() override {}
    void OnDeselect() override {}
    void EnableItem() override;
    void DisableItem() override;

    void OnEnable() override;  // a purchase may have changed what is owned, and a sale may be over

private:
    const std::string& GetRandomSpriteName(ShopItem_PanelSize p_size) const;
};

}  // namespace game
