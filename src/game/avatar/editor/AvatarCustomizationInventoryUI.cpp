#include "game/avatar/editor/AvatarCustomizationInventoryUI.h"

#include "engine/object/Register.h"
#include "game/avatar/ModelBaseController.h"
#include "game/data/ItemManager.h"
#include "game/ui/ItemPictures.h"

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

// It is known by a face that has it.
void AvatarCustomizationBlendshapeUI::SetBlendShapeValue(const BlendShapeGroupValue& p_value, const Bounds& p_part) {
    blendShapeValue = p_value;
    SetIcon(p_value.icon);
    SelectEffect(false);
    if (!texture) return;
    const auto showFace = [&](SceneObject& p_stand) {
        const auto model = ModelBaseController::LoadCharacter(p_stand, ItemManager::GetItem<CharacterVO>("CharacterHuman"));
        model->UpdatePartBlendshapes(ModelPartType::HEAD, p_value);
        return ItemPictures::CornersOf({p_stand.position() + p_part.min, p_stand.position() + p_part.max});
    };
    ShowTexture(ItemPictures::Take(showFace, {0.15f, 0, -1}));
}

}  // namespace game
