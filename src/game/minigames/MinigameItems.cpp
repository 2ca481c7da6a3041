/*
 * Registers the two classes of items worn or held in minigames.
 */
#include "game/minigames/MinigameItems.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(SkyDiveEquipmentVO)
REGISTER(BandGameInstrumentVO)

}  // namespace game
