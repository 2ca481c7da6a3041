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

// Marks the button for the next step in the menus of a minigame: return presses it.
class NextKey : public Component {
    EXPOSE(NextKey, Component)
public:
    static void Read();
};

}  // namespace game
