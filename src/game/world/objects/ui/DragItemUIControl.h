#pragma once

#include "engine/object/Component.h"
#include "game/world/objects/DragItemData.h"

namespace game {

class WorldObject;

// On an item's widget in a panel: selecting the widget puts the item under the finger, to be dropped into the world.
class DragItemUIControl : public Component {
    EXPOSE(DragItemUIControl, Component, isAllowToDrag, isDragWhenSelect, itemData, OnUISelectThis)
public:
    bool isAllowToDrag = true, isDragWhenSelect = true;
    Shared<DragItemData> itemData;

    void OnUISelectThis() { CheckActionWhenSelect(); }
    Ref<WorldObject> CheckActionWhenSelect();  // none while something else is being dragged
    Ref<WorldObject> SpawnAndDragItem();       // none outside of a realm
};

}  // namespace game
