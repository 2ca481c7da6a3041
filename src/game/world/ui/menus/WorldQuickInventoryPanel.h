#pragma once

#include "game/ui/BaseListTabButtonsUI.h"
#include "game/world/ui/WorldBaseMenuPanel.h"
#include "game/world/ui/menus/WorldQuickInventoryListUI.h"

namespace game {

// A tabbed list of the player's items, to drag them into the world. The realm's HUD has it switched off: even Show hides it.
class WorldQuickInventoryPanel : public WorldBaseMenuPanel {
    EXPOSE(WorldQuickInventoryPanel, WorldBaseMenuPanel, tabButtons, inventoryListUI, itemPanel, panelArrow, btnHide)
public:
    Ref<BaseListTabButtonsUI> tabButtons;  // the ids of the buttons are those of the lists
    Ref<WorldQuickInventoryListUI> inventoryListUI;
    Ref<SceneObject> itemPanel;   // shown while a tab is selected
    Ref<SceneObject> panelArrow;  // points at that tab
    Ref<SceneObject> btnHide;     // takes the place of the menu's button while it is open

    void Init() override;
    void AddEvents() override;
    void Show() override { Hide(); }
    void ShowMenu(bool p_show) override;

private:
    void EventSelectTab(const Ref<BaseButtonUI>& p_button);
    void EventSelectItem(WorldQuickInventoryItemUI& p_item, bool p_selected);
    void EventInventoryItemUpdate(const Shared<ItemVO>& p_item, int p_amount);
};

}  // namespace game
