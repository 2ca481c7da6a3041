/*
 * Registers the lose, prompt, start and rules panels, and holds the few methods that do more than
 * forward a click.
 */
#include "game/minigames/battle/screens/BattlePanels.h"

#include "engine/object/Register.h"

namespace game::battle {

REGISTER(BattleLosePanel)
REGISTER(BattleArenaLosePanel)
REGISTER(BattleTankLosePanel)
REGISTER(DesertBattleLosePanel)
REGISTER(ArcticBattleLosePanel)
REGISTER(EggHuntLosePanel)
REGISTER(IntroBattleLosePanel)

REGISTER(BattlePromptPanel)
REGISTER(DesertBattlePromptPanel)
REGISTER(ArcticBattlePromptPanel)
REGISTER(EggHuntPromptPanel)
REGISTER(IntroBattlePromptPanel)

REGISTER(BattleArenaStartGamePanel)
REGISTER(BattleTankStartGamePanel)
REGISTER(DesertBattleStartGamePanel)
REGISTER(ArcticBattleStartGamePanel)
REGISTER(EggHuntStartGamePanel)
REGISTER(IntroBattleStartGamePanel)

REGISTER(BattleArenaRulesPanel)
REGISTER(BattleTankRulesPanel)
REGISTER(DesertBattleRulesPanel)
REGISTER(ArcticBattleRulesPanel)
REGISTER(EggHuntRulesPanel)
REGISTER(IntroBattleRulesPanel)

void BattleLosePanel::RemoveEvents() {
    BasePanel::RemoveEvents();
    // Drops the three callbacks, so the panel no longer holds on to the handlers of its owner.
    OnEventNextPlayer = OnEventPreviousPlayer = OnEventSpectatePlayer = nullptr;
}

void BattlePromptPanel::Show() {
    BasePanel::Show();
    // Showing the prompt again after it was closed makes it active again.
    isActive = true;
}

void BattlePromptPanel::OnUIClickClose() {
    // Cleared before the event is raised, so that a handler which reads isActive already sees the
    // prompt as closed.
    isActive = false;
    OnEventClose();
    BasePanel::OnUIClickClose();
}

}  // namespace game::battle
