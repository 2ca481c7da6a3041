/*
 * Registers the advert stub, whose methods are all in its header.
 */
#include "game/minigames/arcade/spacehunter/AdvertController.h"

#include "engine/object/Register.h"

namespace game::arcade::spacehunter {

REGISTER(AdvertController)

}  // namespace game::arcade::spacehunter
