/*
 * Adds two listeners to those of the base preview: one opens the card for the user in the event,
 * the other opens or closes the report panel. Init prepares the base first and then the report
 * panel.
 */
#include "game/minigames/framework/panels/MinigamePlayerCard.h"

#include "engine/object/Register.h"
#include "game/world/ui/buddies/ReportPlayerPanel.h"

namespace game {

REGISTER(MinigamePlayerCard)

void MinigamePlayerCard::Init() {
    WorldPlayerPreviewPanel::Init();
    reportPanel->Init();
}

void MinigamePlayerCard::AddEvents() {
    WorldPlayerPreviewPanel::AddEvents();
    Listen(WorldUIEventId::SHOW_PLAYER_PREVIEW, Call<&MinigamePlayerCard::EventShowPlayer>(this));
    Listen(WorldUIEventId::SHOW_REPORT_PLAYER_PANEL, Call<&MinigamePlayerCard::EventShowReport>(this));
}

void MinigamePlayerCard::EventShowPlayer(PanelState, const Shared<UserData>& p_user) {
    // The panel state is ignored, so the event opens the card whatever state it carries.
    if (!p_user->isMe) Show(p_user);  // the avatar is changed in realms
}

void MinigamePlayerCard::EventShowReport(PanelState p_state, const std::string& p_userName) {
    // Every state other than SHOW closes the report panel, and the name then plays no part.
    if (p_state == PanelState::SHOW) reportPanel->Show(p_userName);
    else reportPanel->Hide();
}

}  // namespace game
