/*
 * Routes selections from all cells to one panel callback and reads the grid out as item ids.
 */
#include "game/world/objects/ui/WorldCraftingGridPanel.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldCraftingGridPanel)

void WorldCraftingGridPanel::Init() {
    for (const auto& cell : gridItems) cell->EventSelectGridItem = Call<&WorldCraftingGridPanel::OnSelectGridItem>(this);
}

std::vector<std::string> WorldCraftingGridPanel::GetGridPattern() const {
    std::vector<std::string> pattern;
    // Empty cells are added too, so an index always matches its cell.
    for (const auto& cell : gridItems) pattern.push_back(cell->GetGridItem());
    return pattern;
}

}  // namespace game
