/*
 * Takes the player's answer from a button or a key and carries it to the callbacks. A yes sets
 * isLeaving, calls EventOnQuit at once and schedules Quit, which closes the panel and calls
 * EventConfirmQuit. Until the next Show, isLeaving shuts out the keys, the close button and a
 * second yes.
 */
#include "game/minigames/framework/panels/MinigameQuitGamePanel.h"

#include <utility>

#include "engine/audio/Audio.h"
#include "engine/input/Window.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(MinigameQuitGamePanel)

void MinigameQuitGamePanel::Show() {
    BasePanel::Show();
    // Clears the flag of an earlier yes, without which a reopened panel would ignore its input.
    isLeaving = false;
    Audio::Play(MinigameSounds().appear);
    PlayOwnSound(&MinigameSounds::appear);
}

void MinigameQuitGamePanel::PlayOwnSound(std::string MinigameSounds::*p_sound) const {
    // A newly built MinigameSounds holds the default names, so a difference means that this panel
    // has been given its own sound.
    if (sounds.*p_sound != MinigameSounds().*p_sound) Audio::Play(sounds.*p_sound);
}

void MinigameQuitGamePanel::OnFrame() {
    if (isLeaving) return;
    if (Input::IsDown(Window::FindKey('n')) || Input::IsDown(KeyCode::BACKSPACE)) {
        PlayOwnSound(&MinigameSounds::negative);
        OnUIClickClose();
    } else if (Input::IsDown(Window::FindKey('y')) || Input::IsDown(KeyCode::RETURN)) {
        PlayOwnSound(&MinigameSounds::positive);
        OnUIClickQuit();
    }
}

void MinigameQuitGamePanel::OnUIClickClose() {
    if (!isLeaving) Close(false);
}

void MinigameQuitGamePanel::OnUIClickQuit() {
    // Sets the flag and reads its old value in one step, so that a double click schedules Quit
    // only once.
    if (std::exchange(isLeaving, true)) return;
    EventOnQuit();
    CallLater(1, Call<&MinigameQuitGamePanel::Quit>(this));
}

void MinigameQuitGamePanel::Quit() {
    Close(false);
    EventConfirmQuit();
}

void MinigameQuitGamePanel::PlaySfxPositive() { Audio::Play(sounds.positive); }
void MinigameQuitGamePanel::PlaySfxNegative() { Audio::Play(sounds.negative); }

void MinigameQuitGamePanel::CallDestroy() {
    EventOnQuit = EventConfirmQuit = nullptr;
    BasePanel::CallDestroy();
}

}  // namespace game
