/*
 * Drives the on-screen sticks and pads with simulated fingers and checks the values that come out.
 * Each test builds its control from scene text, moves fingers with PutFinger and LiftFinger, and
 * then reads either the control itself or the InputController that collects the axes. A finger
 * that is put down stays down until it is lifted, and PutFinger on a finger that is already down
 * moves it, which is how the drags and slides are made.
 */
#include <gtest/gtest.h>

#include "game/character/input/InputComponentGroup.h"
#include "game/character/input/InputComponentVirtualDPad.h"
#include "game/character/input/InputComponentVirtualJoystick.h"
#include "game/character/input/InputController.h"
#include "game/minigames/arcade/spacehunter/VirtualJoystick.h"
#include "support/Fingers.h"

namespace game::joysticks_test {

class JoysticksTest : public testing::Test {
protected:
    ~JoysticksTest() override { ClearScene(); }

    // Builds a stick whose base is 200 across, so its rim lies 100 from the middle; the distances
    // in the tests rest on that. p_fields is pasted in as it is and followed by a comma, so it
    // must hold at least one complete field and must not end in a comma itself.
    template <class T> T& MakeStick(const std::string& p_fields) {
        return *MakeInterface(R"({ "/Stick": {
            "at": [200, 100], "Widget": { "size": [800, 800] }, "TouchArea": { "press": "OnPressUI", "release": "OnReleaseUI" }, )" +
                              p_fields + R"(,
            "/Base": {
                "Sprite": { "spriteName": "circle", "size": [200, 200] },
                "/Knob": { "Sprite": { "spriteName": "circle" } }, "/Arrow": { "active": false },
            },
        } })")
                    .GetInChildren<T>();
    }
    InputController& input = Make<InputController>(R"({ "InputController": { "isAllowInput": true } })");
};

// Must stay equal to the "at" of the stick above, because fingers are placed relative to it.
constexpr Vector2 MIDDLE{200, 100};

TEST_F(JoysticksTest, StickGoesAsFarAsItIsPushed) {
    auto& stick = MakeStick<InputComponentVirtualJoystick>(
        R"("InputComponentVirtualJoystick": { "id": "_joyLeft", "background": "Base", "joystick": "Knob", "joystickDirection": "Arrow" })");
    struct Case {
        Vector2 finger, push, knob;
        float angle, snap = 0;
    };
    // With the rim at 100, the numbers fit a dead zone of 15: a finger 50 away gives (50 - 15) /
    // (100 - 15) = 0.4118. In steps of 0.5 that rounds up to 0.5, in steps of 1 down to 0. The
    // angle counts from the right, with up at 90. The knob follows the finger even where the push
    // is 0.
    const Case cases[] = {
        {{10, 0}, {0, 0}, {10, 0}, 0},             // inside the dead zone
        {{-50, 0}, {-0.4118f, 0}, {-50, 0}, 180},  // the distance beyond the dead zone is scaled to 0 ... 1
        {{0, 150}, {0, 1}, {0, 100}, 90},          // limited to the rim
        {{50, 0}, {0.5f, 0}, {50, 0}, 0, 0.5f},    // rounded to steps
        {{50, 0}, {0, 0}, {50, 0}, 0, 1},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(Text(one.finger.x, ", ", one.finger.y, " in steps of ", one.snap));
        stick.snapValue = one.snap;
        PutFinger(MIDDLE + one.finger);
        EXPECT_NEAR(input.GetInputHorizontal(), one.push.x, 1e-3f);
        EXPECT_NEAR(input.GetInputVertical(), one.push.y, 1e-3f);
        EXPECT_NEAR(stick.angle, one.angle, 1e-3f);
        EXPECT_LT((stick.joystick->object().localPosition() - Vector3(one.knob.x, one.knob.y, 0)).length(), 1e-3f);
        // The arrow goes by the push and not by the knob, so it stays off in the dead zone and
        // when rounding leaves 0.
        EXPECT_EQ(stick.joystickDirection->isActive(), one.push.length() > 0);
    }
    LiftFinger(MIDDLE);
    EXPECT_EQ(input.GetInputHorizontal(), 0);
    EXPECT_EQ(stick.rawX, 0);
    EXPECT_EQ(stick.joystick->object().localPosition(), Vector3());
}

TEST_F(JoysticksTest, AFingerThatRestsOnAHiddenStickGoesOnWhenItIsShown) {
    auto& stick = MakeStick<InputComponentVirtualJoystick>(
        R"("InputComponentVirtualJoystick": { "id": "_joyLeft", "background": "Base", "joystick": "Knob" })");
    PutFinger(MIDDLE + Vector2{0, 150});
    // The finger is not lifted in this loop, so the stick must give 0 when hidden and pick the
    // resting finger up again when shown, without a new press.
    for (const bool isShown : {false, true, false, true}) {
        stick.object().SetActive(isShown);
        RunFrames(2, 0.02f);
        EXPECT_EQ(input.GetInputVertical(), isShown ? 1 : 0);
    }
    // Lifted while the stick is hidden: once shown again, it must not go on with the push from
    // before.
    stick.object().SetActive(false);
    LiftFinger(MIDDLE);
    stick.object().SetActive(true);
    RunFrames(2, 0.02f);
    EXPECT_EQ(input.GetInputVertical(), 0);
}

TEST_F(JoysticksTest, AThumbThatWaitsWhereTheStickAppearsTakesItUnlessItTurnsTheView) {
    auto& stick = MakeStick<InputComponentVirtualJoystick>(
        R"("InputComponentVirtualJoystick": { "id": "_joyLeft", "background": "Base", "joystick": "Knob" })");
    // While input is not allowed, nothing else claims the waiting finger and the stick takes it.
    // While playing, the finger has already become the main touch, which turns the view, and the
    // stick must leave it alone.
    for (const bool isPlaying : {false, true}) {
        stick.object().SetActive(false);
        input.SetAllowInput(isPlaying);
        Frame::Run(0.02f);
        for (const float moved : {0.f, 150.f}) PutFinger(MIDDLE + Vector2{0, moved});
        stick.object().SetActive(true);
        RunFrames(2, 0.02f);
        input.SetAllowInput(true);
        RunFrames(2, 0.02f);
        EXPECT_EQ(input.GetInputVertical(), isPlaying ? 0 : 1);
        EXPECT_EQ(input.isHasMainTouch(), isPlaying);
        LiftFinger(MIDDLE);
    }
}

TEST_F(JoysticksTest, PadThatOnlyTellsTheDirection) {
    auto& pad =
        MakeStick<arcade::spacehunter::VirtualJoystick>(R"("arcade::spacehunter::VirtualJoystick": { "background": "Base", "joystickImg": "Knob" })");
    // Near the middle or past the rim makes no difference: the direction has length 1 and the knob
    // sits at a third of the base's size, 200 / 3.
    for (const float distance : {5.f, 150.f}) {
        PutFinger(MIDDLE + Vector2{0, distance});
        EXPECT_NEAR(pad.InputDirection.y, 1, 1e-3f);
        EXPECT_NEAR(pad.joystickImg->localPosition().y, 200.f / 3, 1e-2f);
    }
    LiftFinger(MIDDLE);
    EXPECT_EQ(pad.InputDirection.y, 0);
    EXPECT_EQ(pad.joystickImg->localPosition(), Vector3());
}

TEST_F(JoysticksTest, GroupsSwitchTheirControlsTogether) {
    input.SetAllowInput(false);
    auto& group = Make<InputComponentGroup>(R"({
        "InputComponentGroup": { "components": ["One", "Inner"] }, "/One": { "InputComponent": { "id": "one" } },
        "/Inner": { "InputComponentGroup": { "id": "inner", "components": ["Two"] }, "/Two": { "InputComponent": { "id": "two", "isAutoAddToController": false } } },
    })");
    Frame::Run(0);
    const Ref<InputComponent> two = group.GetInputComponent("two");
    ASSERT_TRUE(two);
    // "two" does not add itself to the controller and sits in a group inside a group. That the
    // controller still finds it shows that groups register their components, nested ones included.
    EXPECT_EQ(input.GetInputComponent("two"), two);
    static_cast<InputComponent&>(group).SetAllowInput(true);
    input.ShowAllInputComponents(false);
    EXPECT_TRUE(two->isAllowInput && !two->object().isActive());
    group.ShowAllInputComponents(true);
    EXPECT_TRUE(two->object().isActive());
    group.CallDestroy();
    EXPECT_FALSE(input.GetInputComponent("one") || input.GetInputComponent("two"));
}

TEST_F(JoysticksTest, KeysTakeTheStickOver) {
    MakeStick<InputComponentVirtualJoystick>(R"("InputComponentVirtualJoystick": { "id": "_joyLeft", "background": "Base", "joystick": "Knob" })");
    // The finger is 141 from the middle on the diagonal, so the push is cut to length 1, which is
    // 0.7071 on each axis.
    PutFinger(MIDDLE + Vector2{100, 100});
    EXPECT_NEAR(input.GetInputHorizontal(), 0.7071f, 1e-3f);
    Input::PressKey(KeyCode::A, true);
    RunFrames(20, 0.02f);
    EXPECT_EQ(input.GetInputHorizontal(), -1);
    EXPECT_NEAR(input.GetInputVertical(), 0.7071f, 1e-3f);  // this axis has no keys
}

TEST_F(JoysticksTest, FloatingStickComesToTheFinger) {
    auto& stick = MakeStick<InputComponentVirtualJoystick>(
        R"("InputComponentVirtualJoystick": { "joystickType": "FLOATING", "background": "Base", "joystick": "Knob", "rest": "Rest" }, "/Rest": {})");
    // Both places lie in the 800 by 800 touch area around the stick. The base jumps to the finger,
    // so the first touch reads 0 wherever it lands, and 100 further is a full push. The rest
    // object is shown only while no finger is down.
    for (const Vector2 place : {Vector2{-100, 50}, Vector2{300, -200}}) {
        PutFinger(place);
        EXPECT_TRUE(stick.background->object().isActive());
        EXPECT_FALSE(stick.rest->isActive());
        EXPECT_LT((stick.background->object().position() - Vector3(place.x, place.y, 0)).length(), 1e-3f);
        EXPECT_EQ(stick.x, 0);
        PutFinger(place + Vector2{100, 0});
        EXPECT_NEAR(stick.x, 1, 1e-3f);
        LiftFinger(place);
        EXPECT_FALSE(stick.background->object().isActive());
        EXPECT_TRUE(stick.rest->isActive());
    }
}

TEST_F(JoysticksTest, APadHoldsBothAxesAtOnce) {
    const auto& pad = *MakeInterface(R"({ "/Pad": { "use": "UI/Controls/DirectionPad" } })").GetInChildren<InputComponentVirtualDPad>();
    for (const Vector2 direction : {Vector2{-1, 0}, {0, 1}, {1, 0}, {0, -1}}) {
        PutFinger(direction * 112);
        EXPECT_EQ(Vector2(pad.x, pad.y), direction);
        LiftFinger(direction * 112);
    }
    PutFinger({-112, 0});
    // The second argument tells the fingers apart. Each finger holds its own axis, so lifting the
    // first one clears x and leaves y at -1.
    PutFinger({0, -112}, 1);
    EXPECT_EQ(Vector2(pad.x, pad.y), Vector2(-1, -1));
    LiftFinger({-112, 0});
    EXPECT_EQ(Vector2(pad.x, pad.y), Vector2(0, -1));
}

TEST_F(JoysticksTest, AFingerSlidesFromOneDirectionToTheNext) {
    const auto& pad = *MakeInterface(R"({ "/Pad": { "use": "UI/Controls/DirectionPad" } })").GetInChildren<InputComponentVirtualDPad>();
    PutFinger({-112, 0});
    PutFinger({0, 0});
    EXPECT_EQ(pad.x, 0);
    PutFinger({112, 0});
    EXPECT_EQ(pad.x, 1);
    PutFinger({0, 112});
    EXPECT_EQ(Vector2(pad.x, pad.y), Vector2(0, 1));
    LiftFinger({0, 112});
    EXPECT_EQ(pad.y, 0);

    PutFinger({-112, 0});
    PutFinger({112, 0}, 1);
    LiftFinger({-112, 0});
    EXPECT_EQ(pad.x, 0) << "although the second finger still holds the other direction";
    LiftFinger({112, 0}, 1);
}

TEST_F(JoysticksTest, PadsMayHaveAButtonInTheMiddle) {
    auto& pad =
        *MakeInterface(R"({ "/Pad": { "use": "UI/Controls/DirectionPad", "isUseMiddleButton": true } })").GetInChildren<InputComponentVirtualDPad>();
    std::string heard;
    pad.EventMiddleButtonPress = [&] { heard += 'P'; };
    pad.EventMiddleButtonRelease = [&] { heard += 'R'; };
    TapAt({0, 5});
    EXPECT_EQ(heard, "PR");
    EXPECT_FALSE(pad.isPress());
    PutFinger({0, 112});
    EXPECT_EQ(pad.y, 1);
    LiftFinger({0, 112});
    EXPECT_EQ(heard, "PR");
}

TEST_F(JoysticksTest, FourButtonsMakeAStick) {
    const auto button = [] { return Ref<InputComponent>(&Make<InputComponent>(R"({ "InputComponent": {} })")); };
    const Ref<InputComponent> left = button(), right = button(), up = button(), down = button();
    auto& arrows = Make<InputComponentGPadArrows>(R"({ "InputComponentGPadArrows": { "id": "_joyLeft" } })");
    arrows.SetButtons(left, right, up, down);
    right->state = down->state = InputPressState::PRESS;
    arrows.FrameStep();
    EXPECT_EQ(Vector2(arrows.x, arrows.y), Vector2(1, -1));
    // Right and down are still pressed here. With opposite buttons held, left wins over right and
    // up wins over down.
    left->state = up->state = InputPressState::PRESS;
    arrows.FrameStep();
    EXPECT_EQ(Vector2(arrows.x, arrows.y), Vector2(-1, 1));
}

}  // namespace game::joysticks_test
