#include "game/avatar/editor/AvatarCustomizationInventoryUI.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/avatar/ModelBaseController.h"
#include "game/data/ItemManager.h"
#include "game/ui/ItemPictures.h"

namespace game {

REGISTER(AvatarCustomizationInventoryUI)
REGISTER(AvatarCustomizationColorUI)
REGISTER(AvatarCustomizationBlendshapeUI)
REGISTER(AvatarCustomizationBodyUI)
REGISTER(AvatarCustomizationWeaponUI)
REGISTER(AvatarCustomizationIconResizer)

static Shared<Texture> TakePaintedFace(const Shared<AvatarSkinVO>& p_paint) {
    constexpr float HEIGHT = 1.54f, REACH = 0.17f;  // HEIGHT: the middle of the face; REACH: from there to the edges of the picture
    constexpr float FRONT = -0.165f;                // the front of the face, which looks at the camera
    const Shared<CharacterVO> human = ItemManager::GetItem<CharacterVO>("CharacterHuman");
    if (!human) return nullptr;
    const auto showFace = [&](SceneObject& p_stand) {
        ModelBaseController::LoadCharacter(p_stand, human)->UpdateFacePaint(p_paint);
        const Vector3 middle = p_stand.position() + Vector3{0, HEIGHT, FRONT};
        return ItemPictures::CornersOf(Bounds::Around(middle, {REACH, REACH, 0}));
    };
    return ItemPictures::Take(showFace, {0, 0, -1});
}

// Shows a face paint as a picture of the painted face, since its color alone does not identify it.
void AvatarCustomizationInventoryUI::SetItemData(const Shared<ItemVO>& p_item) {
    BaseItemUI::SetItemData(p_item);
    const Shared<AvatarSkinVO> skin = p_item.As<AvatarSkinVO>();
    if (!skin || skin->partType != AccessoriesType::HEAD_WARPAINT) return;
    SetColor({});
    SetIcon(skin->icon);
    if (texture) ShowTexture(TakePaintedFace(skin));
}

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
    if (icon) icon->enabled = !p_select;
    if (background) background->enabled = p_select;
}

void AvatarCustomizationBodyUI::SelectEffect(bool p_select) {
    AvatarCustomizationInventoryUI::SelectEffect(p_select);
    if (!label) return;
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
    if (isCheckWidth && icon->size.x >= maxWidth) {
        icon->aspect = Aspect::HEIGHT_FOLLOWS;
        icon->SetWidth(maxWidth);
    }
}

}  // namespace game
