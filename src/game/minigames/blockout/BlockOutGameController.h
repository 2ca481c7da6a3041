#pragma once

#include <string>
#include <vector>

#include "game/minigames/blockout/BlockOutBoard.h"
#include "game/minigames/blockout/BlockOutPanels.h"
#include "game/minigames/blockout/BlockOutPlayerController.h"
#include "game/minigames/blockout/BlockOutSyncGameAction.h"
#include "game/minigames/framework/match/MatchGameController.h"

namespace game::blockout {

class BlockOutGameHandler : public GameGatewayHandler {
    EXPOSE(BlockOutGameHandler, GameGatewayHandler)
public:
    Names GetTestHostArguments(const Names& p_arguments) override;
};

// A match of the falling-block game for up to eight players. Every change of a board, including the local player's, is an action that all clients
// apply with the same handler. Each client decides only about its own board, and finds out who has won from the received actions.
class BlockOutGameController : public MatchGameController<BlockOutPlayerController> {
    EXPOSE(BlockOutGameController, MatchGameController, gameCamera, mainPlayerBoard, remoteBoards, remotePlaces, powerUps, goalLineClears,
           speedBlocksGoalLines, mainPlayerTimer)
public:
    using Player = BlockOutPlayerController;

    Ref<BlockOutCameraController> gameCamera;
    Ref<BlockOutBoard> mainPlayerBoard;
    std::vector<Ref<BlockOutBoard>> remoteBoards;
    std::vector<Ref<SceneObject>> remotePlaces;  // each has a place for each of some boards; the first one with enough places is used
    std::vector<Shared<BlockOutPowerUpVO>> powerUps;
    float goalLineClears = 40, speedBlocksGoalLines = 20;

    Ref<BlockOutSyncGameAction> syncGameAction;
    PowerUp_Name equippedSlot1 = PowerUp_Name::BOMB, equippedSlot2 = PowerUp_Name::SHIELD;
    bool isDefaultWin = false;  // whether all others have left
    float mainPlayerTimer = 0;  // seconds for which the local player has played
    bool isMainPlayerTimerOn = false;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void StartLobby(const Shared<MinigameModeVO>& p_mode) override;
    void CallDestroy() override;

    void ShowAllBoards();  // shows the boards that have a player
    void HideAllBoards();

    void OnFrame() override;

protected:
    void OpenChannels() override;
    Ref<Player> GeneratePlayer(const Shared<UserData>& p_user) override;
    void StartGame() override;
    bool KeepsPlace(const Player& p_player) const override { return isGameOver || p_player.hasReportedEnd; }
    void OnPlayerLeft(Player& p_player) override;

private:
    BlockOutViewController& viewControl() const { return dynamic_cast<BlockOutViewController&>(*menus); }
    void OnSetEquip(int p_first, int p_second);
    void SetUpLevel(const Shared<MinigameModeVO>& p_mode);
    Shared<BlockOutPowerUpVO> FindPowerUp(PowerUp_Name p_name) const;

    void GenerateMainPlayer(Player& p_player);
    void GenerateRemotePlayer(Player& p_player);
    void PlaceRemoteBoards();
    void StartGameCountDown();
    void StartMusic();
    void MainPlayerStartGame();

    // ---- Events of the local player's board
    void OnBlockActions(Block_Actions p_action);
    void OnUsePowerUp(PowerUp_Name p_name);
    void OnGameOver(Player_State p_state, int p_lines, int p_score);
    void OnUpdateCombo(float p_combo);
    Routine PlayComboTextSFX(int p_combo);

    // ---- Events of all boards
    void OnUpdateScore(Player& p_player, float p_score);
    void OnUpdateLinesClear(Player& p_player, float p_lines, float p_newLines);
    void OnUpdatePowerMeter(Player& p_player, float p_value, float p_limit);
    void CompareScore();
    void HurryMusic();

    // ---- Handlers of the channel's actions
    void DoSpawnBlock(GameActionDAO& p_action);
    void DoMoveBlock(GameActionDAO& p_action);
    void DoBlockAction(GameActionDAO& p_action);
    void DoSoftDropBlock(GameActionDAO& p_action);
    void DoSetBlockToBoard(GameActionDAO& p_action);
    void DoUsePowerUp(GameActionDAO& p_action);
    void DoSetRemotePowerUpSlots(GameActionDAO& p_action);
    void DoSetPlayerGameOver(GameActionDAO& p_action);

    // ---- The end
    Player_State JudgeEnd(Player_State p_reported) const;  // for a player who has not been judged yet
    bool CheckAllPlayersIf_GameOver() const;
    bool CheckAllRemotesIf_GameOver() const;
    void CheckOutcome();
    void CompleteGame();
    void DelayedCompleteGame();
};

}  // namespace game::blockout
