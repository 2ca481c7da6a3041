#pragma once

#include "game/minigames/arcade/common/PausePanelControl.h"

namespace game::arcade {

// The panels of an arcade game, of which one is shown at a time. Buttons call its functions, and the controller sets what they do.
class ArcadeViewControl : public Component {
    EXPOSE(ArcadeViewControl, Component, startPanel, playPanel, completePanel, pausePanel, clickSound, OnUIClickStartGame, OnUIClickCompleteGame,
           OnUIClickReplayGame)
public:
    Callback<void()> EventStartGame, EventCompleteGame, EventReplayGame;

    Ref<SceneObject> startPanel, playPanel, completePanel;
    Ref<PausePanelControl> pausePanel;
    std::string clickSound;

    virtual void Init() { ShowOnly(nullptr); }
    void ScreenReady() { ShowStartPanel(); }
    void ShowStartPanel() { ShowOnly(startPanel); }
    void ShowPlayPanel();
    void ShowCompletePanel() { ShowOnly(completePanel); }
    bool isPlaying() const { return playPanel->isActive() && !completePanel->isActive(); }

    virtual void OnUIClickStartGame() { Click(EventStartGame); }
    void OnUIClickCompleteGame() { Click(EventCompleteGame); }
    virtual void OnUIClickReplayGame() { Click(EventReplayGame); }

protected:
    virtual void ShowOnly(const Ref<SceneObject>& p_panel);
    void Click(const Callback<void()>& p_event) const;
};

}  // namespace game::arcade
