#pragma once

#include <cstddef>

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// Plays a sound when the button on its object is tapped, unless its click plays one itself. For a button that is already heard when it is pressed,
// set an empty name.
class TapSound : public Component {
    EXPOSE(TapSound, Component, sound, backSound)
public:
    std::string sound = "ui_toggle";
    std::string backSound = "ui_exit";  // of a button with a BackKey

    void OnCreate() override;

private:
    void EventRelease();  // runs before EventClick
    void EventClick();

    std::ptrdiff_t soundsBefore = 0;
};

}  // namespace game
