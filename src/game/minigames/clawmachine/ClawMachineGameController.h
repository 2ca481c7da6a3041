#pragma once

#include "engine/camera/CameraBrain.h"
#include "game/character/input/InputController.h"
#include "game/minigames/clawmachine/ClawMachineViewControl.h"
#include "game/minigames/clawmachine/Manager_ClawMovement.h"
#include "game/minigames/framework/MinigameController.h"

namespace game::claw_machine {

class ClawMachineSinglePlayerHandler : public GameGatewayHandler {
    EXPOSE(ClawMachineSinglePlayerHandler, GameGatewayHandler)
};

// The claw crane, for one player. Each play is a countdown, some seconds to steer, the drop, and its result. Prizes stay in the game.
class ClawMachineGameController : public MinigameController {
    EXPOSE(ClawMachineGameController, MinigameController, viewControl, inputController, mainCam, clawMovement, prizeCatcher, gameTimer, coins,
           countdownTimer, frontCam, rightCam, leftCam, MoveLeft, MoveRight, CompleteGame)
public:
    Ref<ClawMachineViewControl> viewControl;
    Ref<InputController> inputController;
    Ref<Camera> mainCam;
    Ref<Manager_ClawMovement> clawMovement;
    Ref<ClawMachinePrizeCatcher> prizeCatcher;
    Ref<VirtualCamera> frontCam, rightCam, leftCam;
    int gameTimer = 20;      // seconds to steer
    int coins = 2;           // plays left; these are not the player's coins
    int countdownTimer = 3;  // steps

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override;

    bool CanPlay() const { return coins != 0; }
    void OnUIClickStart();
    void MoveLeft() { TurnView(-1); }
    void MoveRight() { TurnView(1); }
    void CompleteGame();

    void OnStart() override;
    void OnFrame() override;

protected:
    void GameReadyToStart() override;

private:
    enum CameraView { LEFT, FRONT, RIGHT };

    void StartGame();
    void DeductCoins();
    bool Tick();
    void CountDown();
    void GameStart();
    void CountPlayTime();
    void EndTimer() { isGameStarted = false; }
    void OnPrizeDrop() { prizeCatcher->CheckWin(); }
    void OnPrizeSuccess() { StartRoutine(ShowResult(true)); }
    void OnPrizeFail() { StartRoutine(ShowResult(false)); }
    Routine ShowResult(bool p_isWin);
    void Reset();

    void TurnView(int p_step);
    void SetCameraView(int p_view);
    Routine ShowControlsAfterBlend();

    void OnUICompleteGame() { RequestQuitGame(); }
    void OnUIReplayGame() { RequestReplayGame(); }

    Ref<CameraBrain> virtualCameraBrain;
    int camNumber = FRONT;
    int _gameTimer = 0, _countdownTimer = 0;  // the seconds and steps that are left
    double timer = 0;                         // the real time of the last tick
    int wins = 0;
    bool hasPlayed = false;
    bool isCountdown = false, isGameStarted = false;
};

}  // namespace game::claw_machine
