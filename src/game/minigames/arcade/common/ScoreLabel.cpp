/*
 * Copies the current or best score into the label on enabling and again each frame, so it needs no
 * signals.
 */
#include "game/minigames/arcade/common/ScoreLabel.h"

#include "engine/object/Register.h"

namespace game::arcade {

REGISTER(ScoreLabel)

void ScoreLabel::Show() const {
    object().Get<Label>()->text = prefix + ToText(isBest ? scores->HighScore() : scores->Score());
    if (newBestMark) newBestMark->SetActive(scores->HasNewHighScore());
}

}  // namespace game::arcade
