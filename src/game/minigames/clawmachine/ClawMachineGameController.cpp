/*
 * Runs the claw machine as a series of plays: a click on start, a countdown, a timed play, a
 * result, and a Reset that brings back the start panel. OnFrame drives both the countdown and the
 * play time with one shared clock, `timer`, while isCountdown and isGameStarted tell which of them
 * is running. The claw and the prize catcher report back through the callbacks set in OnStart.
 * Coins, wins and hasPlayed last from one play to the next, because Reset leaves them alone.
 */
#include "game/minigames/clawmachine/ClawMachineGameController.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"

namespace game::claw_machine {

REGISTER(ClawMachineSinglePlayerHandler)
REGISTER(ClawMachineGameController)

void ClawMachineGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    viewControl->Init();
    inputController->SetAllowInput(false);  // the stick's template enables its own input
    inputController->SetAutoRaycast(false);
    inputController->SetCamera(mainCam);
    inputController->SetRaycastDistance(100);
    virtualCameraBrain = mainCam->object().Get<CameraBrain>();
}

void ClawMachineGameController::OnStart() {
    clawMovement->OnPrizeDrop = Call<&ClawMachineGameController::OnPrizeDrop>(this);
    clawMovement->OnClawDrop = Call<&ClawMachineGameController::EndTimer>(this);
    prizeCatcher->OnSuccess = Call<&ClawMachineGameController::OnPrizeSuccess>(this);
    prizeCatcher->OnFail = Call<&ClawMachineGameController::OnPrizeFail>(this);
    Reset();
    Audio::Play("claw_enterarena");
}

void ClawMachineGameController::ScreenReady() {
    viewControl->ScreenReady();
    viewControl->EventStartGame = Call<&ClawMachineGameController::OnUIClickStart>(this);
    Audio::PlayMusic("claw_music");
}

// ---- One play

void ClawMachineGameController::OnUIClickStart() {
    if (CanPlay()) {
        StartGame();
        DeductCoins();
    }
    // The click is heard even when the player cannot play.
    Audio::Play("claw_ui_select");
}

void ClawMachineGameController::StartGame() {
    GameReadyToStart();
    isCountdown = true;
    SetCameraView(FRONT);
    viewControl->playPanel->ShowTimer(true);
    Audio::Play("dari_games_startgame");
}

void ClawMachineGameController::GameReadyToStart() {
    Parent::GameReadyToStart();
    viewControl->ShowPlayPanel();
}

void ClawMachineGameController::DeductCoins() {
    // The start panel shows the lower number only after the next Reset.
    --coins;
    hasPlayed = true;
    Audio::Play("claw_deductcoins");
}

void ClawMachineGameController::OnFrame() {
    Parent::OnFrame();
    if (isCountdown && Tick()) CountDown();
    // When the countdown ends in the line above, GameStart has just set `timer` to 0, so the first
    // second is taken off in the same frame. A play time of 30 begins by showing 29.
    if (isGameStarted && Tick()) CountPlayTime();
}

// Returns true once a second, and at once if `timer` was set to 0.
bool ClawMachineGameController::Tick() {
    if (Clock::realTime() - timer <= 1) return false;
    // Takes the current time instead of adding a second, so a long frame causes one late tick and
    // not several in a row.
    timer = Clock::realTime();
    return true;
}

void ClawMachineGameController::CountDown() {
    ClawMachinePlayPanel& panel = *viewControl->playPanel;
    panel.SetCountdownText(_countdownTimer > 0 ? ToText(_countdownTimer) : "Start!");
    panel.ShowCountdown(_countdownTimer >= 0);
    // From 3, the ticks show 3, 2, 1 and "Start!" at 0. The fifth tick finds -1, hides the text
    // and starts the play, so "Start!" stays visible for a full second.
    if (_countdownTimer-- >= 0) return;
    isCountdown = false;
    GameStart();
}

void ClawMachineGameController::GameStart() {
    clawMovement->Init();
    timer = 0;
    isGameStarted = true;
    Audio::Play("claw_clawactivate");
}

void ClawMachineGameController::CountPlayTime() {
    viewControl->playPanel->SetTimer(--_gameTimer);
    if (_gameTimer <= 0) {
        // Cleared before the drop, so that the time cannot run below 0 on later ticks.
        isGameStarted = false;
        clawMovement->UI_DropClawButton();  // which does nothing above the chute: the player can go on steering
    }
    Audio::Play("claw_timercounter");
}

Routine ClawMachineGameController::ShowResult(bool p_isWin) {
    wins += p_isWin;
    Audio::Play(p_isWin ? "claw_prizefallinchute" : "claw_prizefail");
    if (p_isWin) viewControl->playPanel->ShowWinMessage();
    else viewControl->playPanel->ShowFailMessage();
    // Leaves the message on screen for two seconds before Reset clears the play and returns to the
    // start panel.
    co_await Seconds(2);
    Reset();
}

void ClawMachineGameController::Reset() {
    // A zero makes the first tick of the next countdown come at once.
    timer = 0;
    isCountdown = isGameOver = false;
    SetCameraView(FRONT);
    // The two counters are working copies; gameTimer and countdownTimer keep the configured values
    // for the next play.
    _gameTimer = gameTimer;
    _countdownTimer = countdownTimer;
    viewControl->playPanel->SetTimer(gameTimer);
    viewControl->playPanel->Reset();
    viewControl->startPanel->SetPlaysLeft(coins);
    viewControl->ShowStartPanel();
}

void ClawMachineGameController::CompleteGame() {
    gatewayHandler->SendGameComplete();
    viewControl->EventCompleteGame = Call<&ClawMachineGameController::OnUICompleteGame>(this);
    viewControl->EventReplayGame = Call<&ClawMachineGameController::OnUIReplayGame>(this);
    // hasPlayed separates a player who won nothing from one who never spent a coin, since wins is
    // 0 for both.
    viewControl->completePanel->SetWins(wins, hasPlayed);
    viewControl->ShowCompletePanel();
}

// ---- The three views

void ClawMachineGameController::TurnView(int p_step) {
    // A step beyond either end keeps the view: from RIGHT, a step of 1 gives RIGHT again.
    SetCameraView(std::clamp<int>(camNumber + p_step, LEFT, RIGHT));
    Audio::Play("claw_ui_toggle");
}

void ClawMachineGameController::SetCameraView(int p_view) {
    camNumber = p_view;
    leftCam->object().SetActive(p_view == LEFT);
    frontCam->object().SetActive(p_view == FRONT);
    rightCam->object().SetActive(p_view == RIGHT);
    ClawMachinePlayPanel& panel = *viewControl->playPanel;
    // Steering and turning stay locked while the camera moves; ShowControlsAfterBlend unlocks what
    // suits the new view.
    panel.EnableControls(false);
    panel.EnableMoveLeftBtn(false);
    panel.EnableMoveRightBtn(false);
    StartRoutine(ShowControlsAfterBlend());
}

Routine ClawMachineGameController::ShowControlsAfterBlend() {
    // Right after the switch the blend may not have begun, and the check below would then pass too
    // early.
    co_await Seconds(0.2f);
    co_await Until([this] { return !virtualCameraBrain->isBlending(); });
    ClawMachinePlayPanel& panel = *viewControl->playPanel;
    // camNumber is read after the wait, so if the player turns twice quickly, both routines set
    // the buttons for the latest view. At RIGHT, only the button to the left is enabled; the claw
    // can be steered from the front alone.
    panel.EnableControls(camNumber == FRONT);
    panel.EnableMoveLeftBtn(camNumber != LEFT);
    panel.EnableMoveRightBtn(camNumber != RIGHT);
}

}  // namespace game::claw_machine
