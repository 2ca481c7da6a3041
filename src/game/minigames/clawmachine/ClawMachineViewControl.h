#pragma once

#include <string>

#include "engine/ui/Label.h"
#include "game/ui/BasePanel.h"

namespace game::claw_machine {

// The panel that explains the game, and offers the next play.
class ClawMachineStartPanel : public BasePanel {
    EXPOSE(ClawMachineStartPanel, BasePanel, lblPlays, OnUIClickStartGame)
public:
    Callback<void()> OnStartGame;

    Ref<Label> lblPlays;

    void SetPlaysLeft(int p_plays);
    void OnUIClickStartGame() { OnStartGame(); }
};

// The panel with the countdown, the clock, the controls and the result of one play.
class ClawMachinePlayPanel : public BasePanel {
    EXPOSE(ClawMachinePlayPanel, BasePanel, countdownLbl, timerLbl, failMessage, successMessage, controls, moveLeftBtn, moveRightBtn)
public:
    Ref<Label> countdownLbl, timerLbl;  // each is shown and hidden with its parent, which is its background
    Ref<SceneObject> failMessage, successMessage, controls, moveLeftBtn, moveRightBtn;

    void SetTimer(int p_seconds) { timerLbl->text = ToText(p_seconds); }
    void ShowTimer(bool p_show) { timerLbl->object().parent()->SetActive(p_show); }
    void SetCountdownText(const std::string& p_text) { countdownLbl->text = p_text; }
    void ShowCountdown(bool p_show) { countdownLbl->object().parent()->SetActive(p_show); }
    void ShowWinMessage() { successMessage->SetActive(true); }
    void ShowFailMessage() { failMessage->SetActive(true); }
    void Reset();
    void EnableControls(bool p_enable) { controls->SetActive(p_enable); }
    void EnableMoveLeftBtn(bool p_enable) { moveLeftBtn->SetActive(p_enable); }
    void EnableMoveRightBtn(bool p_enable) { moveRightBtn->SetActive(p_enable); }
};

// The panel that sums up the visit, with buttons to leave or to play again.
class ClawMachineCompletePanel : public BasePanel {
    EXPOSE(ClawMachineCompletePanel, BasePanel, lblPrizes)
public:
    Ref<Label> lblPrizes;

    void SetWins(int p_wins, bool p_hasPlayed);
};

// The three panels of the claw crane, one at a time.
class ClawMachineViewControl : public Component {
    EXPOSE(ClawMachineViewControl, Component, startPanel, playPanel, completePanel, OnUIClickCompleteGame, OnUIClickReplayGame)
public:
    Callback<void()> EventStartGame, EventCompleteGame, EventReplayGame;

    Ref<ClawMachineStartPanel> startPanel;
    Ref<ClawMachinePlayPanel> playPanel;
    Ref<ClawMachineCompletePanel> completePanel;

    void Init();
    void ScreenReady() { ShowStartPanel(); }
    void ShowStartPanel() { ShowOnly(startPanel); }
    void ShowPlayPanel() { ShowOnly(playPanel); }
    void ShowCompletePanel() { ShowOnly(completePanel); }

    void OnUIClickStartGame() { EventStartGame(); }
    void OnUIClickCompleteGame() { EventCompleteGame(); }
    void OnUIClickReplayGame() { EventReplayGame(); }

private:
    void ShowOnly(const Ref<BasePanel>& p_panel);
};

}  // namespace game::claw_machine
