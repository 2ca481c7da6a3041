/*
 * Registers component classes whose members, as far as they have any, are defined in the header.
 */
#include "game/tools/scripts/Placeholders.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(AvatarCustomizationWarpaintPanel)
REGISTER(FlashDanceController)
REGISTER(BuilderChunk)
REGISTER(TestScript)
REGISTER(FoodstallManager)

}  // namespace game
