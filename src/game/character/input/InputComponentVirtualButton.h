#pragma once

#include "game/character/input/InputComponent.h"

namespace game {

// An on-screen button, pressed as long as a finger holds it.
class InputComponentVirtualButton : public InputComponent {
    EXPOSE(InputComponentVirtualButton, InputComponent)
};

}  // namespace game
