#pragma once

#include <string>
#include <vector>

#include "game/world/objects/ui/WorldCraftingGridItem.h"

namespace game {

// The grid on which players lay ingredients out in the pattern of a recipe.
class WorldCraftingGridPanel : public Component {
    EXPOSE(WorldCraftingGridPanel, Component, gridItems)
public:
    Callback<void(WorldCraftingGridItem&)> EventSelectGridItem;

    std::vector<Ref<WorldCraftingGridItem>> gridItems;  // row by row

    virtual void Init();
    virtual void Show() { object().SetActive(true); }
    virtual void Hide() { object().SetActive(false); }

    std::vector<std::string> GetGridPattern() const;  // the id of each cell's item, empty for an empty cell

private:
    void OnSelectGridItem(WorldCraftingGridItem& p_cell) { EventSelectGridItem(p_cell); }
};

}  // namespace game
