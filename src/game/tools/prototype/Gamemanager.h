#pragma once

#include <vector>

#include "game/tools/prototype/Block.h"

namespace game::block_prototype {

enum class GameStates { game, gameOver, gamePaused };

// A self-contained falling-block game (scene Tests/FallingBlocks): the field, the score and the texts on the screen. A cell's column and
// row are its world x and y. Row 0 is the floor, and each wall is maxBlockSize columns wide.
class Gamemanager : public Component {
    EXPOSE(Gamemanager, Component, blocks, cube, _fieldHeight, _fieldWidth, maxBlockSize, mobileUI, nativeWidth, nativeHeight, level, score,
           linesCleared, leftButton, rightButton, rolButton, rorButton, dropButton)
public:
    static inline Ref<Gamemanager> thisOne;

    std::vector<Ref<SceneObject>> blocks;  // the templates of the pieces
    Ref<SceneObject> cube;                 // the template of a landed cell, tagged "Cube"
    int _fieldHeight = 13, _fieldWidth = 10, maxBlockSize = 4;
    Ref<SceneObject> mobileUI;
    float nativeWidth = 1024, nativeHeight = 768;  // the design resolution of the texts

    int level = 0, score = 0, linesCleared = 0;
    GameStates gameState = GameStates::game;

    int getFieldWidth() const { return _fieldWidth + 2 * maxBlockSize; }
    int getFieldHeight() const { return _fieldHeight + maxBlockSize; }
    bool checkBlock(const BlockMatrix& p_cells, int p_x, int p_y) const { return field.Collides(p_cells, p_x, p_y); }
    void setBlock(const BlockMatrix& p_cells, int p_x, int p_y, bool p_dropped);
    void gameOver() { gameState = GameStates::gameOver; }

    void spawnBlock();
    void scoreBlock(bool p_dropped) { score += p_dropped ? 8 : 4; }
    void checkRows(int p_yStart, int p_size);  // removes full rows and adds their score
    void collapseRow(int p_row);
    void scoreLine(int p_rowsCollapsed);
    void checkLevel(int p_rowsCollapsed);

    void leftButton() { ForEachBlock(&Block::leftButton); }
    void rightButton() { ForEachBlock(&Block::rightButton); }
    void rolButton() { ForEachBlock(&Block::rolButton); }
    void rorButton() { ForEachBlock(&Block::rorButton); }
    void dropButton() { ForEachBlock(&Block::dropButton); }

    void OnStart() override;
    void OnFrame() override;
    void OnOverlay() override;

private:
    static void ForEachBlock(void (Block::*p_button)());

    BlockField field;
    Ref<SceneObject> nextBlock, goNextBlock;  // the next piece's template, and its preview
};

}  // namespace game::block_prototype
