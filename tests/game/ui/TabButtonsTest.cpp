/*
 * Builds bars of three buttons from a JSON text and checks which button is selected and which one
 * the bar reports through EventSelectTab. TabButtons wraps a bar of either tested type; the tests
 * change the selection by touch or by call, then compare Selected(), read from the buttons, joined
 * with Told(), the reports since the last call. So "bb" means that b is selected and was reported,
 * while a single letter means that just one of the two holds.
 */
#include <gtest/gtest.h>

#include "game/world/ui/hud/WorldHUDButtons.h"
#include "support/Make.h"

namespace game::tab_buttons_test {

// Three buttons in a row, a to c, and the events of their bar.
template <class Bar> class TabButtons {
public:
    // p_settings is pasted into the bar's own braces, so it has to be bare JSON members, or empty.
    // The handler is set before Init() because a "currentTab" is already reported while Init()
    // runs.
    explicit TabButtons(const char* p_settings = "") {
        const std::string name(NameOf<Bar>());
        bar = &Make<Bar>(Text(R"({ ")", name, R"(": { "buttons": "*", )", p_settings, R"( },)", BUTTONS, "}"));
        // The bar passes a null button when the selection ends; it is recorded as "-".
        bar->EventSelectTab = [this](Ref<BaseButtonUI> p_button) { told += p_button ? p_button->id : "-"; };
        bar->Init();
    }
    // Empties the record while returning it, so a report is never counted in two checks.
    std::string Told() { return std::exchange(told, ""); }
    std::string Selected() const {
        std::string selected;
        for (const auto& button : bar->buttons)
            if (button->isSelected) selected += button->id;
        return selected;
    }
    void Press(int p_index) { Touch(bar->buttons[p_index]->object()); }

    Ref<Bar> bar;

private:
    static constexpr const char* BUTTONS = R"(
        "/A": { "at": [0, 0, 0], "TouchArea": { "click": "OnUISelectThis" }, "BaseButtonUI": { "id": "a" } },
        "/B": { "at": [100, 0, 0], "TouchArea": { "click": "OnUISelectThis" }, "BaseButtonUI": { "id": "b" } },
        "/C": { "at": [200, 0, 0], "TouchArea": { "click": "OnUISelectThis" }, "BaseButtonUI": { "id": "c" } },
    )";
    std::string told;
};

TEST(TabButtonsTest, OneTabAtATimeIsCurrent) {
    TabButtons<BaseListTabButtonsUI> tabs(R"("currentTab": "B")");
    EXPECT_EQ(tabs.Selected() + tabs.Told(), "bb") << "the first tab is told of at once";
    tabs.Press(2);
    EXPECT_EQ(tabs.Selected() + tabs.Told(), "cc");
    tabs.bar->SelectTab("a", false);
    EXPECT_EQ(tabs.Selected() + tabs.Told(), "a");
    tabs.bar->SelectTab(1, false);
    EXPECT_EQ(tabs.Selected() + tabs.Told(), "bb") << "by its number a tab is always told of";
    tabs.bar->SelectTab("", true);
    EXPECT_EQ(tabs.Selected() + tabs.Told(), "-");
    tabs.bar->SelectTab(-1, false);
    EXPECT_EQ(tabs.Told(), "");
}

TEST(TabButtonsTest, DisablingThemEndsTheCurrentTabWhenAsked) {
    TabButtons<BaseListTabButtonsUI> tabs(R"("currentTab": "A")");
    tabs.Told();
    tabs.bar->EnableAllButtons(false, false, true);
    EXPECT_EQ(tabs.Selected() + tabs.Told(), "a");
    tabs.Press(1);
    EXPECT_EQ(tabs.Told(), "");
    tabs.bar->EnableAllButtons(false, true, true);
    EXPECT_EQ(tabs.Selected() + tabs.Told(), "-");
}

TEST(TabButtonsTest, ShowsOneOfSeveralSetsFromTheFirstPlaceOn) {
    // There is no listButtons1, and number 5 is beyond the two sets given, yet SetListButtons(5)
    // ends at index 1 and shows C and B. C comes first in that set and so moves to x 0, B to 100;
    // the text lists b first because it follows the order of bar->buttons.
    TabButtons<BaseListTabButtonsUI> tabs(R"("isAllowDifferentList": true, "listButtons0": ["A"], "listButtons2": ["C", "B"])");
    const auto shown = [&tabs] {
        std::string places;
        for (const auto& button : tabs.bar->buttons)
            if (button->object().isActive()) places += Text(button->id, button->object().localPosition().x, " ");
        return places;
    };
    EXPECT_EQ(shown(), "a0 ");
    tabs.bar->SetListButtons(5);
    EXPECT_EQ(shown(), "b100 c0 ");
    EXPECT_EQ(tabs.bar->currentListIndex, 1);
}

TEST(TabButtonsTest, ButtonsOfTheWorldsScreenAreTouchedOnAndOff) {
    TabButtons<WorldHUDButtons> hud(R"("currentTab": "A")");
    std::string pressed;
    hud.bar->EventSelectButton = [&pressed](Ref<BaseButtonUI> p_button) { pressed += p_button->id; };
    EXPECT_EQ(hud.Selected() + hud.Told(), "a") << "told of, but not selected";
    hud.Press(1);
    EXPECT_EQ(hud.Selected() + hud.Told(), "bb");
    hud.Press(2);
    EXPECT_EQ(hud.Selected() + hud.Told(), "cc");
    // A second touch on the selected button deselects it, yet EventSelectButton fires again, hence
    // "bcc".
    hud.Press(2);
    EXPECT_EQ(hud.Selected() + hud.Told(), "-");
    EXPECT_EQ(pressed, "bcc");
}

}  // namespace game::tab_buttons_test
