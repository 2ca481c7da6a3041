#include "engine/input/Input.h"

#include <array>
#include <deque>
#include <functional>
#include <map>

#include "engine/input/Window.h"
#include "engine/object/Clock.h"
#include "engine/render/Screen.h"

namespace engine {

namespace {

// A key or a button.
struct Switch {
    bool isHeld = false, isDown = false, isUp = false;
    bool hasTyped = false;  // in this frame the key wrote a character
    bool isTaken = false;   // claimed by a text field until it is released
    double nextRepeat = 0;  // the real time of the next key repeat
    bool isRepeated = false;

    // Returns false if the state has already changed in this frame: each press and release needs a frame of its own. Keys that write characters are
    // excepted, so that a slow frame takes several.
    bool Set(bool p_isHeld) {
        if (p_isHeld == isHeld) return true;
        if ((isDown || isUp) && !hasTyped) return false;
        isHeld = p_isHeld;
        (isHeld ? isDown : isUp) = true;
        isTaken = false;
        nextRepeat = Clock::realTime() + 0.4f;
        return true;
    }
    void BeginFrame() {
        isDown = isUp = hasTyped = false;
        isRepeated = isHeld && Clock::realTime() >= nextRepeat;
        if (isRepeated) nextRepeat = Clock::realTime() + 0.04f;
    }
};

std::map<KeyCode, Switch> keys;
KeyCode lastPressed = KeyCode::NONE;
std::map<PadButton, Switch> padButtons;
std::array<Switch, 3> mouseButtons;
std::map<PadAxis, float> tilts;
std::vector<TouchPoint> fingers;
std::u32string writtenCharacters;
Vector2 pointer, pointerBefore, wheel;
bool isHovering = false, isPinching = false;

// Events since the last frame. One that returns false is tried again in the next frame.
std::deque<std::function<bool()>> events;

// Finger 0 also acts as the left mouse button.
bool PutFinger(int p_finger, const Vector2& p_position, bool p_isDown) {
    TouchPoint* found = const_cast<TouchPoint*>(Input::FindTouch(p_finger));
    if (!found) {
        if (p_isDown && !writtenCharacters.empty()) return false;  // a touch elsewhere takes the focus from the field that they are for
        if (p_isDown) fingers.push_back({p_finger, TouchPhase::BEGAN, p_position, p_position, Clock::realTime()});
    } else {
        if (!found->isDown()) return !p_isDown;
        if (found->phase == TouchPhase::BEGAN && !(p_isDown && found->position == p_position)) return false;  // one frame sees where it landed
        if (!p_isDown) found->phase = TouchPhase::ENDED;
        else if (found->position != p_position) found->phase = TouchPhase::MOVED;
        found->position = p_position;
    }
    if (p_finger != 0) return true;
    pointer = p_position;
    if (!found) pointerBefore = pointer;  // a finger that lands has not moved from where the last one lifted
    return mouseButtons[0].Set(p_isDown);
}

// With the left alt key a second finger mirrors the mouse, to pinch and to turn.
bool PutMouseFinger(const Vector2& p_position, bool p_isDown) {
    if (!mouseButtons[0].isHeld) isPinching = keys[KeyCode::LEFT_ALT].isHeld;
    const Vector2 mirrored = Vector2{static_cast<float>(Screen::width()), static_cast<float>(Screen::height())} - p_position;
    return PutFinger(0, p_position, p_isDown) && (!isPinching || PutFinger(1, mirrored, p_isDown));
}

void BeginFrame() {
    for (auto& [key, state] : keys) state.BeginFrame();
    for (auto& [button, state] : padButtons) state.BeginFrame();
    for (Switch& button : mouseButtons) button.BeginFrame();
    std::erase_if(fingers, [](const TouchPoint& p_touch) { return !p_touch.isDown(); });
    for (TouchPoint& touch : fingers) touch.phase = TouchPhase::STATIONARY;
    writtenCharacters.clear();
    wheel = {};
    pointerBefore = pointer;
}

template <class Map, class Key> auto Get(const Map& p_map, Key p_key) {
    const auto found = p_map.find(p_key);
    return found == p_map.end() ? typename Map::mapped_type() : found->second;
}

}  // namespace

void Input::Read() {
    Window::Collect();
    BeginFrame();
    while (!events.empty() && events.front()()) events.pop_front();
    UpdateAxes();
}

double Input::earliestTime() { return Clock::realTime() - Clock::realDelta(); }

bool Input::IsHeld(KeyCode p_key) { return Get(keys, p_key).isHeld; }
bool Input::IsDown(KeyCode p_key) { return Get(keys, p_key).isDown; }
bool Input::IsUp(KeyCode p_key) { return Get(keys, p_key).isUp; }

bool Input::IsTyped(KeyCode p_key) {
    const Switch state = Get(keys, p_key);
    return state.isDown || state.isRepeated;
}

void Input::TakeKeys() {
    for (auto& [key, state] : keys) state.isTaken |= state.isDown;
}

bool Input::IsTaken(KeyCode p_key) { return Get(keys, p_key).isTaken; }

bool Input::IsHeld(PadButton p_button) { return Get(padButtons, p_button).isHeld; }
float Input::Tilt(PadAxis p_axis) { return Get(tilts, p_axis); }

Vector2 Input::mousePosition() { return pointer; }
Vector2 Input::mouseMovement() { return pointer - pointerBefore; }
bool Input::isMouseHovering() { return isHovering; }
Vector2 Input::mouseWheel() { return wheel; }
bool Input::IsMouseHeld(int p_button) { return mouseButtons.at(static_cast<std::size_t>(p_button)).isHeld; }
bool Input::IsMouseDown(int p_button) { return mouseButtons.at(static_cast<std::size_t>(p_button)).isDown; }
bool Input::IsMouseUp(int p_button) { return mouseButtons.at(static_cast<std::size_t>(p_button)).isUp; }
const std::vector<TouchPoint>& Input::touches() { return fingers; }

const TouchPoint* Input::FindTouch(int p_finger) {
    const auto found = std::ranges::find_if(fingers, [p_finger](const TouchPoint& p_touch) { return p_touch.finger == p_finger; });
    return found == fingers.end() ? nullptr : &*found;
}

const std::u32string& Input::typed() { return writtenCharacters; }

// ---- Events from the window, tests and scripts

void Input::PressKey(KeyCode p_key, bool p_isDown) {
    if (p_key == KeyCode::NONE) return;  // a key that KeyCode does not list
    events.emplace_back([=] {
        if (p_isDown) lastPressed = p_key;
        return keys[p_key].Set(p_isDown);
    });
}

void Input::MoveMouse(const Vector2& p_position) {
    events.emplace_back([=] {
        isHovering = true;
        if (mouseButtons[0].isHeld) return PutMouseFinger(p_position, true);
        pointer = p_position;
        return true;
    });
}

void Input::PressMouse(int p_button, bool p_isDown) {
    events.emplace_back(
        [=] { return p_button == 0 ? PutMouseFinger(pointer, p_isDown) : mouseButtons.at(static_cast<std::size_t>(p_button)).Set(p_isDown); });
}

void Input::TurnWheel(const Vector2& p_steps) {
    events.emplace_back([=] {
        wheel += p_steps;
        return true;
    });
}

void Input::SetFinger(int p_finger, const Vector2& p_position, bool p_isDown) {
    events.emplace_back([=] {
        isHovering = false;
        return PutFinger(p_finger, p_position, p_isDown);
    });
}

void Input::Type(std::u32string_view p_characters) {
    events.emplace_back([characters = std::u32string(p_characters)] {
        const bool isAfterOther = std::ranges::any_of(
            keys, [](const auto& p_entry) { return p_entry.first != lastPressed && p_entry.second.isDown && !p_entry.second.hasTyped; });
        if (isAfterOther) return false;  // text fields take the characters of a frame before its other keys, such as backspace
        writtenCharacters += characters;
        keys[lastPressed].hasTyped = true;
        return true;
    });
}

void Input::PressPad(PadButton p_button, bool p_isDown) {
    events.emplace_back([=] { return padButtons[p_button].Set(p_isDown); });
}

void Input::TiltPad(PadAxis p_axis, float p_value) {
    events.emplace_back([=] {
        tilts[p_axis] = p_value;
        return true;
    });
}

}  // namespace engine
