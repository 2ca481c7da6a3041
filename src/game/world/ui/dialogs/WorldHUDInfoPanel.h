#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "game/ui/BasePanel.h"

namespace game {

// A tip under the current screen, which destroys itself when its one button is pressed.
class WorldHUDInfoPanel : public BasePanel {
    EXPOSE(WorldHUDInfoPanel, BasePanel, headerText, bodyText, confirmationText, OnUIClickConfirm)
public:
    static WorldHUDInfoPanel& ShowInfoPanel(const std::string& p_header, const std::string& p_body, const std::string& p_confirmation);

    Ref<Label> headerText, bodyText, confirmationText;

    void OnUIClickConfirm() { Close(true); }
};

}  // namespace game
