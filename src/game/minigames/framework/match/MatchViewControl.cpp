/*
 * Switches between the screens of a match by hiding the other panels before one is shown, and
 * connects the buttons of the results to the controller's requests to quit and to replay.
 */
#include "game/minigames/framework/match/MatchViewControl.h"

#include "engine/object/Register.h"
#include "game/minigames/framework/MinigameController.h"

namespace game {

REGISTER(MatchViewControl)

void MatchViewControl::Init(MinigameController& p_controller) {
    MinigameMenus::Init(p_controller);
    if (!completePanel) return;
    completePanel->OnEventComplete = Call<&MinigameController::RequestQuitGame>(&p_controller);
    completePanel->OnEventRestart = Call<&MinigameController::RequestReplayGame>(&p_controller);
}

void MatchViewControl::HideAllPanels() {
    MinigameMenus::HideAllPanels();
    playPanel->Hide();
    if (completePanel) completePanel->Hide();
}

void MatchViewControl::ShowPlayPanel() {
    HideAllPanels();
    playPanel->Show();
}

// Needs a completePanel, whereas Init and HideAllPanels also work without one.
void MatchViewControl::ShowCompletePanel(float p_musicDelay) {
    HideAllPanels();
    completePanel->Show();
    PlayMusic(p_musicDelay);
}

}  // namespace game
