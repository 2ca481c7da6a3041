#pragma once

#include "game/ui/BaseButtonUI.h"
#include "game/world/objects/indicators/WorldObjectEditTransformLink.h"

namespace game {

class SelectionBoxIndicator;

// The buttons under the selection box: stretch, turn, move and copy. They follow the box on the screen.
class SelectionBoxButtons : public Component {
    EXPOSE(SelectionBoxButtons, Component, btnScale, btnRotation, btnMovePos, btnCloneExtend, OnUIClickButtonScale, OnUIClickButtonRotation,
           OnUIClickButtonMovePos, OnUIClickButtonCloneExtend)
public:
    static constexpr int ORDER = 11;  // after the camera

    Ref<BaseButtonUI> btnScale, btnRotation, btnMovePos, btnCloneExtend;

    void Init(SelectionBoxIndicator& p_box);
    void ShowButtons(bool p_show);  // p_show shows only the buttons that the object permits
    void UpdateButtonsState();

    void OnUIClickButtonScale() { Toggle(ObjectEditType::SCALE); }
    void OnUIClickButtonRotation() { Toggle(ObjectEditType::ROTATION); }
    void OnUIClickButtonMovePos() { Toggle(ObjectEditType::LIFT); }
    void OnUIClickButtonCloneExtend() { Toggle(ObjectEditType::CLONE_EXTEND); }

    void OnConstraint() override { ReloadSelectionButtonPosition(); }

private:
    struct Choice {
        Ref<BaseButtonUI> button;
        ObjectEditType type;
    };
    std::array<Choice, 4> Choices() const;
    void Toggle(ObjectEditType p_type);
    void ReloadSelectionButtonPosition();

    Ref<SelectionBoxIndicator> selectionBox;
};

}  // namespace game
