/*
 * Switches between the panels of Balloon Pop and writes the time and the result into them. Init
 * links the complete panel's events to the click methods and leaves all panels hidden until one is
 * asked for.
 */
#include "game/minigames/samples/singleplayer/GameViewControl.h"

#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"

namespace game::sample_singleplayer {

REGISTER(GameViewControl)

static std::string SecondsText(float p_seconds) { return FormatNumber(p_seconds, "0.0") + " s"; }

void GameViewControl::Init() {
    completePanel->OnEventComplete = Call<&GameViewControl::OnUIClickCompleteGame>(this);
    completePanel->OnEventRestart = Call<&GameViewControl::OnUIClickReplayGame>(this);
    // Null matches none of the panels, so all are switched off.
    ShowOnly(nullptr);
}

void GameViewControl::ShowOnly(const Ref<SceneObject>& p_panel) {
    for (const Ref<SceneObject>& panel : {startPanel, playPanel, Ref<SceneObject>(&completePanel->object())}) panel->SetActive(panel == p_panel);
}

void GameViewControl::ShowTime(float p_seconds) { lblTime->text = SecondsText(p_seconds); }

void GameViewControl::ShowResult(float p_seconds, int p_escaped) {
    const std::string escaped = p_escaped == 1 ? "One balloon" : Text(p_escaped, " balloons");
    // There is nobody to lose to, so the outcome is a win and the only result has rank 1; escaped
    // balloons change just the message.
    completePanel->SetOutcome(MatchOutcome::WIN,
                              p_escaped == 0 ? "Not one got away. Can you be even faster?" : escaped + " got away. Can you be faster?");
    completePanel->SetResults({{.user = PlayerManager::playerData(), .scoreText = SecondsText(p_seconds), .rank = 1}});
}

}  // namespace game::sample_singleplayer
