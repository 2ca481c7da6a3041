/*
 * Connects the tabs, the item list and the drag controls. Selecting a tab opens its list,
 * selecting an item starts its drag action and closes the menu, and inventory updates reload the
 * item concerned.
 */
#include "game/world/ui/menus/WorldQuickInventoryPanel.h"

#include "engine/object/Register.h"
#include "game/data/PlayerManager.h"
#include "game/world/objects/ui/DragItemUIControl.h"

namespace game {

REGISTER(WorldQuickInventoryPanel)

void WorldQuickInventoryPanel::Init() {
    tabButtons->Init();
    tabButtons->EventSelectTab = Call<&WorldQuickInventoryPanel::EventSelectTab>(this);
    inventoryListUI->Init();
    inventoryListUI->EventSelectItem = Call<&WorldQuickInventoryPanel::EventSelectItem>(this);
    Parent::Init();
    Hide();
}

void WorldQuickInventoryPanel::AddEvents() {
    Listen(PlayerManager::EVENT_INVENTORY_ITEM_UPDATE, Call<&WorldQuickInventoryPanel::EventInventoryItemUpdate>(this));
}

void WorldQuickInventoryPanel::ShowMenu(bool p_show) {
    Parent::ShowMenu(p_show);
    // Deselecting the tab passes a null button to EventSelectTab, which hides the item list.
    if (!p_show) tabButtons->SelectTab(Ref<BaseButtonUI>(), true);
    btnAction->SetActive(!p_show);
    btnHide->SetActive(p_show);
}

void WorldQuickInventoryPanel::EventSelectTab(const Ref<BaseButtonUI>& p_button) {
    itemPanel->SetActive(p_button != nullptr);
    if (!p_button) return;
    inventoryListUI->SwitchList(p_button->id, true);  // the player may hold other things than last time
    if (!panelArrow) return;
    // Only the height follows the tab; the arrow keeps its own x and z.
    const Vector3 place = panelArrow->position();
    panelArrow->SetPosition({place.x, p_button->object().position().y, place.z});
}

void WorldQuickInventoryPanel::EventSelectItem(WorldQuickInventoryItemUI& p_item, bool) {
    const auto drag = p_item.object().Get<DragItemUIControl>();
    // An item that cannot be dragged leaves the menu open.
    if (!drag || !drag->isAllowToDrag) return;
    drag->CheckActionWhenSelect();
    ShowMenu(false);
}

void WorldQuickInventoryPanel::EventInventoryItemUpdate(const Shared<ItemVO>& p_item, int) { inventoryListUI->ReloadItem(p_item); }

}  // namespace game
