#pragma once

#include <vector>

#include "engine/input/Input.h"
#include "playthrough/Task.h"
#include "playthrough/client/Target.h"

// The input devices that steps use. Each is released when it is destroyed, so a step that is cancelled leaves nothing pressed.
namespace playthrough {

// A finger on the screen, with the first free finger index.
class Finger {
public:
    explicit Finger(const Vector2& p_pixel);
    Finger(const Finger&) = delete;
    ~Finger();

    void MoveTo(const Vector2& p_pixel);
    Task SlideTo(Vector2 p_pixel, float p_seconds);

    Vector2 pixel;

private:
    int number = 0;
};

// Keys, and buttons of a gamepad or the mouse, as a script names them: W+LEFT_SHIFT, PAD_A, MOUSE_RIGHT.
struct Keys {
    explicit Keys(const Words& p_words) : names(JoinWords(p_words)) {}
    void Press(bool p_isDown) const;

    std::string names;
};

// A stick of the gamepad.
class Stick {
public:
    explicit Stick(bool p_isLeft) : isLeft(p_isLeft) {}
    Stick(const Stick&) = delete;
    ~Stick() { Tilt({}); }

    void Tilt(const Vector2& p_axes) const;  // the values that the game reads, from -1 to 1

private:
    const bool isLeft;
};

constexpr int TICKS_TO_REACT = 2;  // the ticks until the game has handled an input and shows the result

Task TurnCameraTo(Target p_target, bool p_isAiming);  // by dragging over the world

}  // namespace playthrough
