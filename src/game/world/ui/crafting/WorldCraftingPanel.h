#pragma once

#include "game/data/CraftingManager.h"
#include "game/ui/BaseItemUI.h"
#include "game/ui/BaseListTabButtonsUI.h"
#include "game/ui/BaseMultiListUI.h"
#include "game/world/objects/ui/WorldCraftingGridPanel.h"
#include "game/world/ui/WorldBasePanel.h"

namespace game {

class WorldCraftingInventoryItemUI : public BaseItemUI<WorldCraftingInventoryItemUI> {
    EXPOSE(WorldCraftingInventoryItemUI, BaseItemUI)
};

// The ingredients that the player owns.
class WorldCraftingInventoryListUI : public BaseListUI<WorldCraftingInventoryItemUI> {
    EXPOSE(WorldCraftingInventoryListUI, BaseListUI)
public:
    using Parent::RebuildList;
    void RebuildList() override;
};

class WorldCraftingRecipeItemUI : public BaseItemUI<WorldCraftingRecipeItemUI> {
    EXPOSE(WorldCraftingRecipeItemUI, BaseItemUI)
public:
    void SetItemData(const Shared<ItemVO>& p_recipe) override;
};

class WorldCraftingRecipeListUI : public BaseMultiListUI<WorldCraftingRecipeItemUI> {
    EXPOSE(WorldCraftingRecipeListUI, BaseMultiListUI)
};

// The chosen recipe: its name, and what belongs into each cell of the grid.
class WorldCraftingRecipeViewUI : public BasePanel {
    EXPOSE(WorldCraftingRecipeViewUI, BasePanel, lblItemName, patternItems)
public:
    Ref<Label> lblItemName;
    std::vector<Ref<Picture>> patternItems;  // shown faintly in their cells

    using BasePanel::Show;
    void Show(const CraftingRecipeVO& p_recipe);
    void SetPattern(const CraftingRecipeVO::Ids& p_pattern);
};

// Shows the result of the recipe, and how much of the grid matches it.
class WorldCraftingRecipeMakerUI : public BasePanel {
    EXPOSE(WorldCraftingRecipeMakerUI, BasePanel, itemIcon, itemPercent)
public:
    Ref<Picture> itemIcon;
    Ref<Label> itemPercent;

    using BasePanel::Show;
    void Show(const CraftingRecipeVO& p_recipe);
    void SetPercent(float p_percent);
};

enum class WorldCraftingPanelTab { NONE, PACK, LIGHT, FOOD, MACHINE, GRID, CLOTHES };

// The panel in which players craft items. They pick a recipe, see which ingredient belongs into which cell of the grid, and lay the ingredients out.
// Once the grid is complete, the server is asked for the result.
class WorldCraftingPanel : public WorldBasePanel {
    EXPOSE(WorldCraftingPanel, WorldBasePanel, tabButtons, inventoryListUI, craftingListUI, gridPanel, recipeViewUI, recipeMakerUI, btnMake,
           lblResult, OnUIClickMake)
public:
    Ref<BaseListTabButtonsUI> tabButtons;
    Ref<WorldCraftingInventoryListUI> inventoryListUI;
    Ref<WorldCraftingRecipeListUI> craftingListUI;  // its lists are called like the tabs
    Ref<WorldCraftingGridPanel> gridPanel;

    Ref<WorldCraftingRecipeViewUI> recipeViewUI;  // shown, like the grid, once a recipe is selected
    Ref<WorldCraftingRecipeMakerUI> recipeMakerUI;
    Ref<Button> btnMake;
    Ref<Label> lblResult;

    WorldCraftingPanelTab currentTab = WorldCraftingPanelTab::NONE;
    Shared<CraftingRecipeVO> currentRecipeVO;
    Shared<ItemVO> currentIngredientVO;  // goes into the next empty cell that is touched

    static WorldCraftingPanel& GeneratePanel();
    void Init() override;
    void AddEvents() override;
    void Reload() override;
    void OnUIClickClose() override;
    void OnUIClickMake();

    void ShowTab(WorldCraftingPanelTab p_tab, bool p_force);

private:
    void EventSelectTab(const Ref<BaseButtonUI>& p_button);
    void EventSelectRecipe(WorldCraftingRecipeItemUI& p_view, bool p_selected);
    void EventSelectIngredient(WorldCraftingInventoryItemUI& p_view, bool p_selected);
    void EventSelectGridPosition(WorldCraftingGridItem& p_cell);
    void OnCrafted(const CraftingOutcome& p_outcome);
    CraftingRecipeVO::Ids FindPattern() const;
    CraftingRecipeVO::Ids GetCells() const;
    static std::string FindMissing(const CraftingRecipeVO::Ids& p_pattern);  // the names of the ingredients of which the player has too few
    static std::string DescribeChance(float p_successRate);
    void ClearGrid();
    void ReloadPercent() const;
    void ReloadOutcome();  // what comes of the grid, or what is missing
};

}  // namespace game
