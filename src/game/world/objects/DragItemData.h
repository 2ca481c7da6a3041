#pragma once

#include "game/data/ItemVO.h"

namespace game {

// Describes an item that is dragged out of a panel into the world, and what its drop costs.
struct DragItemData : Record {
    EXPOSE(DragItemData, Record, itemVO, isReduceInventory, isAllowReDrag, isBuilderSync)
public:
    Shared<ItemVO> itemVO;
    bool isReduceInventory = true;  // the first drop uses up one of the item
    bool isAllowReDrag = true;      // the object can be dragged again after it has been placed
    bool isBuilderSync = false;     // the object belongs to the global builder, which shares it with the other players

    // A listener of GLOBAL_ITEM_END_DRAG may veto the drop, and may let the drag go on instead of losing the object.
    bool isDragSuccess = false, isDragFailContinue = false;
    void SetDragSuccess(bool p_success) { isDragSuccess = p_success; }
    void SetDragFailContinue(bool p_continue) { isDragFailContinue = p_continue; }
};

}  // namespace game
