#pragma once

#include "engine/input/Input.h"

namespace engine {

// Whether keys and gamepads play. While they are meant for something else, such as a text field or a panel over the game, all that have names in
// assets/Input.json rest, but for those of panels.
class PlayKeys {
public:
    static void Suspend();  // for the next frame; whoever takes the keys says so in each
    static bool areSuspended();

    static bool IsDown(KeyCode p_key);  // for keys without a name there: Input tells the same whatever they are meant for
    static bool IsHeld(KeyCode p_key);
};

}  // namespace engine
