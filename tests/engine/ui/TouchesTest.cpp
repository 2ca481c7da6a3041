/*
 * Puts simulated fingers and a simulated mouse on small interfaces and checks which events reach
 * which touch area, and in what order. The interfaces are JSON texts in which an event is tied to
 * a method name and a word. Where a Listener is present, its Note appends that word to one static
 * string, and Told hands the string over and empties it. A check therefore covers what came since
 * the previous Told, so the order of the calls matters. Some results depend on the time between
 * two taps, which the tests set with Frame::Run.
 */
#include "engine/ui/Touches.h"

#include <gtest/gtest.h>

#include "engine/object/Register.h"
#include "engine/ui/Controls.h"
#include "engine/ui/TextField.h"
#include "support/Fingers.h"

namespace engine {

namespace {

// Records the events of its touch areas.
class Listener : public Component {
    // Note is listed by name because the interfaces below refer to it by text.
    EXPOSE(Listener, Component, Note)
public:
    // Adds the number of the current finger to the word, so a press by finger 2 is recorded as
    // "press2 ".
    void Note(std::string p_word) { told += p_word + Text(Touches::current()) + " "; }
    // Reading and clearing are one step, so a call whose result is ignored serves to drop earlier
    // events.
    static std::string Told() { return std::exchange(told, ""); }
    static inline std::string told;
};
REGISTER(Listener)

constexpr const char* TWO_BUTTONS = R"({
    "Listener": {},
    "/Left": {
        "at": [-100, 0], "Sprite": { "size": [100, 100] }, "Button": {},
        "TouchArea": {
            "press": ["Note", "press"], "release": ["Note", "release"], "click": ["Note", "click"], "dragEnd": ["Note", "dropped"],
            "enter": ["Note", "enter"], "leave": ["Note", "leave"],
        },
    },
    "/Right": { "at": [100, 0], "Sprite": { "size": [100, 100] }, "TouchArea": { "click": ["Note", "right"], "drop": ["Note", "drop"] } },
})";

// The pressed area keeps its finger until that finger lifts, even when it lifts over another area.
// Right then gets a drop but no click, and Left gets release and dragEnd but no click.
TEST(TouchesTest, APressedAreaCapturesItsFinger) {
    SceneObject& object = MakeInterface(TWO_BUTTONS);
    PutFinger({-100, 0});
    EXPECT_EQ(Listener::Told(), "enter0 press0 ");
    EXPECT_TRUE(Touches::IsOverInterface(0));
    PutFinger({-90, 10});  // a small movement is still a click
    LiftFinger({-90, 10});
    EXPECT_EQ(Listener::Told(), "release0 click0 leave0 ");
    EXPECT_TRUE(Touches::isOverInterface()) << "also in the frame in which it lifts";
    Frame::Run(0.02f);
    EXPECT_FALSE(Touches::isOverInterface());

    PutFinger({-110, 0});
    // Left reaches from x = -150 to -50, so this drag of 40 units stays inside it. It counts as a
    // drag and still ends in a click.
    DragFinger({-110, 0}, {-70, 0});
    LiftFinger({-70, 0});
    EXPECT_EQ(Listener::Told(), "enter0 press0 release0 dropped0 click0 leave0 ") << "a finger may slip on a button";

    PutFinger({-100, 0});
    DragFinger({-100, 0}, {100, 0});
    // x = 0 lies in the gap between Left, which ends at -50, and Right, which begins at 50.
    EXPECT_FALSE(Touches::Find(ToScreen({0, 0})));
    LiftFinger({100, 0});
    EXPECT_EQ(Listener::Told(), "enter0 press0 leave0 release0 dropped0 drop0 ") << "neither is clicked";

    // Finger 2 holds Left while finger 0 taps Right. The two are followed separately, so the tap
    // neither ends the press nor takes its click.
    PutFinger({-100, 0}, 2);
    TapAt({100, 0});  // another one meanwhile
    LiftFinger({-100, 0}, 2);
    EXPECT_EQ(Listener::Told(), "enter2 press2 right0 release2 click2 leave2 ");

    object.Find("Left")->Get<Button>()->enabled = false;
    TapAt({-100, 0});
    EXPECT_EQ(Listener::Told(), "enter0 leave0 ") << "a disabled button is only in the way";
}

// Right is inactive during the first tap and active from then on, so the taps that follow quickly
// must not click it.
TEST(TouchesTest, ADoubleTapDoesNotClickWhatItsFirstTapHasBroughtUp) {
    SceneObject& button = *MakeInterface(TWO_BUTTONS).Find("Right");
    button.SetActive(false);
    TapAt({100, 0});
    button.SetActive(true);
    // The pauses of 0.3 s are too short for any of the five taps to count, although the last comes
    // well over a second after the button appeared. After the loop 0.6 s more go by, and a pause
    // of 0.9 s is long enough.
    for (int tap = 0; tap < 5; ++tap) {  // a child who goes on tapping
        // The place differs by (10, 5) from the first tap and still belongs to the same series.
        TapAt({110, 5});
        Frame::Run(0.3f);
    }
    EXPECT_EQ(Listener::Told(), "");
    Frame::Run(0.6f);
    TapAt({100, 0});
    TapAt({100, 0});
    EXPECT_EQ(Listener::Told(), "right0 right0 ") << "later it can be tapped as fast as anything";
}

// A text field takes the focus and a slider its value from the press itself, so holding back the
// click alone would not protect them.
TEST(TouchesTest, ADoubleTapChangesNothingThatFollowsThePress) {
    SceneObject& form = MakeInterface(R"({ "/Form": {
        "/Name": { "at": [-300, 0], "use": "UI/Common/TextField" }, "/Volume": { "at": [300, 0], "use": "UI/Common/Slider" },
    } })");
    const Slider& volume = *form.GetInChildren<Slider>();
    // The first place hits the text field. The second lies 60 units right of the slider's middle,
    // so that a tap there would change its value.
    for (const Vector2 place : {Vector2{-300, 0}, Vector2{360, 0}}) {
        form.SetActive(false);
        Frame::Run(1);
        TapAt(place);
        form.SetActive(true);
        const float before = volume.value;
        TapAt(place);
        EXPECT_TRUE(!TextField::focused() && volume.value == before);
        // After a second's pause the same tap at the same place has its effect.
        Frame::Run(1);
        TapAt(place);
        EXPECT_TRUE(TextField::focused() || volume.value != before);
    }
}

// What holds back the second tap applies to fingers, not to the field: Touch on its object gives
// it the focus at once.
TEST(TouchesTest, KeysReachATextFieldAfterADoubleTap) {
    SceneObject& form = MakeInterface(R"({ "/Name": { "use": "UI/Common/TextField" } })");
    form.SetActive(false);
    TapAt({0, 0});
    form.SetActive(true);
    TapAt({0, 0});
    EXPECT_FALSE(TextField::focused());
    Touch(form.GetInChildren<TextField>()->object());  // as the return key does
    EXPECT_TRUE(TextField::focused());
}

// Here Right is active from the start and merely covered, so being switched on cannot be what
// shields it from the second tap.
TEST(TouchesTest, ADoubleTapDoesNotClickWhatItsFirstTapHasUncovered) {
    SceneObject& above = *MakeInterface(TWO_BUTTONS).Find("Left");
    // The z of -1 brings Left in front of Right, at the same place.
    above.SetLocalPosition({100, 0, -1});
    above.Get<TouchArea>()->EventClick.Add({&above, [&above] { above.SetActive(false); }});
    Frame::Run(1);
    TapAt({100, 0});
    EXPECT_FALSE(above.isActive());
    // Left notes its own events too, and they must not mix with those of Right.
    Listener::Told();
    TapAt({100, 0});
    TapAt({100, 0});
    EXPECT_EQ(Listener::Told(), "");
}

TEST(TouchesTest, AnAreaThatClicksOnceIgnoresTheRestOfADoubleTap) {
    MakeInterface(TWO_BUTTONS).Find("Right")->Get<TouchArea>()->clicksOnce = true;
    Frame::Run(1);
    // The first tap clicks, the second comes 0.1 s later and is ignored, and the third comes 0.6 s
    // after that and clicks again.
    for (const float pause : {0.1f, 0.6f, 0.f}) {
        TapAt({100, 0});
        Frame::Run(pause);
    }
    EXPECT_EQ(Listener::Told(), "right0 right0 ") << "the last tap comes late enough";
    Frame::Run(1);
    for (const int finger : {0, 1}) PutFinger({100, 0}, finger);
    // Finger 0 lifts first without a click, and the one click comes from finger 1.
    for (const int finger : {0, 1}) LiftFinger({100, 0}, finger);
    EXPECT_EQ(Listener::Told(), "right1 ") << "two fingers at once are a single click, too";
}

TEST(TouchesTest, HidingAPressedAreaReleasesIt) {
    SceneObject& object = MakeInterface(TWO_BUTTONS);
    PutFinger({-100, 0});
    object.Find("Left")->SetActive(false);
    // Drops the enter and press. The release is still to come: hiding the area does not send it,
    // the next touch does.
    Listener::Told();
    PutFinger({-100, 0});
    EXPECT_EQ(Listener::Told(), "release0 ");
    // Shown again under a finger that is still down, the area is entered and left but neither
    // pressed nor clicked.
    object.Find("Left")->SetActive(true);
    EXPECT_FALSE(object.Find("Left")->Get<TouchArea>()->isPressed());
    LiftFinger({-100, 0});
    EXPECT_EQ(Listener::Told(), "enter0 leave0 ");
}

// Hiding an area under the mouse must not leave its hover state stuck: moving away ends it, and
// coming back starts it anew.
TEST(TouchesTest, AReenabledAreaIsHoveredAgain) {
    SceneObject& left = *MakeInterface(TWO_BUTTONS).Find("Left");
    const auto point = [](const Vector2& p_place) {
        Input::MoveMouse(ToScreen(p_place));
        Frame::Run(0.02f);
    };
    point({-100, 0});
    EXPECT_TRUE(left.Get<TouchArea>()->isHovered());
    left.SetActive(false);
    left.SetActive(true);
    point({500, 0});
    EXPECT_FALSE(left.Get<TouchArea>()->isHovered());
    point({-100, 0});
    EXPECT_TRUE(left.Get<TouchArea>()->isHovered());
}

TEST(TouchesTest, OnlyTheTopMostIsTouched) {
    SceneObject& object = MakeInterface(R"({
        "Listener": {},
        "/A": { "Sprite": { "size": [100, 100] }, "TouchArea": { "click": ["Note", "a"] } },
        "/B": { "Sprite": { "size": [100, 100] }, "TouchArea": { "click": ["Note", "b"] } },
        "/Pane": {
            "at": [300, 0], "ClipPanel": { "size": [100, 100] },
            "/C": { "at": [60, 0], "Sprite": { "size": [100, 100] }, "TouchArea": { "click": ["Note", "c"] } },
        },
    })");
    const auto tap = [](const Vector2& p_place) {
        TapAt(p_place);
        return Listener::Told();
    };
    SceneObject &a = *object.Find("A"), &b = *object.Find("B");
    // A and B share place, depth and z, and the later one in the text wins. Below, a greater depth
    // beats that order, and a smaller z beats the depth.
    EXPECT_EQ(tap({0, 0}), "b0 ");
    a.Get<Widget>()->depth = 1;
    EXPECT_EQ(tap({0, 0}), "a0 ");
    b.SetLocalPosition({0, 0, -10});
    EXPECT_EQ(tap({0, 0}), "b0 ");
    b.Get<Widget>()->alpha = 0;
    EXPECT_EQ(tap({0, 0}), "a0 ") << "what cannot be seen is not there";
    // The pane shows x from 250 to 350 and C reaches from 310 to 410, so 340 lies in both, but 360
    // only in C.
    EXPECT_EQ(tap({340, 0}), "c0 ");
    EXPECT_EQ(tap({360, 0}), "") << "nor is what lies outside of its panel";
    b.Get<Widget>()->alpha = 1;
    b.SetLocalScale({0, 0, 1});
    EXPECT_EQ(tap({0, 0}), "a0 ") << "nor what has no size";
}

TEST(TouchesTest, QuickFingersSwipe) {
    MakeInterface(R"({
        "Listener": {}, "Sprite": { "size": [600, 600] },
        "TouchArea": { "swipeLeft": ["Note", "left"], "swipeRight": ["Note", "right"], "swipeUp": ["Note", "up"], "swipeDown": ["Note", "down"] },
    })");
    // Both drags belong to one touch, which can thus swipe twice. The 10 units upwards do not
    // count beside the 200 sideways.
    DragFinger({0, 0}, {200, 10}, 4);
    DragFinger({200, 10}, {0, 10}, 4);
    LiftFinger({0, 10});
    DragFinger({0, 0}, {0, 200}, 4);
    LiftFinger({0, 200});
    // The distance is the same as before, but it is spread over 80 steps in place of 4.
    DragFinger({0, 0}, {0, -200}, 80);
    EXPECT_EQ(Listener::Told(), "right0 left0 up0 ") << "a slow one does not";
}

TEST(TouchesTest, WidgetsFollowTheWindow) {
    MakeInterface(
        R"({ "Listener": {}, "/Corner": { "right": 0, "top": 0, "Sprite": { "size": [80, 80] }, "TouchArea": { "click": ["Note", "corner"] } } })");
    for (const auto& [width, height] : {std::pair(1920, 1080), std::pair(1024, 768), std::pair(2400, 1080), std::pair(1280, 800)}) {
        Screen::SetSize(width, height);
        // The interface is 1080 units high at any window size, so its right edge is at 540 times
        // the aspect: 960 for 1920 x 1080, 720 for 1024 x 768. The tap lands 20 units inside both
        // edges of the corner.
        TapAt({540 * Screen::aspect() - 20, 520});
        EXPECT_EQ(Listener::Told(), "corner0 ") << width;
    }
}

}  // namespace

}  // namespace engine
