#pragma once

#include "game/ui/BaseListTabButtonsUI.h"
#include "game/world/objects/builder/BuilderEventId.h"
#include "game/world/realm/WorldController.h"
#include "game/world/ui/WorldBaseMenuPanel.h"
#include "game/world/ui/builder/WorldBuilderLists.h"

namespace game {

class WorldBuilderObjectActionPanel;
class WorldBuilderPaintPanel;

enum class WorldBuilderPanelTab { NONE, BLOCK, ACTION, MACHINE, HOUSE, MONSTER, INVENTORY, PAINT };

// The panel of both builders, with blocks and furniture, machine parts, the player's machines, and paints. It only announces what is selected; the
// builders listen. Only one item is selected at a time, across all lists.
class WorldBuilderPanel : public BasePanel {
    EXPOSE(WorldBuilderPanel, BasePanel, subPanel, tabItemList, tabMachineList, tabPaint, buttonTabs, builderListUI, machineListUI, paintPanel,
           helpPanel, objectActionPanel)
public:
    Ref<SceneObject> subPanel, tabItemList, tabMachineList, tabPaint;
    Ref<BaseListTabButtonsUI> buttonTabs;   // the first set for the realm, the second for machines
    Ref<WorldBuilderListUI> builderListUI;  // its lists are called "global_block", "machine_block" and so on
    Ref<WorldBuilderListMachineUI> machineListUI;
    Ref<WorldBuilderPaintPanel> paintPanel;
    Ref<WorldBaseMenuPanel> helpPanel;
    Ref<WorldBuilderObjectActionPanel> objectActionPanel;

    WorldHandleMode currentMode = WorldHandleMode::NONE;
    WorldBuilderPanelTab currentTab = WorldBuilderPanelTab::NONE;
    Shared<ItemVO> currentItemVO;  // the chosen item or paint
    WorldBuilderEditMode editMode = WorldBuilderEditMode::NONE;

    static WorldBuilderPanel& GeneratePanel();
    void Init() override;
    void AddEvents() override;
    void Show() override;
    void Hide() override;
    void OnUIClickClose() override;

    void SetMode(WorldHandleMode p_builderMode);
    void ShowTab(WorldBuilderPanelTab p_tab, bool p_force);
    void ReloadEditMode(WorldBuilderEditMode p_mode, bool p_throwEvent);
    void DeselectCurrentItem(bool p_throwEvent);
    void ReloadItem(const Shared<ItemVO>& p_item);
    WorldBuilderPanelTab GetTabFromItem(const std::string& p_itemId) const;  // the tab whose list contains the item, or NONE

    // ---- The tools of the paint panel
    void EventSelectMaterialItem(WorldBuilderItemUI& p_view, bool p_selected);
    void EventSelectPaintBucket() { TogglePaintTool(WorldBuilderEditMode::PAINT_COLOR); }
    void EventSelectPaintEraser() { TogglePaintTool(WorldBuilderEditMode::PAINT_CLEAR); }
    void EventChangePaintColor(const Color& p_color);  // changes the bucket's color; when the bucket is not in use, selects it with white

private:
    void EventSelectTab(const Ref<BaseButtonUI>& p_button);
    void EventSelectItem(WorldBuilderItemUI& p_view, bool p_selected);
    void EventSelectMachine(WorldBuilderItemMachineUI& p_view, bool p_selected);
    void TogglePaintTool(WorldBuilderEditMode p_mode);
    void LeavePaints();
    void DeselectObject();
    void EventStopEditMode();
    void EventInventoryItemUpdate(const Shared<ItemVO>& p_item, int p_amount);
    void ReloadMachines();
};

}  // namespace game
