/*
 * Refreshes the lists that depend on the player's belongings before the base class builds their
 * rows, and keeps each row's drag control on the item it shows.
 */
#include "game/world/ui/menus/WorldQuickInventoryListUI.h"

#include "engine/object/Register.h"
#include "game/data/PlayerInventory.h"
#include "game/pets/PetItems.h"
#include "game/world/objects/ui/DragItemUIControl.h"

namespace game {

REGISTER(WorldQuickInventoryItemUI)
REGISTER(WorldQuickInventoryListUI)

void WorldQuickInventoryItemUI::SetItemData(const Shared<ItemVO>& p_item) {
    Parent::SetItemData(p_item);
    // The control holds its own reference, so without this it would still drag the row's former
    // item.
    if (const auto drag = object().Get<DragItemUIControl>(); drag && drag->itemData) drag->itemData->itemVO = p_item;
}

void WorldQuickInventoryListUI::RebuildList() {
    if (config && config->id == "food") config->SetItems(PlayerInventory::instance().GetListItem({ItemType::FOOD, ItemType::PET_TOY}, false));
    if (config && config->id == "snacks") {
        std::vector<Shared<ItemVO>> snacks = PlayerInventory::instance().GetListItem({ItemType::FOOD}, false);
        // Pet food also comes under ItemType::FOOD, so only its class tells it apart.
        std::erase_if(snacks, [](const Shared<ItemVO>& p_food) { return p_food.As<PetFoodVO>() != nullptr; });
        config->SetItems(snacks);
    }
    Parent::RebuildList();
}

void WorldQuickInventoryListUI::ReloadStoreSelectedItem() {
    ClearStoreSelectedItems();
    currentSelected = nullptr;
    currentItemData = nullptr;
}

}  // namespace game
