#pragma once

#include <string>
#include <vector>

#include "game/character/machine/MachinePlayerBaseController.h"
#include "game/minigames/blockout/BlockOutBlock.h"
#include "game/minigames/blockout/BlockOutPowerUps.h"

namespace game::blockout {

class BlockOutBoard;
class BlockOutDebugPanel;
class BlockOutPlayerInput;

// One player's board. The local player's decides everything for that player, and only announces each step: the match sends it to the room and applies
// it here through the operations below. The boards of the others are fed with what arrives from them, and work out rows, score and meter alike.
class BlockOutPlayerController : public MachinePlayerBaseController {
    EXPOSE(BlockOutPlayerController, MachinePlayerBaseController, blocks, blockCubePrefab, baseGridWidth, baseGridHeight, maxBlockSize,
           maxQueuedBlocks, meterLimit, comboBonusScoreBase, isDebugKeysOn, linesCleared, score, powerMeter, isShocked)
public:
    using Player = BlockOutPlayerController;

    // ---- Settings
    std::vector<Ref<BlockOutBlock>> blocks;  // the templates of the pieces, which records name by number
    Ref<SceneObject> blockCubePrefab;        // the template of a landed cell
    int baseGridWidth = 10, baseGridHeight = 13, maxBlockSize = 4;
    int maxQueuedBlocks = 4;
    float meterLimit = 20, comboBonusScoreBase = 50;
    bool isDebugKeysOn = false;  // 0, 3, 4, 8 and 9 try out what is hard to come by

    // ---- What happens, for the match to send and to show
    Callback<void(int p_current, int p_next)> OnEventSpawnBlock;
    Callback<void(Move_Direction, BlockMove_Config)> OnEventMoveBlock;
    Callback<void(Block_Actions)> OnEventBlockActions;
    Callback<void(bool p_isHeld)> OnEventSoftDrop;
    Callback<void(int p_x, int p_y, const std::string& p_shape)> OnEventSetBlock;
    Callback<void(PowerUp_Name)> OnEventUsePowerUp;
    Callback<void(Player&, float p_score)> OnEventUpdateScore;
    Callback<void(Player&, float p_lines, float p_newLines)> OnEventUpdateLinesClear;
    Callback<void(float p_combo)> OnEventUpdateCombo;
    Callback<void(Player&, float p_meter, float p_limit)> OnEventUpdatePowerMeter;
    Callback<void(Player_State, int p_lines, int p_score)> OnEventGameOver;

    // ---- State
    Player_State playerState = Player_State::NONE;
    float linesCleared = 0, goalLines = 0;  // the first one ends at the second
    float score = 0;
    float currentCombo = 0;     // clearing placements in a row, after the first
    bool isComboReady = false;  // the last placement has cleared rows
    bool isStarted = false, isGameOver = false;
    bool hasReportedEnd = false;  // everybody knows how it ended, which cannot be taken back
    bool isLosing = false;        // far behind: the meter fills faster
    bool isSwapOnce = false;      // the current piece has been swapped
    Ref<BlockOutBlock> currentBlock, nextBlock;
    int currentBlockIndex = -1, nextBlockIndex = -1;
    std::vector<Ref<SceneObject>> queuedBlocks;  // the previews of queuedBlockIndex
    std::vector<int> queuedBlockIndex;           // the next one first
    std::vector<Ref<SceneObject>> spawnedCubes;  // the landed cells
    Ref<BlockOutBoard> board;
    Ref<BlockOutPlayerInput> playerInput;  // the local player's

    float powerMeter = 0;
    Shared<BlockOutPowerUpVO> powerUpSlot1, powerUpSlot2;
    std::vector<Shared<BlockOutPowerUpVO>> allPowerUps;
    bool isShielded = false, isShocked = false, isFForwarded = false;
    bool isRemovePowerLimit = false, isDebugPanelOpen = false;

    int gridWidth() const { return baseGridWidth + 2 * maxBlockSize; }
    int gridHeight() const { return baseGridHeight + maxBlockSize; }

    // ---- Setting up
    void SetUserData(const Shared<UserData>& p_user) override;
    void SetPowerUpRefs(const std::vector<Shared<BlockOutPowerUpVO>>& p_powerUps) { allPowerUps = p_powerUps; }
    void SetGoalLines(float p_goal) { goalLines = p_goal; }
    void AssignBoard(BlockOutBoard& p_board);
    void SetGrid() { grid = BlockField(baseGridWidth, gridHeight(), maxBlockSize); }
    void EquipPowerUps(const Shared<BlockOutPowerUpVO>& p_first, const Shared<BlockOutPowerUpVO>& p_second);
    void InitEvents();       // raises them with the starting values
    void PlayerStartGame();  // the first piece

    // ---- What the local player wants
    void OnMoveBlockLeft(BlockMove_Config p_config) { AnnounceMove(Move_Direction::LEFT, p_config); }
    void OnMoveBlockRight(BlockMove_Config p_config) { AnnounceMove(Move_Direction::RIGHT, p_config); }
    void OnRotateBlockClockwise();
    void OnSoftDropBlock(bool p_isHeld);
    void OnHardDropBlock();
    void OnSwapBlock();
    void UsePowerUp_Slot1() { UsePowerUp(powerUpSlot1); }
    void UsePowerUp_Slot2() { UsePowerUp(powerUpSlot2); }

    // ---- What records say
    void SpawnBlock(int p_current, int p_next);
    void MoveBlock(Move_Direction p_direction, BlockMove_Config p_config);
    void BlockActions(Block_Actions p_action);
    void SoftDrop(bool p_isHeld);
    void SetBlockToBoard(int p_x, int p_y, const std::string& p_shape);
    void ApplyPowerUpEffect(PowerUp_Name p_name);  // for as long as its record says
    void Effect_Bomb();
    void Effect_Shield(float p_duration);
    void Effect_Lightning(float p_duration);
    void Effect_FForward(float p_duration);
    void SetFinalLinesAndScore_Remote(int p_lines, int p_score);
    void SetGameOverState_Remote(Player_State p_state);

    // ---- Queries and events of pieces
    bool CheckBlock(const BlockMatrix& p_shape, int p_x, int p_y) const { return grid.Collides(p_shape, p_x, p_y); }
    void OnSetBlock(const BlockMatrix& p_shape, int p_x, int p_y);
    void OnSetGameOverState(Player_State p_state);

    void GameOver();  // nothing falls any more, and all effects end; what has landed stays
    void UpdatePlayerIsLosing(bool p_isLosing) { isLosing = p_isLosing; }
    bool CanHaveFullMeter() const;  // whether to believe another player who uses a power-up
    void ManualEmptyPowerMeter();
    void ResetPowerMeter() { powerMeter = 0; }
    void ResetPowerUpSlots() { powerUpSlot1 = powerUpSlot2 = nullptr; }

    void OnFrame() override;

private:
    void AnnounceMove(Move_Direction p_direction, BlockMove_Config p_config);

    // ---- The sequence of pieces
    void ReadySpawnBlock();
    int DrawBlock(int p_previous);
    void ShowQueuedBlocks();
    BlockOutBlock& MakeBlock(int p_index, bool p_isFast = false);
    void ShowAsPreview(BlockOutBlock& p_piece, const Ref<SceneObject>& p_place);
    void SwapBlock();

    // ---- Landed cells
    void SetBlock(BlockMatrix p_shape, int p_x, int p_y, const Shared<Material>& p_material);
    void CheckRows(int p_lowest, int p_count);
    void CollapseRow(int p_row);
    void ClearLines(const std::vector<int>& p_rows);  // from the highest down
    void CheckLinesCleared(int p_lines);
    void ScoreLine(int p_lines);
    void ShowDanger();

    // ---- Power-ups
    void AddToPowerMeter(int p_lines);
    void ShowPowerMeter();
    void UsePowerUp(const Shared<BlockOutPowerUpVO>& p_powerUp);
    void TurnOffShield();
    void TurnOffShock();
    void TurnOffForward();
    template <auto Method> void Restart(float p_seconds) {
        CancelCall(Call<Method>(this));
        CallLater(p_seconds, Call<Method>(this));
    }

    void ShakeCamera(const Vector3& p_amount, float p_seconds) const;
    void CheckDebugKeys();
    Ref<BlockOutDebugPanel> debugPanel() const;

    BlockField grid;
    int repeatIndexCount = 0;  // how often pieces have been drawn twice in a row
};

}  // namespace game::blockout
