#pragma once

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// Answers a tap on the button on its object, unless what the tap does is heard itself.
class TapSound : public Component {
    EXPOSE(TapSound, Component, sound)
public:
    std::string sound = "ui_toggle";  // a button with a BackKey says no instead

    void OnCreate() override;

private:
    void EventRelease();  // comes before the click
    void EventClick();

    std::size_t soundsBefore = 0;
};

}  // namespace game
