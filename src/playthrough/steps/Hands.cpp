/*
 * Passes touches, keys and stick movements to the engine's input. A Finger touches the screen from
 * its construction to its destruction, under a number that no other Finger holds meanwhile. Keys
 * and sticks stay as they were set until the next call.
 */
#include "playthrough/steps/Hands.h"

#include <set>

#include "engine/data/Names.h"

namespace playthrough {

static std::set<int> fingersInUse;

Finger::Finger(const Vector2& p_pixel) {
    while (!fingersInUse.insert(number).second) ++number;
    MoveTo(p_pixel);
}

// Lifts the finger where it was last, and only then frees its number for another one.
Finger::~Finger() {
    Input::SetFinger(number, pixel, false);
    fingersInUse.erase(number);
}

void Finger::MoveTo(const Vector2& p_pixel) { Input::SetFinger(number, pixel = p_pixel, true); }

Task Finger::SlideTo(Vector2 p_pixel, float p_seconds) {
    const Vector2 start = pixel;
    // At least one tick, which also avoids a division by zero below.
    const int ticks = std::max(1, TicksOf(p_seconds));
    for (int tick = 1; tick <= ticks; ++tick) {
        co_await NextTick();
        // Measured from the start, so four ticks give 0.25, 0.5, 0.75 and exactly the target.
        MoveTo(Lerp(start, p_pixel, static_cast<float>(tick) / static_cast<float>(ticks)));
    }
    // Leaves a tick at the target before the caller can lift the finger.
    co_await NextTick();
}

void Keys::Press(bool p_isDown) const {
    for (const std::string_view name : Split(names, "+")) {
        if (name.starts_with("PAD_")) Input::PressPad(ValueOf<PadButton>(name.substr(4)), p_isDown);
        else if (name == "MOUSE_LEFT" || name == "MOUSE_RIGHT") Input::PressMouse(name == "MOUSE_LEFT" ? 0 : 1, p_isDown);
        else Input::PressKey(ValueOf<KeyCode>(name), p_isDown);
    }
}

void Stick::Tilt(const Vector2& p_axes) const {
    const auto pastDeadZone = [](float p_axis) {
        // Zero stays at rest. Other values are spread between the two limits and keep their sign,
        // so -0.5 gives the negative of their middle.
        return p_axis == 0 ? 0 : std::copysign(Lerp(Input::STICK_REST, Input::STICK_FULL, std::abs(p_axis)), p_axis);
    };
    Input::TiltPad(isLeft ? PadAxis::LEFT_X : PadAxis::RIGHT_X, pastDeadZone(p_axes.x));
    Input::TiltPad(isLeft ? PadAxis::LEFT_Y : PadAxis::RIGHT_Y, pastDeadZone(p_axes.y));
}

}  // namespace playthrough
