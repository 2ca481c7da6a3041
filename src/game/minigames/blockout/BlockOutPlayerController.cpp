/*
 * Runs one player's board from the first piece to the end of the match. A round starts in
 * ReadySpawnBlock, which picks the kinds and announces them; SpawnBlock creates the pieces,
 * OnSetBlock announces the landing, and SetBlockToBoard stores the cells, clears rows, scores and
 * schedules the next round. Landed cells exist twice, as entries in grid and as objects in
 * spawnedCubes, and both have to change together. isGameOver stops the cycle. The board, the grid
 * and the goal have to be set before PlayerStartGame.
 */
#include "game/minigames/blockout/BlockOutPlayerController.h"

#include <algorithm>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/camera/Shake.h"
#include "engine/input/Input.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "game/minigames/blockout/BlockOutBoard.h"
#include "game/minigames/blockout/BlockOutPanels.h"
#include "game/minigames/blockout/BlockOutPlayerInput.h"
#include "game/minigames/blockout/BlockOutSoundConfig.h"

namespace game::blockout {

REGISTER(BlockOutPlayerController)

// ---- Setting up

void BlockOutPlayerController::SetUserData(const Shared<UserData>& p_user) {
    MachinePlayerBaseController::SetUserData(p_user);
    // Only the local player gets an input component, so code that uses playerInput has to test it
    // for null.
    if (isMe()) playerInput = &AddCharacterInput<BlockOutPlayerInput>();
}

void BlockOutPlayerController::AssignBoard(BlockOutBoard& p_board) {
    board = &p_board;
    // The board receives userData as it is at this moment, so SetUserData has to come before this
    // call.
    p_board.AssignPlayerToBoard(*this, userData);
}

void BlockOutPlayerController::InitEvents() {
    OnEventUpdateCombo(currentCombo);
    ShowPowerMeter();
    OnEventUpdateScore(*this, score);
    OnEventUpdateLinesClear(*this, linesCleared, 0);
    if (const auto panel = debugPanel()) panel->ShowAll(*this);
}

void BlockOutPlayerController::PlayerStartGame() {
    // The exchange sets the flag and returns its old value, so a second call does not spawn
    // another piece. Boards of other players stop at isMe() and wait for the records of their
    // pieces.
    if (!isMe() || std::exchange(isStarted, true)) return;
    ReadySpawnBlock();
}

// ---- Input of the local player

void BlockOutPlayerController::AnnounceMove(Move_Direction p_direction, BlockMove_Config p_config) {
    if (currentBlock) OnEventMoveBlock(p_direction, p_config);
}

void BlockOutPlayerController::OnRotateBlockClockwise() {
    // A shock blocks only the rotation here; moves, drops and swaps are still announced.
    if (currentBlock && !currentBlock->isFrozen() && !isShocked) OnEventBlockActions(Block_Actions::ROTATE_CLOCKWISE);
}

void BlockOutPlayerController::OnSoftDropBlock(bool p_isHeld) {
    if (!currentBlock) return;
    // The sound belongs to the press alone, but the release is announced too, because otherwise
    // the piece would stay fast on every board.
    if (p_isHeld) Audio::Play(BlockOutSoundConfig::PIECE_MOVE);
    OnEventSoftDrop(p_isHeld);
}

void BlockOutPlayerController::OnHardDropBlock() {
    if (currentBlock) OnEventBlockActions(Block_Actions::HARD_DROP);
}

void BlockOutPlayerController::OnSwapBlock() {
    // A swap is refused if the next piece would not fit, since SwapBlock itself does not check for
    // room and would put it into landed cells. isSwapOnce allows one swap until the next landing.
    if (currentBlock && nextBlock && !isSwapOnce && nextBlock->hasRoom()) OnEventBlockActions(Block_Actions::SWAP);
}

// ---- The sequence of pieces: the falling one, the next one, and the queue. The same kind comes at most twice in a row.

int BlockOutPlayerController::DrawBlock(int p_previous) {
    const int count = static_cast<int>(blocks.size());
    int index = Random::Int(0, count);
    // Example: after a 3, a second 3 raises the count to 1 and is kept. A third raises it to 2 and
    // is drawn again until it differs. With a single template nothing else can come, so count > 1
    // keeps the loop from running forever.
    if (index != p_previous) repeatIndexCount = 0;
    else if (++repeatIndexCount >= 2)
        while (index == p_previous && count > 1) index = Random::Int(0, count);
    return index;
}

void BlockOutPlayerController::ReadySpawnBlock() {
    if (!isMe() || isGameOver) return;
    // The piece shown as next becomes the falling one. Only the first round has none yet and draws
    // it; -1 matches no index, so that draw cannot count as a repeat. After a swap, nextBlockIndex
    // is the kind that was put aside, so that kind comes now.
    const int current = nextBlockIndex < 0 ? DrawBlock(-1) : nextBlockIndex;
    // The loop fills the queue to one more than maxQueuedBlocks, because the front is taken out
    // right after it. With a maximum of 4, the first round draws 5 and keeps 4, and later rounds
    // draw 1 each.
    std::vector<int>& queue = queuedBlockIndex;
    while (std::ssize(queue) <= maxQueuedBlocks) queue.push_back(DrawBlock(queue.empty() ? current : queue.back()));
    const int next = queue.front();
    queue.erase(queue.begin());
    ShowQueuedBlocks();
    OnEventSpawnBlock(current, next);
}

void BlockOutPlayerController::ShowQueuedBlocks() {
    for (const Ref<SceneObject>& preview : std::exchange(queuedBlocks, {})) preview->Destroy();
    for (std::size_t place = 0; place < queuedBlockIndex.size(); ++place) {
        BlockOutBlock& piece = MakeBlock(queuedBlockIndex[place]);
        // The board needs a place for each queued piece, so raising maxQueuedBlocks also means
        // adding entries to queuedBlockPos.
        ShowAsPreview(piece, board->queuedBlockPos[place]);
        queuedBlocks.emplace_back(&piece.object());
    }
}

BlockOutBlock& BlockOutPlayerController::MakeBlock(int p_index, bool p_isFast) {
    // The index may come from a record of another player; at() throws std::out_of_range for one
    // without a template, and a negative one turns into a huge number and throws as well.
    BlockOutBlock& piece = *blocks.at(static_cast<std::size_t>(p_index))->object().Instantiate(*board->blocksContainer).Get<BlockOutBlock>();
    // Set before SpawnSetUp, so that the setup already sees it. The |= keeps a value that the
    // template itself has.
    piece.isFForwarded |= p_isFast;
    piece.SpawnSetUp(*this);
    return piece;
}

void BlockOutPlayerController::ShowAsPreview(BlockOutBlock& p_piece, const Ref<SceneObject>& p_place) {
    constexpr float PREVIEW_SCALE = 0.7f;
    p_piece.Freeze();
    // Previews of other players are switched off and not placed, which is why SwapBlock has to
    // activate the piece again.
    if (isMe()) p_piece.object().SetLocalPlace(p_place->localPosition(), {}, Vector3::ONE * PREVIEW_SCALE);
    else p_piece.object().SetActive(false);
}

void BlockOutPlayerController::SpawnBlock(int p_current, int p_next) {
    if (isGameOver) return;
    if (currentBlock) currentBlock->object().Destroy();
    currentBlock = nullptr;
    BlockOutBlock& piece = MakeBlock(p_current, isFForwarded);
    // A piece without room ends the game. It is not yet stored in currentBlock, so GameOver, which
    // destroys the current and the next piece, leaves it on the screen.
    if (!piece.hasRoom()) {
        piece.Freeze();
        piece.object().SetLocalPosition(piece.object().localPosition() + Vector3::UP);  // moves the piece above the stack, where it stays visible
        return OnSetGameOverState(Player_State::KNOCKOUT);
    }
    currentBlock = &piece;
    currentBlockIndex = p_current;
    nextBlockIndex = p_next;

    if (nextBlock) nextBlock->object().Destroy();
    nextBlock = &MakeBlock(p_next);
    ShowAsPreview(*nextBlock, board->nextBlockPos);
}

void BlockOutPlayerController::MoveBlock(Move_Direction p_direction, BlockMove_Config p_config) {
    if (!currentBlock) return;
    if (p_direction == Move_Direction::LEFT) currentBlock->MoveLeft(p_config);
    if (p_direction == Move_Direction::RIGHT) currentBlock->MoveRight(p_config);
}

void BlockOutPlayerController::BlockActions(Block_Actions p_action) {
    if (!currentBlock) return;
    if (p_action == Block_Actions::ROTATE_CLOCKWISE) currentBlock->RotateClockwise();
    if (p_action == Block_Actions::HARD_DROP) currentBlock->HardDrop();
    if (p_action == Block_Actions::SWAP) SwapBlock();
}

void BlockOutPlayerController::SoftDrop(bool p_isHeld) {
    if (currentBlock) currentBlock->SoftDrop(p_isHeld);
}

// Puts the next piece at the top, and makes the falling one the preview. After the landing, a new piece of the preview's kind is created.
void BlockOutPlayerController::SwapBlock() {
    if (!nextBlock) return;
    std::swap(currentBlock, nextBlock);
    std::swap(currentBlockIndex, nextBlockIndex);
    // The piece that was falling may have been in a soft drop, and must not keep that speed as a
    // preview.
    nextBlock->SetFast(false);
    SceneObject& piece = currentBlock->object();
    piece.SetActive(true);
    // Undoes the reduced size that ShowAsPreview gave the piece.
    piece.SetLocalScale(Vector3::ONE);
    currentBlock->PlaceAtStart();
    currentBlock->Unfreeze();
    ShowAsPreview(*nextBlock, board->nextBlockPos);
    isSwapOnce = true;
}

// ---- Landing

static std::string ShapeText(const BlockMatrix& p_shape) {
    std::vector<std::string> rows(static_cast<std::size_t>(p_shape.size), std::string(static_cast<std::size_t>(p_shape.size), '0'));
    for (const auto& [column, row] : p_shape.cells) rows[static_cast<std::size_t>(row)][static_cast<std::size_t>(column)] = '1';
    return Join(rows, ",");
}

static BlockMatrix ParseShape(std::string_view p_text, int p_size) {
    std::vector<std::string> rows;
    for (const std::string_view row : Split(p_text, ",")) rows.emplace_back(row);
    // The text comes from another player, so its number of rows is forced to the size of the local
    // piece: extra rows are dropped and missing ones are empty.
    rows.resize(static_cast<std::size_t>(p_size));
    return BlockMatrix::Parse(rows);
}

// Only announces the landing. The piece stays in currentBlock until SetBlockToBoard takes it out.
void BlockOutPlayerController::OnSetBlock(const BlockMatrix& p_shape, int p_x, int p_y) { OnEventSetBlock(p_x, p_y, ShapeText(p_shape)); }

void BlockOutPlayerController::SetBlockToBoard(int p_x, int p_y, const std::string& p_shape) {
    BlockMatrix shape;
    Shared<Material> material;
    // Emptying currentBlock first means that input finds no piece until the next spawn. If there
    // was none, the shape stays empty but SetBlock still runs, so the next piece is scheduled all
    // the same.
    if (const Ref<BlockOutBlock> piece = std::exchange(currentBlock, nullptr)) {
        // Other players' boards use the shape that was sent, since their copy of the piece may be
        // turned differently from the original.
        shape = isMe() ? piece->blockMatrix() : ParseShape(p_shape, piece->size());
        material = piece->blockMaterial;
        piece->object().Destroy();
    }
    SetBlock(std::move(shape), p_x, p_y, material);
}

void BlockOutPlayerController::SetBlock(BlockMatrix p_shape, int p_x, int p_y, const Shared<Material>& p_material) {
    // Leaves out cells that are occupied: a bomb may have moved landed cells into the piece, and other players may send any place.
    std::erase_if(p_shape.cells, [&](const auto& p_cell) { return grid.IsOccupied(p_x + p_cell.column, p_y - p_cell.row); });
    grid.Place(p_shape, p_x, p_y);
    for (const auto& [column, row] : p_shape.cells) {
        SceneObject& cell = blockCubePrefab->Instantiate(*board->blocksContainer);
        // Rows of a shape count downwards while y counts upwards, so p_y is the height of the
        // shape's top row.
        cell.SetLocalPosition({static_cast<float>(p_x + column), static_cast<float>(p_y - row), 0});
        cell.GetInChildren<MeshRenderer>()->materials = {p_material};
        spawnedCubes.emplace_back(&cell);
        BlockOutCube& cube = *cell.Get<BlockOutCube>();
        cube.cubeID = userData ? userData->playId : 0;
        cube.isSet = true;
        cube.StopFastForwardVFX();
        cube.PlayStackVFX();
    }
    if (isMe()) Audio::Play(BlockOutSoundConfig::PIECE_STACK);
    isSwapOnce = false;
    // Only the rows that the shape covers can have become full. With p_y 5 and size 3 these are
    // rows 3, 4 and 5, so the check starts at 5 - 3 + 1 = 3.
    CheckRows(p_y - p_shape.size + 1, p_shape.size);
    ShowDanger();
    constexpr float SPAWN_DELAY = 0.25f;
    // Clearing rows may have reached the goal, hence the test. Restart drops a call that is still
    // waiting, so two landings close together do not spawn two pieces.
    if (!isGameOver) Restart<&BlockOutPlayerController::ReadySpawnBlock>(SPAWN_DELAY);
}

void BlockOutPlayerController::CheckRows(int p_lowest, int p_count) {
    const std::vector<int> full = grid.FindFullRows(p_lowest, p_count);
    if (!full.empty()) return ClearLines(full);
    isComboReady = false;
    currentCombo = 0;
    OnEventUpdateCombo(currentCombo);
}

void BlockOutPlayerController::ClearLines(const std::vector<int>& p_rows) {
    std::vector<int> effects;
    for (const int row : p_rows) {
        // Relies on the rows coming from the highest down. With 5 and 3 full, collapsing 5 leaves
        // row 3 in place; the other way round, row 5 would have moved to 4 before its turn.
        CollapseRow(row);
        effects.push_back(row - 1);
    }
    const int count = static_cast<int>(p_rows.size());
    // Has to run before ScoreLine, which uses the combo that is raised here.
    CheckLinesCleared(count);
    ScoreLine(count);
    if (linesCleared >= goalLines) {
        // Cuts off rows beyond the goal before the end is reported: 19 + 3 with a goal of 20 is
        // reported as 20. goalLines starts at 0, and with that value the first cleared row would
        // already win.
        linesCleared = goalLines;
        OnSetGameOverState(Player_State::WINNER);
    }
    board->PlayLineClearVFX(effects);
    ShakeCamera(count);
    if (const auto panel = debugPanel()) panel->SetLinesCleared(static_cast<float>(count));
}

void BlockOutPlayerController::CollapseRow(int p_row) {
    grid.Collapse(p_row);
    bool hasMoved = false;
    const auto isCleared = [&](const Ref<SceneObject>& p_cube) {
        // Rounding comes first because Truncate alone would put a cell at 2.9999 into row 2
        // instead of 3.
        const int row = Truncate(Round(p_cube->localPosition().y));
        if (row > p_row) p_cube->Get<BlockOutCube>()->FallOneRow();
        hasMoved |= row > p_row;
        if (row == p_row) p_cube->Destroy();
        return row == p_row;
    };
    // The predicate also moves and destroys cells. That works because erase_if calls it exactly
    // once for each element.
    std::erase_if(spawnedCubes, isCleared);
    if (hasMoved) Audio::Play(BlockOutSoundConfig::PIECE_SHIFT);
}

void BlockOutPlayerController::CheckLinesCleared(int p_lines) {
    linesCleared += static_cast<float>(p_lines);
    // The first clearing placement only sets the flag, and the following ones count: three in a
    // row give a combo of 0, 1 and 2.
    if (std::exchange(isComboReady, true)) OnEventUpdateCombo(++currentCombo);
    AddToPowerMeter(p_lines);
    OnEventUpdateLinesClear(*this, std::min(linesCleared, goalLines), static_cast<float>(p_lines));
}

void BlockOutPlayerController::ScoreLine(int p_lines) {
    constexpr float POINTS_PER_LINE = 100;
    // Example with the default bonus of 50: two rows with a combo of 1 give 100 * 2 + 50 * 1 = 250
    // points.
    const float points = POINTS_PER_LINE * static_cast<float>(p_lines) + comboBonusScoreBase * currentCombo;
    score += points;
    OnEventUpdateScore(*this, score);
    if (const auto panel = debugPanel()) {
        panel->SetScore(score);
        panel->SetScoreWithBonus(points);
        panel->SetComboCount(currentCombo);
    }
}

// Shows the warning when there is only room for one more piece.
void BlockOutPlayerController::ShowDanger() {
    constexpr int ROWS_LEFT = 5;
    // With the default sizes gridHeight() is 13 + 4 = 17, so the warning appears once
    // grid.height() is 12 or more: 17 - 1 - 12 = 4.
    board->ShowDanger(!isGameOver && gridHeight() - 1 - grid.height() < ROWS_LEFT);
}

// The more rows, the stronger and the longer the camera shakes, also for those of other players.
void BlockOutPlayerController::ShakeCamera(int p_rows) {
    const auto strength = static_cast<float>(p_rows);
    // Four rows give a strength of 0.4 and a length of 1 second, against 0.1 and 0.25 for one row.
    if (const Ref<Camera> camera = Camera::Main()) Shake::Start(camera->object(), Vector3{0.1f, 0.1f, 0} * strength, 0.25f * strength);
}

// ---- The end

void BlockOutPlayerController::OnSetGameOverState(Player_State p_state) {
    // The first end stands: a board that has won cannot be knocked out afterwards, and
    // OnEventGameOver is raised once at most.
    if (isGameOver) return;
    GameOver();
    playerState = p_state;
    board->PlayLoseVFX(p_state == Player_State::KNOCKOUT);
    OnEventGameOver(p_state, Truncate(linesCleared), Truncate(score));
}

void BlockOutPlayerController::GameOver() {
    isGameOver = true;
    if (playerInput) playerInput->DisableInput();
    // Drops the delayed spawn along with the other waiting calls. Effects can then no longer rely
    // on a timer to end, so they are turned off by hand below.
    CancelCalls();
    if (isShielded) TurnOffShield();
    TurnOffShock();
    TurnOffForward();
    for (Ref<BlockOutBlock>* piece : {&currentBlock, &nextBlock})
        if (const auto gone = std::exchange(*piece, nullptr)) gone->object().Destroy();
    board->ShowDanger(false);
}

void BlockOutPlayerController::SetFinalLinesAndScore_Remote(int p_lines, int p_score) {
    // Replaces the totals that this copy has worked out with the reported ones. The event passes 0
    // new rows, because nothing was cleared at this moment.
    linesCleared = static_cast<float>(p_lines);
    score = static_cast<float>(p_score);
    OnEventUpdateLinesClear(*this, std::min(linesCleared, goalLines), 0);
    OnEventUpdateScore(*this, score);
}

// Sets the end that another player has reported, even if the copy of their board has already ended by itself.
void BlockOutPlayerController::SetGameOverState_Remote(Player_State p_state) {
    playerState = p_state;
    // Does not go through OnSetGameOverState, which would raise OnEventGameOver for an end that
    // the other player has already reported.
    if (!isGameOver) GameOver();
    board->PlayLoseVFX(p_state == Player_State::KNOCKOUT);
}

// ---- Debugging

Ref<BlockOutDebugPanel> BlockOutPlayerController::debugPanel() const { return board ? board->debugPanel : nullptr; }

void BlockOutPlayerController::OnFrame() {
    if (isDebugKeysOn) CheckDebugKeys();
}

void BlockOutPlayerController::CheckDebugKeys() {
    const Ref<BlockOutDebugPanel> panel = debugPanel();
    if (Input::IsDown(KeyCode::DIGIT_0)) {
        isDebugPanelOpen = !isDebugPanelOpen;
        if (panel) panel->object().SetActive(isDebugPanelOpen);
        // Closing the panel also skips the other keys for this frame.
        if (!isDebugPanelOpen) return;
    }
    const auto attack = [this](PowerUp_Name p_name) {
        ApplyPowerUpEffect(p_name);
        OnEventUsePowerUp(p_name);
    };
    if (Input::IsDown(KeyCode::DIGIT_3)) attack(PowerUp_Name::LIGHTNING);
    if (Input::IsDown(KeyCode::DIGIT_4)) attack(PowerUp_Name::FAST_FORWARD);
    if (Input::IsDown(KeyCode::DIGIT_8)) {
        // Treats the last placement as one that cleared rows, so the next clear raises the combo
        // further instead of only setting the flag.
        isComboReady = true;
        ++currentCombo;
        if (panel) panel->SetComboCount(currentCombo);
        OnEventUpdateCombo(currentCombo);
    }
    if (Input::IsDown(KeyCode::DIGIT_9)) isRemovePowerLimit = !isRemovePowerLimit;
}

}  // namespace game::blockout
