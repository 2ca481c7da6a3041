/*
 * Sends the moderators a request that names the player, and closes the panel without waiting for
 * the reply. The reply goes to the listener that AddEvents has set up, which answers with one of
 * two information dialogs.
 */
#include "game/world/ui/help/WorldModeratorPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerBuddy.h"
#include "game/ui/InstantiatePanel.h"
#include "game/world/ui/dialogs/WorldHUDInfoPanel.h"

namespace game {

REGISTER(WorldModeratorPanel)

WorldModeratorPanel& WorldModeratorPanel::GeneratePanel(const std::string& p_path) { return InstantiatePanel<WorldModeratorPanel>(p_path); }

void WorldModeratorPanel::AddEvents() { Listen(AnswerTo(SFSCommand::PLAYER_SUMMON_MODERATOR), Call<&WorldModeratorPanel::EventSummoned>(this)); }

// By the time of the answer this panel has closed.
void WorldModeratorPanel::EventSummoned(const Table& p_reply, const std::string& p_error) {
    // An error ends here without a dialog. A reply that has no status field is treated like one
    // that says false, so it leads to the message that nobody is online.
    if (!p_error.empty()) return;
    if (p_reply.Get("status", false)) WorldHUDInfoPanel::ShowInfoPanel("HELP IS ON THE WAY", "A moderator has been told where you are.", "OK");
    else
        WorldHUDInfoPanel::ShowInfoPanel("NOBODY IS THERE", "No moderator is online right now. You can report or block a player on their card.",
                                         "OK");
}

void WorldModeratorPanel::OnClickAction() {
    SFSManager::handlerBuddy().SummonModerator(PlayerManager::userName());
    Audio::Play("ui_positive");
    OnUIClickClose();
}

}  // namespace game
