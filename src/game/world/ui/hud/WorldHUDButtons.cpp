/*
 * Lets a strip of buttons have one selected or none. A touch deselects the other buttons, tells
 * the owner through EventSelectButton, and then flips the touched button.
 */
#include "game/world/ui/hud/WorldHUDButtons.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(WorldHUDButtons)

void WorldHUDButtons::Init() {
    Parent::Init();
    ResetAllButtons();
}

void WorldHUDButtons::SelectTab(Ref<BaseButtonUI> p_button, bool p_throwEvent) {
    currentTab = p_button;
    for (BaseButtonUI& button : LiveList(buttons)) {
        if (&button != p_button.Get()) continue;
        if (button.isSelected) currentTab = nullptr;
        button.SetSelected(!button.isSelected, false);
    }
    if (p_throwEvent) ThrowSelectTabEvent();
}

void WorldHUDButtons::OnUISelectButton(BaseButtonUI& p_button) {
    // The touched button is left out of the reset, because SelectTab needs its old state to tell a
    // first touch from a second one, which deselects it and clears currentTab.
    ResetAllButtons(&p_button);
    SelectTab(&p_button, true);
}

void WorldHUDButtons::ResetAllButtons() {
    for (BaseButtonUI& button : LiveList(buttons)) button.SetSelected(false, false);
}

void WorldHUDButtons::ResetAllButtons(Ref<BaseButtonUI> p_except) {
    for (BaseButtonUI& button : LiveList(buttons))
        if (&button != p_except.Get()) button.SetSelected(false, false);
    EventSelectButton(p_except);
}

}  // namespace game
