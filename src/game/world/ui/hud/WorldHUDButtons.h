#pragma once

#include "game/ui/BaseListTabButtonsUI.h"

namespace game {

// The buttons of the world's screen. Touching the selected one deselects it, and none is selected at the start.
class WorldHUDButtons : public BaseListTabButtonsUI {
    EXPOSE(WorldHUDButtons, BaseListTabButtonsUI)
public:
    Callback<void(Ref<BaseButtonUI>)> EventSelectButton;  // called when a button is touched, before its tab is selected or deselected

    void Init() override;
    using Parent::SelectTab;
    void SelectTab(Ref<BaseButtonUI> p_button, bool p_throwEvent) override;
    void OnUISelectButton(BaseButtonUI& p_button) override;

    virtual void ResetAllButtons();
    virtual void ResetAllButtons(Ref<BaseButtonUI> p_except);
};

}  // namespace game
