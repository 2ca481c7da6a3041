/*
 * Drives buttons, toggles, sliders, tweens and text fields through simulated fingers, keys and
 * frames, and checks their values, events and looks. The controls are built from JSON, mostly from
 * shared templates; the tests then touch them at interface coordinates whose origin is the center
 * of the screen. Time passes only as frames are run, so the number and length of frames decide how
 * far an animation has come. Focus, the clipboard and the height of the screen keyboard belong to
 * no single field, which is why the text field tests watch them as well.
 */
#include "engine/ui/Controls.h"

#include <gtest/gtest.h>

#include "engine/input/Window.h"
#include "engine/render/Camera.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Tweener.h"
#include "support/Fingers.h"

namespace engine::controls_test {

TEST(ControlsTest, ButtonsAnswerInTheSameFrame) {
    SceneObject& button = MakeInterface(R"({ "use": "UI/Common/Button", "text": "GO" })");
    PutFinger({});
    // Checked before the test runs any frame of its own: the answer to a touch must not wait for
    // the next one.
    EXPECT_LT(button.localScale().x, 1);
    EXPECT_GT(button.Get<Widget>()->shade.a, 0);
    RunFrames(10, 0.02f);
    EXPECT_FLOAT_EQ(button.localScale().x, 0.95f);
    LiftFinger({});
    RunFrames(60, 0.02f);
    // Compared exactly: the scale has to arrive at 1 and not merely approach it, since the button
    // must then stop writing it, as the last check shows.
    EXPECT_EQ(button.localScale(), Vector3::ONE);
    button.Get<Button>()->enabled = false;
    EXPECT_GT(button.Get<Widget>()->shade.a, 0.8f) << "it looks disabled, although it gets no steps any more";
    button.SetLocalScale({2, 2, 2});
    Frame::Run(0.02f);
    EXPECT_EQ(button.localScale().x, 2) << "at rest its scale belongs to others";
}

TEST(ControlsTest, OneToggleOfAGroupIsOn) {
    SceneObject& object = MakeInterface(R"({
        "/A": { "use": "UI/Common/Toggle", "at": [-200, 0], "isSet": true, "Toggle": { "group": 1 } },
        "/B": { "use": "UI/Common/Toggle", "at": [0, 0], "Toggle": { "group": 1 } },
        "/C": { "use": "UI/Common/Toggle", "at": [200, 0], "isSet": true },
    })");
    Toggle &a = *object.Find("A")->Get<Toggle>(), &b = *object.Find("B")->Get<Toggle>(), &c = *object.Find("C")->Get<Toggle>();
    std::string told;
    a.EventChange.Add([&told](bool p_isSet) { told += p_isSet ? "a+ " : "a- "; });
    b.EventChange.Add([&told](bool p_isSet) { told += p_isSet ? "b+ " : "b- "; });
    // The first tap switches b on and a off, and a tells of it before b does. The second tap finds
    // b on already and changes and tells nothing.
    TapAt({0, 0});
    TapAt({0, 0});
    EXPECT_EQ(told, "a- b+ ") << "one of a group is only switched off by another";
    EXPECT_TRUE(!a.isSet && b.isSet && c.isSet);
    TapAt({200, 0});
    EXPECT_FALSE(c.isSet);
    // With false as the second argument nobody is told, not even the listeners of b, which is
    // switched off along with it.
    a.Set(true, false);
    EXPECT_FALSE(b.isSet);
    EXPECT_EQ(told, "a- b+ ");
}

TEST(ControlsTest, SlidersFollowTheFinger) {
    auto& slider = *MakeInterface(R"({ "use": "UI/Common/Slider", "size": [424, 24] })").Get<Slider>();
    std::vector<float> told;
    slider.EventChange.Add([&told](float p_value) { told.push_back(p_value); });
    // The thumb travels 400 of the 424 units: 100 to the right of the middle is 0.5 + 100 / 400 =
    // 0.75. A finger beyond the end gives 1, however far it strays above the track, and lifting it
    // there tells nothing new.
    PutFinger({0, 0});
    PutFinger({100, 30});
    PutFinger({1000, 300});
    LiftFinger({1000, 300});
    EXPECT_THAT(told, testing::ElementsAre(testing::FloatEq(0.5f), testing::FloatEq(0.75f), 1));
    // Four steps are four intervals, not four places. The tap at -80 means 0.5 - 80 / 400 = 0.3,
    // the nearest quarter is 0.25, and the thumb goes to (0.25 - 0.5) * 400 = -100.
    slider.steps = 4;
    TapAt({-80, 0});
    EXPECT_EQ(slider.value, 0.25f);
    EXPECT_EQ(slider.thumb->localPosition().x, -100);
}

TEST(ControlsTest, TweensThatRepeatNeverEnd) {
    const std::pair<const char*, std::vector<float>> cases[] = {
        {R"("repeat": "LOOP")", {0.75f, 0.5f, 0.25f}},
        {R"("repeat": "LOOP", "delay": 1)", {0.5f, 0.25f, 0}},
        {R"("repeat": "PING_PONG")", {0.854f, 0.5f, 0.146f}},
    };
    for (const auto& [settings, places] : cases) {
        auto& tween = Make<PositionTween>(Text(R"({ "PositionTween": { "to": [1, 0, 0], "duration": 4, )", settings, " } }"));
        Frame::Run(4);
        // With the frame before, this makes 500,000 steps of 4 seconds, or 2,000,000 seconds.
        // Floats of that size lie 0.125 apart, so a plain running sum would lose the short frames
        // that follow.
        for (int i = 1; i < 500'000; ++i) tween.OnFrame();  // it has repeated for weeks
        for (const float place : places) {
            // Exactly 3 seconds, as 0.0625 has no rounding error in binary. LOOP is then at 3/4,
            // 6/4 and 9/4 of its way, of which the fractions 0.75, 0.5 and 0.25 count; a delay of
            // 1 shifts this by a quarter. PING_PONG is eased: (1 - cos(0.75 * pi)) / 2 is 0.854.
            RunFrames(48, 0.0625f);
            EXPECT_NEAR(tween.object().position().x, place, 0.001f) << settings;
        }
        EXPECT_TRUE(tween.enabled);
    }
}

TEST(ControlsTest, TweensPlayBothWays) {
    auto& tween = Make<AlphaTween>(R"({ "Widget": {}, "AlphaTween": { "enabled": false, "from": [0, 0, 0], "to": [1, 0, 0], "duration": 0.4 } })");
    const Widget& widget = *tween.object().Get<Widget>();
    int ends = 0;
    tween.EventFinished.Add([&ends] { ++ends; });
    tween.Restart();
    RunFrames(2, 0.1f);
    EXPECT_FLOAT_EQ(widget.alpha, 0.5f);
    // Turns round where it is, at 0.5, instead of jumping to an end. A quarter of the duration
    // later it is at 0.25.
    tween.Play(false);
    Frame::Run(0.1f);
    EXPECT_FLOAT_EQ(widget.alpha, 0.25f);
    RunFrames(2, 0.1f);
    EXPECT_EQ(widget.alpha, 0);
    EXPECT_FALSE(tween.enabled);
    tween.Play(true);
    tween.Finish();
    // The second call finds the tween finished and tells nobody. The two ends counted are the one
    // at 0 and the first Finish.
    tween.Finish();
    EXPECT_EQ(widget.alpha, 1);
    EXPECT_EQ(ends, 2);
}

// Sets up two text fields, one above the other, and offers shorthands for typing and key
// combinations.
class TextFieldTest : public testing::Test {
protected:
    // Runs a frame so that the field has taken the text before anything is checked. A test in
    // which something else happens in the same frame calls Input::Type itself.
    static void Write(const char32_t* p_text) {
        Input::Type(p_text);
        Frame::Run(0.02f);
    }
    // The first key stays down until the second has been pressed and released, as the field must
    // see both together.
    static void PressWith(KeyCode p_held, KeyCode p_key) {
        Input::PressKey(p_held, true);
        PressAndLetGo(p_key);
        Input::PressKey(p_held, false);
        Frame::Run(0.02f);
    }

    // Declared before the two references below, which are looked up in it: members are initialized
    // in the order of their declaration.
    SceneObject& form = MakeInterface(R"({
        "/Name": { "at": [0, 100], "use": "UI/Common/TextField", "hint": "Name", "maxLength": 12 },
        "/Password": { "at": [0, -100], "use": "UI/Common/TextField", "isPassword": true },
    })");
    TextField &name = *form.Find("Name")->Get<TextField>(), &password = *form.Find("Password")->Get<TextField>();
};

TEST_F(TextFieldTest, WritesWhereTheCaretIs) {
    // No field has the focus yet, so this must not turn up anywhere.
    Write(U"lost");
    TapAt({0, 100});
    EXPECT_TRUE(name.isFocused());
    Write(U"Mira Sol");
    PressAndLetGo(KeyCode::HOME);
    PressAndLetGo(KeyCode::DELETE);
    Write(U"K");
    EXPECT_EQ(name.text(), "Kira Sol");
    // Goes from behind the K to the end of the word, before the blank, so that BACKSPACE takes the
    // a.
    PressWith(KeyCode::LEFT_CONTROL, KeyCode::RIGHT);
    PressAndLetGo(KeyCode::BACKSPACE);
    EXPECT_EQ(name.text(), "Kir Sol");
    PressAndLetGo(KeyCode::END);
    // Seven letters are there, so only the five of "aris " still fit.
    Write(U"aris and more\n");
    EXPECT_EQ(name.text(), "Kir Solaris ") << "there is room for twelve letters";
    EXPECT_FALSE(name.hint->isActive());
    TapAt({900, 500});
    EXPECT_FALSE(TextField::focused()) << "a touch elsewhere takes the keyboard away";
}

TEST_F(TextFieldTest, TheCaretPassesAnEmojiAsAWhole) {
    // Each of the two emoji consists of two characters: the thumb has a skin tone, the heart a
    // variation selector. LEFT and BACKSPACE must not stop between them.
    name.SetText("👍🏽❤️");
    name.Focus();
    Frame::Run(0.02f);
    PressAndLetGo(KeyCode::LEFT);
    Write(U"!");
    EXPECT_EQ(name.text(), "👍🏽!❤️");
    PressAndLetGo(KeyCode::BACKSPACE);
    PressAndLetGo(KeyCode::BACKSPACE);
    EXPECT_EQ(name.text(), "❤️");
}

TEST_F(TextFieldTest, TakesALetterThatATouchElsewhereFollowsInTheSameFrame) {
    TapAt({0, 100});
    Write(U"Mir");
    // No frame is run before the tap, so the field has to take the waiting letter before it gives
    // up the focus.
    Input::Type(U"a");
    TapAt({900, 500});
    EXPECT_EQ(name.text(), "Mira");
}

TEST_F(TextFieldTest, StaysAboveAKeyboardOnTheScreen) {
    // A share of the height of the screen. The field rests at about 0.5 - 100 / 1080 = 0.41, which
    // would be behind the keyboard.
    Window::keyboardHeight = 0.6f;
    // Measured through the camera, so it does not matter whether the field or the camera is moved.
    const auto seenAt = [this] { return Camera::Of(FindLayer("UI"))->WorldToViewport(password.object().position()).y; };
    const float atRest = seenAt();
    TapAt({0, -100});
    Frame::Run(0.02f);
    EXPECT_TRUE(password.isFocused());
    EXPECT_GT(seenAt(), 0.6f);
    EXPECT_LT(seenAt(), 0.8f);
    const float lifted = seenAt();
    PutFinger({900, 0});
    EXPECT_FALSE(TextField::focused());
    EXPECT_EQ(seenAt(), lifted) << "what a finger is about to tap stays under it";
    // The finger is still down, but after a second it no longer counts as one about to tap, and
    // the form goes back.
    Frame::Run(1.1f);
    EXPECT_EQ(seenAt(), atRest) << "it only rests there";
    // A second finger taps the field while the first still rests on the screen, which must not
    // keep the form from rising again.
    PutFinger({0, -100}, 1);
    LiftFinger({0, -100}, 1);
    Frame::Run(0.02f);
    EXPECT_EQ(seenAt(), lifted);
    LiftFinger({900, 0});
}

TEST_F(TextFieldTest, CopiesWhatIsSelected) {
    name.SetText("one two");
    name.Focus();
    Frame::Run(0.02f);
    PressAndLetGo(KeyCode::HOME);
    Input::PressKey(KeyCode::LEFT_SHIFT, true);
    // Selects "one " with its blank, which is why the pasted text ends in one.
    for (int i = 0; i < 4; ++i) PressAndLetGo(KeyCode::RIGHT);
    Input::PressKey(KeyCode::LEFT_SHIFT, false);
    PressWith(KeyCode::LEFT_CONTROL, KeyCode::X);
    EXPECT_EQ(name.text(), "two");
    PressAndLetGo(KeyCode::END);
    PressWith(KeyCode::LEFT_CONTROL, KeyCode::V);
    EXPECT_EQ(name.text(), "twoone ");
}

TEST_F(TextFieldTest, PasswordsAreNeitherShownNorCopied) {
    name.Focus();
    PressAndLetGo(KeyCode::TAB);
    EXPECT_TRUE(password.isFocused());
    // Looks like a colour mark, but has to be kept as eight letters and shown as eight dots.
    Write(U"[00FF00]");
    EXPECT_EQ(password.text(), "[00FF00]");
    EXPECT_EQ(password.label->text, "••••••••");
    // A known text, so that a copied password would be noticed.
    Window::SetClipboard("nothing");
    PressWith(KeyCode::LEFT_CONTROL, KeyCode::A);
    PressWith(KeyCode::LEFT_CONTROL, KeyCode::C);
    EXPECT_EQ(Window::clipboard(), "nothing");
}

TEST_F(TextFieldTest, ReportsCompletion) {
    std::string told;
    name.EventChange.Add([&told] { told += "change "; });
    name.EventSubmit.Add([&told] { told += "submit "; });
    name.SetText("quietly");
    name.Focus();
    // Only this is a change to tell of; SetText before it tells nothing.
    Write(U"!");
    PressAndLetGo(KeyCode::RETURN);
    EXPECT_EQ(told, "change submit ");
    form.SetActive(false);
    EXPECT_FALSE(TextField::focused());
}

TEST_F(TextFieldTest, KeepsTheCaretInSight) {
    // Shows the letters themselves, so the text is far wider than the field and has to move along
    // with the caret: to the right edge while writing, and back to the left with HOME.
    password.isPassword = false;
    password.Focus();
    Write(U"a text that is much longer than the field in which it has been written");
    const Widget& caret = *password.caret;
    const auto caretX = [&caret] { return caret.object().position().x; };
    EXPECT_LT(caretX(), 260);
    EXPECT_GT(caretX(), 200);
    PressAndLetGo(KeyCode::HOME);
    EXPECT_GT(caretX(), -260);
}

}  // namespace engine::controls_test
