/*
 * Registers the item record types from the header, where all their members are defined inline.
 */
#include "game/data/ItemKinds.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(BuildObjectVO)
REGISTER(FurnitureVO)
REGISTER(FoodVO)
REGISTER(CollectibleVO)
REGISTER(MineralVO)
REGISTER(PaintMaterialVO)
REGISTER(ShipVO)
REGISTER(ShipPartVO)
REGISTER(ItemCreateWorldVO)

}  // namespace game
