// The input pipeline of world objects: from the ray under the main touch to over, press, release, select and drag.
#include <algorithm>

#include "engine/input/Input.h"
#include "engine/object/Clock.h"
#include "engine/render/Camera.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/input/InputController.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/DragItemData.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/WorldObjectEventId.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"
#include "game/world/objects/builder/BuilderGlobalProcess.h"
#include "game/world/objects/builder/WorldHandlerBuilder.h"
#include "game/world/objects/indicators/WorldObjectEditTransformLink.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

// The order of the steps matters. A drag that starts in the first step makes isInputTaken true for
// the rest. Press needs the objectOver that was found just before. The end of a drag comes last,
// so that objectDrag is still set when the release is handled, and dropping an object does not
// also select what lies beneath it.
void WorldHandlerObject::OnFrame() {
    if (!isReady()) return;
    UpdateDragObject();
    UpdateOverObject();
    UpdatePressObject();
    UpdateReleaseSelectObject();
    UpdateEndDragObject();
}

void WorldHandlerObject::SetAllowInputObject(bool p_allow) {
    isAllowInputObject = p_allow;
    if (!p_allow) CleanUpObjects();
}

void WorldHandlerObject::CleanUpObjects() {
    objectUnderInput = nullptr;
    // The field is emptied before the event is sent, so a handler that leads back here does not
    // cause a second event.
    if (const Ref<WorldObject> over = std::exchange(objectOver, nullptr)) over->EventOnOut();
    if (const Ref<WorldObject> pressed = std::exchange(objectPress, nullptr)) pressed->EventOnRelease(false);
}

// ---- Hover, press and release

bool WorldHandlerObject::isInputTaken() const {
    const bool isBuilderHolding = worldController && worldController->handlerBuilder && worldController->handlerBuilder->isHoldingObject();
    return objectDrag || isBuilderHolding || inputControl->isHasActiveObject || inputControl->isOverUI || inputControl->isDoubleTap;
}

// Without a touch, the object under the mouse counts.
void WorldHandlerObject::UpdateOverObject() {
    const bool isTouching = inputControl->isHasMainTouch();
    if (!isAllowInputObject || !inputControl->isAllowInput || !(isTouching || Input::isMouseHovering())) return CleanUpObjects();
    if (inputControl->isMainTouchBegin) CleanUpObjects();  // what another finger still presses
    const bool isOverUI = isTouching ? inputControl->isOverUI : inputControl->isUICameraOverUI();
    colliderUnderInput = isOverUI ? nullptr : FindColliderUnderInput();
    objectUnderInput = WorldHelper::GetWorldObject(colliderUnderInput, true);
    // While an object is pressed, objectOver stays with it and only objectUnderInput follows the
    // touch. The release compares the two to tell a click from a touch that slid away.
    if (isOverUI || objectPress || isInputTaken() || objectUnderInput == objectOver) return;
    if (objectOver) objectOver->EventOnOut();
    objectOver = objectUnderInput;
    // During a touch, only its first frame sends EventOnOver. Sliding on to another object changes
    // objectOver without that event.
    if (objectOver && (inputControl->isMainTouchBegin || !isTouching)) objectOver->EventOnOver();
}

// The input's ray ignores the local player, so their collider is tested here, unless they are hidden because the camera is in their head.
Ref<Collider> WorldHandlerObject::FindColliderUnderInput() const {
    const InputController& input = *inputControl;
    const Ray ray = input.isHasMainTouch() ? input.currentRay : Camera::Main()->ScreenToRay(input.position);
    // For a touch, the input controller already has this frame's hit; a hovering mouse needs a ray
    // of its own.
    const Hit hit = input.isHasMainTouch() ? input.raycastHit : input.DoRaycast(ray);
    const Ref<WorldPlayerController> player = worldController ? worldController->mainPlayer() : nullptr;  // null in space
    if (!player || !player->object().isActive() || !player->locomotion()) return hit.collider;
    if (!Camera::Main()->layers.Has(LayerHelper::LAYER_MAIN_PLAYER)) return hit.collider;
    const Hit own = player->locomotion()->mainCollider()->Meet(ray, input.raycastDistance);
    // The nearer hit wins: a player at distance 3 hides a wall at 5, but not one at 2.
    return own && own.distance < Distance(ray.origin, hit.point) ? own.collider : hit.collider;
}

void WorldHandlerObject::UpdatePressObject() {
    // At the start of a touch UpdateOverObject has just looked up objectOver again, so this is
    // what the finger came down on.
    if (isInputTaken() || !inputControl->isMainTouchBegin || !objectOver) return;
    objectPress = objectOver;
    objectPress->EventOnPress();
}

void WorldHandlerObject::UpdateReleaseSelectObject() {
    if (!inputControl->isMainTouchRelease) return;
    if (objectPress.As<WorldObjectEditTransformLink>()) return CleanUpObjects();  // a click too short for the builder to have begun an edit
    if (isInputTaken()) return;
    // Copied because the events sent below can change the fields.
    const Ref<WorldObject> under = objectUnderInput, pressed = objectPress;
    if (under && under == pressed) {
        SelectObject(pressed, true);
    } else {
        // Also reached when nothing lies under the touch, so a tap on empty ground clears the
        // selection.
        DeselectCurrentObject();
        if (objectOver) objectOver->EventOnOut();
        if (pressed) pressed->EventOnRelease(false);
        objectOver = under;
        if (under) under->EventOnOver();
    }
    // After a press on A and a release over B, A has received false and B now receives true. After
    // a plain click, the object gets true alone.
    if (under) under->EventOnRelease(true);
    objectPress = nullptr;
}

// ---- Selection

// Outside the machine builder, all blocks of a machine count as one thing.
bool WorldHandlerObject::IsRepeatedSelection(const Ref<WorldObject>& p_object) const {
    const Ref<WorldBlockObject> block = p_object.As<WorldBlockObject>(), selected = objectSelect.As<WorldBlockObject>();
    const bool isSame = p_object && p_object == objectSelect;
    const bool isSibling = block && selected && block->groupParent && block->groupParent == selected->groupParent &&
                           (!worldController || worldController->handleMode != WorldHandleMode::BUILDER_MACHINE);
    // At 60 frames per second 10 frames are 0.17 seconds, raised to 0.5; at 10 frames per second
    // the window is 1 second.
    const float window = std::clamp(Clock::realDelta() * 10, 0.5f, 2.5f);  // seconds; longer on a slow device
    return (isSame || isSibling) && Clock::realTime() - timerSelectSameObject < window;
}

void WorldHandlerObject::SelectObject(Ref<WorldObject> p_object, bool p_deselectOldObject) {
    // Has to come first, since the check reads the objectSelect and the time of the previous
    // selection, which are changed below. Three quick clicks on one object give 0, 1 and 2.
    selectSameObjectCounter = IsRepeatedSelection(p_object) ? selectSameObjectCounter + 1 : 0;
    if (p_deselectOldObject && p_object != objectSelect) DeselectCurrentObject();
    timerSelectSameObject = Clock::realTime();
    objectSelect = p_object;
    if (!p_object) return;
    // Read before EventOnSelect can change it, so that repeated clicks on a selected object do not
    // announce a change again.
    const bool wasSelected = p_object->isSelected;
    p_object->EventOnSelect(selectSameObjectCounter);
    if (!wasSelected) EventManager::DispatchEvent(WorldEventId::CHANGE_SELECTED_OBJECT, p_object, true);
}

// Takes a copy, because DeselectCurrentObject passes objectSelect itself, which may change while
// the events are handled.
void WorldHandlerObject::DeselectObject(Ref<WorldObject> p_object) {
    if (!p_object) return;
    if (p_object->isSelected) {
        p_object->EventOnDeselect();
        EventManager::DispatchEvent(WorldEventId::CHANGE_SELECTED_OBJECT, p_object, false);
    }
    if (p_object == objectSelect) objectSelect = nullptr;
}

// ---- Dragging

Ref<WorldObject> WorldHandlerObject::SpawnObject(const Shared<DragItemData>& p_dragItem, bool p_startDrag) {
    if (!p_dragItem) return nullptr;
    if (p_dragItem->isBuilderSync) return worldController->handlerBuilder->builderGlobalProcess->GenerateNewActionObject(p_dragItem, p_startDrag);
    const Ref<WorldObject> spawned = SpawnObject(p_dragItem->itemVO, PlayerManager::userName(), p_startDrag);
    // A drag may already have started by now; StopDragObject and DropObject read this data when it
    // ends.
    if (spawned) spawned->dragItemData = p_dragItem;
    return spawned;
}

Ref<WorldObject> WorldHandlerObject::SpawnObject(const Shared<ItemVO>& p_item, const std::string& p_owner, bool p_startDrag) {
    const Ref<WorldObject> spawned = GenerateObject(p_item, p_owner);
    if (!spawned) return nullptr;
    spawned->SetActive(false);
    // Marks the object as not yet paid for; DropObject clears this at the first drop.
    spawned->isNewObject = true;
    if (p_startDrag) StartDragObject(spawned);
    // Keeps a release in this same frame from ending the drag at once.
    actionFrame = Clock::frame();
    inputControl->CleanUpInput();  // the touch began in a panel, so the world ignores it
    return spawned;
}

void WorldHandlerObject::StartDragObject(Ref<WorldObject> p_object) {
    // There is one dragged object at a time, so a different one is first put down as if the player
    // had let go of it.
    if (objectDrag && objectDrag != p_object) {
        DbLog::LogWarning("Still has dragging-object when start dragging new object!");
        StopDragObject(objectDrag, true);
    }
    if (!p_object) return DbLog::LogWarning("Start Drag with null object!");
    objectDrag = p_object;
    DbLog::Log("Start Drag: " + p_object->object().name);
    p_object->SwitchLayer(LayerHelper::LAYER_DRAG);
    p_object->EventOnStartDrag();
    // DropObject and RemoveDragObject take this back when the drag ends.
    inputControl->SetHasActiveObject(true);
    EventManager::DispatchEvent(WorldObjectEventId::GLOBAL_ITEM_DRAG, p_object);
}

void WorldHandlerObject::UpdateDragObject() {
    if (!objectDrag) return CheckReDrag();
    const InputController& input = *inputControl;
    const bool hasSurface = !input.isOverUI && input.CheckAllowRaycast() && input.raycastHitCollider;
    // Without a surface the object is hidden, and if the touch ends like that, UpdateEndDragObject
    // treats the drag as failed and the object is removed.
    objectDrag->SetActive(hasSurface);
    if (hasSurface) SnapObjectHitNormal(*objectDrag, input.raycastHit.point, input.raycastHit.normal, true);
    objectDrag->EventOnUpdateDrag();
}

void WorldHandlerObject::CheckReDrag() {
    // A pressed object is picked up once the touch has moved far enough, so a plain click does not
    // move it.
    if (!objectPress || !inputControl->isBigMovement() || !worldController || worldController->isBuilding()) return;
    const Shared<DragItemData> drag = objectPress->dragItemData;
    if (!drag || !drag->isAllowReDrag || !drag->itemVO) return;
    if (drag->isBuilderSync) worldController->handlerBuilder->builderGlobalProcess->StartDragObject(objectPress, true);
    else StartDragObject(objectPress);
}

Vector3 WorldHandlerObject::SnapObjectHitNormal(WorldObject& p_object, const Vector3& p_position, const Vector3& p_hitNormal, bool p_autoSnap) {
    // Without boundInfo the object goes exactly where the ray hit. If p_autoSnap is false, the
    // position is only calculated.
    const Vector3 position = p_object.boundInfo ? p_object.boundInfo->GetSnapToGridAvoidObject(p_position, p_hitNormal, 0) : p_position;
    if (p_autoSnap) p_object.object().SetPosition(position);
    return position;
}

void WorldHandlerObject::UpdateEndDragObject() {
    // An object spawned in frame 100 can be dropped from frame 101 on.
    if (!objectDrag || Clock::frame() <= actionFrame || !inputControl->isMainTouchRelease) return;
    StopDragObject(objectDrag, !inputControl->isOverUI && objectDrag->isShowing());
}

void WorldHandlerObject::StopDragObject(Ref<WorldObject> p_object, bool p_success) {
    if (!p_object) return;
    if (!p_success) return RemoveDragObject(*p_object, " cause over ui / not showing / fail");
    DbLog::Log("Check Stop Drag: " + p_object->object().name);
    // An object that is not being moved has no drag to finish, so nobody is notified and nothing
    // is charged.
    if (!p_object->isMoving) return;
    const Shared<DragItemData> drag = p_object->dragItemData;
    // Success is assumed before the event and read again after it, which gives listeners the
    // chance to veto through the drag data. An object without that data is always dropped.
    if (drag) drag->SetDragSuccess(true);
    EventManager::DispatchEvent(WorldObjectEventId::GLOBAL_ITEM_END_DRAG, p_object, true);
    if (!drag || drag->isDragSuccess) DropObject(*p_object);
    else if (!drag->isDragFailContinue) RemoveDragObject(*p_object, " cause receive event fail");
}

void WorldHandlerObject::DropObject(WorldObject& p_object) {
    DbLog::Log("Stop Drag: " + p_object.object().name);
    if (objectDrag == &p_object) objectDrag = nullptr;
    p_object.SwitchLayer(LayerHelper::LAYER_DYNAMIC_BUILDING);
    // The mark is cleared whatever the other conditions say, so moving the object again later
    // costs nothing.
    if (std::exchange(p_object.isNewObject, false) && p_object.itemVO && p_object.dragItemData && p_object.dragItemData->isReduceInventory) {
        PlayerInventory::instance().RemoveItem(p_object.itemVO, 1, false);
        SFSManager::handlerExtension().SendUseItem(p_object.itemVO->id);
    }
    p_object.EventOnEndDrag();
    // An object dragged a second time is still objectPress, because the normal release is skipped
    // during a drag. It gets its release here, with true if it is the one dropped.
    if (const Ref<WorldObject> pressed = std::exchange(objectPress, nullptr)) pressed->EventOnRelease(pressed == &p_object);
    inputControl->SetHasActiveObject(false);
}

void WorldHandlerObject::RemoveDragObject(WorldObject& p_object, std::string_view p_reason) {
    DbLog::Log(Text("Remove drag object ", p_object.object().name, p_reason));
    // Sent before the object is destroyed, so listeners can still look at it. Nothing is taken
    // from the inventory on this path.
    EventManager::DispatchEvent(WorldObjectEventId::GLOBAL_ITEM_END_DRAG, &p_object, false);
    AddPooling(&p_object);
    objectDrag = nullptr;
    inputControl->SetHasActiveObject(false);
}

}  // namespace game
