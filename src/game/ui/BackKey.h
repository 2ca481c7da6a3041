#pragma once

#include "engine/object/SceneObject.h"
#include "engine/ui/Action.h"
#include "game/Engine.h"

namespace game {

// Marks a button that closes something or goes back: Escape, which is the back key of a phone, presses it. Of several within reach that is the
// top-most one. So whatever can be closed has a button with this mark; the key has no other meaning while one is within reach.
class BackKey : public Component {
    EXPOSE(BackKey, Component, press)
public:
    Action press;  // what the key does instead of a click, for what has no button, or hides it

    static void Read();      // each frame; the screen does so before all others take their step
    static bool isUsed();    // it has closed something in this frame
    static bool isUnused();  // Escape went down in this frame, and there was nothing to close
};

// Marks what return presses: the answer to a dialog, the next step in the menus of a minigame, and when nothing lies over it, the chat line.
class NextKey : public Component {
    EXPOSE(NextKey, Component)
public:
    static void Read();
};

}  // namespace game
