#pragma once

#include <string>
#include <vector>

namespace game {

// The cells of a falling piece in their square box, counted from its top left corner.
struct BlockMatrix {
    struct Cell {
        int column = 0, row = 0;
    };
    int size = 0;
    std::vector<Cell> cells;

    static BlockMatrix Parse(const std::vector<std::string>& p_rows);  // "1" is a cell
    BlockMatrix Turned(bool p_isClockwise) const;
};

// The landed cells of a falling-block game. Row 0 is the floor. The columns between the two walls are numbered from the thickness of a wall on. The
// position of a piece is the field's cell under the top left corner of its box.
class BlockField {
public:
    BlockField() = default;
    BlockField(int p_width, int p_height, int p_wall) : wall(p_wall), width(p_width), rows(p_height, std::vector<bool>(p_width)) {}

    bool IsOccupied(int p_x, int p_y) const;  // also true for the walls, the floor and everything beyond the field
    bool Collides(const BlockMatrix& p_piece, int p_x, int p_y) const;
    void Place(const BlockMatrix& p_piece, int p_x, int p_y);        // the piece must not collide
    std::vector<int> FindFullRows(int p_lowest, int p_count) const;  // from the highest down, so that they can be collapsed in this order
    void Collapse(int p_row);
    int height() const;  // the number of the highest occupied row

private:
    int wall = 0, width = 0;
    std::vector<std::vector<bool>> rows;  // from the floor up, without the walls
};

}  // namespace game
