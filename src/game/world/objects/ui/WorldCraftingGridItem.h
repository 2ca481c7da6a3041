#pragma once

#include <string>

#include "game/data/ItemVO.h"
#include "game/ui/BaseButtonUI.h"

namespace game {

// One cell of the crafting grid. It shows the model of the item that lies in it.
class WorldCraftingGridItem : public BaseButtonUI {
    EXPOSE(WorldCraftingGridItem, BaseButtonUI)
public:
    Callback<void(WorldCraftingGridItem&)> EventSelectGridItem;

    Shared<ItemVO> item;  // null in an empty cell
    Ref<SceneObject> itemObject;

    void SetGridItem(const Shared<ItemVO>& p_item);  // null empties the cell
    std::string GetGridItem() const { return item ? item->id : ""; }

    void HighlightThis() { SelectEffect(true); }
    void UnHighlightThis() { SelectEffect(false); }

    void OnUISelectThis() override;
};

}  // namespace game
