#include "game/ui/BasePageItem.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(BasePageItem)

void ShowIcon(const Ref<Sprite>& p_icon, const std::string& p_spriteName, int p_height, int p_widest) {
    if (!p_icon) return;
    p_icon->spriteName = p_spriteName;
    p_icon->aspect = Aspect::FREE;
    p_icon->MakePixelPerfect();
    p_icon->aspect = Aspect::WIDTH_FOLLOWS;
    p_icon->SetHeight(static_cast<float>(p_height));
    if (p_icon->size.x <= static_cast<float>(p_widest)) return;
    p_icon->aspect = Aspect::HEIGHT_FOLLOWS;
    p_icon->SetWidth(static_cast<float>(p_widest));
}

void BasePageItem::SetIcon(const std::string& p_spriteName) { ShowIcon(icon, p_spriteName, height); }

void BasePageItem::DisableItem() {
    icon->alpha = 0.5f;
    disabled = true;
}

void BasePageItem::EnableItem() {
    icon->alpha = 1;
    disabled = false;
}

}  // namespace game
