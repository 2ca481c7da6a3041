/*
 * Registers the on-screen button; its behaviour is all inherited from InputComponent.
 */
#include "game/character/input/InputComponentVirtualButton.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(InputComponentVirtualButton)

}  // namespace game
