#pragma once

#include <string>

#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game::arcade {

// The pause of an arcade game: a menu to continue or leave, and the question whether to leave. The game is paused while either is shown.
class PausePanelControl : public Component {
    EXPOSE(PausePanelControl, Component, pausePanel, pauseGroup, exitGroup, startData, endData, spritePause, stopsTime, openingTime, clickSound,
           returnSound, OnPauseButton, ShowPausePanel, HidePausePanel, ShowExitGroup)
public:
    Callback<void(bool)> EventPause;  // carries whether the game is paused now

    Ref<SceneObject> pausePanel, pauseGroup, exitGroup;
    Ref<SceneObject> startData, endData;  // optional: hidden while the player is asked whether to leave
    Ref<Sprite> spritePause;              // optional: the picture of the pause button
    bool stopsTime = true;                // by the time scale; otherwise the game must stop itself on EventPause
    float openingTime = 0;                // seconds after which the time stops
    std::string clickSound;
    std::string returnSound;  // optional: played in place of clickSound on the way back to the menu or the game

    bool isRoundOver = false;  // set by a game that shows its results a little later: there is nothing left to pause

    bool isPaused() const { return pausePanel->isActiveSelf(); }

    void OnPauseButton();
    void ShowPausePanel() { Pause(pauseGroup); }
    void ShowExitGroup() { Pause(exitGroup); }
    void HidePausePanel();  // continues the game

    void OnDisable() override;

private:
    void PlayReturnSound() const;
    void Pause(const Ref<SceneObject>& p_group);
    void SetPaused(bool p_isPaused);
    void ShowData(bool p_isShown) const;
};

}  // namespace game::arcade
