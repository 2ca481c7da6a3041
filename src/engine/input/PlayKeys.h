#pragma once

#include "engine/input/Input.h"

namespace engine {

// Whether keys and gamepads control the player. They do not while a text is written, nor while a panel covers the on-screen controls. The buttons and
// axes of assets/Input.json respect this by themselves, except those for panels; code that reads a KeyCode asks here.
class PlayKeys {
public:
    static void Suspend();         // until the end of the next frame: a panel that covers the controls calls this in each frame
    static void SuspendForText();  // likewise; keys pressed in this frame are also ignored until they are released
    static bool areSuspended();
    static void SetMouseOverInterface(bool p_isOver);  // a button of the mouse that goes down there plays nothing until it is released

    static bool IsDown(KeyCode p_key);
    static bool IsHeld(KeyCode p_key);
};

}  // namespace engine
