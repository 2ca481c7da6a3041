#include "game/minigames/arcade/dizavurod/DizavUrodGameController.h"

#include "engine/object/Register.h"

namespace game::arcade::dizavurod {

REGISTER(DizavUrodGameHandler)
REGISTER(DizavUrodGameController)

void DizavUrodGameController::ShowQuitPanel() {
    if (shop->object().isActive()) shop->Hide();
    else Parent::ShowQuitPanel();
}

// Only works on the title screen. From the first round on, the ZODGameController handles the back key.
bool DizavUrodGameController::ConditionTriggerQuit() const { return viewControl->startPanel->isActive() && Parent::ConditionTriggerQuit(); }

}  // namespace game::arcade::dizavurod
