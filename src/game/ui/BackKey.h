#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

// Marks a button that closes something or goes back: Escape, which is the back key of a phone, presses it. Of several within reach that is the
// top-most one.
class BackKey : public Component {
    EXPOSE(BackKey, Component)
public:
    static void Read();  // each frame, on screens where the key has no other meaning
};

// Marks what return presses: the answer to a dialog, the next step in the menus of a minigame, and when nothing lies over it, the chat line.
class NextKey : public Component {
    EXPOSE(NextKey, Component)
public:
    static void Read();
};

}  // namespace game
