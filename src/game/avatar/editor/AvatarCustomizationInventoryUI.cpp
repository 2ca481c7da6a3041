#include "game/avatar/editor/AvatarCustomizationInventoryUI.h"

#include "engine/object/Register.h"
#include "game/avatar/ModelBaseController.h"
#include "game/data/ItemManager.h"
#include "game/ui/ItemPictures.h"

namespace game {

REGISTER(AvatarCustomizationInventoryUI)
REGISTER(AvatarCustomizationBlendshapeUI)
REGISTER(AvatarCustomizationBodyUI)

// The part of a face that is somewhere there.
static Shared<Texture> TakeFace(const Bounds& p_part, const Callback<void(ModelBaseController&)>& p_change) {
    const auto showFace = [&](SceneObject& p_stand) {
        p_change(*ModelBaseController::LoadCharacter(p_stand, ItemManager::GetItem<CharacterVO>("CharacterHuman")));
        return ItemPictures::CornersOf({p_stand.position() + p_part.min, p_stand.position() + p_part.max});
    };
    return ItemPictures::Take(showFace, {0.15f, 0, -1});
}

// Face paints are known by what they paint, not by their color.
void AvatarCustomizationInventoryUI::SetItemData(const Shared<ItemVO>& p_item) {
    BaseItemUI::SetItemData(p_item);
    const Shared<AvatarSkinVO> skin = p_item.As<AvatarSkinVO>();
    if (!skin || skin->partType != AccessoriesType::HEAD_WARPAINT) return;
    SetColor({});
    SetIcon(skin->icon);
    if (texture) ShowTexture(TakeFace(Bounds::Around({0, 1.53f, 0}, Vector3::ONE * 0.14f), [&](auto& p_model) { p_model.UpdateFacePaint(skin); }));
}

void AvatarCustomizationBlendshapeUI::SetBlendShapeValue(const BlendShapeGroupValue& p_value, const Bounds& p_part) {
    blendShapeValue = p_value;
    SetIcon(p_value.icon);
    SelectEffect(false);
    if (!texture) return;
    ShowTexture(TakeFace(p_part, [&](auto& p_model) { p_model.UpdatePartBlendshapes(ModelPartType::HEAD, p_value); }));
}

}  // namespace game
