/*
 * Checks scrolling by finger, wheel and bar, lists that snap to a child, and lists that reuse few
 * children for many entries. The view scrolls by moving its panel together with the content, while
 * the clip offset moves the opposite way and so keeps the window in place. The tests therefore
 * compare world positions of the content with a known resting place. Movement goes on after a
 * finger is lifted, so frames have to run before a final position is checked.
 */
#include "engine/ui/Scrolling.h"

#include <gtest/gtest.h>

#include "engine/object/Register.h"
#include "engine/ui/Controls.h"
#include "support/Fingers.h"

namespace engine::scrolling_test {

class ScrollingTest : public testing::Test {
protected:
    // Creates ten rows of 100 units in a window of 400.
    ScrollingTest() {
        for (int i = 0; i < 10; ++i) {
            // The template is inactive and so are its copies, hence the call of SetActive below.
            SceneObject& row = pane.Find("Row")->Instantiate(*pane.Find("Rows"));
            row.SetLocalPosition({200, -50 - 100 * static_cast<float>(i), 0});
            row.SetActive(true);
        }
        Frame::Run(0.02f);
    }
    // 200 at the start, half the height of the window. The rows are 1000 high and the window 400,
    // so 600 can be scrolled and 800 is the end.
    float Top() const { return pane.Find("Rows")->position().y; }
    // Two seconds, enough for rolling and springing back to die down.
    static void Rest() { RunFrames(100, 0.02f); }

    // Initialized before the body of the constructor runs, although it is declared below it, so
    // the body can already fill it.
    SceneObject& pane = MakeInterface(R"({
        "use": "UI/Common/ScrollPane", "size": [400, 400],
        "/Row": { "active": false, "Sprite": { "size": [400, 100] }, "TouchArea": {}, "Button": {} },
    })");
    ScrollView& view = *pane.Get<ScrollView>();
};

TEST_F(ScrollingTest, DraggingAnyChildScrolls) {
    int clicks = 0;
    for (const Ref<TouchArea>& area : pane.Find("Rows")->GetAllInChildren<TouchArea>()) area->EventClick.Add([&clicks] { ++clicks; });
    DragFinger({0, 0}, {0, 100});
    EXPECT_FLOAT_EQ(Top(), 300);
    EXPECT_NEAR(view.panel->window().center().y + pane.position().y, 0, 1e-3f) << "the window stays";
    LiftFinger({0, 100});
    RunFrames(20, 0.02f);
    EXPECT_GT(Top(), 300) << "it goes on by itself, more and more slowly";
    const float rolled = Top();
    // This tap only stops the rolling list and must not count as a click on the row beneath,
    // unlike the last one, which meets a list at rest.
    TapAt({0, 0});
    Rest();
    EXPECT_NEAR(Top(), rolled, 30) << "until it is touched, however slow it is";
    EXPECT_EQ(clicks, 0);
    DragFinger({0, 0}, {0, -1000});
    LiftFinger({0, -1000});
    EXPECT_LT(Top(), 200) << "it can be drawn beyond its start";
    Rest();
    EXPECT_NEAR(Top(), 200, 0.5f) << "and springs back";
    TapAt({0, 0});
    EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollingTest, TwoFingersScrollNoFasterThanOne) {
    for (const float y : {0.f, 50.f, 100.f}) {
        // Both fingers move by 100 together; adding up their ways would give 400 instead of 300.
        for (const int finger : {0, 1}) Input::SetFinger(finger, ToScreen({static_cast<float>(finger) * 100, y}), true);
        Frame::Run(0.02f);
    }
    EXPECT_FLOAT_EQ(Top(), 300);
}

TEST_F(ScrollingTest, ACardIsPulledOutWhenItIsLeftAcrossTheList) {
    int pulls = 0, clicks = 0;
    for (const Ref<TouchArea>& card : pane.Find("Rows")->GetAllInChildren<TouchArea>()) {
        card->object().Add<DragScroll>().isOnlyAlong = true;
        card->EventDragStart.Add([&pulls] { ++pulls; });
        card->EventClick.Add([&clicks] { ++clicks; });
    }
    const struct {
        // The places of the finger after the touch, relative to where it began. The direction is
        // settled once: in the last case the finger leaves sideways first, and the 200 upwards
        // that follow no longer scroll the list.
        std::vector<Vector2> way;
        const char* expected;  // pulls, clicks, and by how much the list has scrolled
    } cases[] = {
        {{{40, 5}}, "0 1 0"},              // a tap that slips
        {{{25, 20}, {30, 45}}, "0 0 45"},  // a thumb moves in an arc
        {{{120, 40}, {120, 200}}, "1 0 0"},
    };
    for (const auto& [way, expected] : cases) {
        const Vector2 start{100, -50};
        view.Reset();
        pulls = clicks = 0;
        PutFinger(start);
        for (const Vector2& offset : way) PutFinger(start + offset);
        // Taken before the finger is lifted, since the list may roll on afterwards.
        const float scrolled = Top() - 200;
        LiftFinger(start + way.back());
        EXPECT_EQ(Text(pulls, " ", clicks, " ", scrolled), expected);
    }
    view.Reset();
    pulls = 0;
    // Leaves four rows of 100, which just fill the window, so that even a drag along the list
    // pulls the card.
    for (std::size_t row = 4; row < 10; ++row) pane.Find("Rows")->children().at(row)->SetActive(false);
    DragFinger({100, 150}, {100, -200});
    EXPECT_EQ(pulls, 1) << "nothing to scroll";
    EXPECT_FLOAT_EQ(Top(), 200);
}

TEST_F(ScrollingTest, DisabledThingsAreNoObstacle) {
    for (const Ref<Button>& button : pane.Find("Rows")->GetAllInChildren<Button>()) button->enabled = false;
    DragFinger({0, 0}, {0, 100});
    EXPECT_FLOAT_EQ(Top(), 300);
}

TEST_F(ScrollingTest, TheWheelAndTheBarMoveIt) {
    Input::MoveMouse(ToScreen({0, 0}));
    Input::TurnWheel({0, -2});
    Rest();
    // Two notches move the list by 240, or 120 each, and 240 of the 600 that can be scrolled make
    // the bar show 0.4.
    EXPECT_NEAR(Top(), 440, 1);
    EXPECT_NEAR(view.verticalBar->value, 0.4f, 0.01f);
    EXPECT_NEAR(view.verticalBar->object().position().x, 195, 0.1f) << "the bar stays";
    view.verticalBar->SetValue(1, true);
    EXPECT_FLOAT_EQ(Top(), 800);
    view.Scroll(-1);
    Rest();
    EXPECT_NEAR(Top(), 800, 0.5f) << "there is no more";
    view.Reset();
    EXPECT_FLOAT_EQ(Top(), 200);
    Frame::Run(0.02f);
    PutFinger({195, 80});
    EXPECT_NEAR(Top(), 200, 1) << "the thumb stays under the finger that takes it";
    // The thumb is about 400 / 1000 of the bar, or 160 long, which leaves it 240 to travel. Moving
    // it by 60 scrolls about 60 / 240 * 600 = 150.
    PutFinger({195, 20});
    EXPECT_NEAR(Top(), 355, 10);
    LiftFinger({195, 20});
    view.Reset();
    pane.SetLocalPosition({0, 300, 0});  // by code
    Frame::Run(0.02f);
    // A position set from outside is taken as scrolling as well, so the window is moved back by
    // the same amount.
    EXPECT_EQ(view.panel->clipOffset, (Vector2{0, -300}));
}

TEST_F(ScrollingTest, StaysWhereItIsWhenTheWindowIsResized) {
    view.Move({0, 250});
    Screen::SetSize(1440, 1080);
    Frame::Run(0.02f);
    EXPECT_FLOAT_EQ(Top(), 450);
    EXPECT_EQ(view.panel->clipOffset, (Vector2{0, -250}));
    view.Reset();
    EXPECT_FLOAT_EQ(Top(), 200);
}

TEST(CenterOnChildTest, SnapsTheNearestChildToTheCenter) {
    SceneObject& pane = MakeInterface(R"({
        "ClipPanel": { "size": [600, 200] }, "TouchArea": {}, "ScrollView": { "panel": ".", "isHorizontal": true, "isBound": false },
        "/Cards": {
            "Grid": { "cellSize": [200, 200] }, "CenterOnChild": {},
            "/A": { "Sprite": { "size": [180, 180] } }, "/B": { "Sprite": { "size": [180, 180] } }, "/C": { "Sprite": { "size": [180, 180] } },
        },
    })");
    auto& center = *pane.Find("Cards")->Get<CenterOnChild>();
    RunFrames(100, 0.02f);
    EXPECT_EQ(center.centered->name, "A");
    DragFinger({0, 0}, {-170, 0}, 40);
    // The finger rests before it is lifted, so the list is not thrown. A is then at -170 and B at
    // 30, which makes B the nearest.
    RunFrames(10, 0.02f);
    LiftFinger({-170, 0});
    RunFrames(100, 0.02f);
    EXPECT_EQ(center.centered->name, "B");
    EXPECT_NEAR(pane.Find("Cards/B")->position().x, 0, 1);

    pane.Get<ScrollView>()->Scroll(-1);
    RunFrames(3, 0.02f);
    // A tap while the list is still turning must not leave it halfway.
    TapAt({0, 0});
    RunFrames(100, 0.02f);
    EXPECT_EQ(center.centered->name, "C") << "a step of the wheel turns to the next one";
    EXPECT_NEAR(pane.Find("Cards/C")->position().x, 0, 1);
}

TEST(RecyclingListTest, ShowsManyEntriesWithFewChildren) {
    SceneObject& pane = MakeInterface(R"({
        "ClipPanel": { "size": [400, 200] }, "ScrollView": { "panel": "." },
        "/List": { "top": 0, "RecyclingList": { "size": [400, 0], "spacing": 100, "count": 1000 }, "/1": {}, "/2": {}, "/3": {} },
    })");
    auto& list = *pane.Find("List")->Get<RecyclingList>();
    std::map<std::string, int> shown;
    int fillings = 0;
    // Called when a child has to show another entry. Counting the calls reveals children that are
    // filled again needlessly.
    list.EventShow = [&](SceneObject& p_child, int p_entry) {
        shown[p_child.name] = p_entry;
        ++fillings;
    };
    list.Reload();
    EXPECT_EQ(shown, (std::map<std::string, int>{{"1", 0}, {"2", 1}, {"3", 2}}));
    // Entry 0 ends 100 below the top and is now out of sight, so its child takes entry 3, while
    // the other two keep theirs.
    pane.Get<ScrollView>()->Move({0, 150});
    Frame::Run(0.02f);
    EXPECT_EQ(shown, (std::map<std::string, int>{{"1", 3}, {"2", 1}, {"3", 2}}));
    EXPECT_EQ(fillings, 4) << "only what is new is filled";
    // The top of the list rests at 100, the middle of entry 3 lies 350 below it, and 150 have been
    // scrolled.
    EXPECT_FLOAT_EQ(pane.Find("List/1")->position().y, 100 - 350 + 150);
    pane.Get<ScrollView>()->Move({0, 1e6f});
    RunFrames(100, 0.02f);
    // Far beyond the end, the list springs back to its last entries. A child keeps to every third
    // entry: 999 is divisible by 3 and falls to the first, as 0 and 3 did.
    EXPECT_EQ(shown, (std::map<std::string, int>{{"1", 999}, {"2", 997}, {"3", 998}}));
}

}  // namespace engine::scrolling_test
