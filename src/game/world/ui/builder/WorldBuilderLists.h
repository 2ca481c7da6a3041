#pragma once

#include "game/data/MachineInventory.h"
#include "game/ui/BaseItemUI.h"
#include "game/ui/BaseMultiListUI.h"

namespace game {

// An item to build or to paint with. A tap selects it. Pulling it out of the panel starts to place it at once.
class WorldBuilderItemUI : public BaseItemUI<WorldBuilderItemUI> {
    EXPOSE(WorldBuilderItemUI, BaseItemUI, noneLeft, OnUIPullOut, OnUIClickNoneLeft)
public:
    Ref<SceneObject> noneLeft;  // blocks touches while the player has none of the item

    void SetItemData(const Shared<ItemVO>& p_item) override;
    void SetEnable(bool p_enable, bool p_autoDeselect) override;
    void OnUIClickNoneLeft();
    void OnUIPullOut();
};

// The lists of a builder's panel, one for each tab. A header shows the name of the list.
class WorldBuilderListUI : public BaseMultiListUI<WorldBuilderItemUI> {
    EXPOSE(WorldBuilderListUI, BaseMultiListUI, lblHeader)
public:
    Ref<Label> lblHeader;

    using Parent::SwitchList;
    void SwitchList(int p_index, bool p_force) override;
};

class WorldBuilderPaintListUI : public WorldBuilderListUI {
    EXPOSE(WorldBuilderPaintListUI, WorldBuilderListUI)
};

// One of the player's machines. Without a picture it shows the default icon.
class WorldBuilderItemMachineUI : public BaseItemUI<WorldBuilderItemMachineUI, MachineInventoryItem> {
    EXPOSE(WorldBuilderItemMachineUI, BaseItemUI, OnUIPullOut)
public:
    void SetItemData(const Shared<MachineInventoryItem>& p_machine) override;
    void OnUIPullOut();
};

class ConfigListMachineUI : public BaseConfigListUI<MachineInventoryItem> {
    EXPOSE(ConfigListMachineUI, BaseConfigListUI)
};

class WorldBuilderListMachineUI : public BaseListUI<WorldBuilderItemMachineUI, ConfigListMachineUI, MachineInventoryItem> {
    EXPOSE(WorldBuilderListMachineUI, BaseListUI, lblHeader)
public:
    Ref<Label> lblHeader;

    using Parent::RebuildList;
    void RebuildList() override;
};

}  // namespace game
