#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/Vector.h"

namespace engine {

// The numbers are those that scenes, records and stored settings name.
enum class KeyCode {
    NONE = 0,
    BACKSPACE = 8,
    TAB = 9,
    RETURN = 13,
    ESCAPE = 27,
    SPACE = 32,
    COMMA = 44,
    MINUS = 45,
    PERIOD = 46,
    DIGIT_0 = 48,
    DIGIT_1,
    DIGIT_2,
    DIGIT_3,
    DIGIT_4,
    DIGIT_5,
    DIGIT_6,
    DIGIT_7,
    DIGIT_8,
    DIGIT_9,
    A = 97,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    DELETE = 127,
    UP = 273,
    DOWN,
    RIGHT,
    LEFT,
    HOME = 278,
    END,
    PAGE_UP,
    PAGE_DOWN,
    F1 = 282,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
    RIGHT_SHIFT = 303,
    LEFT_SHIFT,
    RIGHT_CONTROL,
    LEFT_CONTROL,
    RIGHT_ALT,
    LEFT_ALT,
};
constexpr int LastValueOf(KeyCode) { return 308; }

enum class PadButton { A, B, X, Y, BACK, START, LEFT_STICK, RIGHT_STICK, LEFT_SHOULDER, RIGHT_SHOULDER, UP, DOWN, LEFT, RIGHT };
enum class PadAxis { LEFT_X, LEFT_Y, RIGHT_X, RIGHT_Y, LEFT_TRIGGER, RIGHT_TRIGGER };  // right and up are positive

enum class TouchPhase { BEGAN, MOVED, STATIONARY, ENDED, CANCELED };

// A finger on the screen. The mouse with its left button down counts as finger 0, and finger 0 as the mouse. It begins and ends
// in one frame each.
struct TouchPoint {
    int finger = 0;
    TouchPhase phase = TouchPhase::BEGAN;
    Vector2 position;  // in pixels, {0, 0} at the bottom left
    Vector2 start;     // where the touch began
    double since = 0;  // when it began, in real time

    bool isDown() const { return phase != TouchPhase::ENDED && phase != TouchPhase::CANCELED; }
};

// Polled state of keys, mouse, touches and gamepads, constant during a frame. A press and release within one frame are spread over two, so none is
// missed. Positions are in pixels from the bottom left.
class Input {
public:
    static bool IsHeld(KeyCode p_key);
    static bool IsDown(KeyCode p_key);   // went down in this frame
    static bool IsUp(KeyCode p_key);     // was let go in this frame
    static bool IsTyped(KeyCode p_key);  // went down, or repeats because it is held

    // Claims the keys pressed in this frame for a text field: they act on no named button or axis until they are released.
    static void TakeKeys();
    static bool IsTaken(KeyCode p_key);

    // By the names in assets/Input.json: "Jump", "Fire1". An unknown one is an error.
    static bool IsHeld(std::string_view p_button);
    static bool IsDown(std::string_view p_button);
    static bool IsUp(std::string_view p_button);
    static float Axis(std::string_view p_axis);     // from -1 to 1; keys take a moment, and rest at exactly 0, 1 or -1
    static float RawAxis(std::string_view p_axis);  // without smoothing
    static void SettleAxes();                       // resets the smoothed values to 0; held keys still count
    static void ResetAxes();                        // acts as if everything had been released, until it is
    static void ResetAxis(std::string_view p_axis);

    static bool IsHeld(PadButton p_button);
    static float Tilt(PadAxis p_axis);
    static constexpr float STICK_REST = 0.15f, STICK_FULL = 0.95f;  // the dead zones of axes: a stick is never quite at 0, nor quite at 1

    static Vector2 mousePosition();
    static Vector2 mouseMovement();             // in this frame
    static bool isMouseHovering();              // whether there is a real mouse, which has a position while no button is down, too
    static Vector2 mouseWheel();                // steps in this frame
    static bool IsMouseHeld(int p_button = 0);  // 0 left, 1 right, 2 middle
    static bool IsMouseDown(int p_button = 0);
    static bool IsMouseUp(int p_button = 0);
    static const std::vector<TouchPoint>& touches();   // ended ones are still there in the frame in which they end
    static const TouchPoint* FindTouch(int p_finger);  // none when it is not on the screen

    static const std::u32string& typed();  // characters written in this frame

    static void Read();  // applies the events since the last frame; called once a frame

    // The earliest real time at which the input of this frame may have happened: that of the frame before, which counts when a frame takes long.
    static double earliestTime();

    // Input events, which the next frame reads. The window sends them, and so do tests and scripts.
    static void PressKey(KeyCode p_key, bool p_isDown);
    static void MoveMouse(const Vector2& p_position);
    static void PressMouse(int p_button, bool p_isDown);
    static void TurnWheel(const Vector2& p_steps);
    static void SetFinger(int p_finger, const Vector2& p_position, bool p_isDown);
    static void Type(std::u32string_view p_characters);
    static void PressPad(PadButton p_button, bool p_isDown);
    static void TiltPad(PadAxis p_axis, float p_value);

private:
    static void UpdateAxes();
};

}  // namespace engine
