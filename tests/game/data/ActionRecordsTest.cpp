/*
 * Checks the stored forms of the action records. Strokes, social actions and builder changes are
 * lines with bars between the fields, and what Parse reads, ToString has to write back unchanged.
 * Blocks are JSON instead, and their current action decides which fields are written.
 */
#include "game/data/ActionRecords.h"

#include <gtest/gtest.h>

#include "game/data/BlockDAO.h"
#include "game/terrain/VoxelTerrainEdit.h"

namespace game::action_records_test {

TEST(ActionRecordsTest, ReadAndWriteTheirTextForm) {
    TerraformActionDAO stroke;
    stroke.Parse("0|1|2.5|0.8|10|4|-3");
    EXPECT_EQ(stroke.editMode, VoxelTerrainEditMode::DIG);
    EXPECT_EQ(stroke.position, (Vector3{10, 4, -3}));
    EXPECT_EQ(stroke.ToString(), "0|1|2.5|0.8|10|4|-3");
    // Refused are another number in front, one field too many and too few fields.
    for (const char* text : {"1|1|2.5|0.8|10|4|-3", "0|1|2.5|0.8|10|4|-3|5", "0|1"}) EXPECT_THROW(stroke.Parse(text), DataError) << text;

    SocialGameActionDAO action;
    action.action = SocialGameActionDAO::THROW_SNOWBALL;
    EXPECT_EQ(action.ToString(), "throwsnow|");

    BuilderActionDAO change;
    // Empty fields have to survive the round trip: a missing texture is held as NO_PAINT and
    // becomes an empty field again.
    change.Parse("0|upd|2|ann_1||1,2,3|0,90,0|1,1,1||x");
    EXPECT_EQ(change.position, (Vector3{1, 2, 3}));
    EXPECT_EQ(change.textureId, BuilderActionDAO::NO_PAINT);
    EXPECT_EQ(change.ToString(), "0|upd|2|ann_1||1,2,3|0,90,0|1,1,1||x");
    EXPECT_THROW(change.Parse("1|upd|2|ann_1||1,2,3|0,90,0|1,1,1||x"), DataError);
}

TEST(ActionRecordsTest, BlocksSerialiseOnlyTheFieldsOfTheirAction) {
    const auto block = BlockDAO::GetNewDAO();
    // Coordinates keep two decimals, and a half is not rounded up here: 0.125 becomes 0.12 and
    // 2.345 becomes 2.34.
    block->Set("ann", "W", BlockDAO::ADD_BLOCK).SetObject("ann_1", "Block_Wood").SetPosition({1.005f, 2.345f, 0.125f}).SetColor(nullptr);
    EXPECT_EQ(block->ToString(),
              R"({"wi":"W","id":"ann_1","i":"Block_Wood","c":"","x":1,"y":2.34,"z":0.12,"rx":0,"ry":0,"rz":0,"sx":1,"sy":1,"sz":1})");
    // The same block now writes its chunk instead of its position, colour, rotation and scale.
    block->action = BlockDAO::REMOVE_BLOCK;
    EXPECT_EQ(block->SetChunk(1, 0, -2).ToString(), R"({"wi":"W","id":"ann_1","cx":1,"cy":0,"cz":-2})");
    // A missing scale counts as 1 on each axis, but without an id there is no block at all.
    EXPECT_EQ(BlockDAO::Load({{"wi", "W"}, {"id", "n"}})->scale, Vector3::ONE);
    EXPECT_FALSE(BlockDAO::Load({{"wi", "W"}}));
}

}  // namespace game::action_records_test
