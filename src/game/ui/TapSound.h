#pragma once

#include <cstddef>

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// Plays a sound when the button on its object is tapped, unless the action of the button plays one itself.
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
