/*
 * Fills a card from its entry and keeps its badges in step with the state of the sale and the
 * ownership. SetEntry stores the data first, then writes the texts and finally lets EnableItem set
 * the badges. During a sale with an end time, a call each second updates the timer, and the same
 * path refreshes the card when the sale ends. OnEnable repeats the refresh when the card is shown
 * again.
 */
#include "game/shop/ShopItem.h"

#include <cmath>

#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/ui/TimeLeft.h"

namespace game {

REGISTER(ShopItem)

std::string FormatSaleTime(float p_seconds) {
    // The rounded value chooses the unit: 9.4 becomes 9 and takes "s", 9.6 becomes 10 and takes
    // "sec", and 0.4 becomes 0 and gives "Over".
    const long left = std::lround(p_seconds);
    return left <= 0 ? "Over" : FormatTimeLeft(p_seconds, {left < 10 ? "s" : "sec", "min", "hrs"});
}

void ShowText(const Ref<Label>& p_label, const std::string& p_text) {
    if (p_label) p_label->text = p_text;
}

void ShowBadge(const Ref<SceneObject>& p_badge, bool p_on) {
    if (p_badge) p_badge->SetActive(p_on);
}

// The entry must not be null, as its fields are read directly. SetData comes first because
// SetShopDetails and EnableItem read the entry back from the card.
void ShopItem::SetEntry(const Shared<ItemShopData>& p_entry) {
    SetData(p_entry);
    SetIcon(p_entry->itemVO->icon);
    SetName(p_entry->name);
    if (itemPicture) itemPicture->Show(p_entry->itemVO);
    SetShopDetails();
    EnableItem();
}

void ShopItem::SetIcon(const std::string& p_spriteName) { ShowIcon(icon, p_spriteName, height, iconWidth); }

void ShopItem::SetName(const std::string& p_name) {
    BasePageItem::SetName(p_name);
    ShowText(lblName, p_name);
    // The background is drawn anew whenever a name is set, so a card can change it when it gets an
    // entry again.
    if (panelSprite && panelSize != ShopItem_PanelSize::NONE) panelSprite->spriteName = GetRandomSpriteName(panelSize);
}

const std::string& ShopItem::GetRandomSpriteName(ShopItem_PanelSize p_size) const {
    return Random::Of(p_size == ShopItem_PanelSize::SINGLE_SMALL ? panelSpriteNames_dual_single : panelSpriteNames_single);
}

void ShopItem::SetPrice(const std::string& p_text) { ShowText(lblCost, p_text); }
void ShopItem::SetDescription(const std::string& p_text) { ShowText(lblDescription, p_text); }

void ShopItem::SetBonusDescription(const std::string& p_text) {
    ShowText(lblBonusDescription, p_text);
    SetHasBonus(true);
}

void ShopItem::SetShopDetails() {
    const Shared<ItemShopData> shown = entry();
    if (!shown) return;
    SetPrice(isPriceReduceDiscount ? FormatNumber(shown->GetDiscountedPrice(), "0.##") : shown->priceText());
    if (shown->bonusAmount >= 1) SetBonusDescription(Text(shown->bonusAmount, " COIN BONUS"));
    else SetHasBonus(false);
    ShowBadge(discountObj, shown->GetDiscount() > 0);
    // The discount is a fraction: 0.25 is shown as 25.
    ShowText(lblDiscountPercent, FormatNumber(shown->GetDiscount() * 100, "0"));
}

// ---- Badges

void ShopItem::SetOnSale(bool p_on) { ShowBadge(onSaleObj, p_on); }
void ShopItem::SetOnNewtItem(bool p_on) { ShowBadge(newItemObj, p_on); }
void ShopItem::SetHasBonus(bool p_on) { ShowBadge(bonusObj, p_on); }

void ShopItem::SetOnLimitedTime(bool p_on) {
    ShowBadge(timeLimitObj, p_on);
    // The old countdown is cancelled first, so that repeated calls leave just one running.
    CancelCall(Call<&ShopItem::CountDown>(this));
    if (!p_on) return;
    OnSetTimer();
    CallRepeatedly(1, 1, Call<&ShopItem::CountDown>(this));
}

void ShopItem::CountDown() {
    // After the sale, EnableItem finds it over and calls SetOnLimitedTime(false), which stops this
    // repeating call.
    if (entry()->IsOnSaleNow()) return OnSetTimer();
    SetShopDetails();
    EnableItem();
}

void ShopItem::SetOwned(bool p_owned) {
    if (!ownedObj) return;
    ownedObj->SetActive(p_owned);
    if (!p_owned) return;
    SetOnSale(false);
    SetOnLimitedTime(false);
    SetOnNewtItem(false);
}

void ShopItem::OnSetTimer() {
    if (const Shared<ItemShopData> shown = entry()) ShowText(lblTimer, FormatSaleTime(shown->saleEndTime - Clock::realTime()));
}

void ShopItem::EnableItem() {
    BasePageItem::EnableItem();
    const Shared<ItemShopData> shown = entry();
    if (!shown) return;
    SetOnSale(shown->IsOnSaleNow());
    SetOnNewtItem(shown->isNew);
    SetOnLimitedTime(shown->IsOnSaleNow() && shown->saleEndTime > 0);
    // Ownership comes last because it switches off the sale, time and new badges set above.
    SetOwned(shown->IsOwned());
}

void ShopItem::DisableItem() {
    BasePageItem::DisableItem();
    if (!entry()) return;
    SetOnSale(false);
    SetOnNewtItem(false);
    SetOnLimitedTime(false);
    SetOwned(false);
}

void ShopItem::OnEnable() {
    if (!entry() || disabled) return;
    SetShopDetails();
    EnableItem();
}

}  // namespace game
