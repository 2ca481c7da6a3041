#include "game/world/ui/builder/WorldBuilderLists.h"

#include <cmath>

#include "engine/input/Input.h"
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
    if (const auto paint = p_item.As<PaintMaterialVO>(); paint && !paint->texture.empty()) ShowTexture(Texture::Find(paint->texture));
}

void WorldBuilderItemUI::SetEnable(bool p_enable, bool p_autoDeselect) {
    Parent::SetEnable(p_enable, p_autoDeselect);
    if (noneLeft) noneLeft->SetActive(!p_enable);
}

void WorldBuilderItemUI::OnUIClickNoneLeft() {
    WorldHUDInfoPanel::ShowInfoPanel(ToUpper(itemData->displayName), "You have none left. The shop sells more, and the workbench makes some things.",
                                     "OK");
}

// Only a horizontal drag pulls the item out; a vertical one scrolls the list.
void WorldBuilderItemUI::OnUIPullOut() {
    const TouchPoint* finger = Input::FindTouch(Touches::current());
    if (isSelected || !finger || !finger->isDown() || !object().Get<TouchArea>()->isPressed()) return;
    const Vector2 offset = finger->position - finger->start;
    if (std::abs(offset.x) > std::abs(offset.y)) OnUISelectThis();
}

void WorldBuilderListUI::SwitchList(int p_index, bool p_force) {
    Parent::SwitchList(p_index, p_force);
    if (lblHeader && config && config->listItems) lblHeader->text = config->listItems->displayName;
}

void WorldBuilderItemMachineUI::SetItemData(const Shared<MachineInventoryItem>& p_machine) {
    Parent::SetItemData(p_machine);
    ShowTexture(p_machine->texture());
}

void WorldBuilderListMachineUI::RebuildList() {
    if (lblHeader) lblHeader->text = "Inventory";
    config->SetItems(MachineInventory::instance().GetAllMachines());
    Parent::RebuildList();
}

}  // namespace game
