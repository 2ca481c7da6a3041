#include "game/world/objects/WorldObject.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(WorldObjectMetaInfo)
REGISTER(WorldObjectBoundInfo)
REGISTER(WorldObjectComponent)
REGISTER(WorldObject)
REGISTER(WorldBlockObject)
REGISTER(WorldBlockGroup)

void WorldBlockGroup::AddObject(WorldBlockObject& p_block) {
    objects.push_back(&p_block);
    p_block.groupParent = this;
    p_block.object().SetParent(&object());
}

}  // namespace game
