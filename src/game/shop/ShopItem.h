#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "game/data/ShopManager.h"
#include "game/ui/BasePageItem.h"
#include "game/ui/ItemPictures.h"

namespace game {

// The list from which a card chooses its background.
enum class ShopItem_PanelSize { NONE, SINGLE_BIG, SINGLE_SMALL };

// The remaining time of a sale: "9 s", "45 sec", "05:09 min", "07:30 hrs", "3 d".
std::string FormatSaleTime(float p_seconds);

// Show a text or badge, if the template has it.
void ShowText(const Ref<Label>& p_label, const std::string& p_text);
void ShowBadge(const Ref<SceneObject>& p_badge, bool p_on);

// A card of the coin shop. It shows the picture, name and price of an entry, with badges for new, reduced and owned items. All labels and badges of
// the template are optional.
class ShopItem : public BasePageItem {
    EXPOSE(ShopItem, BasePageItem, iconWidth, itemPicture, timeLimitObj, onSaleObj, newItemObj, ownedObj, bonusObj, discountObj, lblName, lblCost,
           lblDiscountPercent, lblDescription, lblBonusDescription, lblTimer, isPriceReduceDiscount, panelSize, panelSprite, panelSpriteNames_single,
           panelSpriteNames_dual_single)
public:
    int iconWidth = 200;           // the greatest width
    Ref<ItemPicture> itemPicture;  // the model of the item; replaces the icon
    Ref<SceneObject> timeLimitObj, onSaleObj, newItemObj, ownedObj, bonusObj, discountObj;
    Ref<Label> lblName, lblCost, lblDiscountPercent, lblDescription, lblBonusDescription, lblTimer;
    bool isPriceReduceDiscount = false;  // shows the reduced price
    ShopItem_PanelSize panelSize = ShopItem_PanelSize::NONE;
    Ref<Sprite> panelSprite;
    std::vector<std::string> panelSpriteNames_single, panelSpriteNames_dual_single;

    Shared<ItemShopData> entry() const { return dataObject.As<ItemShopData>(); }
    void SetEntry(const Shared<ItemShopData>& p_entry);  // updates everything that the card shows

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

    // The card cannot be toggled: only its button selects it.
    void OnSelect() override {}
    void OnDeselect() override {}
    void EnableItem() override;
    void DisableItem() override;

    void OnEnable() override;  // the item may have been bought, or its sale may be over

private:
    void CountDown();
    const std::string& GetRandomSpriteName(ShopItem_PanelSize p_size) const;
};

}  // namespace game
