/*
 * Checks a falling-blocks game from outside, through its buttons, its board and the cubes left in
 * the scene. Start builds a fresh game from an inline template and runs one empty frame before
 * handing it over. One test writes pieces straight into the board, while the other steers a real
 * piece and lets frames pass until it has landed.
 */
#include <gtest/gtest.h>

#include "game/tools/prototype/Gamemanager.h"
#include "support/Make.h"

namespace game::block_prototype::falling_blocks_test {

Gamemanager& Start() {
    auto& game =
        Make<Gamemanager>(R"({ "block_prototype::Gamemanager": { "cube": "Tests/Prototype/Cube", "blocks": ["Tests/Prototype/LeftHook"] } })");
    Frame::Run(0);
    return game;
}

TEST(FallingBlocksTest, FullRowsCollapseAndScoreByTheLevelBefore) {
    Gamemanager& game = Start();
    const BlockMatrix upright = BlockMatrix::Parse({"1000", "1000", "1000", "1000"});
    // Each round stands ten bars side by side in columns 13 to 4, and the tenth completes four
    // rows at once. Three rounds make 30 pieces and 12 lines.
    for (int round = 0; round < 3; ++round)
        for (int column = 13; column >= 4; --column) game.setBlock(upright, column, 4, true);
    EXPECT_EQ(game.linesCleared, 12);
    EXPECT_EQ(game.level, 2);
    EXPECT_EQ(game.score, 30 * 8 + 1200 + 1200 + 2400);
}

TEST(FallingBlocksTest, APieceLandsWhereItWasSeenAfterItsTurns) {
    for (int turns = 0; turns < 4; ++turns) {
        Gamemanager& game = Start();
        const Ref<Block> piece = SceneObject::FindFirst<Block>();
        for (int i = 0; i < turns; ++i) game.rorButton();
        for (int i = 0; i < 9; ++i) game.leftButton();
        game.dropButton();
        std::vector<Vector3> seen;
        while (piece) {
            // Emptied on every frame, so that after the loop it holds the places from the last
            // frame in which the piece existed.
            seen.clear();
            for (const auto& cell : piece->object().children()) seen.push_back(cell->Find("Box")->position());
            Frame::Run(0.01f);
        }
        const auto cubes = SceneObject::FindAllTagged("Cube");
        ASSERT_EQ(cubes.size(), 4u);
        for (std::size_t i = 0; i < 4; ++i) EXPECT_LT(Distance(cubes[i]->Find("Box")->position(), seen[i]), 1e-3f) << turns;
        // Without this the next round would also find the old game's cubes by their tag.
        ClearScene();
    }
}

}  // namespace game::block_prototype::falling_blocks_test
