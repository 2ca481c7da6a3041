// Only one item is selected in all lists of the builder panel, and each change is reported once.
#include "game/world/ui/builder/WorldBuilderPanel.h"

#include <gtest/gtest.h>

#include "engine/data/Names.h"
#include "game/core/StorageManager.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/world/ui/builder/WorldBuilderPaintPanel.h"
#include "support/Make.h"

namespace game::world_builder_panel_test {

// Taps items and tools in the builder panel and compares the exact sequence of reports that
// follows. The fixture writes each selection event into one string, and Take returns that string
// and empties it, so every check sees what happened since the last one. The test is one long run:
// each step starts from what the step before left in hand, so steps cannot be moved about freely.
class WorldBuilderPanelTest : public testing::Test {
protected:
    WorldBuilderPanelTest() {
        ItemManager::Initialise();
        PlayerManager::Initialise();
        panel = &WorldBuilderPanel::GeneratePanel();
        panel->Show();
        panel->SetMode(WorldHandleMode::BUILDER_GLOBAL);
        // Writes the mode and a sign for selected or not, such as "BUILD+ " or "NONE- ". The item
        // is ignored, so both kinds of event can share this listener.
        const auto note = [this](WorldBuilderEditMode p_mode, bool p_isSelected, const auto&) {
            told += Text(NameOf(p_mode), p_isSelected ? "+ " : "- ");
        };
        listeners.Add(BuilderEventId::UI_SELECT_BUILD_OBJECT, note);
        listeners.Add(BuilderEventId::UI_SELECT_PAINT_ACTION, note);
    }
    // The scene goes while the members still exist, so a report made during the clearing still
    // finds its string.
    ~WorldBuilderPanelTest() override { ClearScene(); }

    template <class List> void Tap(const List& p_list, const char* p_item) { p_list->GetItem(p_item)->OnUISelectThis(); }
    // The exchange leaves an empty string behind; without that, old reports would turn up in later
    // checks.
    std::string Take() { return std::exchange(told, ""); }

    Ref<WorldBuilderPanel> panel;
    std::string told;
    EventListeners listeners;
};

TEST_F(WorldBuilderPanelTest, ChoicesReplaceEachOther) {
    Tap(panel->builderListUI, "Block_Wood");
    EXPECT_EQ(Take(), "BUILD+ ");
    Tap(panel->builderListUI, "Block_Wood");
    EXPECT_EQ(Take(), "NONE- ") << "a second tap puts it away";
    Tap(panel->builderListUI, "Block_Wood");
    Take();
    panel->ShowTab(WorldBuilderPanelTab::HOUSE, false);
    Tap(panel->builderListUI, "Furniture_Chair");
    // One report only: the chair replaces the wood without a NONE- in between.
    EXPECT_EQ(Take(), "BUILD+ ");
    panel->ShowTab(WorldBuilderPanelTab::BLOCK, false);
    EXPECT_FALSE(panel->builderListUI->currentItemData) << "the other one has replaced it";
    panel->ShowTab(WorldBuilderPanelTab::PAINT, false);
    EXPECT_EQ(Take(), "") << "a block stays in hand in all tabs";

    panel->EventSelectPaintBucket();
    panel->EventSelectPaintBucket();
    EXPECT_EQ(Take(), "PAINT_COLOR+ NONE- ");
    panel->EventSelectPaintBucket();
    // Going from the bucket to the eraser is a direct change too. Only a second tap on the same
    // tool puts it away.
    panel->EventSelectPaintEraser();
    EXPECT_EQ(Take(), "PAINT_COLOR+ PAINT_CLEAR+ ");
    // Choosing a colour takes the place of the eraser and starts painting by itself. The bucket
    // button then puts it away, and a tap on the same colour has to bring it back, so the reports
    // end with PAINT_COLOR+.
    Tap(panel->paintPanel->paintListUI, "Color_Ocean");
    panel->EventSelectPaintBucket();
    Tap(panel->paintPanel->paintListUI, "Color_Ocean");
    EXPECT_EQ(Take(), "PAINT_COLOR+ NONE- NONE- PAINT_COLOR+ ");
    // Unlike a block, which stays in hand through the outer tabs, a colour is put away when the
    // paint page turns to decals.
    panel->paintPanel->ShowTab(WorldBuilderPaintTab::DECAL, false);
    EXPECT_EQ(Take(), "NONE- ");
    Tap(panel->paintPanel->paintListUI, "Decal_Star");
    EXPECT_EQ(Take(), "PAINT_TEXTURE+ ");
    // The order to stop comes from outside the panel, which must both report it and forget its own
    // mode.
    EventManager::DispatchEvent(BuilderEventId::STOP_EDIT_MODE);
    EXPECT_EQ(Take(), "NONE- ");
    EXPECT_EQ(panel->editMode, WorldBuilderEditMode::NONE);
}

}  // namespace game::world_builder_panel_test
