/*
 * Tests paged lists of cards and the tabs that switch between panels. The fixture builds a panel
 * from a template in which a page takes two cards, and Fill hands it numbered foods. The panel
 * makes the pages it needs, each page makes its cards, and a touched card reports its food back
 * through the panel's callback. The page label and the scroll offset serve to observe where the
 * panel stands.
 */
#include <gtest/gtest.h>

#include "engine/object/Register.h"
#include "engine/ui/Touches.h"
#include "game/ui/BaseUITabs.h"
#include "support/Make.h"

namespace game {

namespace {

struct Food : PageData {
    explicit Food(std::string p_name) { spriteName = std::move(p_name); }
};

class FoodPage : public PageContainer<Food> {
    EXPOSE(FoodPage, PageContainer)
public:
    // AddCard can return nothing, and then there is no icon to set.
    void AddItem(const Shared<Food>& p_food) override {
        if (const auto card = AddCard<BasePageItem>(p_food)) card->SetIcon(p_food->spriteName);
    }
};

class FoodPanel : public PaginatedPanel {
    EXPOSE(FoodPanel, PaginatedPanel)
};

// The templates below name these classes as text, so they must be registered to be found.
REGISTER(FoodPage)
REGISTER(FoodPanel)

class PagesTest : public testing::Test {
protected:
    PagesTest() {
        // The callback receives the general record type, so the food has to be cast back.
        panel.onSelectItem = [this](const Shared<Record>& p_food) { chosen = p_food.As<Food>()->spriteName; };
    }
    void Fill(int p_count) {
        std::vector<Shared<Food>> foods;
        for (int i = 0; i < p_count; ++i) foods.push_back(std::make_shared<Food>(Text("food", i)));
        panel.SetItems(foods);
    }
    std::string Label() const { return panel.lblPage->text; }
    float Scrolled() const { return panel.scrollView->object().localPosition().x; }

    std::string chosen;
    // A step equals the width of the pane, 500, so each page further on moves the content by -500.
    FoodPanel& panel = Make<FoodPanel>(R"({
        "FoodPanel": { "grid": "Pages", "scrollView": "Pane", "step": 500, "lblPage": "Number", "pagePrefab": "Page" },
        "/Pane": { "ClipPanel": { "size": [500, 300] }, "ScrollView": { "panel": ".", "isHorizontal": true }, "/Pages": { "Row": {} } },
        "/Page": {
            "FoodPage": { "grid": "Cards", "maxItem": 2, "itemPrefab": "Card" },
            "/Cards": { "Row": {} },
            "/Card": { "BasePageItem": { "icon": "." }, "Sprite": {}, "TouchArea": { "click": "OnSelectItem" } },
        },
        "/Number": { "Label": {} },
    })");
};

TEST_F(PagesTest, TakesAsManyPagesAsItNeeds) {
    EXPECT_EQ(Label(), "0/0");
    // Five foods at two a page need three pages, the last with a single card, which is food4.
    Fill(5);
    EXPECT_EQ(Label(), "1/3");
    panel.Next();
    panel.Next();
    // One call more than there are pages, which must stay on the last one.
    panel.Next();
    EXPECT_EQ(Label(), "3/3");
    EXPECT_EQ(Scrolled(), -1000);
    Touch(panel.pageContainers[2]->pageItems[0]->object());
    EXPECT_EQ(chosen, "food4");
    // Empties the pages but keeps them, so the label still counts three.
    panel.ClearPages();
    EXPECT_EQ(Label(), "3/3");
    EXPECT_EQ(panel.pageContainers[0]->itemCount(), 0);

    Fill(1);
    EXPECT_EQ(Label(), "1/1");
    EXPECT_EQ(Scrolled(), 0) << "back at the first page";
    // The pages no longer needed have left the grid once a frame has run.
    Frame::Run(0);
    EXPECT_EQ(panel.grid->object().children().size(), 1u);
    // Even an empty list keeps one page.
    Fill(0);
    EXPECT_EQ(Label(), "1/1");
    panel.RemovePage();
    // Nothing is left to remove by now, and neither this nor turning back may fail on an empty
    // panel.
    panel.RemovePage();
    panel.Previous();
    EXPECT_EQ(Label(), "0/0");
}

TEST_F(PagesTest, CardsOfAPoolServeAgain) {
    Fill(2);
    BasePageContainer& page = *panel.pageContainers[0];
    page.ClearPage();
    page.useObjectPooling = true;
    // The panel knows its pages by their base class, while adding a food needs the derived one.
    const auto add = [&] { dynamic_cast<FoodPage&>(page).AddItem(std::make_shared<Food>("check")); };
    add();
    const Ref<BasePageItem> card = page.pageItems[0];
    // Disabled before it goes to the pool, to show that it comes back enabled and active. The pool
    // holds this one card, so the second add has to make a new one.
    card->DisableItem();
    page.ClearPage();
    add();
    add();
    EXPECT_EQ(page.pageItems[0], card);
    EXPECT_TRUE(!card->disabled && card->object().isActive());
    EXPECT_NE(page.pageItems[1], card);
}

TEST_F(PagesTest, CardsKeepTheShapeOfTheirIconAndCanBeDisabled) {
    panel.SetItems<Food>({std::make_shared<Food>("check")});
    BasePageItem& card = *panel.pageContainers[0]->pageItems[0];
    const Vector2 natural = Sprite::SizeOf("check");
    EXPECT_FLOAT_EQ(card.icon->size.y, 150);
    // The height is fixed at 150 and the width follows the picture: one twice as wide as high
    // would get 300.
    EXPECT_FLOAT_EQ(card.icon->size.x, 150 * natural.x / natural.y);
    card.DisableItem();
    EXPECT_EQ(card.icon->alpha, 0.5f);
    EXPECT_TRUE(card.disabled);
}

TEST_F(PagesTest, TabsReportTheSelectedPanel) {
    auto& tabs = Make<BaseUITabs>(R"({
        "BaseUITabs": { "paginatedPanels": "*" },
        "/Meat": { "active": false, "PaginatedPanel": {} }, "/Fruit": { "PaginatedPanel": {} },
    })");
    Ref<PaginatedPanel> told;
    tabs.OnChangeTab = [&told](PaginatedPanel& p_panel) { told = &p_panel; };
    // The panel list includes the inactive Meat at index 0, so the active tab is Fruit at index 1.
    EXPECT_EQ(tabs.GetActiveTab(), tabs.paginatedPanels[1]);
    tabs.ChangeTab(*tabs.paginatedPanels[0]);
    EXPECT_TRUE(told == tabs.paginatedPanels[0] && told == tabs.SelectedTab);
}

}  // namespace

}  // namespace game
