#pragma once

#include "game/avatar/AvatarCustomData.h"
#include "game/ui/BaseItemUI.h"

namespace game {

// Something to choose in the avatar editor: a thing to wear, a skin or a face paint.
class AvatarCustomizationInventoryUI : public BaseItemUI<AvatarCustomizationInventoryUI> {
    EXPOSE(AvatarCustomizationInventoryUI, BaseItemUI)
public:
    void SetItemData(const Shared<ItemVO>& p_item) override;
};

// A form of the eyes, the nose, the jaw or the mouth. Its icon names a drawing in assets/Pictures.
class AvatarCustomizationBlendshapeUI : public AvatarCustomizationInventoryUI {
    EXPOSE(AvatarCustomizationBlendshapeUI, AvatarCustomizationInventoryUI)
public:
    BlendShapeGroupValue blendShapeValue;
    void SetBlendShapeValue(const BlendShapeGroupValue& p_value);
};

// The button of one body type.
class AvatarCustomizationBodyUI : public AvatarCustomizationInventoryUI {
    EXPOSE(AvatarCustomizationBodyUI, AvatarCustomizationInventoryUI, bodyType)
public:
    BodyType bodyType = BodyType::MALE;
};

}  // namespace game
