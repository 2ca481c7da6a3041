#pragma once

#include "engine/input/Input.h"

namespace engine {

// Whether keys and gamepads play the game. They do not while a text is written, nor while a panel lies over the controls of the screen. The buttons
// and axes of assets/Input.json follow this by themselves, but for those of panels; what reads a key by its code asks here.
class PlayKeys {
public:
    static void Suspend();         // until the end of the next frame: whoever covers the controls says so in each
    static void SuspendForText();  // likewise, and what has gone down in this frame plays nothing until it is let go
    static bool areSuspended();

    static bool IsDown(KeyCode p_key);
    static bool IsHeld(KeyCode p_key);
};

}  // namespace engine
