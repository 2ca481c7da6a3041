/*
 * Runs the round as a cycle: spawnBlock creates a piece, the piece calls setBlock when it lands,
 * and setBlock stores the cells, scores them, clears full rows and spawns again. The landed cells
 * exist twice, in field for the collision tests and as tagged objects for display, and both must
 * change together. The cycle ends when a new piece is blocked at its start, after which Space
 * loads the menu.
 */
#include "game/tools/prototype/Gamemanager.h"

#include "engine/camera/Shake.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/resources/Scenes.h"
#include "engine/ui/Overlay.h"
#include "game/core/DbLog.h"

namespace game::block_prototype {

REGISTER(Gamemanager)

void Gamemanager::OnStart() {
    if (thisOne) {
        DbLog::Log("Only one Instance of this script is allowed");
        enabled = false;
        return;
    }
    // Set before spawnBlock, as Block reads the field and its size through thisOne while it is
    // being created.
    thisOne = this;
    if (mobileUI) mobileUI->SetActive(Device::kind() == Device::Kind::HANDHELD);
    field = BlockField(_fieldWidth, getFieldHeight(), maxBlockSize);
    nextBlock = Random::Of(blocks);
    spawnBlock();
}

void Gamemanager::spawnBlock() {
    Block& piece = *nextBlock->Instantiate().Get<Block>();
    // Level 0 gives 1 second per row and level 10 gives 0.75. From level 40 on the interval is 0
    // or less, which Block treats as a row per frame.
    piece.setFallingInterval(1 - 0.025f * static_cast<float>(level));
    // Relies on the start position that Block::OnCreate has set. The function goes on after a game
    // over, but setBlock then spawns nothing more.
    if (piece.isBlocked()) gameOver();

    nextBlock = Random::Of(blocks);
    if (goNextBlock) goNextBlock->Destroy();
    goNextBlock = &nextBlock->Instantiate();
    goNextBlock->Get<Block>()->freeze();
}

void Gamemanager::setBlock(const BlockMatrix& p_cells, int p_x, int p_y, bool p_dropped) {
    // Matrix rows count downwards and world y upwards, hence the subtraction.
    for (const auto& [column, row] : p_cells.cells) cube->Instantiate({static_cast<float>(p_x + column), static_cast<float>(p_y - row), 0}, {});
    field.Place(p_cells, p_x, p_y);
    scoreBlock(p_dropped);
    // Only rows the piece can have touched are examined: size 3 at p_y 5 covers rows 3 to 5.
    checkRows(p_y - p_cells.size + 1, p_cells.size);
    if (gameState != GameStates::gameOver) spawnBlock();
}

void Gamemanager::checkRows(int p_yStart, int p_size) {
    const std::vector<int> full = field.FindFullRows(p_yStart, p_size);
    const int collapsed = static_cast<int>(full.size());
    if (collapsed == 0) return;
    // Each collapse lowers the rows above it, so the list has to run from top to bottom for the
    // remaining numbers to stay valid.
    for (const int row : full) collapseRow(row);
    const auto rows = static_cast<float>(collapsed);
    if (const Ref<Camera> camera = Camera::Main()) Shake::Start(camera->object(), {0.1f * rows, 0.1f * rows, 0}, 0.25f * rows);
    // Scored before checkLevel, so the rows count at the level they were cleared on.
    scoreLine(collapsed);
    checkLevel(collapsed);
}

void Gamemanager::collapseRow(int p_row) {
    field.Collapse(p_row);
    for (const Ref<SceneObject>& cell : SceneObject::FindAllTagged("Cube")) {
        // Rounded because a float position need not be an exact whole number.
        const int row = Truncate(Round(cell->position().y));
        // Removed at once, so that another collapse in the same frame doesn't find the cell again.
        if (row == p_row) cell->DestroyNow();
        else if (row > p_row) cell->SetPosition(cell->position() - Vector3::UP);
    }
}

void Gamemanager::scoreLine(int p_rowsCollapsed) {
    constexpr int POINTS[] = {40, 100, 300, 1200};
    // Two rows at level 3 give 100 * 4 = 400. checkRows never passes 0, which would index before
    // the table, and more than four rows add nothing.
    if (p_rowsCollapsed <= std::ssize(POINTS)) score += POINTS[p_rowsCollapsed - 1] * (level + 1);
}

void Gamemanager::checkLevel(int p_rowsCollapsed) {
    linesCleared += p_rowsCollapsed;
    // Level 1 needs 5 lines in total, level 2 needs 10. One call raises the level by one at most.
    if (linesCleared >= 5 * level + 5) ++level;
}

void Gamemanager::ForEachBlock(void (Block::*p_button)()) {
    for (const Ref<Block>& block : SceneObject::FindAll<Block>()) ((*block).*p_button)();
}

void Gamemanager::OnFrame() {
    if (gameState == GameStates::gameOver) {
        Clock::scale = 1;  // the game may have been paused when the last piece was dropped
        if (Input::IsUp(KeyCode::SPACE)) Scenes::Load("menu2");
    } else if (Input::IsUp(KeyCode::P)) {
        gameState = gameState == GameStates::game ? GameStates::gamePaused : GameStates::game;
        Clock::scale = gameState == GameStates::game ? 1 : 0;
    }
}

void Gamemanager::OnOverlay() {
    // Lets the texts below use coordinates of the design resolution: a 2048 by 1536 screen doubles
    // them.
    Overlay::textScale = {static_cast<float>(Screen::width()) / nativeWidth, static_cast<float>(Screen::height()) / nativeHeight};
    const std::string lines[] = {"Score: " + FormatNumber(score, "0000000"), "Lines: " + FormatNumber(linesCleared, "0000000"),
                                 "Level: " + FormatNumber(level, "000"), "Next: "};
    // std::exchange returns the old y, which puts the lines at 10, 50, 90 and 130.
    for (float y = 10; const std::string& line : lines) Overlay::Text({10, std::exchange(y, y + 40)}, line, 32);
    if (gameState == GameStates::gameOver) Overlay::Text({60, 250}, "Game Over", 200);
    if (gameState != GameStates::gamePaused) return;
    Overlay::Text({60, 250}, "Game Paused", 160);
    Overlay::Text({60, 420}, "Press P To Continue", 90);
}

}  // namespace game::block_prototype
