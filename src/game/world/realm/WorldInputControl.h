#pragma once

#include "game/character/input/InputController.h"

namespace game {

// The input controller of a realm.
class WorldInputControl : public InputController {
    EXPOSE(WorldInputControl, InputController)
public:
    static Ref<WorldInputControl> instance() { return InputController::instance.As<WorldInputControl>(); }  // none outside of realms
};

}  // namespace game
