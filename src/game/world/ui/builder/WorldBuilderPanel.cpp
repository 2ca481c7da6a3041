/*
 * Holds the one choice that the player can have across blocks, machines, paints and paint tools,
 * and announces it to the builders through events. The handlers of a new choice set currentItemVO
 * first, then let ReloadEditMode clear the lists that don't fit the mode, and dispatch their event
 * last. That order matters, because ReloadEditMode reads currentItemVO to decide whether the paint
 * list keeps its selection. Tabs go through ShowTab, which joins the builder's mode and the tab
 * into the id of a list.
 */
#include "game/world/ui/builder/WorldBuilderPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/data/EnumTable.h"
#include "engine/object/Register.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/ItemKinds.h"
#include "game/data/PlayerManager.h"
#include "game/ui/InstantiatePanel.h"
#include "game/world/ui/builder/WorldBuilderObjectActionPanel.h"
#include "game/world/ui/builder/WorldBuilderPaintPanel.h"

namespace game {

REGISTER(WorldBuilderPanel)

static constexpr EnumTable<WorldBuilderPanelTab, std::string_view> TAB_IDS({"", "block", "action", "machine", "house", "monster", "inventory",
                                                                            "paint"});

WorldBuilderPanel& WorldBuilderPanel::GeneratePanel() { return InstantiatePanel<WorldBuilderPanel>("UI/Builder/WorldBuilderPanel"); }

void WorldBuilderPanel::Init() {
    BasePanel::Init();
    buttonTabs->Init();
    buttonTabs->EventSelectTab = Call<&WorldBuilderPanel::EventSelectTab>(this);
    builderListUI->Init();
    builderListUI->EventSelectItem = Call<&WorldBuilderPanel::EventSelectItem>(this);
    machineListUI->Init();
    machineListUI->EventSelectItem = Call<&WorldBuilderPanel::EventSelectMachine>(this);
    paintPanel->Init(*this);
    objectActionPanel->Init();
    if (helpPanel) {
        helpPanel->Init();
        helpPanel->btnActionCollider->EventClick.Add(Call<&WorldBuilderPanel::DeselectObject>(this));  // its buttons would cover the text
    }
    ReloadEditMode(WorldBuilderEditMode::NONE, true);
}

void WorldBuilderPanel::AddEvents() {
    Listen(BuilderEventId::STOP_EDIT_MODE, Call<&WorldBuilderPanel::EventStopEditMode>(this));
    Listen(PlayerManager::EVENT_INVENTORY_ITEM_UPDATE, Call<&WorldBuilderPanel::EventInventoryItemUpdate>(this));
}

void WorldBuilderPanel::Show() {
    BasePanel::Show();
    // The action panel comes back by itself as soon as it hears of a selected object.
    objectActionPanel->Hide();
    // The machines may have changed while the panel was hidden. For other tabs this can wait,
    // since ShowTab rebuilds the list when the inventory tab is opened.
    if (currentTab == WorldBuilderPanelTab::INVENTORY) machineListUI->RebuildList();
}

void WorldBuilderPanel::Hide() {
    ReloadEditMode(WorldBuilderEditMode::NONE, true);
    DeselectCurrentItem(true);
    BasePanel::Hide();
}

void WorldBuilderPanel::OnUIClickClose() {
    BasePanel::OnUIClickClose();
    // Every mode other than BUILDER_GLOBAL, NONE included, is reported as the machine builder.
    const bool isGlobal = currentMode == WorldHandleMode::BUILDER_GLOBAL;
    EventManager::DispatchEvent(isGlobal ? WorldEventId::CHECK_BUILDER_GLOBAL_MODE_TRIGGER : WorldEventId::CHECK_BUILDER_MACHINE_MODE_TRIGGER,
                                PanelState::HIDE);
    Audio::Play("ui_exit");
}

// ---- Tabs

void WorldBuilderPanel::SetMode(WorldHandleMode p_builderMode) {
    // Setting the same mode again keeps the open tab. A real change goes back to the blocks.
    if (p_builderMode == currentMode) return;
    currentMode = p_builderMode;
    buttonTabs->SetListButtons(p_builderMode == WorldHandleMode::BUILDER_MACHINE ? 1 : 0);
    // Forced, because BLOCK may be open already while its list has to change, for example from
    // "global_block" to "machine_block".
    ShowTab(WorldBuilderPanelTab::BLOCK, true);
}

void WorldBuilderPanel::ShowTab(WorldBuilderPanelTab p_tab, bool p_force) {
    using enum WorldBuilderPanelTab;
    if (p_tab == currentTab && !p_force) return;
    // Has to happen while editMode and currentItemVO still describe the paint, before another tab
    // is shown.
    if (currentTab == PAINT) LeavePaints();
    currentTab = p_tab;
    const std::string id(TAB_IDS[p_tab]);
    buttonTabs->SelectTab(id, false);
    tabPaint->SetActive(p_tab == PAINT);
    tabMachineList->SetActive(p_tab == INVENTORY);
    // Exactly one of the three contents is active. NONE falls to the item list, but then subPanel
    // is switched off.
    tabItemList->SetActive(p_tab != PAINT && p_tab != INVENTORY);
    subPanel->SetActive(p_tab != NONE);
    // In BUILDER_GLOBAL the tab HOUSE gives "global_" + "house", so the list "global_house" is
    // shown. The paint tab has lists of its own and leaves this one alone.
    if (p_tab == INVENTORY) machineListUI->RebuildList();
    else if (p_tab != PAINT) builderListUI->SwitchList((currentMode == WorldHandleMode::BUILDER_GLOBAL ? "global_" : "machine_") + id, false);
}

// Takes off the paint or the tool that is in use.
void WorldBuilderPanel::LeavePaints() {
    // PAINT_COLOR with an item is a paint from the list, which the deselection below takes care
    // of. Without an item it is the bucket.
    const bool isTool = !currentItemVO && (editMode == WorldBuilderEditMode::PAINT_COLOR || editMode == WorldBuilderEditMode::PAINT_CLEAR);
    // Toggling the mode that is already on switches it off and tells the builders.
    if (isTool) TogglePaintTool(editMode);
    paintPanel->paintListUI->DeselectCurrentItem(true);
}

// A missing button is looked up as "", the id of NONE, which hides the sub panel.
void WorldBuilderPanel::EventSelectTab(const Ref<BaseButtonUI>& p_button) { ShowTab(TAB_IDS.Find(p_button ? p_button->id : ""), false); }

WorldBuilderPanelTab WorldBuilderPanel::GetTabFromItem(const std::string& p_itemId) const {
    const auto list = builderListUI->GetListFromItem(p_itemId);
    // Only the part after the last "_" counts: "global_block" and "machine_block" both give BLOCK.
    return list ? TAB_IDS.Find(Split(list->id, "_").back()) : WorldBuilderPanelTab::NONE;
}

// ---- Selection. Lists that are deselected here raise no event while that of a new choice is being dispatched.

void WorldBuilderPanel::ReloadEditMode(WorldBuilderEditMode p_mode, bool p_throwEvent) {
    using enum WorldBuilderEditMode;
    const bool isPaint = p_mode == PAINT_COLOR || p_mode == PAINT_TEXTURE || p_mode == PAINT_DECAL;
    editMode = p_mode;
    if (p_mode != BUILD) builderListUI->DeselectCurrentItem(p_throwEvent);
    if (p_mode != BUILD) machineListUI->DeselectCurrentItem(p_throwEvent);
    // The bucket and the eraser work without an item, so they clear the paint list although their
    // modes are paint modes.
    if (!isPaint || !currentItemVO) paintPanel->paintListUI->DeselectCurrentItem(p_throwEvent);
    builderListUI->ClearStoreSelectedItems();  // what was chosen in another tab is not in the player's hand any more
    editMode = p_mode;                         // a listener may have changed it
    paintPanel->ReloadEditMode(p_mode, currentItemVO != nullptr);
}

void WorldBuilderPanel::DeselectCurrentItem(bool p_throwEvent) {
    currentItemVO = nullptr;
    builderListUI->DeselectCurrentItem(p_throwEvent);
    paintPanel->paintListUI->DeselectCurrentItem(p_throwEvent);
    machineListUI->DeselectCurrentItem(p_throwEvent);
}

void WorldBuilderPanel::EventSelectItem(WorldBuilderItemUI& p_view, bool p_selected) {
    currentItemVO = p_selected ? p_view.itemData : nullptr;
    // In BUILD mode ReloadEditMode leaves both build lists alone, so the other one has to be
    // cleared here. It is done silently, as its handler would set currentItemVO to null and the
    // mode to NONE in the middle of this choice.
    machineListUI->DeselectCurrentItem(false);
    ReloadEditMode(p_selected ? WorldBuilderEditMode::BUILD : WorldBuilderEditMode::NONE, false);
    EventManager::DispatchEvent(BuilderEventId::UI_SELECT_BUILD_OBJECT, editMode, p_selected, p_view.itemData);
}

void WorldBuilderPanel::EventSelectMachine(WorldBuilderItemMachineUI& p_view, bool p_selected) {
    // A machine is not an ItemVO, so it travels only in the event, and currentItemVO stays empty
    // even while a machine is selected.
    currentItemVO = nullptr;
    builderListUI->DeselectCurrentItem(false);
    ReloadEditMode(p_selected ? WorldBuilderEditMode::BUILD : WorldBuilderEditMode::NONE, false);
    EventManager::DispatchEvent(BuilderEventId::UI_SELECT_BUILD_MACHINE, editMode, p_selected, p_view.itemData);
}

void WorldBuilderPanel::EventSelectMaterialItem(WorldBuilderItemUI& p_view, bool p_selected) {
    const auto paint = p_view.itemData.As<PaintMaterialVO>();
    // Whatever in the paint list is not a PaintMaterialVO counts as a decal.
    const WorldBuilderEditMode mode = !paint                   ? WorldBuilderEditMode::PAINT_DECAL
                                      : paint->isChangeTexture ? WorldBuilderEditMode::PAINT_TEXTURE
                                                               : WorldBuilderEditMode::PAINT_COLOR;
    currentItemVO = p_selected ? p_view.itemData : nullptr;
    ReloadEditMode(p_selected ? mode : WorldBuilderEditMode::NONE, false);
    EventManager::DispatchEvent(BuilderEventId::UI_SELECT_PAINT_ACTION, editMode, p_selected, paint);
}

// The bucket begins with white, the eraser needs no paint.
void WorldBuilderPanel::TogglePaintTool(WorldBuilderEditMode p_mode) {
    // A second click on the same tool puts it away. With the eraser in use, another click on it
    // gives false here, the mode becomes NONE, and the event says that nothing is selected.
    const bool isOn = editMode != p_mode;
    // Cleared before the mode is reloaded, so that the paint list loses its mark and the bucket
    // can light up.
    currentItemVO = nullptr;
    ReloadEditMode(isOn ? p_mode : WorldBuilderEditMode::NONE, true);
    const PaintChoice paint = p_mode == WorldBuilderEditMode::PAINT_COLOR ? PaintChoice(Color()) : PaintChoice();
    EventManager::DispatchEvent(BuilderEventId::UI_SELECT_PAINT_ACTION, editMode, isOn, paint);
}

void WorldBuilderPanel::EventChangePaintColor(const Color& p_color) {
    if (editMode != WorldBuilderEditMode::PAINT_COLOR) return EventSelectPaintBucket();
    EventManager::DispatchEvent(BuilderEventId::UI_SELECT_PAINT_ACTION, editMode, true, p_color);
}

void WorldBuilderPanel::DeselectObject() {
    // While something is in hand, the builders are not disturbed. Otherwise they get an event with
    // no mode and no paint.
    if (editMode == WorldBuilderEditMode::NONE)
        EventManager::DispatchEvent(BuilderEventId::UI_SELECT_PAINT_ACTION, WorldBuilderEditMode::NONE, false, std::monostate());
}

void WorldBuilderPanel::EventStopEditMode() {
    DeselectCurrentItem(true);
    ReloadEditMode(WorldBuilderEditMode::NONE, true);
    ReloadMachines();
}

void WorldBuilderPanel::ReloadItem(const Shared<ItemVO>& p_item) {
    // Both lists are asked, since the item may be a block or a paint.
    builderListUI->ReloadItem(p_item);
    paintPanel->paintListUI->ReloadItem(p_item);
}

void WorldBuilderPanel::EventInventoryItemUpdate(const Shared<ItemVO>& p_item, int) {
    ReloadItem(p_item);
    ReloadMachines();
}

void WorldBuilderPanel::ReloadMachines() {
    // With 3 machines listed and 2 owned, one is gone and the list is rebuilt. Equal numbers leave
    // the list as it is, so an update of some other item doesn't rebuild it.
    const bool isMachineGone = machineListUI->config->allItems().size() > MachineInventory::instance().items.size();
    if (currentTab == WorldBuilderPanelTab::INVENTORY && isMachineGone) machineListUI->RebuildList();
}

}  // namespace game
