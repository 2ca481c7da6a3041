/*
 * Fills the screens of Splash Tag: a label and a bar for each side's health, and the complete
 * panel at the end.
 */
#include "game/minigames/samples/multiplayer/GameViewControl.h"

#include "engine/data/EnumTable.h"
#include "engine/object/Register.h"

namespace game::sample_multiplayer {

REGISTER(GameViewControl)

void GameViewControl::ShowPlayerHealth(int p_health) {
    lblPlayerHealth->text = Text("Player health: ", p_health);
    // The bar takes a fraction of the 100 that players start with, so 70 gives 0.7. Without the
    // cast, integer division would give 0 for anything below 100.
    barPlayerHealth->value = static_cast<float>(p_health) / 100;
}

void GameViewControl::ShowEnemyHealth(int p_health) {
    lblEnemyHealth->text = Text("Enemy health: ", p_health);
    barEnemyHealth->value = static_cast<float>(p_health) / 100;
}

void GameViewControl::ShowResults(const std::vector<MinigameResult>& p_results) {
    // Looked up by outcome, so the texts must keep the order of the enum.
    static constexpr EnumTable<MatchOutcome, const char*> MESSAGES(
        {"You're the last one dry.", "Everybody got soaked.", "Soaked! Grab a towel and try again."});
    const MatchOutcome outcome = MinigameCompletePanel::OutcomeOf(p_results);
    completePanel->SetOutcome(outcome, p_results.size() == 1 ? "The other players have left." : MESSAGES[outcome]);
    completePanel->SetResults(p_results);
}

}  // namespace game::sample_multiplayer
