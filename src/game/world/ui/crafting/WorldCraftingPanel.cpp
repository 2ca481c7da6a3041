/*
 * Lets the player choose a recipe, lay ingredients on a grid and craft the result. Choosing a
 * recipe and changing the grid both lead to ReloadOutcome, which decides whether the make button
 * works and what the result line says. Layouts come in two forms: FindPattern and the grid list
 * the cells row by row, while GetCells gives the converted form that the recipe checks and
 * CraftingManager take. The answer to a craft arrives later in OnCrafted.
 */
#include "game/world/ui/crafting/WorldCraftingPanel.h"

#include <algorithm>
#include <set>

#include "engine/audio/Audio.h"
#include "engine/data/EnumTable.h"
#include "engine/object/Register.h"
#include "game/core/LocalizationManager.h"
#include "game/core/WorldEventId.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/ui/InstantiatePanel.h"
#include "game/ui/ItemPictures.h"

namespace game {

REGISTER(WorldCraftingInventoryItemUI)
REGISTER(WorldCraftingInventoryListUI)
REGISTER(WorldCraftingRecipeItemUI)
REGISTER(WorldCraftingRecipeListUI)
REGISTER(WorldCraftingRecipeViewUI)
REGISTER(WorldCraftingRecipeMakerUI)
REGISTER(WorldCraftingPanel)

static constexpr EnumTable<WorldCraftingPanelTab, std::string_view> TAB_IDS({"", "pack", "light", "food", "machine", "grid", "clothes"});
static constexpr int GRID_SIZE = 3;  // cells on a side

void WorldCraftingInventoryListUI::RebuildList() {
    std::vector<Shared<ItemVO>> items;
    // The order of the types is the order in the list: materials first, then blocks, then food.
    for (const ItemType type : {ItemType::MATERIAL, ItemType::BUILD_BLOCK, ItemType::FOOD})
        for (const Shared<ItemVO>& item : PlayerInventory::instance().GetListItem({type}, false)) items.push_back(item);
    config->SetItems(items);
    Parent::RebuildList();
}

// A recipe is shown as the item that it makes.
void WorldCraftingRecipeItemUI::SetItemData(const Shared<ItemVO>& p_recipe) {
    Parent::SetItemData(p_recipe);
    // A recipe without a main item keeps the picture that the parent has set.
    if (const auto recipe = p_recipe.As<CraftingRecipeVO>(); recipe && recipe->mainItemVO()) ItemPicture::ShowIn(texture, icon, recipe->mainItemVO());
}

// ---- Opening and closing

WorldCraftingPanel& WorldCraftingPanel::GeneratePanel() { return InstantiatePanel<WorldCraftingPanel>("UI/Crafting/WorldCraftingPanel"); }

void WorldCraftingPanel::Init() {
    WorldBasePanel::Init();
    tabButtons->Init();
    tabButtons->EventSelectTab = Call<&WorldCraftingPanel::EventSelectTab>(this);
    craftingListUI->Init();
    craftingListUI->EventSelectItem = Call<&WorldCraftingPanel::EventSelectRecipe>(this);
    inventoryListUI->Init();
    inventoryListUI->EventSelectItem = Call<&WorldCraftingPanel::EventSelectIngredient>(this);
    gridPanel->Init();
    gridPanel->EventSelectGridItem = Call<&WorldCraftingPanel::EventSelectGridPosition>(this);
    recipeViewUI->Hide();
}

// Amounts change when something is crafted or collected, so each inventory update rebuilds the
// ingredients and checks again what is missing.
void WorldCraftingPanel::AddEvents() { ReloadOn({PlayerManager::EVENT_INVENTORY_ITEM_UPDATE}); }

void WorldCraftingPanel::Reload() {
    inventoryListUI->RebuildList();
    ReloadOutcome();
}

void WorldCraftingPanel::OnUIClickClose() {
    WorldBasePanel::OnUIClickClose();
    EventManager::DispatchEvent(WorldEventId::CRAFTING_MODE_TRIGGER, false);
}

void WorldCraftingPanel::ShowTab(WorldCraftingPanelTab p_tab, bool p_force) {
    if (p_tab == currentTab && !p_force) return;
    // Set before the tab button is selected, so a tab event for the same tab would end at the
    // check above.
    currentTab = p_tab;
    const std::string id(TAB_IDS[p_tab]);
    tabButtons->SelectTab(id, false);
    craftingListUI->SwitchList(id, false);
}

void WorldCraftingPanel::EventSelectTab(const Ref<BaseButtonUI>& p_button) { ShowTab(TAB_IDS.Find(p_button ? p_button->id : ""), false); }

// ---- The recipe

// Returns the ids of the recipe's ingredients row by row, like the cells of the grid.
CraftingRecipeVO::Ids WorldCraftingPanel::FindPattern() const {
    CraftingRecipeVO::Ids cells = CraftingRecipeVO::ConvertPatternToGrid(currentRecipeVO->defaultPattern->patterns, GRID_SIZE);
    // Blanks have to look like the grid's empty cells, or ReloadPercent would never count them as
    // equal.
    std::ranges::replace(cells, "none", "");
    // Fills up short patterns with blanks to 3 * 3 = 9 cells. SetPattern and ReloadPercent rely on
    // this fixed size.
    cells.resize(GRID_SIZE * GRID_SIZE);
    return cells;
}

void WorldCraftingRecipeViewUI::Show(const CraftingRecipeVO& p_recipe) {
    Show();
    lblItemName->text = p_recipe.displayName;
}

void WorldCraftingRecipeViewUI::SetPattern(const CraftingRecipeVO::Ids& p_pattern) {
    for (std::size_t i = 0; i < patternItems.size(); ++i) {
        // The view may have at most nine pictures, since at() throws beyond the end of the
        // pattern. A cell without an ingredient hides its picture.
        const Shared<ItemVO> ingredient = ItemManager::GetItem(p_pattern.at(i));
        patternItems[i]->object().SetActive(ingredient != nullptr);
        if (ingredient) ItemPicture::ShowIn(patternItems[i], nullptr, ingredient);
    }
}

void WorldCraftingRecipeMakerUI::Show(const CraftingRecipeVO& p_recipe) {
    Show();
    itemIcon->texture = p_recipe.mainItemVO() ? ItemPictures::Of(*p_recipe.mainItemVO()) : nullptr;
    SetPercent(0);
}

void WorldCraftingRecipeMakerUI::SetPercent(float p_percent) { itemPercent->text = Text(Round(p_percent), "%"); }

void WorldCraftingPanel::EventSelectRecipe(WorldCraftingRecipeItemUI& p_view, bool p_selected) {
    currentRecipeVO = p_selected ? p_view.itemData.As<CraftingRecipeVO>() : nullptr;
    // After a deselection the views keep showing the last recipe, but there is no current one to
    // check the grid against.
    if (!currentRecipeVO) return;
    craftingListUI->ClearStoreSelectedItems();  // the other tabs would still mark the recipes that were shown before
    recipeViewUI->Show(*currentRecipeVO);
    recipeViewUI->SetPattern(FindPattern());
    recipeMakerUI->Show(*currentRecipeVO);
    ReloadOutcome();
}

std::string WorldCraftingPanel::FindMissing(const CraftingRecipeVO::Ids& p_pattern) {
    std::string missing;
    // The set visits each id once, and the count tells how many pieces the layout needs. With wood
    // in three cells and two pieces owned, 2 < 3 puts wood on the list, once. Ids that give no
    // item are skipped.
    for (const std::string& id : std::set(p_pattern.begin(), p_pattern.end())) {
        const Shared<ItemVO> ingredient = ItemManager::GetItem(id);
        if (ingredient && PlayerInventory::instance().GetItemAmount(ingredient) < std::ranges::count(p_pattern, id))
            missing += (missing.empty() ? "" : ", ") + ingredient->displayName;
    }
    return missing;
}

// Shows how much of the grid equals the recipe. Cells that stay empty count as well.
void WorldCraftingPanel::ReloadPercent() const {
    if (!currentRecipeVO) return;
    const CraftingRecipeVO::Ids pattern = FindPattern(), grid = gridPanel->GetGridPattern();
    float matches = 0;
    // For a recipe with 3 filled cells, an empty grid already matches the 6 blank ones: 6 / 9 *
    // 100 is shown as 67%.
    for (std::size_t i = 0; i < pattern.size(); ++i) matches += i < grid.size() && grid[i] == pattern[i] ? 1.f : 0.f;
    recipeMakerUI->SetPercent(matches / static_cast<float>(pattern.size()) * 100);
}

// ---- The grid

void WorldCraftingPanel::EventSelectIngredient(WorldCraftingInventoryItemUI& p_view, bool p_selected) {
    // The ingredient stays chosen after it has been laid down, so several cells can be filled in a
    // row.
    currentIngredientVO = p_selected ? p_view.itemData : nullptr;
}

// Lays the chosen ingredient into an empty cell, or empties a filled one. A recipe can be laid out with more pieces than the player has.
void WorldCraftingPanel::EventSelectGridPosition(WorldCraftingGridItem& p_cell) {
    // With no ingredient chosen, an empty cell just stays empty.
    p_cell.SetGridItem(p_cell.item ? nullptr : currentIngredientVO);
    ReloadPercent();
    ReloadOutcome();
}

void WorldCraftingPanel::ClearGrid() {
    for (const Ref<WorldCraftingGridItem>& cell : gridPanel->gridItems) cell->SetGridItem(nullptr);
    ReloadPercent();
    ReloadOutcome();
}

void WorldCraftingPanel::ReloadOutcome() {
    const CraftingRecipeVO::Ids cells = GetCells();
    const bool isLaidOut = currentRecipeVO && currentRecipeVO->CanCraftThisRecipe(cells);
    // Three things are needed: a layout that the recipe accepts, no craft still waiting for its
    // answer, and enough pieces for all that lies on the grid. The last is checked here because
    // the grid itself accepts more than the player owns.
    btnMake->enabled = isLaidOut && !CraftingManager::isWaiting() && FindMissing(gridPanel->GetGridPattern()).empty();
    // While an answer is pending, this text goes before any hint about the recipe.
    if (CraftingManager::isWaiting()) return LocalizationManager::SetText(*lblResult, "loading_data");
    if (!currentRecipeVO) return;
    // A finished layout is counted as it lies on the grid, since it need not be the default
    // pattern. Before that, the default pattern tells what the player has to collect.
    const std::string missing = FindMissing(isLaidOut ? gridPanel->GetGridPattern() : FindPattern());
    // The success rate belongs to the pattern that was laid out, so it is looked up only after the
    // recipe has accepted the cells.
    lblResult->text = !missing.empty() ? "You still need: " + missing
                      : isLaidOut      ? DescribeChance(currentRecipeVO->GetCraftingPattern(cells)->successRate)
                                       : "Tap an ingredient, and then its cell.";
}

// Returns the ingredients on the grid in the order of a pattern.
CraftingRecipeVO::Ids WorldCraftingPanel::GetCells() const {
    CraftingRecipeVO::Ids cells = CraftingRecipeVO::ConvertGridToPattern(gridPanel->GetGridPattern(), GRID_SIZE);
    return CraftingRecipeVO::CleanUpBlankItemInPattern(cells);
}

std::string WorldCraftingPanel::DescribeChance(float p_successRate) {
    // The limits are tested from the top down, and each belongs to the better text: 0.95 gives
    // "nearly always", 0.7 gives "usually", and 0.69 gives "often goes wrong".
    if (p_successRate >= 1) return "This always works.";
    if (p_successRate >= 0.9f) return "This nearly always works.";
    return p_successRate >= 0.7f ? "This usually works." : "This often goes wrong.";
}

// ---- Crafting

void WorldCraftingPanel::OnUIClickMake() {
    // The cells are read before the grid is emptied. If the craft is not started, the layout stays
    // for another try.
    if (CraftingManager::Craft(GetCells(), Call<&WorldCraftingPanel::OnCrafted>(this))) ClearGrid();
}

void WorldCraftingPanel::OnCrafted(const CraftingOutcome& p_outcome) {
    // Must come before the outcome is written, because it sets the same label. It also lets the
    // make button work again once the waiting is over.
    ReloadOutcome();  // another recipe may have been laid out meanwhile
    std::string made;
    // Pieces are not grouped: an item that was made twice is named twice.
    for (const std::string& id : p_outcome.items)
        if (const Shared<ItemVO> item = ItemManager::GetItem(id)) made += (made.empty() ? "" : ", ") + item->displayName;
    // An error goes before everything else. A failed craft can still return items, and these are
    // named as what the player keeps.
    lblResult->text = !p_outcome.error.empty() ? LocalizationManager::GetError(p_outcome.error)
                      : p_outcome.isSuccess    ? "You made: " + made
                      : made.empty()           ? "That went up in smoke. Try again!"
                                               : "That didn't work. You keep: " + made;
    Audio::Play(p_outcome.isSuccess ? "ui_positive" : "ui_negative");
}

}  // namespace game
