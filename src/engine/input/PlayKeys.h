#pragma once

#include "engine/input/Input.h"

namespace engine {

// Whether keys and gamepads control the player. They do not while a text is written, nor while a panel covers the on-screen controls. The buttons and
// axes of assets/Input.json respect this by themselves, except those for panels.
class PlayKeys {
public:
    static void Suspend();         // until the end of the next frame: a panel that covers the controls calls this in each frame
    static void SuspendForText();  // likewise; keys pressed in this frame are also ignored until they are released
    static bool areSuspended();
    static void SetMouseOverInterface(bool p_isOver);  // a button of the mouse that goes down there plays nothing until it is released

    // For controls that are known by their key: reads the entry of that name, and with it the gamepad.
    static bool IsDown(KeyCode p_key);
    static bool IsHeld(KeyCode p_key);
    static bool IsUp(KeyCode p_key);  // also when it no longer counts because a panel has opened
};

}  // namespace engine
