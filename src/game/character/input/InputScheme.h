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

// The direction of a swipe.
enum class InputMoveDirection { NONE, UP, UP_RIGHT, RIGHT, DOWN_RIGHT, DOWN, DOWN_LEFT, LEFT, UP_LEFT };

// Classifies touches on the world: press, tap, drag, pinch. Touches that began on an on-screen control are excluded until they lift. The mouse is a
// finger while its left button is down.
class InputScheme {
public:
    virtual ~InputScheme() = default;

    static constexpr InputSchemeType type = InputSchemeType::TOUCH;

    static constexpr float GAME_HEIGHT = 1080;  // the height of the reference screen in pixels, to which distances are scaled
    static float nativeScreenScale();           // the factor from pixels to those of the reference screen

    static inline bool DEBUG_INFO = false;  // draws the recognised touches on the screen

    bool isAllowInput = false;
    bool isHasActiveObject = false;  // the player holds, drags or edits an object, and cannot walk or turn the camera
    bool isCarrying = false;         // the player carries that object, and can walk
    void SetHasActiveObject(bool p_has, bool p_isCarried = false);

    // The main touch is the first finger on the world, until it lifts. It turns the camera, picks things and drags them. Where people tap things, it
    // is the latest one instead, unless an earlier one holds something: two thumbs can take turns, and one that rests is in nobody's way.
    bool isLatestTouchMain = false;
    int mainTouchIndex = Touches::NOBODY;
    bool isMainTouchBegin = false, isMainTouchPress = false, isMainTouchRelease = false;  // in this frame
    Vector2 position, pressInitPosition;  // in pixels; without a main touch, the position of the mouse
    Vector2 dragAxes;                     // the movement in this frame, as the axes "Mouse X" and "Mouse Y" give that of the mouse
    double timerPress = 0;                // when the touch began, in real time
    virtual bool isHasMainTouch() const { return mainTouchIndex != Touches::NOBODY; }
    bool IsLongPress(float p_seconds) const;
    bool isLongPress() const { return IsLongPress(0.35f); }
    Vector2 touchMoveDistance() const;                    // since the touch began, in pixels of the reference screen
    bool isBigMovement() const { return IsMovedBy(30); }  // far enough to be a deliberate drag
    bool isBigMovement20x20() const { return IsMovedBy(20); }

    // A quick swipe of the main touch.
    float minSwipeDistance = 100;              // in pixels
    InputMoveDirection moveDirection() const;  // the direction while the swipe lasts
    float mainTouchAngle = 0;                  // the angle of the last swipe
    static InputMoveDirection GetSwipeDirection(const Vector2& p_movement);
    static float AngleOf(const Vector2& p_movement);  // in degrees: 0 is to the right, 90 up

    // Whether the main touch lies on the interface. If a panel closes under the finger, this stays true until the finger moves.
    bool isOverUI = false;
    bool isUICameraOverUI() const;  // whether a touchable element lies under the main touch, or under the mouse

    // Whether the main touch may affect the world. A press belongs to what it began on until it lifts: one that began on the interface never steers,
    // aims or fires. The same goes for a press that TakePress has claimed, such as a tap on an avatar.
    bool isWorldPress() const { return isHasMainTouch() && !isBegunOverUI && !isTaken; }
    void TakePress();

    // Whether the main touch is the rest of a double tap whose first tap has closed what lay there. It taps nothing in the world.
    bool isDoubleTap = false;
    bool IsDoubleTap(const Vector2& p_pixels) const;  // whether a touch that begins now would be one

    int touchCount = 0;
    bool isLessThanTwoTouch() const { return touchCount < 2; }
    bool isMoreThanOneTouch() const { return touchCount > 1; }
    bool isTwoTouches() const { return touchCount == 2; }

    // The pinch and the rotation of two fingers: initial values, current values, and changes.
    float twoFingerInitDistance = 0, twoFingerDistance = 0;  // in pixels
    float twoFingerDistanceDelta = 0;                        // in pixels of the reference screen
    float twoFingerDistanceScale = 1;
    float twoFingerInitAngle = 0, twoFingerAngle = 0;  // from the first finger to the second, in degrees
    float twoFingerAngleDifferent = 0;                 // the counter-clockwise rotation since the start
    Vector2 twoFingerInitPosition, twoFingerPosition;  // the point midway between them, in pixels
    Vector2 twoFingerMoveDistance;                     // in pixels of the reference screen

    // The first three fingers on the screen, whether on the world or on the interface. Their positions are kept after they lift.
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

    static bool isUsingInputText();  // whether a text field receives the keys
    float scrollMovement() const;    // of the mouse wheel, while it is not over the interface

    virtual bool CheckAllowRaycast() const { return isAllowInput && isHasMainTouch(); }
    virtual bool CheckCameraRotateBegin() const { return isAllowInput && !isOverUI && isMainTouchBegin; }
    virtual bool CheckCameraRotateEnd() const { return !isHasMainTouch() || isMainTouchRelease; }
    bool CheckAllowPlayerMovement() const { return isAllowInput && (!isHasActiveObject || isCarrying); }

    void OnInputUIPress(int p_touch);  // called when a finger presses an on-screen control
    virtual void CleanUpInput();       // resets the states that last for one frame: at its end, or to hide a touch from what follows

    virtual void UpdateAllInput();  // reads the input of this frame

protected:
    void DrawDebugInfo() const;

    std::vector<int> interfaceTouches;  // fingers on the interface, until they lift

private:
    bool IsMovedBy(float p_distance) const { return touchMoveDistance().length() > p_distance; }
    void FollowHand(int p_finger);
    void SortOutNewTouch(int p_finger);
    std::vector<TouchPoint> FindWorldTouches() const;
    void UpdateMainTouch(const std::vector<TouchPoint>& p_touches);
    void UpdateTwoTouches(const std::vector<TouchPoint>& p_touches);

    bool isBegunOverUI = false, isTaken = false;
    double interfaceTouchAt = -1;  // when the last main touch on the interface began, in real time
    std::array<int, 2> pinching{Touches::NOBODY, Touches::NOBODY};
};

}  // namespace game
