/*
 * Builds a two-cell crafting panel from a JSON template, taps a cell and then fills that cell
 * twice, first with an item that has a model and then with one that has none. The tap supplies the
 * cell that the rest of the test works on, so the selection callback has to be set before it. The
 * pattern read back from the grid depends on item ids, not on whether a model is shown.
 */
#include <gtest/gtest.h>

#include "game/core/LayerHelper.h"
#include "game/world/objects/ui/WorldCraftingGridPanel.h"
#include "support/Make.h"

namespace game::world_crafting_grid_test {

TEST(WorldCraftingGridTest, ShowsWhatLiesInItsCellsAndReadsItBack) {
    auto& grid = Make<WorldCraftingGridPanel>(R"({
        "WorldCraftingGridPanel": { "gridItems": "*" },
        "/1": { "WorldCraftingGridItem": {}, "TouchArea": { "click": "OnUISelectThis" } },
        "/2": { "WorldCraftingGridItem": {}, "TouchArea": { "click": "OnUISelectThis" } },
    })");
    grid.Init();
    Ref<WorldCraftingGridItem> touched;
    grid.EventSelectGridItem = [&touched](WorldCraftingGridItem& p_cell) { touched = &p_cell; };
    Touch(grid.gridItems[1]->object());
    ASSERT_EQ(touched, grid.gridItems[1]);
    EXPECT_EQ(grid.GetGridPattern(), (std::vector<std::string>{"", ""}));

    const auto wood = std::make_shared<ItemVO>(), air = std::make_shared<ItemVO>();
    wood->id = "Wood";
    wood->modelTemplatePath = "UI/Common/IconButton";  // any template will do
    wood->craftingTransform = {Vector3::ONE * 3, {0, 1, 0}, {0, 90, 0}};
    air->id = "Air";
    touched->SetGridItem(wood);
    EXPECT_EQ(touched->itemObject->localPosition(), (Vector3{0, 1, 0}));
    EXPECT_EQ(touched->itemObject->localScale(), Vector3::ONE * 3);
    EXPECT_EQ(touched->itemObject->layer, LayerHelper::LAYER_UI);

    // This reference outlives the swap below, so after one frame it can show that the old model is
    // really gone and not merely detached from the cell.
    const Ref<SceneObject> model = touched->itemObject;
    touched->SetGridItem(air);
    Frame::Run(0);
    EXPECT_FALSE(model || touched->itemObject) << "an item without a model is there all the same";
    EXPECT_EQ(grid.GetGridPattern(), (std::vector<std::string>{"", "Air"}));
}

}  // namespace game::world_crafting_grid_test
