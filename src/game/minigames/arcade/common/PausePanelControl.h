#pragma once

#include <string>

#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace game::arcade {

// The pause of an arcade game: a menu to go on or to leave, and the question whether to leave. The game stands still while either is seen.
class PausePanelControl : public Component {
    EXPOSE(PausePanelControl, Component, pausePanel, pauseGroup, exitGroup, startData, endData, spritePause, stopsTime, clickSound, OnPauseButton,
           ShowPausePanel, HidePausePanel, ShowExitGroup)
public:
    Callback<void(bool)> EventPause;  // whether the game stands still now

    Ref<SceneObject> pausePanel, pauseGroup, exitGroup;
    Ref<SceneObject> startData, endData;  // optional: what the question whether to leave hides
    Ref<Sprite> spritePause;              // optional: the picture of the pause button
    bool stopsTime = true;                // with the time scale; without, the game stops itself on EventPause
    std::string clickSound;

    bool isPaused() const { return pausePanel->isActiveSelf(); }

    void OnPauseButton();
    void ShowPausePanel() { Pause(pauseGroup); }
    void ShowExitGroup() { Pause(exitGroup); }
    void HidePausePanel();  // the game goes on

    void OnDisable() override;

private:
    void Pause(const Ref<SceneObject>& p_group);
    void SetPaused(bool p_isPaused);
    void ShowData(bool p_isShown) const;
};

}  // namespace game::arcade
