/*
 * Turns text into pieces, rotates them, and tests and stores them in a grid of landed cells. A
 * piece counts its rows downwards and the field counts them upwards, so a cell's row is subtracted
 * from the piece's position. A landing goes through Collides, Place, FindFullRows and then
 * Collapse for each row found.
 */
#include "game/minigames/framework/BlockField.h"

#include <algorithm>
#include <iterator>

namespace game {

BlockMatrix BlockMatrix::Parse(const std::vector<std::string>& p_rows) {
    BlockMatrix matrix{.size = static_cast<int>(p_rows.size())};
    for (int row = 0; row < matrix.size; ++row)
        for (int column = 0; column < std::min<int>(matrix.size, std::ssize(p_rows[row])); ++column)
            if (p_rows[row][column] == '1') matrix.cells.push_back({column, row});
    return matrix;
}

BlockMatrix BlockMatrix::Turned(bool p_isClockwise) const {
    BlockMatrix turned = *this;
    // In a box of size 3, a clockwise turn takes column 0, row 1 to column 1, row 0: left middle
    // becomes top middle.
    for (Cell& cell : turned.cells) cell = p_isClockwise ? Cell{size - 1 - cell.row, cell.column} : Cell{cell.row, size - 1 - cell.column};
    return turned;
}

bool BlockField::IsOccupied(int p_x, int p_y) const {
    const int column = p_x - wall;
    // The bounds come first, since the last operand indexes the grid unchecked.
    return column < 0 || column >= width || p_y < 1 || p_y >= std::ssize(rows) || rows[p_y][column];
}

bool BlockField::Collides(const BlockMatrix& p_piece, int p_x, int p_y) const {
    return std::ranges::any_of(p_piece.cells, [&](const auto& p_cell) { return IsOccupied(p_x + p_cell.column, p_y - p_cell.row); });
}

void BlockField::Place(const BlockMatrix& p_piece, int p_x, int p_y) {
    for (const auto& [column, row] : p_piece.cells) rows.at(p_y - row).at(p_x + column - wall) = true;
}

std::vector<int> BlockField::FindFullRows(int p_lowest, int p_count) const {
    std::vector<int> full;
    // With p_lowest 3 and p_count 4, this checks rows 6 down to 3; the floor is never included.
    for (int row = std::min<int>(p_lowest + p_count, std::ssize(rows)) - 1; row >= std::max(p_lowest, 1); --row)
        if (std::ranges::count(rows[row], true) == width) full.push_back(row);
    return full;
}

void BlockField::Collapse(int p_row) {
    rows.erase(rows.begin() + p_row);
    // An empty row on top replaces the erased one, so the field keeps its height.
    rows.emplace_back(width);
}

int BlockField::height() const {
    for (int row = static_cast<int>(rows.size()) - 1; row > 0; --row)
        if (std::ranges::count(rows[row], true) > 0) return row;
    return 0;
}

}  // namespace game
