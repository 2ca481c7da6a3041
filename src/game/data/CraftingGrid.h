#pragma once

#include <algorithm>
#include <string>
#include <vector>

namespace game {

// What the cells of a crafting grid make. The client shows it before the server decides by the same functions.
struct CraftingGrid {
    using Ids = std::vector<std::string>;

    static bool IsBlank(const std::string& p_cell) { return p_cell.empty() || p_cell == "none"; }

    // Whether the cells hold exactly the ingredients, wherever they lie.
    static bool HasIngredients(const Ids& p_cells, Ids p_ingredients) {
        for (const std::string& id : p_cells)
            if (!id.empty() && !TakeOne(p_ingredients, id)) return false;
        return !p_cells.empty() && p_ingredients.empty();
    }

    // Whether each item lies where the pattern has it. Cells beyond the pattern have to be blank.
    static bool FitsPattern(const Ids& p_cells, const Ids& p_pattern) {
        if (p_cells.size() < p_pattern.size()) return false;
        for (std::size_t i = 0; i < p_cells.size(); ++i) {
            const bool isBlank = i >= p_pattern.size() || IsBlank(p_pattern[i]);
            if (isBlank ? !IsBlank(p_cells[i]) : p_cells[i] != p_pattern[i]) return false;
        }
        return true;
    }

    static bool TakeOne(Ids& p_ids, const std::string& p_id) {
        const auto found = std::ranges::find(p_ids, p_id);
        if (found == p_ids.end()) return false;
        p_ids.erase(found);
        return true;
    }
};

}  // namespace game
