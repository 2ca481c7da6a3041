/*
 * Creates a tip from its template, fills in the three texts and hands the panel back to the
 * caller.
 */
#include "game/world/ui/dialogs/WorldHUDInfoPanel.h"

#include "engine/object/Register.h"
#include "game/core/ScreenBase.h"
#include "game/ui/InstantiatePanel.h"

namespace game {

REGISTER(WorldHUDInfoPanel)

WorldHUDInfoPanel& WorldHUDInfoPanel::ShowInfoPanel(const std::string& p_header, const std::string& p_body, const std::string& p_confirmation) {
    // Needs a current screen, since the screen's object becomes the parent.
    WorldHUDInfoPanel& panel = InstantiatePanel<WorldHUDInfoPanel>("UI/HUD/WorldInfoPanel", ScreenBase::current->object());
    panel.headerText->text = p_header;
    panel.bodyText->text = p_body;
    panel.confirmationText->text = p_confirmation;
    return panel;
}

}  // namespace game
