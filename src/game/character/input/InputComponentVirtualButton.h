#pragma once

#include "game/character/input/InputComponent.h"

namespace game {

// A button on the screen that is held as long as a finger lies on it.
class InputComponentVirtualButton : public InputComponent {
    EXPOSE(InputComponentVirtualButton, InputComponent)
};

}  // namespace game
