/*
 * Registers the class of water park tracks with the engine.
 */
#include "game/data/WaterParkTrackVO.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WaterParkTrackVO)

}  // namespace game
