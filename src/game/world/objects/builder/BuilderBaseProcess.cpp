/*
 * Runs the editing of placed objects as a small state machine: editMode says what the touch does,
 * actionObject is the piece in hand, and selectedObject is the one in the selection box. Choosing
 * an item in the panel goes through BeginEdit, which puts back whatever was held, and then
 * HoldNewObject takes up the new piece. UpdateProcess works on it frame by frame until
 * AddCurrentActionObject places it or ClearCurrentActionObject discards it. Finished changes are
 * passed to the Synch functions for the derived builder to handle. Init must come before the
 * builder mode is switched on, because the other methods use the handlers it stores.
 */
#include "game/world/objects/builder/BuilderBaseProcess.h"

#include <cmath>

#include "engine/input/Input.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/core/LocalizationManager.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/DragItemData.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"
#include "game/world/objects/builder/WorldHandlerBuilder.h"
#include "game/world/objects/indicators/SelectionBoxIndicator.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/ui/dialogs/WorldHUDInfoPanel.h"

namespace game {

REGISTER(BuilderBaseProcess)

// ---- Initialisation and teardown

void BuilderBaseProcess::Init(WorldInputControl& p_input, WorldHandlerBuilder& p_handler) {
    inputControl = &p_input;
    handlerBuilder = &p_handler;
    handlerObject = p_handler.handlerObject;
    worldController = p_handler.worldController;
    // The steps must be set before GenerateIndicators runs, since the selection box is given them
    // once, when it is made.
    if (worldController->handleMode == WorldHandleMode::BUILDER_MACHINE) {
        snapGrid = GameConfig::SNAP_GRID_MACHINE;
        snapScale = GameConfig::SNAP_SCALE_MACHINE;
        snapAngle = GameConfig::SNAP_ANGLE_MACHINE;
    }
    // Stays registered outside of the builder mode, unlike the panel's listeners, because objects
    // can be edited there too.
    selectionListeners.Add(WorldEventId::CHANGE_SELECTED_OBJECT, Call<&BuilderBaseProcess::EventChangeSelectedObject>(this));
}

void BuilderBaseProcess::CallDestroy() {
    RemoveEvents();
    selectionListeners.Clear();
    inputControl = nullptr;
    handlerObject = nullptr;
    worldController = nullptr;
    actionObject = selectedObject = lastPaintObject = lastCloneObject = nullptr;
}

void BuilderBaseProcess::OnDestroy() {
    // Both lists hold callbacks bound to this object, so they are emptied here as well, in case
    // CallDestroy has not run.
    RemoveEvents();
    selectionListeners.Clear();
}

void BuilderBaseProcess::AddEvents() {
    Listen(BuilderEventId::UI_SELECT_BUILD_OBJECT, Call<&BuilderBaseProcess::EventUISelectBuildObject>(this));
    Listen(BuilderEventId::UI_SELECT_PAINT_ACTION, Call<&BuilderBaseProcess::EventUISelectPaintAction>(this));
    Listen(BuilderEventId::UI_SELECT_OBJECT_ACTION, Call<&BuilderBaseProcess::EventUISelectObjectAction>(this));
}

void BuilderBaseProcess::ActiveBuilderMode(bool p_active) {
    isInBuilderMode = p_active;
    isOverlap = false;
    enabled = p_active;
    // Comes before AddEvents, so that switching the mode on twice does not register each panel
    // listener twice.
    RemoveEvents();
    if (p_active) {
        GenerateIndicators();
        if (handlerObject->objectSelect.As<WorldBlockObject>()) handlerObject->DeselectCurrentObject();
        ClearIndicators();
        AddEvents();
    } else {
        BeginEdit(WorldBuilderEditMode::NONE);
    }
    if (selectionBoxIndicator) selectionBoxIndicator->EventBuilderModeTrigger(p_active);
    EventManager::DispatchEvent(BuilderEventId::CHANGE_SELECTED_OBJECT, nullptr, false);
}

void BuilderBaseProcess::UpdateProcess() {
    // Outside of the builder mode the work goes on as long as an object is in hand or selected.
    if (!isInBuilderMode && !isShouldProcess()) return;
    CheckEditModeAndProcess();
    CheckEditTransform();
}

void BuilderBaseProcess::CheckEditModeAndProcess() {
    // BUILD and MOVE move the object first, so that the check for placing it sees this frame's
    // position. EDIT_TRANSFORM has nothing to do here, since UpdateProcess calls
    // CheckEditTransform afterwards in every mode.
    switch (editMode) {
        case WorldBuilderEditMode::NONE: return CheckStartDragBuildObject();
        case WorldBuilderEditMode::BUILD:
        case WorldBuilderEditMode::MOVE: CheckMoveBuildObject(); return CheckAddBuildObject();
        case WorldBuilderEditMode::PAINT_CLEAR:
        case WorldBuilderEditMode::PAINT_COLOR:
        case WorldBuilderEditMode::PAINT_TEXTURE:
        case WorldBuilderEditMode::PAINT_DECAL: return CheckAddPaintMaterial();
        case WorldBuilderEditMode::REMOVE:
        case WorldBuilderEditMode::EDIT_TRANSFORM: return;
    }
}

// ---- Indicators

void BuilderBaseProcess::GenerateIndicators() {
    const WorldListIndicators& indicators = worldController->listIndicators;
    if (!gridIndicator) gridIndicator = indicators.GenerateBuilderGridIndicator();
    // An existing box is kept, so this can be called before every edit without making a second
    // one.
    if (selectionBoxIndicator) return;
    selectionBoxIndicator = indicators.GenerateSelectionBoxIndicator();
    if (!selectionBoxIndicator) return;
    selectionBoxIndicator->SetCamera(Camera::Main());
    selectionBoxIndicator->SetSnaps(snapGrid, snapScale, snapAngle);
}

void BuilderBaseProcess::ClearIndicators() {
    if (gridIndicator) gridIndicator->Show(false);
    ShowSelectionBox(nullptr, false);
}

void BuilderBaseProcess::ShowSelectionBox(const Ref<WorldObject>& p_object, bool p_isError) {
    if (!selectionBoxIndicator) return;
    // Compares with selectedObject, so a caller that selects an object has to set that field
    // before it shows the box.
    const bool isEditable = p_object && p_object == selectedObject;
    // For the object that is already in the box, just the colour changes. Null goes through every
    // time, so hiding also ends EDIT_TRANSFORM.
    if (p_object != selectionBoxIndicator->currentObject || !p_object) {
        selectionBoxIndicator->SetObject(p_object, isEditable);
        if (editMode == WorldBuilderEditMode::EDIT_TRANSFORM)
            editMode = WorldBuilderEditMode::NONE;  // the dragged handle belonged to the previous object
    }
    if (!p_object) selectionBoxIndicator->SwitchLayer(LayerHelper::LAYER_WATER);
    selectionBoxIndicator->SetColor(p_isError);
}

void BuilderBaseProcess::ShowMessage(const std::string& p_header, const std::string& p_text) {
    // A message that comes while another is held is dropped, not queued.
    if (!message) message = &WorldHUDInfoPanel::ShowInfoPanel(p_header, p_text, "OK");
}

void BuilderBaseProcess::ShowRefusal(const std::string& p_error) { ShowMessage("THAT DIDN'T WORK", LocalizationManager::GetError(p_error)); }

void BuilderBaseProcess::HoldPanelInput(bool p_hasActiveObject) {
    const TouchPoint* finger = Input::FindTouch(Touches::current());
    // A finger that is still down may be pulling the item out of the panel; after a tap it is up,
    // and the flag stays false. BeginEdit resets this flag, so this method has to be called after
    // it.
    isDraggedOut = p_hasActiveObject && finger && finger->isDown();
    inputControl->SetHasActiveObject(p_hasActiveObject);
    inputControl->CleanUpInput();
}

// ---- The object under the finger

Ref<WorldObject> BuilderBaseProcess::HoldNewObject(const Ref<WorldObject>& p_object, bool p_startDrag) {
    // Returns before anything is cleared, so a failed creation does not itself cost the player the
    // object in hand.
    if (!p_object) return nullptr;
    // Must run before actionObject and isNewObject are overwritten. Otherwise the previous object
    // would be neither destroyed nor put back, and the flag of the new one would be reset.
    ClearCurrentActionObject();
    actionObject = p_object;
    isNewObject = true;
    p_object->object().SetParent(container);
    p_object->SetActive(false);
    p_object->SetOwner(PlayerManager::userName());
    if (p_startDrag) StartDragObject(p_object, false);
    return p_object;
}

// Furniture and similar objects keep their default size, which suits an avatar.
void BuilderBaseProcess::ScaleToGrid(WorldObject& p_object) const {
    const Ref<WorldObjectBoundInfo> bounds = p_object.boundInfo;
    if (!bounds) return;
    if (bounds->isOnlyAllowMoveRotate) bounds->ReloadDefaultScale();
    else bounds->SetGlobalScale(GameConfig::BLOCK_DEFAULT_SCALE, snapScale);
    bounds->ReloadBound();
}

// Borrows ScaleToGrid for the limits and then restores the size. The bounds are reloaded a second
// time because ScaleToGrid has measured them at the default size.
void BuilderBaseProcess::LimitToGrid(WorldObject& p_object) const {
    const Vector3 scale = p_object.object().localScale();
    ScaleToGrid(p_object);
    p_object.object().SetLocalScale(scale);
    if (p_object.boundInfo) p_object.boundInfo->ReloadBound();
}

Ref<WorldObject> BuilderBaseProcess::GenerateNewActionObject(const Shared<ItemVO>& p_item, bool p_startDrag) {
    const Ref<WorldObject> made = handlerBuilder->GenerateObject(p_item, PlayerManager::userName());
    if (made) ScaleToGrid(*made);
    return HoldNewObject(made, p_startDrag);
}

Ref<WorldObject> BuilderBaseProcess::GenerateNewActionObject(const Shared<DragItemData>& p_dragItem, bool p_startDrag) {
    if (!p_dragItem) return nullptr;
    // This path is open outside of the builder mode, where ActiveBuilderMode may not have made the
    // indicators yet.
    GenerateIndicators();
    BeginEdit(WorldBuilderEditMode::NONE);
    const Ref<WorldObject> made = GenerateNewActionObject(p_dragItem->itemVO, p_startDrag);
    if (!made) return nullptr;
    made->dragItemData = p_dragItem;
    // BeginEdit has left the mode at NONE, from which StartDragObject goes to MOVE. Setting BUILD
    // afterwards marks this as placing, so the end of the drag does not raise STOP_EDIT_MODE.
    editMode = WorldBuilderEditMode::BUILD;
    HoldPanelInput(true);
    return made;
}

Ref<WorldObject> BuilderBaseProcess::CloneNewActionObject(const Ref<WorldObject>& p_target, bool p_startDrag) {
    const Ref<WorldObject> copy = handlerBuilder->CloneObject(p_target, PlayerManager::userName());
    if (copy) LimitToGrid(*copy);
    return HoldNewObject(copy, p_startDrag);
}

// Lets the player stand up from furniture that is picked up. The camera would follow them, and the furniture the camera, without end.
void BuilderBaseProcess::LeaveSeatOf(const WorldObject& p_object) const {
    const Ref<WorldActionLockPosition> seats = p_object.object().Get<WorldActionLockPosition>();
    const Ref<WorldPlayerController> player = worldController->mainPlayer();
    if (seats && player && seats->IsTakenBy(player->object()))
        EventManager::DispatchEvent(WorldEventId::TRIGGER_UNLOCK_POSITION, nullptr, nullptr, true);
}

void BuilderBaseProcess::StartDragObject(Ref<WorldObject> p_object, bool p_changeMoveMode) {
    // An object coming from HoldNewObject is already the actionObject and passes. Another one that
    // is still being dragged is discarded or put back first.
    if (isObjectMoving && actionObject && actionObject != p_object) {
        DbLog::LogWarning("Still has active object when dragging new object!");
        ClearCurrentActionObject();
    }
    if (!p_object) return DbLog::LogWarning("Start Drag with null object!");
    LeaveSeatOf(*p_object);
    // A drag that starts in BUILD stays in BUILD unless the caller forces the change, so a new
    // piece does not turn into a move.
    if (editMode == WorldBuilderEditMode::NONE || p_changeMoveMode) editMode = WorldBuilderEditMode::MOVE;
    actionObject = p_object;
    isObjectMoving = true;
    // Taken before the finger moves the object, since PutBack returns it to this place. There is
    // one such position, that of the latest drag.
    moveObjectOriginalPosition = p_object->object().position();
    handlerObject->DeselectObject(p_object);
    DbLog::Log("Start Drag: " + p_object->object().name);
    p_object->SwitchLayer(LayerHelper::LAYER_DRAG);
    if (selectionBoxIndicator) selectionBoxIndicator->SwitchLayer(LayerHelper::LAYER_DRAG);
    inputControl->SetHasActiveObject(true);
}

void BuilderBaseProcess::StopDragObject(Ref<WorldObject> p_object) {
    // Clears the flag and tests it in one step, so a second call, or one for an object that was
    // never dragged, changes no layer and raises no event.
    if (!p_object || !std::exchange(isObjectMoving, false)) return;
    DbLog::Log("Stop Drag: " + p_object->object().name);
    p_object->SwitchLayer(LayerHelper::LAYER_DYNAMIC_BUILDING);
    inputControl->SetHasActiveObject(false);
    // In BUILD the mode outlasts the drag, so that more pieces can follow. A move ends here, and
    // the mode is already NONE when the panel hears of it.
    if (editMode != WorldBuilderEditMode::MOVE) return;
    editMode = WorldBuilderEditMode::NONE;
    if (selectionBoxIndicator) selectionBoxIndicator->SwitchLayer(LayerHelper::LAYER_WATER);
    EventManager::DispatchEvent(BuilderEventId::STOP_EDIT_MODE);
}

// Clears actionObject first, since the panel answers the end of the edit with events that look at it.
void BuilderBaseProcess::ClearCurrentActionObject() {
    const Ref<WorldObject> held = std::exchange(actionObject, nullptr);
    if (!held) return;
    if (selectionBoxIndicator && selectionBoxIndicator->currentObject == held) ShowSelectionBox(nullptr, false);
    const bool wasNew = std::exchange(isNewObject, false);
    held->SetActive(true);  // the layer of an inactive object could not be restored
    StopDragObject(held);
    // Destroyed directly, with no refund and no Synch call, because a new object is neither paid
    // for nor reported until AddCurrentActionObject. An existing one returns to its old place, so
    // there is no change to report either.
    if (wasNew) handlerBuilder->DestroyObject(held);
    else PutBack(*held);
}

void BuilderBaseProcess::PutBack(WorldObject& p_object) { p_object.object().SetPosition(moveObjectOriginalPosition); }

// Does not look at isOverlap or isInLimitBounds, so the caller must have checked the place. The
// fields are cleared before StopDragObject, whose event may lead back into this class.
void BuilderBaseProcess::AddCurrentActionObject() {
    const Ref<WorldObject> placed = std::exchange(actionObject, nullptr);
    if (!placed) return;
    const bool wasNew = std::exchange(isNewObject, false);
    placed->SwitchLayer(LayerHelper::LAYER_DYNAMIC_BUILDING);  // "Extend" places copies that were never dragged
    StopDragObject(placed);
    if (!wasNew) return SynchMoveObject(*placed);
    // The item is paid for here and not when it is picked up: with 5 in the inventory, holding a
    // new block leaves 5 and placing it leaves 4. Moving an existing object returned above and
    // costs nothing.
    PlayerInventory::instance().RemoveItem(placed->itemVO, 1, false);
    SynchNewObject(*placed);
}

// The mode comes first: putting an object back in mode MOVE raises STOP_EDIT_MODE, at which the panel would drop the choice that it is announcing.
void BuilderBaseProcess::BeginEdit(WorldBuilderEditMode p_mode, const Shared<ItemVO>& p_item) {
    editMode = p_mode;
    currentItemVO = p_item;
    // Ends the paint stroke and the row of copies, so a caller that wants to keep a last copy has
    // to set it after this call.
    lastPaintObject = lastCloneObject = nullptr;
    isDraggedOut = false;
    ClearCurrentActionObject();
    if (p_mode == WorldBuilderEditMode::EDIT_TRANSFORM) return;  // the handles are those of the selected object
    // selectedObject is emptied before the handler is told, so a deselection event raised by that
    // call no longer matches it in EventChangeSelectedObject.
    handlerObject->DeselectObject(std::exchange(selectedObject, nullptr));
    ClearIndicators();
}

void BuilderBaseProcess::StopBuilderEditMode() {
    BeginEdit(WorldBuilderEditMode::NONE);
    inputControl->SetHasActiveObject(false);
    // BeginEdit has set the mode to NONE, in which StopDragObject stays silent, so the panel is
    // told here.
    EventManager::DispatchEvent(BuilderEventId::STOP_EDIT_MODE);
}

// ---- Deleting

void BuilderBaseProcess::DestroyObject(Ref<WorldObject> p_object, bool p_checkInventory, bool p_syncRemove) {
    // p_object is a copy of the reference, because UISelectDelete passes the member
    // selectedObject, which may be cleared while this runs.
    if (!p_object) return;
    // Only the owner gets the item back. Removing a block that someone else placed adds nothing to
    // this player's inventory.
    if (p_checkInventory && p_object->itemVO && p_object->owner == PlayerManager::userName())
        PlayerInventory::instance().AddItem(p_object->itemVO, 1);
    // Comes before the destruction, since the derived builder is handed the object itself.
    if (p_syncRemove) SynchRemoveObject(*p_object);
    if (selectionBoxIndicator && selectionBoxIndicator->currentObject == p_object) ClearIndicators();
    if (actionObject == p_object) {
        actionObject = nullptr;
        StopDragObject(p_object);
    }
    handlerBuilder->DestroyObject(p_object);
}

void BuilderBaseProcess::DestroyGroup(Ref<WorldBlockGroup> p_group, bool p_destroyChildren) {
    if (!p_group) return;
    const Ref<WorldBlockObject> boxed = selectionBoxIndicator ? selectionBoxIndicator->currentObject.As<WorldBlockObject>() : nullptr;
    // The box may show the group or one of its blocks; both are about to go, so the box and the
    // object in hand are released first.
    if (boxed && (boxed == p_group || boxed->groupParent == p_group)) {
        ClearIndicators();
        ClearCurrentActionObject();
    }
    if (p_destroyChildren)
        for (const Ref<WorldBlockObject>& block : WorldBlockObject::Blocks(p_group->objects)) {
            // The blocks leave the group and are destroyed without refund or Synch call, so the
            // caller has to account for the items and tell the server.
            p_group->RemoveObject(block, true, true);
            DestroyObject(block, false, false);
        }
    handlerBuilder->DestroyGroup(p_group);
}

// ---- Selection

// A machine in the realm counts as one object. Only the machine builder can edit its blocks.
bool BuilderBaseProcess::IsEditable(const WorldBlockObject& p_block) const {
    const Ref<SceneObject> parent = p_block.object().parent();
    // Accepts a block directly under container or one level below it. A block two levels below is
    // not editable here.
    const bool isPlacedHere = parent && (parent == container || parent->parent() == container);
    return isPlacedHere && (!p_block.groupParent || worldController->handleMode == WorldHandleMode::BUILDER_MACHINE);
}

void BuilderBaseProcess::DropSelectedObject() {
    selectedObject = nullptr;
    ShowSelectionBox(nullptr, false);
}

void BuilderBaseProcess::EventChangeSelectedObject(const Ref<WorldObject>& p_object, bool p_selected) {
    const auto block = p_object.As<WorldBlockObject>();
    if (!block || !IsEditable(*block)) return;
    // Outside of the builder mode, selecting a block that is not in hand is ignored. A deselection
    // still passes while something is selected, so that the box can be taken away.
    if (!isInBuilderMode && actionObject != block && (p_selected || !selectedObject)) return;
    if (p_selected) {
        // Relies on the order of the enum: modes from PAINT_CLEAR upwards refuse a selection, and
        // the panel is not told of it. A new mode has to be put on the right side of that value.
        if (editMode >= WorldBuilderEditMode::PAINT_CLEAR) {
            DropSelectedObject();
            return handlerObject->DeselectObject(block);
        }
        selectedObject = block;
        ShowSelectionBox(selectedObject, false);
    } else if (block == selectedObject) {
        DropSelectedObject();
    }
    EventManager::DispatchEvent(BuilderEventId::CHANGE_SELECTED_OBJECT, block, p_selected);
}

// ---- Choices in the panel

void BuilderBaseProcess::EventUISelectBuildObject(WorldBuilderEditMode p_mode, bool p_selected, const Shared<ItemVO>& p_item) {
    // If any of the three is missing, the event counts as a cancelled choice: the held object is
    // put back and the input is released.
    const bool isChosen = p_mode != WorldBuilderEditMode::NONE && p_selected && p_item;
    // BUILD is set before the object is made, so StartDragObject finds it and does not switch to
    // MOVE.
    BeginEdit(isChosen ? WorldBuilderEditMode::BUILD : WorldBuilderEditMode::NONE, isChosen ? p_item : nullptr);
    if (isChosen) {
        actionFrame = Clock::frame();
        GenerateNewActionObject(p_item, true);
    }
    HoldPanelInput(isChosen);
}

void BuilderBaseProcess::EventUISelectObjectAction(const std::string& p_action) {
    // The three actions below use selectedObject without testing it again.
    if (!selectedObject) return;
    if (p_action == "delete") UISelectDelete();
    else if (p_action == "move") UISelectMove();
    else if (p_action == "duplicate") UISelectDuplicate();
    actionFrame = Clock::frame();
}

void BuilderBaseProcess::UISelectDelete() { DestroyObject(selectedObject, true, true); }

void BuilderBaseProcess::UISelectMove() {
    // The move is done with the lift handle of the box and not by dragging under the finger, so
    // the box must hold the object before the handle is activated.
    ShowSelectionBox(selectedObject, false);
    selectionBoxIndicator->Activate(ObjectEditType::LIFT);
}

void BuilderBaseProcess::UISelectDuplicate() {
    // Kept in a local reference, because BeginEdit empties selectedObject and the original is
    // still needed for the copy and its place.
    const Ref<WorldObject> original = selectedObject;
    // One item must be in stock, but it is not taken until the copy is placed. A discarded copy
    // therefore needs no refund.
    if (!PlayerInventory::instance().HasItem(original->itemVO, 1)) return;
    handlerObject->CleanUpObjects();
    BeginEdit(WorldBuilderEditMode::NONE);
    lastCloneObject = DuplicateNewActionObject(original, true);
    // The copy counts as blocked until CheckPlace has judged where it stands.
    isOverlap = true;
    inputControl->CleanUpInput();
    if (lastCloneObject) ShowBeside(*original, lastCloneObject);
}

}  // namespace game
