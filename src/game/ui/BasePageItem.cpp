#include "game/ui/BasePageItem.h"

#include "engine/object/Register.h"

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

void BasePageItem::DisableItem() {
    icon->alpha = 0.5f;
    disabled = true;
}

void BasePageItem::EnableItem() {
    icon->alpha = 1;
    disabled = false;
}

}  // namespace game
