#pragma once

#include "game/data/ItemVO.h"

namespace game {

// One drag of an item out of a panel into the world: which item, and what its drop costs.
struct DragItemData : Record {
    EXPOSE(DragItemData, Record, itemVO, isReduceInventory, isAllowReDrag, isBuilderSync)
public:
    Shared<ItemVO> itemVO;
    bool isReduceInventory = true;  // the first drop uses up one of the item
    bool isAllowReDrag = true;      // once placed, it can be pulled again
    bool isBuilderSync = false;     // it belongs to the global builder, which shares it with the other players

    // A listener of GLOBAL_ITEM_END_DRAG may veto the drop, and may let the drag go on instead of losing the object.
    bool isDragSuccess = false, isDragFailContinue = false;
    void SetDragSuccess(bool p_success) { isDragSuccess = p_success; }
    void SetDragFailContinue(bool p_continue) { isDragFailContinue = p_continue; }
};

}  // namespace game
