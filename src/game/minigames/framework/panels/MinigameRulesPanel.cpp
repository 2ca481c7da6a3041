/*
 * Fills the dialog with the texts of a mode, which must not be null, before it opens, and gives
 * both opening and closing a sound.
 */
#include "game/minigames/framework/panels/MinigameRulesPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(MinigameRulesPanel)

void MinigameRulesPanel::Show(const Shared<MinigameModeVO>& p_mode) {
    lblTitle->text = p_mode->rulesTitle;
    lblDescription->text = p_mode->rulesDescription;
    Audio::Play(sounds.appear);
    Show();
}

void MinigameRulesPanel::OnUIClickClose() {
    Audio::Play(sounds.positive);
    BasePanel::OnUIClickClose();
}

}  // namespace game
