/*
 * Shows health and scores on the panels of the space fighter, and passes the start of a round on
 * once the title screen has faded.
 */
#include "game/minigames/arcade/spacefighter/SpaceFighterScreens.h"

#include <utility>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"

namespace game::arcade::spacefighter {

REGISTER(SpaceFighterMenuPanel)
REGISTER(SpaceFighterPlayPanel)
REGISTER(SpaceFighterCompletePanel)
REGISTER(SpaceFighterViewControl)

void SpaceFighterMenuPanel::StartGame() {
    constexpr float FADE_SECONDS = 1;
    // Only the first call gets through, so repeated clicks during the fade do not start several
    // rounds.
    if (std::exchange(isStarting, true)) return;
    Audio::Play("spacefight_ui_select");
    transitionOverlay->Play(true);
    CallLater(FADE_SECONDS, {this, [this] { OnEventStartGame(); }});
}

void SpaceFighterPlayPanel::SetHealth(float p_percent) {
    healthLbl->text = Text("Health: ", p_percent, " %");
    // The bar takes a fraction: 75 per cent fills 0.75 of it.
    healthBar->fill = p_percent / 100;
}

void SpaceFighterCompletePanel::ShowScores(int p_score, int p_highScore) {
    scoreLbl->text = Text("SCORE: ", p_score);
    highScoreLbl->text = Text("HIGHSCORE: ", p_highScore);
}

}  // namespace game::arcade::spacefighter
