#pragma once

#include "game/avatar/AvatarCustomData.h"
#include "game/ui/BaseItemUI.h"

namespace game {

// Something to choose in the avatar editor: a thing to wear, a skin or a face paint.
class AvatarCustomizationInventoryUI : public BaseItemUI<AvatarCustomizationInventoryUI> {
    EXPOSE(AvatarCustomizationInventoryUI, BaseItemUI, scaleIcon, scaleBackground)
public:
    bool scaleIcon = true, scaleBackground = true;  // what takes the scale of the selected look: both mean the whole item

    void SetItemData(const Shared<ItemVO>& p_item) override;

protected:
    void SetScale(float p_scale) override;
};

// A color to choose from a list. The chosen one shows its background in place of its icon.
class AvatarCustomizationColorUI : public AvatarCustomizationInventoryUI {
    EXPOSE(AvatarCustomizationColorUI, AvatarCustomizationInventoryUI)
public:
    void SetColor(const Color& p_color) override;
    void SelectEffect(bool p_select) override;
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
    EXPOSE(AvatarCustomizationBodyUI, AvatarCustomizationInventoryUI, bodyType, label, labelSelectPositon, labelUnSelectPositon, labelSelectColor,
           labelUnSelectColor)
public:
    BodyType bodyType = BodyType::MALE;

    // The label of the chosen one differs from the other where the two values of a pair differ.
    Ref<Label> label;
    Vector3 labelSelectPositon, labelUnSelectPositon;
    Color labelSelectColor, labelUnSelectColor;

    void SelectEffect(bool p_select) override;
};

}  // namespace game
