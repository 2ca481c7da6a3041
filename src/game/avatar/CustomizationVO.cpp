/*
 * Registers the avatar editor's settings types with the engine's object system.
 */
#include "game/avatar/CustomizationVO.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(CustomizationType)
REGISTER(CustomizationVO)
REGISTER(AvatarBlendShapeConfig)

}  // namespace game
