#include "game/world/ui/menus/WorldQuickInventoryListUI.h"

#include "engine/object/Register.h"
#include "game/data/PlayerInventory.h"
#include "game/world/objects/ui/DragItemUIControl.h"

namespace game {

REGISTER(WorldQuickInventoryItemUI)
REGISTER(WorldQuickInventoryListUI)

void WorldQuickInventoryItemUI::SetItemData(const Shared<ItemVO>& p_item) {
    Parent::SetItemData(p_item);
    if (const auto drag = object().Get<DragItemUIControl>(); drag && drag->itemData) drag->itemData->itemVO = p_item;
}

void WorldQuickInventoryListUI::RebuildList() {
    if (config && config->id == "food") config->SetItems(PlayerInventory::instance().GetListItem({ItemType::FOOD, ItemType::PET_TOY}, false));
    Parent::RebuildList();
}

void WorldQuickInventoryListUI::ReloadStoreSelectedItem() {
    ClearStoreSelectedItems();
    currentSelected = nullptr;
    currentItemData = nullptr;
}

}  // namespace game
