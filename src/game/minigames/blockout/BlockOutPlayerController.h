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

// One player's board. The local player's board makes all decisions for that player, but only announces each step: the match sends it to the room, and
// applies it here through the functions below. The boards of other players receive the same steps, and work out rows, score and meter in the same
// way.
class BlockOutPlayerController : public MachinePlayerBaseController {
    EXPOSE(BlockOutPlayerController, MachinePlayerBaseController, blocks, blockCubePrefab, baseGridWidth, baseGridHeight, maxBlockSize,
           maxQueuedBlocks, meterLimit, comboBonusScoreBase, isDebugKeysOn, linesCleared, score, powerMeter, isShocked)
public:
    using Player = BlockOutPlayerController;

    // ---- Settings
    std::vector<Ref<BlockOutBlock>> blocks;  // the templates of the pieces; records contain their index
    Ref<SceneObject> blockCubePrefab;        // the template of a landed cell
    int baseGridWidth = 10, baseGridHeight = 13, maxBlockSize = 4;
    int maxQueuedBlocks = 4;
    float meterLimit = 20, comboBonusScoreBase = 50;
    bool isDebugKeysOn = false;  // enables the keys 0, 3, 4, 8 and 9, which trigger rare events

    // ---- Events that the match sends and shows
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
    float linesCleared = 0, goalLines = 0;  // the match ends when linesCleared reaches goalLines
    float score = 0;
    float currentCombo = 0;     // how many placements in a row have cleared rows, not counting the first
    bool isComboReady = false;  // whether the last placement has cleared rows
    bool isStarted = false, isGameOver = false;
    bool hasReportedEnd = false;  // whether the end has been sent to the others, which cannot be undone
    bool isLosing = false;        // whether the player is far behind, so that the meter fills faster
    bool isSwapOnce = false;      // whether the current piece has already been swapped
    Ref<BlockOutBlock> currentBlock, nextBlock;
    int currentBlockIndex = -1, nextBlockIndex = -1;
    std::vector<Ref<SceneObject>> queuedBlocks;  // the previews of queuedBlockIndex
    std::vector<int> queuedBlockIndex;           // in the order in which they come
    std::vector<Ref<SceneObject>> spawnedCubes;  // the landed cells
    Ref<BlockOutBoard> board;
    Ref<BlockOutPlayerInput> playerInput;  // null for other players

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
    void InitEvents();       // raises the events with the starting values
    void PlayerStartGame();  // spawns the first piece

    // ---- Input of the local player
    void OnMoveBlockLeft(BlockMove_Config p_config) { AnnounceMove(Move_Direction::LEFT, p_config); }
    void OnMoveBlockRight(BlockMove_Config p_config) { AnnounceMove(Move_Direction::RIGHT, p_config); }
    void OnRotateBlockClockwise();
    void OnSoftDropBlock(bool p_isHeld);
    void OnHardDropBlock();
    void OnSwapBlock();
    void UsePowerUp_Slot1() { UsePowerUp(powerUpSlot1); }
    void UsePowerUp_Slot2() { UsePowerUp(powerUpSlot2); }

    // ---- Steps that records describe
    void SpawnBlock(int p_current, int p_next);
    void MoveBlock(Move_Direction p_direction, BlockMove_Config p_config);
    void BlockActions(Block_Actions p_action);
    void SoftDrop(bool p_isHeld);
    void SetBlockToBoard(int p_x, int p_y, const std::string& p_shape);
    void ApplyPowerUpEffect(PowerUp_Name p_name);  // lasts as long as the power-up's record says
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

    void GameOver();  // stops the pieces and all effects; landed cells stay
    void UpdatePlayerIsLosing(bool p_isLosing) { isLosing = p_isLosing; }
    bool CanHaveFullMeter() const;  // whether another player's meter can be full, so that their use of a power-up is accepted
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

    static void ShakeCamera(int p_rows);
    void CheckDebugKeys();
    Ref<BlockOutDebugPanel> debugPanel() const;

    BlockField grid;
    int repeatIndexCount = 0;  // how often the same kind has been drawn again in a row
};

}  // namespace game::blockout
