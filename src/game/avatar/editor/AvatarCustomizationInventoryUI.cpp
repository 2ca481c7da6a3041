#include "game/avatar/editor/AvatarCustomizationInventoryUI.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(AvatarCustomizationInventoryUI)
REGISTER(AvatarCustomizationBlendshapeUI)
REGISTER(AvatarCustomizationBodyUI)

// Face paints are known by what they paint, not by their color.
void AvatarCustomizationInventoryUI::SetItemData(const Shared<ItemVO>& p_item) {
    BaseItemUI::SetItemData(p_item);
    const Shared<AvatarSkinVO> skin = p_item.As<AvatarSkinVO>();
    if (!skin || skin->partType != AccessoriesType::HEAD_WARPAINT) return;
    SetColor({});
    SetIcon(skin->icon);
}

void AvatarCustomizationBlendshapeUI::SetBlendShapeValue(const BlendShapeGroupValue& p_value) {
    blendShapeValue = p_value;
    SetIcon(p_value.icon);
    SelectEffect(false);
}

}  // namespace game
