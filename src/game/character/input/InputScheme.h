#pragma once

#include <array>
#include <vector>

#include "engine/ui/Touches.h"
#include "game/Engine.h"

namespace engine {
struct TouchPoint;
}

namespace game {

enum class InputSchemeType { MOUSE, TOUCH };

// Where a finger swipes over the screen.
enum class InputMoveDirection { NONE, UP, UP_RIGHT, RIGHT, DOWN_RIGHT, DOWN, DOWN_LEFT, LEFT, UP_LEFT };

// Classifies touches on the world: press, tap, drag, pinch. Touches that began on an on-screen control are excluded until they lift. The mouse is a
// finger while its left button is down.
class InputScheme {
public:
    virtual ~InputScheme() = default;

    static constexpr InputSchemeType type = InputSchemeType::TOUCH;

    static constexpr float GAME_HEIGHT = 1080;  // distances are judged as if every screen were that high
    static float nativeScreenScale();           // from pixels to those of such a screen

    static inline bool DEBUG_INFO = false;  // shows on the screen what it makes of the fingers

    bool isAllowInput = false;
    bool isHasActiveObject = false;  // something in the world is being held, dragged or edited, and nobody walks or turns the camera
    bool isCarrying = false;         // but with this in hand one walks
    void SetHasActiveObject(bool p_has, bool p_isCarried = false) {
        isHasActiveObject = p_has;
        isCarrying = p_has && p_isCarried;
    }

    // The main touch is the first finger on the world, until it lifts. It turns the camera, picks things and drags them.
    int mainTouchIndex = Touches::NOBODY;
    bool isMainTouchBegin = false, isMainTouchPress = false, isMainTouchRelease = false;  // in this frame
    Vector2 position, pressInitPosition;                                                  // in pixels; without one, where the mouse is
    float timerPress = 0;                                                                 // when it began, in real time
    bool isHasMainTouch() const { return mainTouchIndex != Touches::NOBODY; }
    bool IsLongPress(float p_seconds) const;
    bool isLongPress() const { return IsLongPress(0.35f); }
    Vector2 touchMoveDistance() const;                    // since it began, in pixels of the reference screen
    bool isBigMovement() const { return IsMovedBy(30); }  // far enough to mean it
    bool isBigMovement20x20() const { return IsMovedBy(20); }

    // A quick swipe of the main touch.
    float minSwipeDistance = 100;              // in pixels
    InputMoveDirection moveDirection() const;  // while it lasts
    float mainTouchAngle = 0;                  // of the last one
    static InputMoveDirection GetSwipeDirection(const Vector2& p_movement);
    static float AngleOf(const Vector2& p_movement);  // in degrees: 0 is to the right, 90 up

    // The main touch lies on the interface. Where a panel closes under it, it still does until it moves on.
    bool isOverUI = false;
    bool isUICameraOverUI() const;  // something to touch lies under it, or under the mouse

    // A press belongs to what it began on, until it lifts. One that began on the interface steers, aims and fires nothing in the world, wherever it
    // moves, and neither does one that somebody has taken: a tap on an avatar, or the click that has cast a skill.
    bool isWorldPress() const { return isHasMainTouch() && !isBegunOverUI && !isTaken; }
    void TakePress();

    int touchCount = 0;
    bool isLessThanTwoTouch() const { return touchCount < 2; }
    bool isMoreThanOneTouch() const { return touchCount > 1; }
    bool isTwoTouches() const { return touchCount == 2; }

    // How two fingers pinch and turn: when both were down, now, and the change since.
    float twoFingerInitDistance = 0, twoFingerDistance = 0;  // in pixels
    float twoFingerDistanceDelta = 0;                        // in pixels of the reference screen
    float twoFingerDistanceScale = 1;
    float twoFingerInitAngle = 0, twoFingerAngle = 0;  // from the first to the second, in degrees
    float twoFingerAngleDifferent = 0;                 // by which they have turned to the left about each other
    Vector2 twoFingerInitPosition, twoFingerPosition;  // their middle, in pixels
    Vector2 twoFingerMoveDistance;                     // in pixels of the reference screen

    // The first three fingers on the screen, whatever lies under them. Their places stay when they lift.
    static bool isFirstTouchBegin();
    static bool isFirstTouchPress();
    static bool isFirstTouchRelease();
    static bool isSecondTouchBegin();
    static bool isSecondTouchPress();
    static bool isSecondTouchRelease();
    static bool isThirdTouchBegin();
    static bool isThirdTouchPress();
    static bool isThirdTouchRelease();
    Vector2 position1, pressInitPosition1, position2, pressInitPosition2, position3, pressInitPosition3;

    static bool isUsingInputText();  // what is typed goes into a text field
    float scrollMovement() const;    // of the wheel, for the world

    bool CheckAllowRaycast() const { return isAllowInput && isHasMainTouch(); }
    bool CheckCameraRotateBegin() const { return isAllowInput && !isOverUI && isMainTouchBegin; }
    bool CheckCameraRotateEnd() const { return !isHasMainTouch() || isMainTouchRelease; }
    bool CheckAllowPlayerMovement() const { return isAllowInput && (!isHasActiveObject || isCarrying); }

    void OnInputUIPress(int p_touch);  // a finger has gone down on a control
    virtual void CleanUpInput();       // nothing has begun or ended any more; at the end of each frame, or to keep a touch from what comes

protected:
    void UpdateAllInput();
    void DrawDebugInfo() const;

private:
    bool IsMovedBy(float p_distance) const { return touchMoveDistance().length() > p_distance; }
    void SortOutNewTouch(int p_finger);
    std::vector<TouchPoint> FindWorldTouches() const;
    void UpdateMainTouch(const std::vector<TouchPoint>& p_touches);
    void UpdateTwoTouches(const std::vector<TouchPoint>& p_touches);

    std::vector<int> interfaceTouches;  // until they lift
    bool isBegunOverUI = false, isTaken = false;
    std::array<int, 2> pinching{Touches::NOBODY, Touches::NOBODY};
};

}  // namespace game
