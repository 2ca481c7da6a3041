/*
 * Checks a column of terrain, which is a list of runs from the bottom up, each stored as the
 * height where it ends and its material. Make and Show turn such a list from and into text, so
 * that a test can state a column before and after a change on one line. The tests cover how given
 * runs are tidied, how density and ground are read at a height, and how a column is changed,
 * either by flattening it or through cells of one unit. Air is a run with a negative height, and a
 * column ends in ground.
 */
#include "game/terrain/VoxelTerrainDataColumn.h"

#include <gtest/gtest.h>

#include "engine/data/Text.h"

namespace game::voxel_terrain_data_column_test {

// Creates a column from "2.5m2 air4.2m3 6m4": the height at which each run ends, and its material.
VoxelTerrainDataColumn Make(const std::string& p_runs) {
    std::vector<int> runs;
    for (const std::string_view run : Split(p_runs, " ")) {
        if (run.empty()) continue;
        const bool isAir = run.starts_with("air");
        const auto parts = Split(run.substr(isAir ? 3 : 0), "m");
        // Heights are kept in hundredths. Rounding matters, as 4.2f * 100 comes out slightly below
        // 420 and would be cut to 419.
        const int height = static_cast<int>(Round(FromText<float>(parts[0]) * 100));
        // The sign of the height marks air. A run without "m" gets material 1, so "5" means the
        // same as "5m1".
        runs.push_back(VoxelTerrainDataColumn::ConvertDensitiveData(isAir ? -height : height, parts.size() > 1 ? FromText<int>(parts[1]) : 1));
    }
    VoxelTerrainDataColumn column;
    // SetData tidies the runs, so the column may hold fewer of them than the text names.
    column.SetData(runs);
    return column;
}

// The reverse of Make, except that the material is always written: "5" comes back as "5m1".
std::string Show(const VoxelTerrainDataColumn& p_column) {
    std::vector<std::string> runs;
    for (const int run : p_column.data()) {
        const float height = VoxelTerrainDataColumn::ConvertHeightData(run);
        // The material takes up the lowest five bits. This also works for air, because the
        // material is added to the negative height and the lowest bits are the same as for ground.
        runs.push_back(Text(height < 0 ? "air" : "", std::abs(height), "m", run & 31));
    }
    return Join(runs, " ");
}

TEST(VoxelTerrainDataColumnTest, EndsInGroundWhateverItIsGiven) {
    // A run is the height in hundredths times 32 plus the material: 15 * 32 + 1 = 481, and for air
    // -150 * 32 + 1 = -4799.
    EXPECT_EQ(VoxelTerrainDataColumn(0.15f, 1).data()[0], 481);
    EXPECT_EQ(VoxelTerrainDataColumn::ConvertDensitiveData(-150, 1), -4799);
    // Adjacent runs of air become one that ends at the higher of the two, and air at the top is
    // dropped. Where no ground remains, a single run of height 0 and material 1 takes its place,
    // so a column is never empty.
    for (const auto& [given, kept] : std::initializer_list<std::pair<const char*, const char*>>{
             {"", "0m1"},
             {"air2 air3", "0m1"},
             {"air2 air3 5 air6", "air3m1 5m1"},
             {"1m2 air2 3m2 air4 5m2", "1m2 air2m1 3m2 air4m1 5m2"},
         })
        EXPECT_EQ(Show(Make(given)), kept) << given;
    VoxelTerrainDataColumn raised = Make("air3 4");
    // A run that ends where the top already is adds nothing and is refused. One that ends higher
    // is taken, even if its material differs.
    EXPECT_FALSE(raised.AddData(VoxelTerrainDataColumn::ConvertDensitiveData(400, 2)));
    EXPECT_TRUE(raised.AddData(VoxelTerrainDataColumn::ConvertDensitiveData(500, 2)));
    EXPECT_EQ(Text(raised.minHeight(), " ", raised.maxHeight()), "3 5");
}

TEST(VoxelTerrainDataColumnTest, DistinguishesGroundFromAir) {
    const VoxelTerrainDataColumn column = Make("2.5m2 air4.2m3 6m4");
    std::string found;
    for (const float height : {2.5f, 2.51f, 3.f, 3.5f, 4.f, 4.5f, 5.5f, 6.5f, 7.f})
        found += Text(column.GetDensity(height), "m", column.GetMaterial(height), " ");
    // Within the column, density is the distance to the end of the run around the place, in
    // hundredths, limited to 100 and negative in air: at 3.5 the air ends 0.7 higher, which gives
    // -70. Above the top it counts down from there, with the top's material. A run includes its
    // own end, so 2.5 still has material 2.
    EXPECT_EQ(found, "0m2 -100m3 -100m3 -70m3 -20m3 100m4 50m4 -50m4 -100m4 ");
    EXPECT_TRUE(column.IsGroundSolid(6));
    EXPECT_FALSE(column.IsGroundSolid(6.01f));
}

TEST(VoxelTerrainDataColumnTest, FindsTheGroundNearAPlace) {
    struct Case {
        const char* column;
        float target;
        bool onlySurface;
        int distance;
        const char* found;
    };
    // The third and the second case differ only in the distance. The top at 3 is 2.5 above the
    // place, which is within 3 but not within 2, so the place itself is returned unless only a
    // surface will do. In the first case the ground lies 5 below and is found all the same.
    for (const Case& test : std::initializer_list<Case>{
             {"15", 20, false, 3, "15m1"},
             {"3m2", 0.5f, false, 3, "3m2"},
             {"3m2", 0.5f, false, 2, "0.5m2"},
             {"3m2", 0.5f, true, 2, "3m2"},
             {"2m2 air4 9m3", 3, false, 3, "2m2"},  // in a cave
             {"2m2 air4 9m3", 5, true, 3, "2m3"},
             {"air4 9m3", 2, false, 3, "0m0"},  // below all solid runs
         }) {
        const auto ground = Make(test.column).GetGround(test.target, test.onlySurface, test.distance);
        EXPECT_EQ(Text(ground.height, "m", ground.material), test.found) << test.column << " at " << test.target;
    }
}

TEST(VoxelTerrainDataColumnTest, IsCutOffOrRaisedToAHeight) {
    struct Case {
        const char* column;
        float height;
        const char* changed;
    };
    // What lies above the height is removed. If the height falls into air, that run turns into
    // ground and keeps its material, which is why the second case ends in "2m1". In the first case
    // the material equals that of the ground below, and the two merge into one run.
    for (const Case& test : std::initializer_list<Case>{
             {"1m2 air3m2 5m2 air6m2 8m2", 2, "2m2"},
             {"1m2 air3m1 5m2", 2, "1m2 2m1"},
             {"3m2", 4, "4m2"},
             {"3m2", 3, "3m2"},
             {"1m3 2m4 2.3m1", 1.5f, "1m3 1.5m4"},  // removing the top run exposes the one below
             {"1m3 2m4 2.3m1", 2.6f, "1m3 2m4 2.6m1"},
         }) {
        VoxelTerrainDataColumn column = Make(test.column);
        column.FlattenHeight(test.height);
        EXPECT_EQ(Show(column), test.changed) << test.column << " to " << test.height;
    }
    for (int i = 1; i <= 15000; ++i) {  // every height that is read back can be stored again
        const float height = static_cast<float>(i) * 0.01f;
        VoxelTerrainDataColumn column;
        column.FlattenHeight(height);
        // The comparison is exact, so storing a height must round to the nearest hundredth.
        // Cutting it off would lose a hundredth at some heights.
        ASSERT_EQ(column.maxHeight(), height);
    }
}

TEST(VoxelTerrainDataColumnTest, IsChangedCellByCell) {
    const auto densities = [](const char* p_column, int p_count, int p_start = 0) {
        std::string text;
        for (const auto& cell : Make(p_column).ExportDensitive(p_start, p_count)) text += Text(cell.density, " ");
        return text;
    };
    // A cell holds the density at its whole height: the surface at 2.5 gives 50 at 2 and -50 at 3.
    EXPECT_EQ(densities("2.5m2", 6), "100 100 50 -50 -100 -100 ");
    // A surface exactly on a cell gives -1 and not 0, so that the sign still separates air from
    // ground.
    EXPECT_EQ(densities("3", 6), "100 100 100 -1 -100 -100 ");
    EXPECT_EQ(densities("2.5 air4.2 6", 8), "100 100 50 -50 -20 80 -20 -100 ");
    EXPECT_EQ(densities("air2 3", 5, -2), "100 100 1 -100 1 ") << "below height 0";

    const char* layers = "1.5m3 air2.8m1 4m4 4.3m1";
    VoxelTerrainDataColumn column = Make(layers);
    std::vector<VoxelTerrainDataColumn::Cell> cells = column.ExportDensitive(1, 4);
    column.ApplyDensitiveChange(1, cells);
    // Cells are coarser than the runs, so ends such as 2.8 and 4.3 survive only if cells that
    // haven't changed leave their runs alone.
    EXPECT_EQ(Show(column), "1.5m3 air2.8m1 4m4 4.3m1") << "nothing has changed";
    cells[2] = {-100, 4};  // from 3 to 4
    column.ApplyDensitiveChange(1, cells);
    EXPECT_EQ(Show(column), "1.5m3 air2.8m1 3m4 air4m4 4.3m1");
    cells = column.ExportDensitive(5, 2);
    cells[1] = {60, 2};  // floats in the air
    column.ApplyDensitiveChange(5, cells);
    // The cell at 6 with density 60 becomes ground up to 6.6. The gap between the old top at 4.3
    // and this ground is filled with a run of air.
    EXPECT_EQ(Show(column), "1.5m3 air2.8m1 3m4 air4m4 4.3m1 air6m1 6.6m2");
}

}  // namespace game::voxel_terrain_data_column_test
