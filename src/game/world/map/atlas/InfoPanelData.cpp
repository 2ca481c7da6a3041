/*
 * Registers InfoPanelData with the engine; the struct has no methods.
 */
#include "game/world/map/atlas/InfoPanelData.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(InfoPanelData)

}  // namespace game
