/*
 * Switches between the game, the pause menu and the question whether to leave. The panel's active
 * state is the only record of the pause, so SetPaused must compare with it before switching the
 * panel. Changing from one group to the other is no new pause: it leaves the time scale alone and
 * sends no event.
 */
#include "game/minigames/arcade/common/PausePanelControl.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"

namespace game::arcade {

REGISTER(PausePanelControl)

void PausePanelControl::OnPauseButton() {
    if (isPaused()) HidePausePanel();
    else ShowPausePanel();
}

void PausePanelControl::PlayReturnSound() const { Audio::Play(returnSound.empty() ? clickSound : returnSound); }

void PausePanelControl::HidePausePanel() {
    PlayReturnSound();
    ShowData(true);
    SetPaused(false);
}

// Ends the pause when the game is hidden, or its time scale would stay in effect.
void PausePanelControl::OnDisable() {
    if (isPaused()) SetPaused(false);
}

void PausePanelControl::Pause(const Ref<SceneObject>& p_group) {
    if (isRoundOver) return;
    if (isPaused() && p_group == pauseGroup) PlayReturnSound();
    else Audio::Play(clickSound);
    for (const Ref<SceneObject>& group : {pauseGroup, exitGroup}) group->SetActive(group == p_group);
    ShowData(p_group != exitGroup);
    SetPaused(true);
}

void PausePanelControl::ShowData(bool p_isShown) const {
    for (const Ref<SceneObject>& data : {startData, endData})
        if (data) data->SetActive(p_isShown);
}

void PausePanelControl::SetPaused(bool p_isPaused) {
    const bool hasChanged = p_isPaused != isPaused();
    pausePanel->SetActive(p_isPaused);
    if (spritePause) spritePause->spriteName = p_isPaused ? "BTN_Pause_ON" : "BTN_Pause";
    if (!hasChanged) return;
    // Drops a stop that still waits for openingTime, or a pause that was ended quickly would
    // freeze the game afterwards.
    CancelCalls();
    if (stopsTime && p_isPaused && openingTime > 0) CallLater(openingTime, {this, [] { Clock::scale = 0; }});
    else if (stopsTime) Clock::scale = p_isPaused ? 0.f : 1.f;
    EventPause(p_isPaused);
}

}  // namespace game::arcade
