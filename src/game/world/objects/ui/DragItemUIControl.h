#pragma once

#include "engine/object/Component.h"
#include "game/world/objects/DragItemData.h"

namespace game {

class WorldObject;

// Makes an item's widget in a panel draggable. Selecting the widget puts the item under the finger, to be dropped into the world.
class DragItemUIControl : public Component {
    EXPOSE(DragItemUIControl, Component, isAllowToDrag, isDragWhenSelect, itemData, OnUISelectThis)
public:
    bool isAllowToDrag = true, isDragWhenSelect = true;
    Shared<DragItemData> itemData;

    void OnUISelectThis() { CheckActionWhenSelect(); }
    Ref<WorldObject> CheckActionWhenSelect();  // null while something else is being dragged
    Ref<WorldObject> SpawnAndDragItem();       // null outside of a realm
};

}  // namespace game
