#include "game/world/objects/ui/DragItemUIControl.h"

#include "engine/object/Register.h"
#include "game/character/input/InputController.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(DragItemUIControl)

Ref<WorldObject> DragItemUIControl::CheckActionWhenSelect() {
    const bool isBusy = InputController::instance && InputController::instance->isHasActiveObject;
    return isAllowToDrag && isDragWhenSelect && !isBusy ? SpawnAndDragItem() : nullptr;
}

// The object gets a record of its own, since this widget may show another item by the time it is dropped.
Ref<WorldObject> DragItemUIControl::SpawnAndDragItem() {
    if (!WorldController::instance) return nullptr;
    return WorldController::instance->handlerObject->SpawnObject(std::make_shared<DragItemData>(*itemData), true);
}

}  // namespace game
