// Plays the falling-block game with the keyboard, like a good player who is in no hurry.

#include <algorithm>
#include <cmath>

#include "game/minigames/framework/BlockField.h"
#include "playthrough/client/Vocabulary.h"
#include "playthrough/steps/Hands.h"

namespace playthrough {

using game::BlockField;
using game::BlockMatrix;

namespace {

// Board columns are shifted by WALL when the field is asked about a cell: column 0 is 4 there, and
// column 9 is 13.
constexpr int WIDTH = 10, HEIGHT = 17, WALL = 4;

// The visible state of the board.
struct SeenBoard {
    BlockField field{WIDTH, HEIGHT, WALL};
    BlockMatrix piece;  // the falling piece; without cells there is none
    int x = 0, y = 0;   // the position of the piece

    // Reads the objects of the scene once. The result does not follow later changes, so a new one
    // is made for each look.
    SeenBoard() {
        const Ref<SceneObject> board = SceneObject::FindNamed("MainBoard");
        Require(bool(board), "There is no board.");
        for (const auto& thing : board->FindBelow("Blocks")->children()) {
            if (!thing->name.ends_with("(Clone)")) continue;  // a marker
            // A landed cube is placed as a piece of one cell. Other clones are read as the falling
            // piece only if they are active and at full scale.
            if (thing->name.starts_with("LandedCube")) field.Place({1, {{0, 0}}}, ToCell(thing->localPosition().x), ToCell(thing->localPosition().y));
            else if (thing->isActive() && thing->localScale().x == 1) ReadPiece(*thing);
        }
    }

    void ReadPiece(const SceneObject& p_piece) {
        const Vector3 middle = p_piece.localPosition();
        float half = 0;
        std::vector<Vector3> cells;
        for (const auto& cell : p_piece.children()) {
            // The offset leads to the middle of the cell. It is added before the rotation, so that
            // it turns with the piece.
            const Vector3 direction = p_piece.localRotation() * (cell->localPosition() + Vector3{0.5f, -0.5f, 0});
            // Half the side of the smallest square around the piece's middle that holds all its
            // cells. Cell middles at -1, 0 and 1 give 1.5, so the size is 3.
            half = std::max({half, std::abs(direction.x) + 0.5f, std::abs(direction.y) + 0.5f});
            cells.push_back(direction);
        }
        piece = {.size = ToCell(2 * half)};
        // Rows count downwards while y points up. With a half of 1.5, a cell at (-1, 1) lands in
        // column 0 and row 0.
        for (const Vector3& direction : cells) piece.cells.push_back({ToCell(direction.x + half - 0.5f), ToCell(half - 0.5f - direction.y)});
        x = ToCell(middle.x - half);
        y = ToCell(middle.y + half);
    }

    // Rounds, because a rotation can leave 0.9999, which a plain cast would turn into 0.
    static int ToCell(float p_place) { return static_cast<int>(std::lround(p_place)); }
};

struct Plan {
    int turns = 0, steps = 0;  // steps: to the right
    // Lower than real ratings, so that the first position tried replaces it.
    double worth = -1e9;
};

}  // namespace

// Rates a position. Low and even stacks without holes are good, and full rows are better. A deep well can only be filled by one kind of piece.
static double RateStack(BlockField p_field, const BlockMatrix& p_piece, int p_x, int p_y) {
    // The field is a copy, so the trial leaves the caller's board as it was.
    p_field.Place(p_piece, p_x, p_y);
    const std::vector<int> full = p_field.FindFullRows(1, HEIGHT);
    for (const int row : full) p_field.Collapse(row);
    const auto findTop = [&](int p_column) {
        // The result is one above the highest occupied row, or 0 for an empty column.
        int top = HEIGHT;
        while (top > 0 && !p_field.IsOccupied(WALL + p_column, top - 1)) --top;
        return top;
    };
    double worth = 0.76 * static_cast<double>(full.size());
    for (int column = 0; column < WIDTH; ++column) {
        const int left = findTop(column - 1), top = findTop(column), right = findTop(column + 1);
        // How far both neighbours rise above this column: with 5 and 7 beside a top of 2, the well
        // is 3 deep.
        const int well = std::max(0, std::min(left, right) - top);
        int holes = 0;
        for (int row = 1; row < top; ++row) holes += !p_field.IsOccupied(WALL + column, row);
        // The cost of a well grows faster than its depth. For that example without holes, 0.4 for
        // height, 0.6 for the well and 0.54 for the step from the left make 1.54. The first column
        // has no left neighbour on the board, so its step is free.
        worth -= 0.2 * top + 0.7 * holes + 0.05 * well * (well + 1) + (column == 0 ? 0 : 0.18 * std::abs(top - left));
    }
    return worth;
}

static Plan FindBestPlace(const SeenBoard& p_board) {
    Plan best;
    BlockMatrix piece = p_board.piece;
    // Stops at the first turn that collides, since later ones can only be reached through it.
    for (int turns = 0; turns < 4 && !p_board.field.Collides(piece, p_board.x, p_board.y); ++turns, piece = piece.Turned(true)) {
        for (const int direction : {-1, 1}) {
            // Walks outwards from the present column and stops at the first obstacle, because the
            // piece cannot pass it with the arrow keys.
            for (int steps = 0; !p_board.field.Collides(piece, p_board.x + steps, p_board.y); steps += direction) {
                int y = p_board.y;
                while (!p_board.field.Collides(piece, p_board.x + steps, y - 1)) --y;
                const double worth = RateStack(p_board.field, piece, p_board.x + steps, y);
                // On a tie the earlier plan stays, which never has more turns.
                if (worth > best.worth) best = {turns, steps, worth};
            }
        }
    }
    return best;
}

static Task Press(const char* p_key) {
    const Keys key(Words{p_key});
    // Down for one tick and up for one, so that repeated presses of a key stay separate.
    key.Press(true);
    co_await NextTick();
    key.Press(false);
    co_await NextTick();
}

static Task StackBlock() {
    co_await Retry([] { Require(!SeenBoard().piece.cells.empty(), "No piece is falling."); });
    const Plan plan = FindBestPlace(SeenBoard());
    // Turns come before steps, as in the search, which tested the way sideways with the turned
    // piece.
    for (int i = 0; i < plan.turns; ++i) co_await Press("UP");
    for (int i = 0; i < std::abs(plan.steps); ++i) co_await Press(plan.steps < 0 ? "LEFT" : "RIGHT");
    co_await Press("SPACE");
    // Without this wait, the next call could plan for the piece that has just been dropped.
    co_await Retry([] { Require(SeenBoard().piece.cells.empty(), "The piece is still falling."); });
}
STEP("stack a block", StackBlock)

}  // namespace playthrough
