/*
 * Switches between the start, play and result panels, and plays a sound before each button's
 * callback.
 */
#include "game/minigames/arcade/common/ArcadeViewControl.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"

namespace game::arcade {

REGISTER(ArcadeViewControl)

void ArcadeViewControl::ShowPlayPanel() {
    pausePanel->isRoundOver = false;
    ShowOnly(playPanel);
}

void ArcadeViewControl::ShowOnly(const Ref<SceneObject>& p_panel) {
    // Null matches no panel, so it hides all three, as Init does.
    for (const Ref<SceneObject>& panel : {startPanel, playPanel, completePanel}) panel->SetActive(panel == p_panel);
}

void ArcadeViewControl::Click(const Callback<void()>& p_event) const {
    Audio::Play(clickSound);
    p_event();
}

}  // namespace game::arcade
