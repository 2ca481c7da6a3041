/*
 * Simulates touches and key presses by changing the input state and then running 0.02 seconds, so
 * that one change takes effect before the next. Touches are given in interface units, which
 * ToScreen converts to pixels. A finger stays down until LiftFinger is called for the same index.
 */
#pragma once

#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "support/Make.h"

namespace engine {

// Creates an interface that fills the screen. The functions below simulate touches, with positions in its units from the center of the screen.
inline SceneObject& MakeInterface(const std::string& p_template) {
    Templates::Parse("Eye", R"({
        "layer": "UI", "Camera": {
            "layers": ["UI"], "clear": "COLOR", "background": "#FFFFFF", "isInterface": true,
            "isOrthographic": true, "halfHeight": 540, "nearest": -5000, "farthest": 5000,
        },
    })")
        .Instantiate();
    SceneObject& object = Templates::Parse("Interface", p_template).Instantiate();
    object.SetLayer(FindLayer("UI"), SceneObject::Below::ALL);
    Frame::Run(0);
    return object;
}

// The camera's halfHeight of 540 makes the screen 1080 units high, so at 2160 pixels, 100 units
// become 200 pixels.
inline Vector2 ToScreen(const Vector2& p_place) {
    const Vector2 size{static_cast<float>(Screen::width()), static_cast<float>(Screen::height())};
    return size / 2 + p_place * (size.y / 1080);
}

inline void PutFinger(const Vector2& p_place, int p_finger = 0) {
    Input::SetFinger(p_finger, ToScreen(p_place), true);
    Frame::Run(0.02f);
}

inline void LiftFinger(const Vector2& p_place, int p_finger = 0) {
    Input::SetFinger(p_finger, ToScreen(p_place), false);
    Frame::Run(0.02f);
}

inline void TapAt(const Vector2& p_place) {
    PutFinger(p_place);
    LiftFinger(p_place);
}

// Touches both ends: 5 steps give six positions, at 0, 0.2 and so on up to 1. The finger is still
// down afterwards.
inline void DragFinger(const Vector2& p_from, const Vector2& p_to, int p_steps = 5) {
    for (int i = 0; i <= p_steps; ++i) PutFinger(p_from + (p_to - p_from) * (static_cast<float>(i) / static_cast<float>(p_steps)));
}

inline void PressAndLetGo(KeyCode p_key) {
    for (const bool isDown : {true, false}) {
        Input::PressKey(p_key, isDown);
        Frame::Run(0.02f);
    }
}

}  // namespace engine
