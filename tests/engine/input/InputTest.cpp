/*
 * Feeds keys, fingers, mouse moves and pad tilts into Input and runs frames by hand to see what a
 * game would be told. Events wait in order until Frame::Run, and those that would hide each other
 * within one frame are spread over several. Input keeps its state between calls and tests, so most
 * tests release what they pressed and run further frames until it is idle.
 */
#include "engine/input/Input.h"

#include <gtest/gtest.h>

#include "support/Make.h"

namespace engine::input_test {

// The events take three frames. The first shows the key going down, the second shows it going up
// and the finger landing, and the third shows the finger leaving and the typed text. The fourth
// frame must be empty again.
TEST(InputTest, APressAndReleaseWithinOneFrameAreBothSeen) {
    Input::PressKey(KeyCode::SPACE, true);
    Input::PressKey(KeyCode::SPACE, false);
    Input::SetFinger(3, {10, 20}, true);
    Input::SetFinger(3, {15, 20}, false);
    Input::Type(U"ab");
    Frame::Run(0.02f);
    EXPECT_TRUE(Input::IsDown(KeyCode::SPACE) && Input::IsHeld(KeyCode::SPACE) && !Input::IsUp(KeyCode::SPACE));
    Frame::Run(0.02f);
    EXPECT_TRUE(!Input::IsDown(KeyCode::SPACE) && !Input::IsHeld(KeyCode::SPACE) && Input::IsUp(KeyCode::SPACE));
    ASSERT_TRUE(Input::FindTouch(3));
    EXPECT_EQ(Input::FindTouch(3)->phase, TouchPhase::BEGAN);
    Frame::Run(0.02f);
    EXPECT_EQ(Input::FindTouch(3)->phase, TouchPhase::ENDED);
    // The touch remembers where it began, although it ended at 15.
    EXPECT_EQ(Input::FindTouch(3)->start, (Vector2{10, 20}));
    EXPECT_EQ(Input::typed(), U"ab");
    Frame::Run(0.02f);
    EXPECT_TRUE(Input::touches().empty() && Input::typed().empty());
}

// Several characters can be typed in one slow frame. Other keys wait, so that they keep their order with what is typed after them.
TEST(InputTest, SeveralLettersFitIntoOneFrame) {
    // Sends press, text and release for each letter, in the order in which a keyboard would.
    const auto type = [](std::u32string_view p_text) {
        for (const char32_t letter : p_text) {
            Input::PressKey(static_cast<KeyCode>(letter), true);
            Input::Type({&letter, 1});
            Input::PressKey(static_cast<KeyCode>(letter), false);
        }
    };
    // The first frame takes the five letters and the return key. The letters after it have to wait
    // for the second frame, or a line would be sent with the start of the next one.
    type(U"hello");
    Input::PressKey(KeyCode::RETURN, true);
    Input::PressKey(KeyCode::RETURN, false);
    type(U"you");
    Frame::Run(0.02f);
    EXPECT_EQ(Input::typed(), U"hello");
    EXPECT_TRUE(Input::IsDown(KeyCode::RETURN));
    Frame::Run(0.02f);
    EXPECT_EQ(Input::typed(), U"you");
    Frame::Run(0.02f);
    // The l is pressed twice in one frame, and must not be left held after its last release.
    EXPECT_FALSE(Input::IsHeld(KeyCode::L) || Input::IsDown(KeyCode::U));

    Input::PressKey(KeyCode::BACKSPACE, true);
    type(U"x");
    Frame::Run(0.02f);
    EXPECT_TRUE(Input::IsDown(KeyCode::BACKSPACE) && Input::typed().empty()) << "it is still held when the next key goes down";
    Frame::Run(0.02f);
    EXPECT_EQ(Input::typed(), U"x");
}

// Caps lock is such a key. Components without a key of their own ask for KeyCode::NONE, which must never be pressed.
TEST(InputTest, AKeyWithoutANameIsIgnored) {
    Input::PressKey(KeyCode::NONE, true);
    Frame::Run(0.02f);
    EXPECT_FALSE(Input::IsHeld(KeyCode::NONE));
    Input::PressKey(KeyCode::NONE, false);
    Frame::Run(0.02f);
}

// On a slow frame, a quick drag may begin and end within one frame. It must still grab what is under its start.
TEST(InputTest, ADragWithinOneFrameBeginsWhereTheFingerLanded) {
    // Four mouse events and three finger events are queued before any frame has run.
    Input::MoveMouse({10, 20});
    Input::PressMouse(0, true);
    Input::MoveMouse({200, 20});
    Input::PressMouse(0, false);
    Input::SetFinger(3, {10, 20}, true);
    Input::SetFinger(3, {200, 20}, true);
    Input::SetFinger(3, {200, 20}, false);
    // Finger 0 is the mouse. Finger 3 was queued behind it, so the loop runs frames until the
    // wanted touch appears. That first frame must still show the start, and the next one the end
    // of the drag.
    for (const int finger : {0, 3}) {
        while (!Input::FindTouch(finger)) Frame::Run(0.02f);
        EXPECT_EQ(Input::FindTouch(finger)->position, (Vector2{10, 20}));
        EXPECT_TRUE(finger != 0 || Input::mousePosition() == (Vector2{10, 20}));
        Frame::Run(0.02f);
        EXPECT_EQ(Input::FindTouch(finger)->position, (Vector2{200, 20}));
    }
    RunFrames(2, 0.02f);
    EXPECT_TRUE(Input::touches().empty());
}

TEST(InputTest, AxesReturnToExactlyZero) {
    const auto hold = [](KeyCode p_key, bool p_isDown) {
        Input::PressKey(p_key, p_isDown);
        Frame::Run(0.02f);
    };
    // After one frame the smoothed axis is on its way between 0 and 1, while the raw one is there
    // at once.
    hold(KeyCode::D, true);
    EXPECT_GT(Input::Axis("Horizontal"), 0);
    EXPECT_LT(Input::Axis("Horizontal"), 1);
    EXPECT_EQ(Input::RawAxis("Horizontal"), 1);
    // Twenty frames make 0.4 seconds, after which the value must be exactly 1 and not merely close
    // to it.
    RunFrames(20, 0.02f);
    EXPECT_EQ(Input::Axis("Horizontal"), 1);
    hold(KeyCode::D, false);
    hold(KeyCode::LEFT, true);
    EXPECT_LE(Input::Axis("Horizontal"), 0) << "it turns round at once";
    RunFrames(20, 0.02f);
    EXPECT_EQ(Input::Axis("Horizontal"), -1);
    // Sets the axis to zero but leaves the held key in effect, so the value climbs back to -1.
    // ResetAxes below ignores the key until it is pressed anew.
    Input::SettleAxes();
    EXPECT_EQ(Input::Axis("Horizontal"), 0);
    RunFrames(20, 0.02f);
    EXPECT_EQ(Input::Axis("Horizontal"), -1) << "what is still held counts";

    Input::ResetAxes();
    Frame::Run(0.02f);
    EXPECT_EQ(Input::Axis("Horizontal"), 0) << "what is still held does not count";
    // The release and the new press make the key count again after ResetAxes.
    hold(KeyCode::LEFT, false);
    hold(KeyCode::LEFT, true);
    EXPECT_LT(Input::Axis("Horizontal"), 0);
    hold(KeyCode::LEFT, false);
    RunFrames(20, 0.02f);
    EXPECT_EQ(Input::Axis("Horizontal"), 0);

    Input::TiltPad(PadAxis::LEFT_Y, 0.1f);
    Frame::Run(0.02f);
    EXPECT_EQ(Input::RawAxis("Vertical"), 0) << "a stick is never quite in the middle";
    // The outer end has some play too: 0.97 already counts as fully tilted.
    Input::TiltPad(PadAxis::LEFT_Y, 0.97f);
    Frame::Run(0.02f);
    EXPECT_EQ(Input::RawAxis("Vertical"), 1);
}

TEST(InputTest, ButtonsHaveNames) {
    // The same name must work for a key and for a button of the pad. The last frame of each pass
    // clears the release, so that the second pass starts from rest.
    for (const bool isKey : {true, false}) {
        const auto press = [isKey](bool p_isDown) {
            if (isKey) Input::PressKey(KeyCode::SPACE, p_isDown);
            else Input::PressPad(PadButton::A, p_isDown);
            Frame::Run(0.02f);
        };
        press(true);
        EXPECT_TRUE(Input::IsDown("Jump") && Input::IsHeld("Jump"));
        EXPECT_EQ(Input::Axis("Jump"), 1) << "a button is there at once";
        Frame::Run(0.02f);
        EXPECT_TRUE(!Input::IsDown("Jump") && Input::IsHeld("Jump"));
        press(false);
        EXPECT_TRUE(Input::IsUp("Jump") && !Input::IsHeld("Jump"));
        Frame::Run(0.02f);
        EXPECT_FALSE(Input::IsUp("Jump"));
    }
    // An unknown name is an error and not an axis at rest, so that a misspelt one is noticed.
    EXPECT_THROW(Input::Axis("Warp"), DataError);
}

TEST(InputTest, TheMouseIsAFinger) {
    Input::MoveMouse({300, 200});
    Frame::Run(0.02f);
    // A mouse that moves without a pressed button makes no touch.
    EXPECT_TRUE(Input::touches().empty());
    Input::PressMouse(0, true);
    Frame::Run(0.02f);
    ASSERT_EQ(Input::touches().size(), 1u);
    EXPECT_EQ(Input::touches()[0].position, (Vector2{300, 200}));
    Input::MoveMouse({320, 200});
    Frame::Run(0.02f);
    EXPECT_EQ(Input::FindTouch(0)->phase, TouchPhase::MOVED);
    // The mouse moved by 20 units and the axis shows 1, so one unit counts 0.05.
    EXPECT_FLOAT_EQ(Input::RawAxis("Mouse X"), 1);
    Input::PressMouse(0, false);
    Frame::Run(0.02f);
    EXPECT_TRUE(Input::IsMouseUp());

    Input::SetFinger(0, {50, 60}, true);
    Frame::Run(0.02f);
    EXPECT_EQ(Input::mousePosition(), (Vector2{50, 60})) << "and a finger is the mouse";
    EXPECT_TRUE(Input::IsMouseDown());
    Input::SetFinger(0, {50, 60}, false);

    Input::PressKey(KeyCode::LEFT_ALT, true);
    Input::MoveMouse({960, 640});
    Input::PressMouse(0, true);
    RunFrames(2, 0.02f);
    ASSERT_TRUE(Input::FindTouch(1)) << "with the alt key there is a second one, to pinch";
    // The two touches lie at equal distances from (960, 540), one above and one below, so moving
    // the mouse spreads or closes them.
    EXPECT_EQ(Input::FindTouch(1)->position, (Vector2{960, 440}));
}

// Fifty frames make one second. The press itself counts, and repeats must bring the total to
// between 9 and 19.
TEST(InputTest, HeldKeysRepeatForTextInput) {
    Input::PressKey(KeyCode::BACKSPACE, true);
    int count = 0;
    for (int i = 0; i < 50; ++i) {
        Frame::Run(0.02f);
        count += Input::IsTyped(KeyCode::BACKSPACE);
    }
    EXPECT_GT(count, 8);
    EXPECT_LT(count, 20);
}

}  // namespace engine::input_test
