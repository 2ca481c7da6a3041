#include "game/minigames/framework/panels/MinigameQuitGamePanel.h"

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(MinigameQuitGamePanel)

void MinigameQuitGamePanel::Show() {
    BasePanel::Show();
    Audio::Play(sounds.appear);
}

void MinigameQuitGamePanel::OnFrame() {
    if (Input::IsDown(KeyCode::N) || Input::IsDown(KeyCode::BACKSPACE)) {
        PlaySfxNegative();
        OnUIClickClose();
    } else if (Input::IsDown(KeyCode::Y) || Input::IsDown(KeyCode::RETURN)) {
        PlaySfxPositive();
        OnUIClickQuit();
    }
}

void MinigameQuitGamePanel::OnUIClickQuit() {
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
