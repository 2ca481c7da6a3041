#pragma once

#include "game/data/ItemVO.h"
#include "game/terrain/WorldCoreObjectBase.h"

namespace game {

// A thing on the terrain that was made from an item of the catalogue.
class WorldObjectBase : public WorldCoreObjectBase {
    EXPOSE(WorldObjectBase, WorldCoreObjectBase)
public:
    Shared<ItemVO> itemVO;

    void CallDestroy() override;

    Table SaveHashtable() override;  // "vo" is the id of the item
    void Load(const Table& p_data) override;

    // What it keeps of itself when it goes back into an inventory.
    virtual Table SaveToInventory();
    virtual void LoadFromInventory(const Table& /*p_data*/) {}

    virtual void EventOnClickObject() {}
    virtual void EventOnPressObject() {}
    virtual void EventOnInitDragObject() {}
};

}  // namespace game
