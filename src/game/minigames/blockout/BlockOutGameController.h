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

// A match of the falling-block game for up to eight. Every change of any board, the own one included, is an action that is applied by the same
// handler on all clients. Each client decides about its own board alone, and finds out who has won from what it hears.
class BlockOutGameController : public MatchGameController<BlockOutPlayerController, BlockOutPlayerController> {
    EXPOSE(BlockOutGameController, MatchGameController, gameCamera, mainPlayerBoard, remoteBoards, remotePlaces, powerUps, goalLineClears,
           speedBlocksGoalLines, mainPlayerTimer)
public:
    using Player = BlockOutPlayerController;

    Ref<BlockOutCameraController> gameCamera;
    Ref<BlockOutBoard> mainPlayerBoard;
    std::vector<Ref<BlockOutBoard>> remoteBoards;
    std::vector<Ref<SceneObject>> remotePlaces;  // the places below the first one that has enough are those of the others' boards
    std::vector<Shared<BlockOutPowerUpVO>> powerUps;
    float goalLineClears = 40, speedBlocksGoalLines = 20;

    Ref<BlockOutSyncGameAction> syncGameAction;
    PowerUp_Name equippedSlot1 = PowerUp_Name::BOMB, equippedSlot2 = PowerUp_Name::SHIELD;
    bool isDefaultWin = false;  // all others have left
    float mainPlayerTimer = 0;  // seconds for which the local player has played
    bool isMainPlayerTimerOn = false;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void StartLobby(const Shared<MinigameModeVO>& p_mode) override;
    void CallDestroy() override;

    void ShowAllBoards();  // that have a player
    void HideAllBoards();

    void OnFrame() override;

protected:
    void OpenChannels() override;
    Ref<Player> GeneratePlayer(const Shared<UserData>& p_user) override;
    void StartGame() override;
    void OnPlayerLeft(Player& p_player) override;

private:
    BlockOutViewController& view() const { return dynamic_cast<BlockOutViewController&>(*menus); }
    void OnSetEquip(int p_first, int p_second);
    void SetUpLevel(const Shared<MinigameModeVO>& p_mode);
    Shared<BlockOutPowerUpVO> FindPowerUp(PowerUp_Name p_name) const;

    void GenerateMainPlayer(Player& p_player);
    void GenerateRemotePlayer(Player& p_player);
    void PlaceRemoteBoards();
    void StartGameCountDown();
    void StartMusic();
    void MainPlayerStartGame();

    // ---- What the local player's board announces
    void OnBlockActions(Block_Actions p_action);
    void OnUsePowerUp(PowerUp_Name p_name);
    void OnGameOver(Player_State p_state, int p_lines, int p_score);
    void OnUpdateCombo(float p_combo);
    Routine PlayComboTextSFX(int p_combo);

    // ---- What all boards announce
    void OnUpdateScore(Player& p_player, float p_score);
    void OnUpdateLinesClear(Player& p_player, float p_lines, float p_newLines);
    void OnUpdatePowerMeter(Player& p_player, float p_value, float p_limit);
    void CompareScore();
    void HurryMusic();

    // ---- Actions
    void DoSpawnBlock(GameActionDAO& p_action);
    void DoMoveBlock(GameActionDAO& p_action);
    void DoBlockAction(GameActionDAO& p_action);
    void DoSoftDropBlock(GameActionDAO& p_action);
    void DoSetBlockToBoard(GameActionDAO& p_action);
    void DoUsePowerUp(GameActionDAO& p_action);
    void DoSetRemotePowerUpSlots(GameActionDAO& p_action);
    void DoSetPlayerGameOver(GameActionDAO& p_action);

    // ---- The end
    Player_State JudgeEnd(Player_State p_reported) const;  // of one who has not been judged yet
    bool CheckAllPlayersIf_GameOver() const;
    bool CheckAllRemotesIf_GameOver() const;
    void CheckOutcome();
    void CompleteGame();
    void DelayedCompleteGame();
};

}  // namespace game::blockout
