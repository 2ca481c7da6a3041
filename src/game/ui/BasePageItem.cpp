#include "game/ui/BasePageItem.h"

#include "engine/object/Register.h"
#include "game/data/ItemVO.h"
#include "game/ui/ItemPictures.h"

namespace game {

REGISTER(BasePageItem)

void BasePageItem::SetIcon(const std::string& p_spriteName) {
    if (!icon) return;
    icon->spriteName = p_spriteName;
    icon->aspect = Aspect::FREE;
    icon->MakePixelPerfect();
    icon->aspect = Aspect::WIDTH_FOLLOWS;
    icon->SetHeight(static_cast<float>(height));
}

void BasePageItem::ShowItem(const ItemVO& p_item) {
    SetIcon(p_item.icon);
    if (!picture) return;
    picture->texture = ItemPictures::Of(p_item);
    picture->enabled = picture->texture != nullptr;
    if (icon) icon->enabled = !picture->enabled;
}

void BasePageItem::SetAlpha(float p_alpha) const {
    if (icon) icon->alpha = p_alpha;
    if (picture) picture->alpha = p_alpha;
}

void BasePageItem::DisableItem() {
    SetAlpha(0.5f);
    disabled = true;
}

void BasePageItem::EnableItem() {
    SetAlpha(1);
    disabled = false;
}

}  // namespace game
