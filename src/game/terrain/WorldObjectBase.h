#pragma once

#include "game/data/ItemVO.h"
#include "game/terrain/WorldCoreObjectBase.h"

namespace game {

// An object on the terrain that was created from an item of the catalogue.
class WorldObjectBase : public WorldCoreObjectBase {
    EXPOSE(WorldObjectBase, WorldCoreObjectBase)
public:
    Shared<ItemVO> itemVO;

    void CallDestroy() override;

    Table SaveHashtable() override;  // "vo": the id of the item
    void Load(const Table& p_data) override;

    // The state that the object keeps when it returns to an inventory.
    virtual Table SaveToInventory();
    virtual void LoadFromInventory(const Table& /*p_data*/) {}

    virtual void EventOnClickObject() {}
    virtual void EventOnPressObject() {}
    virtual void EventOnInitDragObject() {}
};

}  // namespace game
