/*
 * Checks how strokes of the terrain brush change a meadow whose ground lies at 12. EditTerrain
 * finds the chunks that a stroke touches and returns the names of the changed ones, while
 * EditChunk and EditChunk_Terraform change only the chunk they are given. The first two work on
 * the height of the surface, and the last one on the volume, so that it can leave caves and
 * floating ground. Strokes that arrive as records are limited by VoxelTerrainEditParams::Of before
 * they could be used.
 */
#include "game/terrain/VoxelTerrainEdit.h"

#include <gtest/gtest.h>

#include "game/data/ActionRecords.h"
#include "support/DataFolder.h"
#include "support/Make.h"
#include "support/Meadow.h"

namespace game::voxel_terrain_edit_test {

class VoxelTerrainEditTest : public testing::Test {
protected:
    // Returns the names of the changed chunks in one string, which is empty if the stroke had no
    // effect.
    std::string Stroke(VoxelTerrainEditMode p_mode, const Vector3& p_position, float p_size, float p_power) {
        return Join(VoxelTerrainEdit::EditTerrain(ground, {.editMode = p_mode, .position = p_position, .size = p_size, .power = p_power}), " ");
    }
    // Reads a row of heights along x at one z, which shows the profile of a stroke.
    std::string Heights(int p_x, int p_z, int p_count) const {
        std::vector<float> heights;
        for (int i = 0; i < p_count; ++i) heights.push_back(ground.GetTerrainHeight(p_x + i, p_z));
        return Join(heights, " ");
    }

    // Members are created in this order, so the data folder is there before the meadow is made.
    const DataFolder folder;
    VoxelTerrainData& ground = MakeMeadow();
};

TEST_F(VoxelTerrainEditTest, RaisesAndLowersMostInTheMiddle) {
    EXPECT_EQ(Stroke(VoxelTerrainEditMode::DIG, {40, 12, 40}, 4, -0.3f), "2_0_2");
    // The effect shrinks evenly from the centre to nothing at the rim. One step from the centre it
    // is 0.3 * 3 / 4 = 0.225, and 11.775 is kept as 11.77.
    EXPECT_EQ(Heights(36, 40, 9), "12 11.92 11.85 11.77 11.7 11.77 11.85 11.92 12");
    EXPECT_TRUE(ground.GetChunkData({2, 2})->isDataChanged());
    EXPECT_EQ(Stroke(VoxelTerrainEditMode::RAISE, {40, 12, 40}, 1, 1), "2_0_2");
    EXPECT_EQ(Stroke(VoxelTerrainEditMode::LOWER, {40, 12, 40}, 1, 1), "2_0_2") << "which raises as well";
    // With size 1 only the middle column changes, as its neighbors are already on the rim. It goes
    // from 11.7 up by 1 twice.
    EXPECT_EQ(Heights(39, 40, 3), "11.77 13.7 11.77");

    // The position follows the ground, since a stroke too far from the surface does nothing. There
    // are more strokes than needed, so that the limit stops the digging and not the end of the
    // loop.
    for (int i = 0; i < 200; ++i) Stroke(VoxelTerrainEditMode::DIG, {40, ground.GetTerrainHeight(40, 40), 40}, 4, -1);
    EXPECT_FLOAT_EQ(ground.GetTerrainHeight(40, 40), 0.1f);
    for (int i = 0; i < 400; ++i) Stroke(VoxelTerrainEditMode::ADD, {40, ground.GetTerrainHeight(40, 40), 40}, 4, 1);
    EXPECT_GT(ground.GetTerrainHeight(40, 40), 150);
    // Leaves room for a last stroke that begins just below the limit of 150 and ends above it.
    EXPECT_LT(ground.GetTerrainHeight(40, 40), 151.5f);
}

TEST_F(VoxelTerrainEditTest, ReachesAndRebuildsNeighborChunks) {
    // Chunks are 16 columns wide, so column 48 is the first of chunk 3. The surface of chunk 2
    // reaches up to it as well, and so all four chunks around the corner have to be rebuilt.
    EXPECT_EQ(Stroke(VoxelTerrainEditMode::ADD, {48, 12, 48}, 1, 1), "3_0_3 2_0_2 2_0_3 3_0_2") << "their surfaces end at that column";
    EXPECT_EQ(Stroke(VoxelTerrainEditMode::ADD, {16, 12, 8}, 4, 1), "1_0_0 0_0_0");
    EXPECT_EQ(Heights(13, 8, 7), "12.25 12.5 12.75 13 12.75 12.5 12.25") << "without a step between the chunks";
    // The centre of that stroke lies in chunk 1, but this chunk was changed by its rim and must be
    // marked too.
    EXPECT_TRUE(ground.GetChunkData({0, 0})->isDataChanged());

    for (int i = 0; i < 20; ++i) Stroke(VoxelTerrainEditMode::ADD, {34, ground.GetTerrainHeight(34, 24), 24}, 1, 1);
    const float top = ground.GetTerrainHeight(34, 24);
    // Makes sure that the tower stands well above the meadow at 12, or the next check would prove
    // little.
    EXPECT_GT(top, 18);
    Stroke(VoxelTerrainEditMode::FLATTEN, {34, top, 24}, 4, 1);
    // Column 31 belongs to the next chunk, whose ground is far below the stroke. If chunks were
    // chosen by the height of their own ground, this one would be left out.
    EXPECT_GT(ground.GetTerrainHeight(31, 24), top - 4) << "also when the next chunk lies far below";

    const VoxelTerrainEditParams flatten{.editMode = VoxelTerrainEditMode::FLATTEN, .position = {32, 12, 8}, .size = 4, .power = 1, .flatHeight = 20};
    EXPECT_TRUE(VoxelTerrainEdit::EditChunk(ground, {2, 0}, flatten));
    // EditChunk doesn't go on to the neighbors, so the edge at 32 stays a step although the brush
    // reaches beyond it.
    EXPECT_EQ(Heights(30, 8, 4), "12 12 20 20") << "on one chunk alone";

    EXPECT_EQ(Stroke(VoxelTerrainEditMode::ADD, {8, 30, 8}, 4, 1), "") << "above the ground";
    EXPECT_EQ(Stroke(VoxelTerrainEditMode::ADD, {80, 12, 8}, 4, 1), "") << "beyond the terrain";
    EXPECT_EQ(Stroke(VoxelTerrainEditMode::SMOOTH, {8, 12, 8}, 4, 1), "");
    EXPECT_EQ(Stroke(VoxelTerrainEditMode::ADD, {8, 12, 8}, 0, 1), "");
}

TEST_F(VoxelTerrainEditTest, FlattensTowardsWhereThePlayerPoints) {
    Stroke(VoxelTerrainEditMode::ADD, {40, 12, 40}, 1, 2);
    EXPECT_EQ(Stroke(VoxelTerrainEditMode::FLATTEN, {40, 12, 40}, 4, 0.9f), "2_0_2");
    // The brush works at full strength up to its rim, unlike that of ADD. The target is 12.01, and
    // the column at 14 goes 0.9 of the way there: 14 - 0.9 * 1.99 = 12.209, kept as 12.2.
    EXPECT_EQ(Heights(36, 40, 8), "12.01 12.01 12.01 12.01 12.2 12.01 12.01 12.01") << "never on a whole unit";
    Stroke(VoxelTerrainEditMode::FLATTEN, {40, 12, 40}, 4, 0.9f);
    EXPECT_EQ(Stroke(VoxelTerrainEditMode::FLATTEN, {40, 12, 40}, 4, 0.9f), "") << "it is flat by now";
}

TEST_F(VoxelTerrainEditTest, DigsCavesAndBuildsInTheAir) {
    VoxelTerrainEditParams params{.editMode = VoxelTerrainEditMode::DIG, .position = {8, 6, 8}, .size = 3, .power = -1};
    EXPECT_TRUE(VoxelTerrainEdit::EditChunk_Terraform(ground, {0, 0}, params));
    // The cave is closed above and below, so the height of the terrain remains 12 while the middle
    // is air.
    EXPECT_FALSE(ground.IsGroundSolid({8, 6, 8}));
    EXPECT_TRUE(ground.IsGroundSolid({8, 2, 8}));
    EXPECT_TRUE(ground.IsGroundSolid({8, 11, 8}));
    EXPECT_EQ(ground.GetTerrainHeight(8, 8), 12);
    // The parameters are replaced as a whole, so fields that aren't named here return to their
    // defaults.
    params = {.editMode = VoxelTerrainEditMode::ADD, .position = {8, 13, 8}, .size = 3, .power = 1, .material = 5};
    EXPECT_TRUE(VoxelTerrainEdit::EditChunk_Terraform(ground, {0, 0}, params));
    EXPECT_GT(ground.GetTerrainHeight(8, 8), 14);
    EXPECT_EQ(ground.GetTerrainTopMaterial(8, 8), 5);
    EXPECT_EQ(ground.GetColumn(8, 8)->GetMaterial(11.5f), 5) << "and so is what was there";

    // Only the position changes from here on. The stroke still adds material 5, and where all is
    // solid already it must neither report a change nor paint the ground.
    params.position = {40, 5, 40};
    EXPECT_FALSE(VoxelTerrainEdit::EditChunk_Terraform(ground, {2, 2}, params)) << "there is nothing to add deep in the ground";
    EXPECT_EQ(ground.GetColumn(40, 40)->GetMaterial(5), 1);
    params.position = {40, 30, 40};
    EXPECT_TRUE(VoxelTerrainEdit::EditChunk_Terraform(ground, {2, 2}, params)) << "high above all of it";
    EXPECT_TRUE(ground.IsGroundSolid({40, 30.5f, 40}));
    // The added ground floats: the space between it and the meadow is still air.
    EXPECT_FALSE(ground.IsGroundSolid({40, 20, 40}));
}

TEST_F(VoxelTerrainEditTest, OthersCanDoNoMoreThanTheControlsOffer) {
    TerraformActionDAO stroke;
    // The second number selects the mode, the third is the size and the fourth the strength,
    // followed by the position. The size is limited by what the mode allows and the strength to 0
    // to 30.
    stroke.Parse("0|1|4000|-10|8|12|8");
    VoxelTerrainEditParams params = VoxelTerrainEditParams::Of(stroke);
    EXPECT_EQ(Text(params.size, " ", params.strength, " ", params.isMarkChangedChunk), "4 0 False");
    stroke.Parse("0|3|3|1E+30|8|12|8");
    params = VoxelTerrainEditParams::Of(stroke);
    EXPECT_EQ(Text(params.size, " ", params.strength), "3 30");
    stroke.Parse("0|7|4000|3|8|12|8");
    EXPECT_EQ(VoxelTerrainEditParams::Of(stroke).size, 5) << "RAISE has the brush of ADD";
    stroke.Parse("0|99|3|3|8|12|8");
    // An unknown mode gets size 0, and a stroke of that size changes nothing.
    EXPECT_EQ(VoxelTerrainEditParams::Of(stroke).size, 0);
    // Numbers that aren't finite are refused while parsing, because limiting a value to a range
    // doesn't reliably catch them.
    EXPECT_THROW(stroke.Parse("0|1|nan|10|8|12|8"), DataError);
    EXPECT_THROW(stroke.Parse("0|1|4|10|inf|12|8"), DataError);
}

}  // namespace game::voxel_terrain_edit_test
