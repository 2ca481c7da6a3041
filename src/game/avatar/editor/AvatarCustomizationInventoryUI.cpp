#include "game/avatar/editor/AvatarCustomizationInventoryUI.h"

#include "engine/object/Register.h"
#include "game/avatar/ModelBaseController.h"
#include "game/data/ItemManager.h"
#include "game/ui/ItemPictures.h"

namespace game {

REGISTER(AvatarCustomizationInventoryUI)
REGISTER(AvatarCustomizationBlendshapeUI)
REGISTER(AvatarCustomizationBodyUI)

static Shared<Texture> TakeFace(const FaceView& p_view, const Callback<void(ModelBaseController&)>& p_change) {
    constexpr float FRONT = -0.165f;  // of a head that looks at the camera
    const Shared<CharacterVO> human = ItemManager::GetItem<CharacterVO>("CharacterHuman");
    if (!human) return nullptr;
    const auto showFace = [&](SceneObject& p_stand) {
        p_change(*ModelBaseController::LoadCharacter(p_stand, human));
        const Vector3 middle = p_stand.position() + Vector3{0, p_view.height, FRONT};
        return ItemPictures::CornersOf(Bounds::Around(middle, {p_view.reach, p_view.reach, 0}));
    };
    return ItemPictures::Take(showFace, {p_view.side, 0, -1});
}

// Face paints are known by what they paint, not by their color.
void AvatarCustomizationInventoryUI::SetItemData(const Shared<ItemVO>& p_item) {
    BaseItemUI::SetItemData(p_item);
    const Shared<AvatarSkinVO> skin = p_item.As<AvatarSkinVO>();
    if (!skin || skin->partType != AccessoriesType::HEAD_WARPAINT) return;
    SetColor({});
    SetIcon(skin->icon);
    if (texture) ShowTexture(TakeFace({.height = 1.54f, .reach = 0.17f}, [&](auto& p_model) { p_model.UpdateFacePaint(skin); }));
}

void AvatarCustomizationBlendshapeUI::SetBlendShapeValue(const BlendShapeGroupValue& p_value, const FaceView& p_view) {
    blendShapeValue = p_value;
    SetIcon(p_value.icon);
    SelectEffect(false);
    if (!texture) return;
    ShowTexture(TakeFace(p_view, [&](auto& p_model) { p_model.UpdatePartBlendshapes(ModelPartType::HEAD, p_value); }));
}

}  // namespace game
