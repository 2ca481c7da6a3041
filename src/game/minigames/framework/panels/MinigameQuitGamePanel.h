#pragma once

#include "game/minigames/framework/panels/MinigameSounds.h"
#include "game/ui/BasePanel.h"

namespace game {

// Asks before the player leaves a running game. Y and return confirm; N, Backspace and Escape keep playing.
class MinigameQuitGamePanel : public BasePanel {
    EXPOSE(MinigameQuitGamePanel, BasePanel, sounds, OnUIClickQuit, PlaySfxPositive, PlaySfxNegative)
public:
    Callback<void()> EventOnQuit;       // called as soon as the player has decided
    Callback<void()> EventConfirmQuit;  // called a second later

    MinigameSounds sounds;

    void Show() override;
    void CallDestroy() override;
    void OnUIClickClose() override;  // does nothing once the player has decided to leave
    virtual void OnUIClickQuit();
    virtual void Quit();
    virtual void PlaySfxPositive();
    virtual void PlaySfxNegative();

    void OnFrame() override;

private:
    void PlayOwnSound(std::string MinigameSounds::*p_sound) const;  // does nothing in a game that has the sound of all games

    bool isLeaving = false;
};

}  // namespace game
