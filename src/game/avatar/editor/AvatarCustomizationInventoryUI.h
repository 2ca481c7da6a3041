#pragma once

#include "game/avatar/AvatarCustomData.h"
#include "game/ui/BaseItemUI.h"

namespace game {

// An entry of the avatar editor: an item to wear, a skin or a face paint.
class AvatarCustomizationInventoryUI : public BaseItemUI<AvatarCustomizationInventoryUI> {
    EXPOSE(AvatarCustomizationInventoryUI, BaseItemUI, scaleIcon, scaleBackground)
public:
    bool scaleIcon = true, scaleBackground = true;  // the parts that are scaled when selected; both: the whole entry

protected:
    void SetScale(float p_scale) override;
};

// An entry of a list of colors. When it is selected, the background replaces its icon.
class AvatarCustomizationColorUI : public AvatarCustomizationInventoryUI {
    EXPOSE(AvatarCustomizationColorUI, AvatarCustomizationInventoryUI)
public:
    void SetColor(const Color& p_color) override;
    void SelectEffect(bool p_select) override;
};

// A shape of the eyes, the nose, the jaw or the mouth. Its icon is the name of an image in assets/Pictures.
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

    // The label of the selected button differs only where the two values of a pair differ.
    Ref<Label> label;
    Vector3 labelSelectPositon, labelUnSelectPositon;
    Color labelSelectColor, labelUnSelectColor;

    void SelectEffect(bool p_select) override;
};

// A weapon. The chosen one does not react to touches, since it cannot be taken off.
class AvatarCustomizationWeaponUI : public AvatarCustomizationInventoryUI {
    EXPOSE(AvatarCustomizationWeaponUI, AvatarCustomizationInventoryUI)
public:
    void SetSelected(bool p_select, bool p_force) override;
};

// Fits an icon into a box whenever it is shown.
class AvatarCustomizationIconResizer : public Component {
    EXPOSE(AvatarCustomizationIconResizer, Component, icon, isCheckHeight, isCheckWidth, maxHeight, maxWidth, OnUIClick_CheckIconSize)
public:
    Ref<Sprite> icon;
    bool isCheckHeight = true, isCheckWidth = false;
    float maxHeight = 150, maxWidth = 120;

    void CheckAndResizeIconSize();
    void OnUIClick_CheckIconSize() { CheckAndResizeIconSize(); }

    void OnEnable() override { CheckAndResizeIconSize(); }
};

}  // namespace game
