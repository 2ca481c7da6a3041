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
void AvatarCustomizationBlendshapeUI::SetBlendShapeValue(const BlendShapeGroupValue& p_value) {
    blendShapeValue = p_value;
    SetIcon(p_value.icon);
    if (texture) ShowTexture(ItemPictures::Take(Call<&AvatarCustomizationBlendshapeUI::ShowFace>(this)));
    SelectEffect(false);
}

Bounds AvatarCustomizationBlendshapeUI::ShowFace(SceneObject& p_studio) {
    const Ref<ModelBaseController> model = ModelBaseController::LoadCharacter(p_studio, ItemManager::GetItem<CharacterVO>("CharacterHuman"));
    model->UpdatePartBlendshapes(ModelPartType::HEAD, blendShapeValue);
    return Bounds::Around(p_studio.position() + Vector3{0, 1.53f, 0}, Vector3::ONE * 0.19f);
}

}  // namespace game
