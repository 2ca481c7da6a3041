/*
 * Drives InputController with simulated fingers, keys and a pad button, and checks what it reports
 * from frame to frame. The fixture builds a small scene with an on-screen button, a panel and free
 * space between them; the tests read results from the controller itself or from InputReader, which
 * samples it during the frame. PutFinger() and LiftFinger() run one frame per call, so the number
 * and order of these calls matter. Input::SetFinger(), PressKey() and PressPad() change the device
 * state alone and need a frame to follow. Places are in interface units and pass through
 * ToScreen() before they are compared with the controller's positions.
 */
#include "game/character/input/InputComponentJoystick.h"
#include "game/character/input/InputController.h"

#include <gtest/gtest.h>

#include "engine/input/PlayKeys.h"
#include "game/character/input/InputComponentVirtualButton.h"
#include "support/Fingers.h"

namespace game {

namespace {

// Reads the input in each frame, as controlled objects do, and records it.
class InputReader : public Component {
    EXPOSE(InputReader, Component)
public:
    void OnFrame() override {
        const InputController& input = *InputController::instance;
        // Adds one letter per frame, so the string gives both the order and the number of frames.
        // Begin is asked first and release second: a frame for which isMainTouchPress holds as
        // well still shows as B or R.
        touch += input.isMainTouchBegin ? 'B' : input.isMainTouchRelease ? 'R' : input.isMainTouchPress ? 'P' : '-';
        touchCount = input.touchCount;
        mainAction = input.GetInputMainAction();
        buttonA = input.GetInputButtonA();
        // Turns begin and end, which are momentary, into a lasting state. If both came in the same
        // frame, the begin would win.
        isTurningCamera = input.CheckCameraRotateBegin() || (isTurningCamera && !input.CheckCameraRotateEnd());
    }
    std::string touch;
    int touchCount = 0;
    InputPressState mainAction{}, buttonA{};
    bool isTurningCamera = false;
};
REGISTER(InputReader)

class InputControllerTest : public testing::Test {
protected:
    // The fixture's references point into the scene, so it is cleared between tests. A controller
    // left in it would also keep that of the next test from becoming InputController::instance.
    ~InputControllerTest() override { ClearScene(); }

    // The places of an on-screen control on the left, of a panel's button on the right, and of the world between them.
    static constexpr Vector2 BUTTON{-500, 0}, PANEL{500, 0}, WORLD{0, 0};
    // Declared first because members are initialised in this order, and InputReader dereferences
    // InputController::instance in its frames.
    InputController& input = Make<InputController>(R"({ "InputController": { "isAllowInput": true } })");
    // The button's TouchArea passes presses on to its input component. The panel has a TouchArea
    // but no input component: it catches fingers and triggers nothing.
    SceneObject& screen = MakeInterface(R"({
        "/A": { "at": [-500, 0], "Widget": { "size": [100, 100] }, "InputComponentVirtualButton": { "id": "_btnA" },
                "TouchArea": { "press": "OnPressUI", "release": "OnReleaseUI" } },
        "/Panel": { "at": [500, 0], "Widget": { "size": [100, 100] }, "TouchArea": {} },
    })");
    InputReader& player = Make<InputReader>(R"({ "InputReader": {} })");
};

// The limit for a big movement lies between 29 and 31 units from where the press began. A long
// press depends on time alone here: it is reported after 0.4 s although the finger has moved by
// 31.
TEST_F(InputControllerTest, FollowsTheFirstFingerOnTheWorld) {
    PutFinger(WORLD);
    PutFinger({0, 29});
    EXPECT_FALSE(input.isBigMovement());
    EXPECT_EQ(input.pressInitPosition, ToScreen(WORLD));
    PutFinger({0, 31});
    EXPECT_TRUE(input.isBigMovement());
    EXPECT_FALSE(input.isLongPress());
    Frame::Run(0.4f);
    EXPECT_TRUE(input.isLongPress());
    PutFinger({0, 200}, 1);
    EXPECT_EQ(input.position, ToScreen({0, 31}));
    EXPECT_EQ(player.touchCount, 2);
    LiftFinger({0, 31});
    PutFinger({0, 200}, 1);  // a second finger does not replace the first one
    // One letter per call: B for the landing, P for two moves, the long frame and the second
    // finger's arrival, R for the lift, and - while just the second finger is down.
    EXPECT_EQ(player.touch, "BPPPPR-");
}

TEST_F(InputControllerTest, LeavesOutFingersOnControls) {
    PutFinger(BUTTON);
    PutFinger(WORLD, 1);
    EXPECT_EQ(input.mainTouchIndex, 1);
    EXPECT_TRUE(player.isTurningCamera);
    PutFinger({0, 300});  // it has slid off the button and still holds it
    EXPECT_EQ(player.touchCount, 1);
    EXPECT_EQ(player.buttonA, InputPressState::PRESS);
    LiftFinger({0, 300});
    EXPECT_EQ(player.touchCount, 1);
    EXPECT_EQ(player.buttonA, InputPressState::JUST_UP);
    PutFinger(BUTTON);
    EXPECT_EQ(player.buttonA, InputPressState::JUST_DOWN);
    // The first frame has a finger on the button alone. Finger 1 then begins the main touch, which
    // lasts through the slide, the lift and the new press of finger 0.
    EXPECT_EQ(player.touch, "-BPPP");
    EXPECT_TRUE(player.isTurningCamera);
}

TEST_F(InputControllerTest, BothThumbsMayComeDownInTheSameFrame) {
    for (const int world : {0, 1}) {
        // SetFinger() runs no frame, so this finger and the one in PutFinger() arrive together.
        // The second round swaps their numbers, as the result must not depend on which is looked
        // at first.
        Input::SetFinger(1 - world, ToScreen(PANEL), true);
        PutFinger(WORLD, world);
        EXPECT_EQ(input.mainTouchIndex, world);
        EXPECT_TRUE(player.isTurningCamera);
        EXPECT_EQ(player.touchCount, 1);
        Input::SetFinger(1 - world, ToScreen(PANEL), false);
        LiftFinger(WORLD, world);
        Frame::Run(0.02f);
    }
}

// Whether a drag turns the camera is settled where it begins, while isUICameraOverUI() follows the
// finger's present place. The two halves make the same way in opposite directions to tell these
// apart.
TEST_F(InputControllerTest, DragsFromAPanelDoNotTurnTheCamera) {
    PutFinger(PANEL);
    PutFinger(WORLD);
    EXPECT_FALSE(player.isTurningCamera);
    EXPECT_FALSE(input.isUICameraOverUI());  // the finger may place an item that was dragged from the panel
    LiftFinger(WORLD);

    PutFinger(WORLD);
    PutFinger(PANEL);
    EXPECT_TRUE(player.isTurningCamera);
    EXPECT_TRUE(input.isUICameraOverUI());
    PutFinger(PANEL, 1);  // a finger on the panel's button is no part of a pinch
    EXPECT_EQ(player.touchCount, 1);
}

TEST_F(InputControllerTest, KnowsWhereThingsAreDraggedAndDropped) {
    PutFinger(PANEL);
    EXPECT_TRUE(input.isOverUI);
    PutFinger(WORLD);
    EXPECT_FALSE(input.isOverUI) << "what comes out of a panel can be put down";
    LiftFinger(WORLD);
    PutFinger(WORLD);
    LiftFinger(PANEL);
    EXPECT_TRUE(input.isOverUI) << "and taken back";

    // The panel closes under a resting finger. The release must still count as over the interface,
    // or closing a panel would also act on the world behind it.
    PutFinger(PANEL);
    screen.Find("Panel")->SetActive(false);
    LiftFinger(PANEL);
    EXPECT_TRUE(input.isOverUI) << "that was no tap on what lay behind it";
}

TEST_F(InputControllerTest, APressBelongsToWhatItBeganOn) {
    PutFinger(PANEL);
    PutFinger(WORLD);
    EXPECT_FALSE(input.isWorldPress());
    LiftFinger(WORLD);

    PutFinger(WORLD);
    PutFinger(PANEL);
    EXPECT_TRUE(input.isWorldPress());
    // TakePress() uses up the rest of this press, even back over the world. Lifting the finger and
    // putting it down again starts a fresh one.
    input.TakePress();
    PutFinger(WORLD);
    EXPECT_FALSE(input.isWorldPress()) << "it has done what it was for";
    LiftFinger(WORLD);
    PutFinger(WORLD);
    EXPECT_TRUE(input.isWorldPress());
}

TEST_F(InputControllerTest, LeavesTheWorldToAnotherFingerWhileOneHoldsAPanel) {
    PutFinger(PANEL);
    PutFinger(WORLD, 1);
    EXPECT_TRUE(player.isTurningCamera);
    EXPECT_EQ(player.touchCount, 1);
    LiftFinger(WORLD, 1);
    LiftFinger(PANEL);

    // The same two fingers as above, but with an active object set before the second one lands:
    // finger 0 now stays the main touch, so what it holds does not jump to finger 1.
    PutFinger(PANEL);
    input.SetHasActiveObject(true);
    PutFinger(WORLD, 1);
    EXPECT_EQ(input.mainTouchIndex, 0) << "it has taken hold of something";
}

TEST_F(InputControllerTest, WhatIsPulledOutOfAPanelFollowsThatFinger) {
    const Ref<TouchArea> panel = screen.Find("Panel")->Get<TouchArea>();
    // The object may be taken hold of as soon as the panel is pressed or when the drag starts. In
    // both cases finger 1 must take over from finger 0, which was the main touch until then.
    for (Signal<>* const moment : {&panel->EventPress, &panel->EventDragStart}) {
        const Callback<void()> takeHold = [this] { input.SetHasActiveObject(true); };
        moment->Add(takeHold);
        PutFinger(WORLD);
        PutFinger(PANEL, 1);
        PutFinger({0, 300}, 1);
        EXPECT_EQ(input.position, ToScreen({0, 300}));
        EXPECT_FALSE(input.isOverUI);
        // Finger 0 is no longer the main touch, so lifting it must not drop the object. The record
        // is cleared after this, and the lift of finger 1 has to give the one release.
        LiftFinger(WORLD);
        player.touch.clear();
        LiftFinger({0, 300}, 1);
        EXPECT_EQ(player.touch, "R");
        // Undone before the next round, which would otherwise begin with an object in hand and
        // would still react to the press.
        input.SetHasActiveObject(false);
        moment->Remove(takeHold);
    }
}

// These values follow both fingers even on controls, which touchCount leaves out. After the lift
// the second finger's first and last places stay readable, though it no longer counts as pressed.
TEST_F(InputControllerTest, TracksTwoFingersOverPanelsAndWorld) {
    PutFinger(BUTTON);
    PutFinger(PANEL, 1);
    EXPECT_TRUE(input.isSecondTouchBegin());
    LiftFinger({600, 0}, 1);
    EXPECT_TRUE(input.isSecondTouchRelease());
    Frame::Run(0.02f);
    EXPECT_FALSE(input.isSecondTouchPress());
    EXPECT_EQ(input.position1, ToScreen(BUTTON));
    EXPECT_EQ(input.pressInitPosition2, ToScreen(PANEL));
    EXPECT_EQ(input.position2, ToScreen({600, 0}));
}

TEST_F(InputControllerTest, MeasuresAPinchFromItsBeginning) {
    PutFinger(WORLD);
    PutFinger({-100, 0});
    PutFinger({100, 0}, 1);
    // The pinch begins when the second finger lands, with the fingers at -100 and 100, so 200
    // apart. Moving to 300 makes that 400: a scale of 400 / 200 = 2 and a delta of 400 - 200 =
    // 200.
    EXPECT_FLOAT_EQ(input.twoFingerDistanceScale, 1);
    PutFinger({300, 0}, 1);
    EXPECT_FLOAT_EQ(input.twoFingerDistanceScale, 2);
    EXPECT_NEAR(input.twoFingerDistanceDelta, 200, 0.01f);

    LiftFinger({300, 0}, 1);
    PutFinger({-100, 0}, 1);  // both fingers are at the same point
    PutFinger({50, 0}, 1);
    // A starting distance of 0 allows no ratio, so the scale stays at 1, while the delta still
    // gives 150 - 0.
    EXPECT_FLOAT_EQ(input.twoFingerDistanceScale, 1);
    EXPECT_NEAR(input.twoFingerDistanceDelta, 150, 0.01f);
}

TEST_F(InputControllerTest, SeesFingersTurnAndMoveTogether) {
    PutFinger({-100, 10});
    PutFinger({100, 10}, 1);
    PutFinger({-50, -100});
    PutFinger({-50, 100}, 1);
    // Measured from the beginning of the gesture, not from the frame before. The line between the
    // fingers turns from pointing right to pointing up, by 90 degrees, and their midpoint goes
    // from (0, 10) to (-50, 0).
    EXPECT_NEAR(input.twoFingerAngleDifferent, 90, 0.1f);
    EXPECT_NEAR(input.twoFingerMoveDistance.x, -50, 0.1f);
    EXPECT_NEAR(input.twoFingerMoveDistance.y, -10, 0.1f);
}

TEST_F(InputControllerTest, KnowsWhereAQuickFingerWipes) {
    using enum InputMoveDirection;
    // Most ways point straight along a direction. (200, 20) is about 6 degrees off and must still
    // be RIGHT; (-200, -1) lies just past the half turn, where an angle may change its sign, and
    // must still be LEFT. (50, 0) is too short to count.
    const std::pair<Vector2, InputMoveDirection> cases[] = {
        {{0, 200}, UP},     {{200, 200}, UP_RIGHT},    {{200, 20}, RIGHT},     {{200, -200}, DOWN_RIGHT}, {{0, -200}, DOWN},
        {{-200, -1}, LEFT}, {{-200, -200}, DOWN_LEFT}, {{-200, 200}, UP_LEFT}, {{50, 0}, NONE},
    };
    for (const auto& [way, direction] : cases) {
        PutFinger(WORLD);
        PutFinger(way);
        EXPECT_EQ(input.moveDirection(), direction) << way.x << ", " << way.y;
        Frame::Run(0.4f);
        EXPECT_EQ(input.moveDirection(), NONE) << "it rests";
        LiftFinger(way);
    }
    // The angle is that of (-200, 200), counted from the right towards up. The short wipe after it
    // has left the value alone.
    EXPECT_FLOAT_EQ(input.mainTouchAngle, 135) << "the last one was too short";
}

TEST_F(InputControllerTest, ButtonsNotifyTheirListeners) {
    std::vector<const InputComponent*> pressed;
    // The listener refers to a local vector, so it must be removed before the test returns.
    const InputController::InputEventProcess listener = [&](InputComponent& p_button) { pressed.push_back(&p_button); };
    InputController::AddListener("_btnA", InputEventState::PRESS, listener);
    PutFinger(BUTTON);
    PutFinger(BUTTON);
    LiftFinger(BUTTON);
    // One entry for three frames of press, hold and lift: PRESS is notified once per press, not
    // for as long as the button is held.
    EXPECT_EQ(pressed, std::vector<const InputComponent*>{input.GetInputComponent("_btnA").Get()});
    InputController::RemoveListener("_btnA", InputEventState::PRESS, listener);
    PutFinger(BUTTON);
    EXPECT_EQ(pressed.size(), 1u);
}

TEST_F(InputControllerTest, KeysTakePrecedenceOverOnScreenButtons) {
    // Runs a single frame after the change, as JUST_DOWN and JUST_UP would be over after a second
    // one.
    const auto press = [](KeyCode p_key, bool p_isDown) {
        Input::PressKey(p_key, p_isDown);
        Frame::Run(0.02f);
    };
    PutFinger(BUTTON);
    Frame::Run(0.02f);
    EXPECT_EQ(player.mainAction, InputPressState::PRESS);
    press(KeyCode::J, true);
    // The finger has held the on-screen button since before, which alone would give PRESS. The
    // key's own state shows instead, also when it is released.
    EXPECT_EQ(player.buttonA, InputPressState::JUST_DOWN);
    press(KeyCode::J, false);
    EXPECT_EQ(player.buttonA, InputPressState::JUST_UP);
    press(KeyCode::SPACE, true);
    EXPECT_EQ(player.mainAction, InputPressState::JUST_DOWN);
    // Space belongs to the main action and not to button A, which therefore falls back to the
    // finger that is still down.
    EXPECT_EQ(player.buttonA, InputPressState::PRESS);
    press(KeyCode::SPACE, false);
    Input::PressPad(PadButton::A, true);
    Frame::Run(0.02f);
    EXPECT_EQ(player.mainAction, InputPressState::JUST_DOWN);
}

TEST_F(InputControllerTest, AButtonRestsBehindAPanelButMissesNoPress) {
    const auto runSuspended = [] {
        PlayKeys::Suspend();
        Frame::Run(0.02f);
    };
    PlayKeys::Suspend();  // a text field has just lost the focus to this touch
    PutFinger(BUTTON);
    EXPECT_EQ(player.buttonA, InputPressState::JUST_DOWN);
    runSuspended();
    EXPECT_EQ(player.buttonA, InputPressState::NONE);
    RunFrames(2, 0.02f);
    // The finger has stayed down throughout, so the button comes back as PRESS. JUST_DOWN here
    // would set off its action a second time.
    EXPECT_EQ(player.buttonA, InputPressState::PRESS);
}

TEST_F(InputControllerTest, RefusesPressesWhileInputIsOff) {
    input.SetAllowInput(false);
    PutFinger(BUTTON);
    EXPECT_EQ(player.buttonA, InputPressState::NONE);
    // A press that began while input was off stays refused until the finger is lifted, even though
    // input is on again for the hold and the release.
    input.SetAllowInput(true);
    PutFinger(BUTTON);
    LiftFinger(BUTTON);
    EXPECT_EQ(player.buttonA, InputPressState::NONE);
    EXPECT_EQ(player.touch, "---");

    input.SetAllowInput(false);
    // The button's own switch is set after the controller's and lets it work while the
    // controller's is off.
    input.GetInputComponent("_btnA")->SetAllowInput(true);
    PutFinger(BUTTON);
    EXPECT_EQ(player.buttonA, InputPressState::JUST_DOWN) << "a game may need this one all the same";
}

TEST_F(InputControllerTest, FindsControlsAsLongAsTheyExist) {
    // The copy has the same id. The lookup gives the older control while that exists and then
    // moves on to the copy, so duplicates are allowed.
    SceneObject& second = screen.Find("A")->Instantiate(screen);
    Frame::Run(0);
    EXPECT_EQ(&input.GetInputComponent("_btnA")->object(), screen.Find("A").Get());
    screen.Find("A")->Destroy();
    Frame::Run(0);
    EXPECT_EQ(&input.GetInputComponent("_btnA")->object(), &second);
    EXPECT_FALSE(input.GetJoystickComponent("_btnA"));
    input.ShowInputComponent("_btnA", false);
    EXPECT_FALSE(second.isActive());
    input.ShowInputComponent("_btnB", true);  // no such component exists
}

TEST_F(InputControllerTest, TakesControlsOnAndOff) {
    auto& own = Make<InputComponent>(R"({ "InputComponentVirtualButton": { "id": "_btnA", "isAutoAddToController": false } })");
    Make<InputComponent>(R"({ "InputComponentVirtualButton": {} })");
    Frame::Run(0);
    EXPECT_FALSE(input.GetInputComponent(""));
    EXPECT_TRUE(input.RemoveInputComponent("_btnA"));
    // The second call would succeed if `own`, which has the same id, had added itself.
    EXPECT_FALSE(input.RemoveInputComponent("_btnA"));
    input.AddInputComponent(own);
    // Adding it twice must not leave a second entry behind, which the lookup after its destruction
    // would find.
    input.AddInputComponent(own);
    EXPECT_TRUE(own.isAllowInput);
    own.CallDestroy();
    EXPECT_FALSE(input.GetInputComponent("_btnA"));

    // A plain button under the id of the left stick: asking for the stick must check the type and
    // not trust the id.
    screen.Find("A")->Get<InputComponent>()->id = "_joyLeft";
    input.AddInputComponent(*screen.Find("A")->Get<InputComponent>());
    PutFinger(BUTTON);
    EXPECT_FALSE(input.GetInputLeftJoystickPress()) << "that is no stick";
}

TEST_F(InputControllerTest, ReleasesWhatIsHiddenOrHasLostItsFinger) {
    const Ref<InputComponent> button = input.GetInputComponent("_btnA");
    PutFinger(BUTTON);
    button->Show(false);
    // The finger is still down, but a hidden button must not stay pressed. Two frames leave room
    // for a passing release state before NONE.
    RunFrames(2, 0.02f);
    EXPECT_EQ(button->state, InputPressState::NONE);
    button->Show(true);
    button->OnPressUI();  // without any finger
    // The press counts at once, before any frame has run. It is dropped within two frames, so a
    // press whose release gets lost cannot stick.
    EXPECT_TRUE(button->isPress());
    RunFrames(2, 0.02f);
    EXPECT_EQ(button->state, InputPressState::NONE);
}

TEST_F(InputControllerTest, PointsIntoTheWorld) {
    Make<Camera>(R"({ "tag": "MainCamera", "Camera": { "depth": -1 } })");
    const Ref<Collider> glass = &Make<Collider>(R"({ "at": [0, 0, 5], "BoxCollider": { "isTrigger": true } })");
    const Ref<Collider> wall = &Make<Collider>(R"({ "at": [0, 0, 9], "BoxCollider": {} })");
    input.SetAutoRaycast(true);
    input.SetRaycastDistance(20);
    input.SetRaycastLayerMask(DEFAULT_LAYERS);
    Frame::Run(0.02f);
    EXPECT_FALSE(input.raycastHitCollider);  // no finger or mouse is pointing
    PutFinger(WORLD);
    EXPECT_EQ(input.raycastHitCollider, wall);
    // The wall's centre is at 9 and its box is 1 deep, so its front is at 9 - 0.5 = 8.5. The glass
    // is nearer, but triggers are passed through until SetRaycastOnTrigger(true).
    EXPECT_NEAR(input.raycastHit.point.z, 8.5f, 0.01f);
    input.SetRaycastOnTrigger(true);
    // The ray is cast during a frame, so a changed setting shows once PutFinger() has run one.
    PutFinger(WORLD);
    EXPECT_EQ(input.raycastHitCollider, glass);
    input.SetRaycastMode(InputRaycastMode::CENTER);
    PutFinger({400, 0});
    EXPECT_EQ(input.raycastHitCollider, glass) << "wherever the finger is";
    input.SetRaycastMode(InputRaycastMode::POINT);
    PutFinger(WORLD);
    input.SetRaycastDistance(3);
    PutFinger(WORLD);
    EXPECT_FALSE(input.raycastHitCollider);
    // With nothing hit, the point is the end of the ray: 0.1 + 3 = 3.1.
    EXPECT_NEAR(input.raycastHit.point.z, 3.1f, 0.01f);  // rays begin at the camera's near plane
}

TEST_F(InputControllerTest, IsTheOnlyOneInItsScene) {
    SceneObject::Make("Other").Add<InputController>();
    Frame::Run(0);
    EXPECT_EQ(InputController::instance.Get(), &input);
    input.CallDestroy();
    Frame::Run(0);
    // The controls go with their controller: the button's object is gone after the next frame. The
    // place is then free, and a new controller becomes the instance.
    EXPECT_FALSE(screen.Find("A"));
    const auto& next = Make<InputController>(R"({ "InputController": {} })");
    EXPECT_EQ(InputController::instance.Get(), &next);
}

}  // namespace

}  // namespace game
