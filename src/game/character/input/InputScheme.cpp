/*
 * Divides the fingers between world and interface, and derives the main touch, swipes, double taps
 * and two-finger gestures from those on the world. UpdateAllInput does this once a frame: it sorts
 * out new fingers, lists the world touches and updates the main touch and the pair from that one
 * list. Fingers in interfaceTouches are left out until CleanUpInput finds them lifted. Positions
 * stay in screen pixels, while most distances handed out are multiplied by nativeScreenScale.
 */
#include "game/character/input/InputScheme.h"

#include <algorithm>
#include <tuple>

#include "engine/data/Names.h"
#include "engine/input/Input.h"
#include "engine/object/Clock.h"
#include "engine/render/Screen.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/TextField.h"

namespace game {

// On a screen twice as high as GAME_HEIGHT this is 0.5, so 100 pixels count as 50 units, and
// gestures feel alike at different resolutions.
float InputScheme::nativeScreenScale() { return GAME_HEIGHT / static_cast<float>(Screen::height()); }

// The first touch is read through the mouse, the second and third as fingers 1 and 2.
bool InputScheme::isFirstTouchBegin() { return Input::IsMouseDown(); }
bool InputScheme::isFirstTouchPress() { return Input::IsMouseHeld(); }
bool InputScheme::isFirstTouchRelease() { return Input::IsMouseUp(); }

static TouchPhase PhaseOf(int p_finger) {
    const TouchPoint* touch = Input::FindTouch(p_finger);
    // A finger that is not there counts as CANCELED, which the queries below take neither for a
    // begin nor for a release.
    return touch ? touch->phase : TouchPhase::CANCELED;
}

static bool IsDown(int p_finger) {
    const TouchPoint* touch = Input::FindTouch(p_finger);
    return touch && touch->isDown();
}

bool InputScheme::isSecondTouchBegin() { return PhaseOf(1) == TouchPhase::BEGAN; }
bool InputScheme::isSecondTouchPress() { return IsDown(1); }
bool InputScheme::isSecondTouchRelease() { return PhaseOf(1) == TouchPhase::ENDED; }
bool InputScheme::isThirdTouchBegin() { return PhaseOf(2) == TouchPhase::BEGAN; }
bool InputScheme::isThirdTouchPress() { return IsDown(2); }
bool InputScheme::isThirdTouchRelease() { return PhaseOf(2) == TouchPhase::ENDED; }

bool InputScheme::isUsingInputText() { return bool(TextField::focused()); }

bool InputScheme::IsLongPress(float p_seconds) const { return Clock::realTime() - timerPress > p_seconds; }
Vector2 InputScheme::touchMoveDistance() const { return (position - pressInitPosition) * nativeScreenScale(); }

float InputScheme::AngleOf(const Vector2& p_movement) { return std::atan2(p_movement.y, p_movement.x) * DEGREES; }

InputMoveDirection InputScheme::moveDirection() const {
    // Measured from the start of the press and not from the last frame, so the direction may still
    // change during a swipe. Once the press is a long one, there is no direction any more.
    const Vector2 movement = position - pressInitPosition;
    const bool isSwipe = isHasMainTouch() && !isLongPress() && movement.length() >= minSwipeDistance;
    return isSwipe ? GetSwipeDirection(movement) : InputMoveDirection::NONE;
}

InputMoveDirection InputScheme::GetSwipeDirection(const Vector2& p_movement) {
    using enum InputMoveDirection;
    constexpr InputMoveDirection ALL_ROUND[] = {RIGHT, UP_RIGHT, UP, UP_LEFT, LEFT, DOWN_LEFT, DOWN, DOWN_RIGHT};  // counter-clockwise
    // Each direction covers 45 degrees around its axis. Adding 8 keeps the index from going
    // negative: straight down is -90 degrees, so -2 + 8 = 6 is DOWN, and -10 degrees rounds to 8,
    // which wraps to 0, RIGHT.
    return ALL_ROUND[std::lround(AngleOf(p_movement) / 45 + 8) % 8];
}

bool InputScheme::isUICameraOverUI() const { return Touches::IsOverInterface(isHasMainTouch() ? mainTouchIndex : 0); }

float InputScheme::scrollMovement() const { return isUICameraOverUI() ? 0 : Input::Axis("Mouse ScrollWheel"); }

void InputScheme::OnInputUIPress(int p_touch) {
    if (mainTouchIndex == p_touch) mainTouchIndex = Touches::NOBODY;
    // The finger stays listed until it is lifted, so sliding off a control does not turn it into a
    // touch on the world.
    interfaceTouches.push_back(p_touch);
}

void InputScheme::SetHasActiveObject(bool p_has, bool p_isCarried) {
    isHasActiveObject = p_has;
    isCarrying = p_has && p_isCarried;
    if (p_has) FollowHand(Touches::current());
}

// What a finger takes out of a panel follows that finger, and not one that rests on the world.
void InputScheme::FollowHand(int p_finger) {
    const TouchPoint* touch = Input::FindTouch(p_finger);
    if (!touch || p_finger == mainTouchIndex) return;
    // The former main finger is handed to the interface. Otherwise it would remain a world touch
    // and form a two-finger gesture with the new one.
    if (isHasMainTouch()) OnInputUIPress(mainTouchIndex);
    std::erase(interfaceTouches, p_finger);
    mainTouchIndex = p_finger;
    position = touch->position;
    // Start and time are those of the touch itself, so the press counts from when the finger went
    // down in the panel, not from the moment of taking the object.
    pressInitPosition = touch->start;
    timerPress = touch->since;
    isBegunOverUI = true;
    isTaken = isDoubleTap = false;
}

void InputScheme::UpdateAllInput() {
    for (const TouchPoint& touch : Input::touches()) {
        // Matched by finger number, not by place in the list. The values of a lifted finger remain
        // until that number is used again.
        if (touch.finger == 0) std::tie(position1, pressInitPosition1) = std::tie(touch.position, touch.start);
        if (touch.finger == 1) std::tie(position2, pressInitPosition2) = std::tie(touch.position, touch.start);
        if (touch.finger == 2) std::tie(position3, pressInitPosition3) = std::tie(touch.position, touch.start);
        if (touch.phase == TouchPhase::BEGAN) SortOutNewTouch(touch.finger);
    }
    const std::vector<TouchPoint> touches = FindWorldTouches();
    touchCount = static_cast<int>(touches.size());
    UpdateMainTouch(touches);
    UpdateTwoTouches(touches);
}

// Both thumbs may come down in the same frame.
static bool HasNewWorldTouch() {
    return std::ranges::any_of(
        Input::touches(), [](const TouchPoint& p_touch) { return p_touch.phase == TouchPhase::BEGAN && !Touches::IsOverInterface(p_touch.finger); });
}

// Decides whether a new finger belongs to the world or to the interface. Fingers on the world and on a panel do not disturb each other, whichever
// came first. A single finger on a panel is the main touch, since it may drag something out into the world.
void InputScheme::SortOutNewTouch(int p_finger) {
    if (p_finger == mainTouchIndex || !(isHasMainTouch() || HasNewWorldTouch())) return;
    if (Touches::IsOverInterface(p_finger)) OnInputUIPress(p_finger);
    else if (isHasMainTouch() && isBegunOverUI && !isHasActiveObject) OnInputUIPress(mainTouchIndex);
}

std::vector<TouchPoint> InputScheme::FindWorldTouches() const {
    std::vector<TouchPoint> touches;
    for (const TouchPoint& touch : Input::touches()) {
        const bool isOnWorld = !Contains(interfaceTouches, touch.finger);
        // A touch that has ended is still listed, since isMainTouchRelease is derived from it. A
        // canceled one disappears without a release.
        if (isOnWorld && touch.phase != TouchPhase::CANCELED) touches.push_back(touch);
    }
    return touches;
}

// Returns the main touch of this frame, which is usually the finger of the last frame; null if there is none.
static const TouchPoint* FindMainTouch(const InputScheme& p_input, const std::vector<TouchPoint>& p_touches) {
    const auto find = [&p_touches](const auto& p_isIt) {
        const auto found = std::ranges::find_if(p_touches, p_isIt);
        return found == p_touches.end() ? nullptr : &*found;
    };
    const TouchPoint* last = find([&p_input](const TouchPoint& p_touch) { return p_touch.finger == p_input.mainTouchIndex; });
    const TouchPoint* newest = find([](const TouchPoint& p_touch) { return p_touch.phase == TouchPhase::BEGAN; });
    const bool isReplaced = newest && p_input.isLatestTouchMain && !p_input.isHasActiveObject;
    // Only a finger that has just come down can replace a lost main touch. If the first of two
    // fingers is lifted, the other one does not inherit its role, and there is no main touch until
    // a new finger arrives.
    return last && !isReplaced ? last : newest;
}

void InputScheme::UpdateMainTouch(const std::vector<TouchPoint>& p_touches) {
    constexpr float AXIS_PER_UNIT = 0.05f;
    const TouchPoint* touch = FindMainTouch(*this, p_touches);
    // Kept before position is overwritten, for the drag below.
    const Vector2 before = position;
    mainTouchIndex = touch ? touch->finger : Touches::NOBODY;
    position = touch ? touch->position : Input::mousePosition();
    isMainTouchBegin = touch && touch->phase == TouchPhase::BEGAN;
    isMainTouchPress = touch && touch->isDown();
    isMainTouchRelease = touch && touch->phase == TouchPhase::ENDED;
    // There is no drag in the first frame of a press, because the old position belongs to the
    // mouse or to another finger. Later, 40 units of movement give an axis value of 2, so it is
    // not limited to 1.
    dragAxes = touch && !isMainTouchBegin ? (position - before) * (nativeScreenScale() * AXIS_PER_UNIT) : Vector2();
    if (isMainTouchBegin) {
        // Has to come first: it compares the new press with the place, time and origin of the
        // previous one, which the next lines overwrite.
        isDoubleTap = IsDoubleTap(position);
        isBegunOverUI = isUICameraOverUI();
        if (isBegunOverUI) interfaceTouchAt = Clock::realTime();
        isTaken = false;
        pressInitPosition = position;
        timerPress = Clock::realTime();
    }
    // A press that began on the interface still counts as over it until it has moved far enough,
    // even if no element is under the finger any more.
    isOverUI = touch && (isUICameraOverUI() || (isBegunOverUI && !isBigMovement()));
    // Without a swipe the angle of the last one is kept.
    if (moveDirection() != InputMoveDirection::NONE) mainTouchAngle = AngleOf(position - pressInitPosition);
}

bool InputScheme::IsDoubleTap(const Vector2& p_pixels) const {
    // A double tap may go on with further quick taps, but only for a limited time after the last
    // press that began on the interface.
    const bool isGoingOn = isDoubleTap && Clock::realTime() - interfaceTouchAt < Touches::LONGEST_DOUBLE_TAP;
    // This is about a second tap that lands on the world just after one on the interface, for
    // instance where the first tap closed a panel.
    const bool isAfterInterface = (isBegunOverUI || isGoingOn) && !Touches::Find(p_pixels);
    const float distance = (p_pixels - pressInitPosition).length() * nativeScreenScale();
    return isAfterInterface && !IsLongPress(Touches::DOUBLE_TAP_TIME) && distance < Touches::DOUBLE_TAP_SIZE;
}

void InputScheme::UpdateTwoTouches(const std::vector<TouchPoint>& p_touches) {
    const std::array<int, 2> before = pinching;
    // With any number of fingers other than two, the pair is forgotten but the measured values
    // stay. When a third finger comes and goes, the remaining two therefore start afresh.
    pinching = {Touches::NOBODY, Touches::NOBODY};
    if (p_touches.size() != 2) return;
    pinching = {p_touches[0].finger, p_touches[1].finger};
    const Vector2 apart = p_touches[1].position - p_touches[0].position;
    twoFingerDistance = apart.length();
    twoFingerAngle = AngleOf(apart);
    twoFingerPosition = p_touches[0].position + apart / 2;
    const bool isNew = p_touches[0].phase == TouchPhase::BEGAN || p_touches[1].phase == TouchPhase::BEGAN;
    // A new pair is measured against its own start, so its first frame gives no movement and a
    // scale of 1. From 200 pixels apart at the start to 300 now, the scale is 1.5.
    if (isNew || pinching != before) {
        twoFingerInitDistance = twoFingerDistance;
        twoFingerInitAngle = twoFingerAngle;
        twoFingerInitPosition = twoFingerPosition;
    }
    twoFingerDistanceDelta = (twoFingerDistance - twoFingerInitDistance) * nativeScreenScale();
    // Two fingers that start on the same point have a distance of 0, which cannot be divided by.
    twoFingerDistanceScale = twoFingerInitDistance > 0 ? twoFingerDistance / twoFingerInitDistance : 1;
    twoFingerAngleDifferent = AngleBetween(twoFingerInitAngle, twoFingerAngle);
    twoFingerMoveDistance = (twoFingerPosition - twoFingerInitPosition) * nativeScreenScale();
}

void InputScheme::TakePress() {
    // Stays set until the next press begins or FollowHand changes the main touch. The cleanup
    // removes begin and release at once, so code that runs later in this frame does not react to
    // them.
    isTaken = true;
    CleanUpInput();
}

void InputScheme::CleanUpInput() {
    isMainTouchBegin = isMainTouchRelease = false;
    // A lifted finger is dropped only here, after the frame in which its release could be read.
    if (!IsDown(mainTouchIndex)) mainTouchIndex = Touches::NOBODY;
    std::erase_if(interfaceTouches, [](int p_finger) { return !IsDown(p_finger); });
}

void InputScheme::DrawDebugInfo() const {
    std::string states;
    for (const TouchPoint& touch : Input::touches()) states += Text(touch.finger, " ", NameOf(touch.phase), " / ");
    const auto place = [](const Vector2& p_pixels) { return Text(p_pixels.x, ", ", p_pixels.y); };
    const std::string lines[] = {
        Text("Type: ", NameOf(type)),
        Text("Main Touch: ", mainTouchIndex),
        Text("Touch count: ", touchCount),
        Text("Is 2 touches: ", isTwoTouches()),
        Text("Main Touch Press: ", isMainTouchPress),
        Text("Over UI: ", isOverUI, " / ", isUICameraOverUI()),
        Text("Touch state: ", states),
        Text("Active Object: ", isHasActiveObject),
        Text("Main p begin: ", isMainTouchBegin),
        Text("Main release: ", isMainTouchRelease),
        Text("Press init: ", place(pressInitPosition)),
        Text("Press: ", place(position)),
        Text("Press 1 init: ", place(pressInitPosition1)),
        Text("Press 1: ", place(position1)),
        Text("Press 2 init: ", place(pressInitPosition2)),
        Text("Press 2: ", place(position2)),
        Text("Press 3 init: ", place(pressInitPosition3)),
        Text("Press 3: ", place(position3)),
        Text("2s init distance: ", twoFingerInitDistance),
        Text("2s distance delta: ", twoFingerDistanceDelta),
        Text("2s distance scale: ", twoFingerDistanceScale),
        Text("2s angle delta: ", twoFingerAngleDifferent),
    };
    constexpr float HEIGHT = 30;
    Overlay::color = {1, 0, 0, 1};
    for (float y = 100; const std::string& line : lines) {
        Overlay::Text({70, y}, line, HEIGHT);
        // With a height of 30 the lines are 36 apart: the first is at 100, the second at 136.
        y += HEIGHT * 1.2f;
    }
}

}  // namespace game
