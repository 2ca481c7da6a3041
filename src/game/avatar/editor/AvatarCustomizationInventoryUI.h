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

// What a picture shows of a face, in metres.
struct FaceView {
    float height = 0, reach = 0;  // of its middle, and from there to its edges
    float side = 0;               // from where it is taken: 0 in front, 1 halfway to the ear
};

// A form of the eyes, the nose, the jaw or the mouth.
class AvatarCustomizationBlendshapeUI : public AvatarCustomizationInventoryUI {
    EXPOSE(AvatarCustomizationBlendshapeUI, AvatarCustomizationInventoryUI)
public:
    BlendShapeGroupValue blendShapeValue;
    void SetBlendShapeValue(const BlendShapeGroupValue& p_value, const FaceView& p_view);
};

// The button of one body type.
class AvatarCustomizationBodyUI : public AvatarCustomizationInventoryUI {
    EXPOSE(AvatarCustomizationBodyUI, AvatarCustomizationInventoryUI, bodyType)
public:
    BodyType bodyType = BodyType::MALE;
};

}  // namespace game
