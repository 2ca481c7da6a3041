/*
 * Displays a record's icon, and the item's picture if the card has one, and dims both while the
 * card is disabled.
 */
#include "game/ui/BasePageItem.h"

#include "engine/object/Register.h"
#include "game/data/ItemVO.h"
#include "game/ui/ItemPictures.h"

namespace game {

REGISTER(BasePageItem)

void ShowIcon(const Ref<Sprite>& p_icon, const std::string& p_spriteName, int p_height, int p_widest) {
    if (!p_icon) return;
    p_icon->spriteName = p_spriteName;
    p_icon->aspect = Aspect::FREE;
    // Takes the new sprite's own proportions, which the two steps below keep. A sprite of 300 by
    // 100 with a height of 150 becomes 450 wide; if 300 is the widest allowed, it ends as 300 by
    // 100.
    p_icon->MakePixelPerfect();
    p_icon->aspect = Aspect::WIDTH_FOLLOWS;
    p_icon->SetHeight(static_cast<float>(p_height));
    if (p_icon->size.x <= static_cast<float>(p_widest)) return;
    p_icon->aspect = Aspect::HEIGHT_FOLLOWS;
    p_icon->SetWidth(static_cast<float>(p_widest));
}

void BasePageItem::SetIcon(const std::string& p_spriteName) { ShowIcon(icon, p_spriteName, height); }

void BasePageItem::ShowItem(const Shared<ItemVO>& p_item) {
    SetIcon(p_item->icon);
    if (picture) ItemPicture::ShowIn(picture, icon, p_item);
}

void BasePageItem::SetAlpha(float p_alpha) const {
    if (icon) icon->alpha = p_alpha;
    if (picture) picture->alpha = p_alpha;
}

// Only dims the card and sets the flag: OnSelect in this class does not look at it.
void BasePageItem::DisableItem() {
    SetAlpha(0.5f);
    disabled = true;
}

void BasePageItem::EnableItem() {
    SetAlpha(1);
    disabled = false;
}

}  // namespace game
