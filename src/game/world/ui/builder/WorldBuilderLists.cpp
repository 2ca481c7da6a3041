/*
 * Fills the entries and headers of the builder's lists on top of the shared list classes, which do
 * the selecting and switching. Items and machines have separate entry types, but both are pulled
 * out through the same PullOut helper. The machine list takes its content from the player's
 * machine inventory each time it is rebuilt.
 */
#include "game/world/ui/builder/WorldBuilderLists.h"

#include "engine/object/Register.h"
#include "game/data/ItemKinds.h"
#include "game/world/ui/dialogs/WorldHUDInfoPanel.h"

namespace game {

REGISTER(WorldBuilderItemUI)
REGISTER(WorldBuilderListUI)
REGISTER(WorldBuilderPaintListUI)
REGISTER(WorldBuilderItemMachineUI)
REGISTER(ConfigListMachineUI)
REGISTER(WorldBuilderListMachineUI)

void WorldBuilderItemUI::SetItemData(const Shared<ItemVO>& p_item) {
    Parent::SetItemData(p_item);
    // Items that aren't paints, and paints without a texture, keep the picture that the parent has
    // set.
    if (const auto paint = p_item.As<PaintMaterialVO>(); paint && !paint->texture.empty()) ShowTexture(Texture::Find(paint->texture));
}

void WorldBuilderItemUI::SetEnable(bool p_enable, bool p_autoDeselect) {
    Parent::SetEnable(p_enable, p_autoDeselect);
    // The overlay is optional in a template. It is the reverse of the enabled state, so it covers
    // the entry just while that is disabled.
    if (noneLeft) noneLeft->SetActive(!p_enable);
}

void WorldBuilderItemUI::OnUIClickNoneLeft() {
    WorldHUDInfoPanel::ShowInfoPanel(ToUpper(itemData->displayName),
                                     "You have none left. The shop sells more, and some things can be made under <sprite=flask>.", "OK");
}

// Starts anew if a tap has chosen the item before, since what is pulled out follows the finger at once.
template <class T> static void PullOut(T& p_view) {
    if (p_view.isSelected) p_view.EventSelectThis(p_view);
    p_view.OnUISelectThis();
}

void WorldBuilderItemUI::OnUIPullOut() { PullOut(*this); }
void WorldBuilderItemMachineUI::OnUIPullOut() { PullOut(*this); }

void WorldBuilderListUI::SwitchList(int p_index, bool p_force) {
    Parent::SwitchList(p_index, p_force);
    // Read after the parent has switched, so that the header names the new list and not the one
    // before.
    if (lblHeader && config && config->listItems) lblHeader->text = config->listItems->displayName;
}

void WorldBuilderItemMachineUI::SetItemData(const Shared<MachineInventoryItem>& p_machine) {
    Parent::SetItemData(p_machine);
    ShowTexture(p_machine->texture());
}

void WorldBuilderListMachineUI::RebuildList() {
    if (lblHeader) lblHeader->text = "Inventory";
    // The machines are fetched again before the parent builds its entries, so a rebuild is what
    // makes the list catch up with the inventory.
    config->SetItems(MachineInventory::instance().GetAllMachines());
    Parent::RebuildList();
}

}  // namespace game
