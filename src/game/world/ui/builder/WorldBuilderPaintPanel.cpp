/*
 * Runs the paint tabs and shows which paint tool is in use, while the builder panel holds the
 * actual choice. Paints selected in the list and clicks on the bucket or eraser go to the builder
 * panel, which then calls ReloadEditMode here to update the buttons. Init must run first, since it
 * sets the builder panel that the clicks need.
 */
#include "game/world/ui/builder/WorldBuilderPaintPanel.h"

#include <algorithm>

#include "engine/data/EnumTable.h"
#include "engine/data/Style.h"
#include "engine/object/Register.h"
#include "game/world/ui/builder/WorldBuilderPanel.h"

namespace game {

REGISTER(WorldBuilderPaintPanel)

static constexpr EnumTable<WorldBuilderPaintTab, std::string_view> PAINT_TAB_IDS({"color", "texture", "decal"});

void WorldBuilderPaintPanel::Init(WorldBuilderPanel& p_builderPanel) {
    builderPanel = &p_builderPanel;
    paintTabs->Init();
    paintTabs->EventSelectTab = Call<&WorldBuilderPaintPanel::EventSelectTab>(this);
    paintListUI->Init();
    paintListUI->EventSelectItem = Call<&WorldBuilderPanel::EventSelectMaterialItem>(&p_builderPanel);
    // Forced, because currentTab already starts as COLOR and an unforced call would return without
    // filling the list.
    ShowTab(WorldBuilderPaintTab::COLOR, true);
}

void WorldBuilderPaintPanel::ShowTab(WorldBuilderPaintTab p_tab, bool p_force) {
    if (p_tab == currentTab && !p_force) return;
    paintListUI->DeselectCurrentItem(true);
    // Set before the tab button is selected, so a tab event for the same tab would end at the
    // check above.
    currentTab = p_tab;
    const std::string id(PAINT_TAB_IDS[p_tab]);
    paintTabs->SelectTab(id, false);
    paintListUI->SwitchList(id, false);
}

void WorldBuilderPaintPanel::EventSelectTab(const Ref<BaseButtonUI>& p_button) { ShowTab(PAINT_TAB_IDS.Find(p_button ? p_button->id : ""), false); }

void WorldBuilderPaintPanel::ReloadEditMode(WorldBuilderEditMode p_mode, bool p_hasPaint) {
    const auto lookOf = [](bool p_isOn) { return FindColor(p_isOn ? "goodLight" : "raised"); };
    btnEraser->color = lookOf(p_mode == WorldBuilderEditMode::PAINT_CLEAR);
    // A plain paint from the list uses PAINT_COLOR too. The bucket lights up only when that mode
    // has no paint behind it.
    btnBucket->color = lookOf(p_mode == WorldBuilderEditMode::PAINT_COLOR && !p_hasPaint);
}

void WorldBuilderPaintPanel::OnUIClickBucket() { builderPanel->EventSelectPaintBucket(); }
void WorldBuilderPaintPanel::OnUIClickEraser() { builderPanel->EventSelectPaintEraser(); }

}  // namespace game
