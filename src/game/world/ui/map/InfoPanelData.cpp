/*
 * Enters InfoPanelData in the engine's register of object classes.
 */
#include "game/world/ui/map/InfoPanelData.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(InfoPanelData)

}  // namespace game
