/*
 * Adapts the entries of the avatar editor to what they stand for: how they scale, change color,
 * react to selection and fit their icons. Most of the work stays in the base item, whose steps are
 * extended or replaced here.
 */
#include "game/avatar/editor/AvatarCustomizationInventoryUI.h"

#include <algorithm>

#include "engine/object/Register.h"

namespace game {

REGISTER(AvatarCustomizationInventoryUI)
REGISTER(AvatarCustomizationColorUI)
REGISTER(AvatarCustomizationBlendshapeUI)
REGISTER(AvatarCustomizationBodyUI)
REGISTER(AvatarCustomizationWeaponUI)
REGISTER(AvatarCustomizationIconResizer)

void AvatarCustomizationInventoryUI::SetScale(float p_scale) {
    if (scaleIcon && scaleBackground) return BaseItemUI::SetScale(p_scale);
    if (scaleIcon && icon) icon->object().SetLocalScale(Vector3::ONE * p_scale);
    if (scaleBackground && background) background->object().SetLocalScale(Vector3::ONE * p_scale);
}

void AvatarCustomizationColorUI::SetColor(const Color& p_color) {
    AvatarCustomizationInventoryUI::SetColor(p_color);
    if (background) background->color = p_color;
}

void AvatarCustomizationColorUI::SelectEffect(bool p_select) {
    // Exactly one of the two sprites is enabled, so the base effect is not called.
    if (icon) icon->enabled = !p_select;
    if (background) background->enabled = p_select;
}

void AvatarCustomizationBodyUI::SelectEffect(bool p_select) {
    AvatarCustomizationInventoryUI::SelectEffect(p_select);
    if (!label) return;
    // Equal values mean that the label keeps the position it has in the layout, and likewise its
    // color below.
    if (labelSelectPositon != labelUnSelectPositon) label->object().SetLocalPosition(p_select ? labelSelectPositon : labelUnSelectPositon);
    if (labelSelectColor != labelUnSelectColor) label->color = p_select ? labelSelectColor : labelUnSelectColor;
}

void AvatarCustomizationWeaponUI::SetSelected(bool p_select, bool p_force) {
    AvatarCustomizationInventoryUI::SetSelected(p_select, p_force);
    LockControl(p_select);
}

void AvatarCustomizationBlendshapeUI::SetBlendShapeValue(const BlendShapeGroupValue& p_value) {
    blendShapeValue = p_value;
    SelectEffect(false);
    if (texture) ShowTexture(Texture::Find(p_value.icon));
}

void AvatarCustomizationIconResizer::CheckAndResizeIconSize() {
    if (!icon) return;
    icon->aspect = Aspect::FREE;
    icon->MakePixelPerfect();
    if (isCheckHeight) {
        icon->aspect = Aspect::WIDTH_FOLLOWS;
        icon->SetHeight(std::min(icon->size.y, maxHeight));
    }
    // The width is tested after the height, which may have reduced it. With both checks on and
    // limits of 150 and 120, an icon of 300 x 200 becomes 225 x 150 and then 120 x 80.
    if (isCheckWidth && icon->size.x >= maxWidth) {
        icon->aspect = Aspect::HEIGHT_FOLLOWS;
        icon->SetWidth(maxWidth);
    }
}

}  // namespace game
