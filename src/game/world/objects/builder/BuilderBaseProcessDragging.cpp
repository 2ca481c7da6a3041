// The part of the builders that lets an object follow the finger over the grid, until it is placed.
#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Clock.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Touches.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/LayerHelper.h"
#include "game/data/PlayerInventory.h"
#include "game/ui/StatusBanner.h"
#include "game/world/objects/DragItemData.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"
#include "game/world/objects/builder/BuilderBaseProcess.h"
#include "game/world/objects/indicators/SelectionBoxIndicator.h"
#include "game/world/realm/WorldController.h"
#include "game/world/ui/builder/WorldBuilderPanel.h"

namespace game {

// ---- Dragging

void BuilderBaseProcess::CheckStartDragBuildObject() {
    if (actionObject || isObjectMoving || !selectedObject || handlerObject->objectPress != selectedObject) return;
    worldController->mainCam->EndRotation();  // the finger drags the object, and not the camera
    if (!inputControl->isMainTouchPress || !inputControl->isBigMovement()) return;
    const Ref<WorldObject> picked = selectedObject;
    BeginEdit(WorldBuilderEditMode::NONE);
    DetachObject(picked);
    isNewObject = false;
    StartDragObject(picked, true);
}

// While a block is chosen in the panel, a finger on the world moves the block if it rests first. Otherwise it turns the camera, and two zoom.
void BuilderBaseProcess::CheckLookAround() {
    const WorldInputControl& input = *inputControl;
    const bool isChosen = isInBuilderMode && editMode == WorldBuilderEditMode::BUILD && !isDraggedOut;
    if (!isChosen) touchUse = TouchUse::SHIFT;
    else if (!input.isHasMainTouch() || input.isMainTouchBegin) touchUse = TouchUse::OPEN;
    else if (touchUse == TouchUse::OPEN && (input.isBigMovement() || !input.isLessThanTwoTouch())) touchUse = TouchUse::LOOK;
    else if (touchUse == TouchUse::OPEN && input.isLongPress() && input.isWorldPress()) touchUse = TouchUse::SHIFT;
}

Hit BuilderBaseProcess::FindSurfaceUnderTouch() {
    mouseAtLastTouch = Input::mousePosition();
    const WorldInputControl& input = *inputControl;
    return !input.isOverUI && input.CheckAllowRaycast() && input.raycastHitCollider ? input.raycastHit : Hit();
}

// With a mouse, the object is previewed under the pointer before the button is pressed. After a click the pointer has to move first.
bool BuilderBaseProcess::isPointing() const { return Input::isMouseHovering() && Input::mousePosition() != mouseAtLastTouch; }

Hit BuilderBaseProcess::FindSurfaceUnderMouse() const {
    if (!inputControl->isAllowInput || inputControl->isUICameraOverUI() || !isPointing()) return {};
    return inputControl->DoRaycast(worldController->mainCam->camera->ScreenToRay(Input::mousePosition()));
}

// Between two touches the player may walk and look around. An object that has found no room stays where the last touch has left it.
void BuilderBaseProcess::CheckMoveBuildObject() {
    if (!actionObject || !isObjectMoving) return;
    CheckLookAround();
    const WorldInputControl& input = *inputControl;
    inputControl->SetHasActiveObject(input.isHasMainTouch() && touchUse == TouchUse::SHIFT);
    const Hit touched = touchUse == TouchUse::LOOK ? Hit() : input.isHasMainTouch() ? FindSurfaceUnderTouch() : FindSurfaceUnderMouse();
    const Hit surface = GetPlacement().LookThroughMachine(touched);
    if (!surface) {
        if (isUsingPanel() || (!input.isHasMainTouch() && (actionObject == lastCloneObject || !isPointing()))) return;
        actionObject->SetActive(false);
        return ShowSelectionBox(nullptr, false);
    }
    const bool isNew = isNewObject && editMode == WorldBuilderEditMode::BUILD;
    const std::optional<Vector3> toPlayer = isNew ? std::optional(-worldController->mainCam->camera->object().forward()) : std::nullopt;
    actionObject->object().SetRotation(GetPlacement().FindRotation(*actionObject, surface.point, surface.normal, toPlayer));
    SnapObjectHitNormal(*actionObject, surface.point, surface.normal, true);
    CheckPlace(actionObject);
    if (isInLimitBounds && !actionObject->isShowing()) {
        actionObject->SetActive(true);
        actionObject->SwitchLayer(LayerHelper::LAYER_DRAG);
    }
    if (!isInLimitBounds) actionObject->SetActive(false);
    ShowSelectionBox(isInLimitBounds ? actionObject : nullptr, isOverlap);
}

// Shows a new copy beside the original. It waits there for a finger, but follows a mouse as soon as that moves.
void BuilderBaseProcess::ShowBeside(WorldObject& p_original, const Ref<WorldObject>& p_copy) {
    mouseAtLastTouch = Input::mousePosition();
    p_copy->object().SetRotation(p_original.object().rotation());
    const std::optional<Vector3> place = GetPlacement().FindBeside(p_original, *p_copy, worldController->mainCam->camera->object().right());
    if (!place) return;
    p_copy->object().SetPosition(*place);
    p_copy->SetActive(true);
    p_copy->SwitchLayer(LayerHelper::LAYER_DRAG);
    ShowSelectionBox(p_copy, false);
}

// Whether an object was dragged out of the world, and not just covered by a window that has opened. A whole machine has to get as far as the panel
// with the blocks.
bool BuilderBaseProcess::isPutAway() const {
    const Ref<TouchArea> area = Touches::Find(inputControl->position);
    if (!inputControl->isWorldPress() || !inputControl->isBigMovement() || !area || !area->WasThereAt(inputControl->timerPress)) return false;
    return !actionObject.As<WorldBlockGroup>() || area->object().GetInParents<WorldBuilderPanel>();
}

void BuilderBaseProcess::PutAway() {
    if (!isNewObject) DestroyObject(actionObject, true, true);
}

// Whether the finger is on the interface and has begun there, as for a tap or to scroll a list. What was pulled out of the panel follows it.
bool BuilderBaseProcess::isUsingPanel() const { return isInBuilderMode && !isDraggedOut && inputControl->isOverUI && !inputControl->isWorldPress(); }

// An object stays in the player's hand until it finds a place, or until a tap on the interface puts it back.
void BuilderBaseProcess::CheckAddBuildObject() {
    if (!actionObject || !inputControl->isMainTouchRelease || Clock::frame() <= actionFrame + 1) return;
    const bool isOnPanel = isUsingPanel();
    if (isOnPanel && !Touches::HasClicked(inputControl->mainTouchIndex)) return;  // it has scrolled, or was the rest of a double tap
    if (isOnPanel || (inputControl->isOverUI && touchUse != TouchUse::LOOK)) {
        if (isPutAway()) PutAway();
        StopBuilderEditMode();
    } else if (actionObject->isShowing()) {
        PlaceActionObject();
    }
    inputControl->CleanUpInput();
    handlerObject->CleanUpObjects();
}

void BuilderBaseProcess::CelebratePlacing(const WorldObject& p_object) {
    const Vector3 place = p_object.object().position();
    if (const Ref<SceneObject> effect = Templates::Find("VFX/Builder/BuilderVFX_PlaceBlock_1")) effect->Instantiate(place, {});
    const auto item = p_object.itemVO.As<BuildObjectVO>();
    Audio::Play(item && !item->sfxID.empty() ? item->sfxID : "sfx_BB_block_join_01", {.position = place});
}

void BuilderBaseProcess::PlaceActionObject() {
    const Ref<WorldObject> placed = actionObject;
    CheckPlace(placed);
    if (isOverlap) return StatusBanner::ShowNews("It doesn't fit in here. Something is in the way.");
    if (!isInLimitBounds) return;
    const WorldBuilderEditMode mode = editMode;
    if (mode == WorldBuilderEditMode::BUILD) CelebratePlacing(*placed);
    ShowSelectionBox(nullptr, false);
    AddCurrentActionObject();
    actionFrame = Clock::frame();
    if (!placed || !placed->itemVO) StopBuilderEditMode();
    else ContinueAfterPlacing(placed, mode);
}

// An item that was tapped in the panel is placed repeatedly. An item that was pulled out of a panel is placed once, and selected.
void BuilderBaseProcess::ContinueAfterPlacing(const Ref<WorldObject>& p_placed, WorldBuilderEditMode p_mode) {
    const Shared<DragItemData> drag = p_placed->dragItemData;
    const bool isBuilderSync = !isInBuilderMode && drag && drag->itemVO && drag->isBuilderSync;
    if (isBuilderSync) {
        StopBuilderEditMode();
        selectionBoxIndicator->EventBuilderModeTrigger(true);
        actionObject = p_placed;  // needed for the selection to work outside of the builder mode
    } else if (p_mode == WorldBuilderEditMode::BUILD) {
        const bool isOnlyOne = isDraggedOut;  // the end of the edit resets it
        if (!isOnlyOne && PlayerInventory::instance().HasItem(currentItemVO, 1)) {
            GenerateNewActionObject(currentItemVO, true);
            return;
        }
        StopBuilderEditMode();
        if (!isOnlyOne) return;
    }
    handlerObject->SelectObject(p_placed, true);
    actionObject = nullptr;
}

// ---- Geometry

void BuilderBaseProcess::CheckPlace(const Ref<WorldObject>& p_object) {
    const Vector3 position = p_object->object().position();
    isOverlap = CheckObjectOverlap(p_object, position) || BuilderPlacement::IsStuck(*p_object, position);
    isInLimitBounds = CheckObjectInLimitBounds(p_object, position);
}

std::vector<Ref<WorldObject>> BuilderBaseProcess::FindOverlapping(const Ref<WorldObject>& p_object, const Vector3& p_position,
                                                                  float p_reduction) const {
    if (!p_object || !p_object->boundInfo) return {};
    const float reduction = p_reduction < 0 ? std::max(snapGrid * 0.7f, 0.25f) : p_reduction;
    std::vector<Ref<WorldObject>> found = BuilderPlacement::FindInBox(*p_object, p_position, reduction);
    std::erase_if(found, [&](const auto& p_other) { return BuilderPlacement::LiesUnder(*p_object, p_position, *p_other); });
    return found;
}

Vector3 BuilderBaseProcess::SnapObjectHitNormal(WorldObject& p_object, const Vector3& p_position, const Vector3& p_hitNormal, bool p_moveIt) const {
    BuilderPlacement placement = GetPlacement();
    if (!isInBuilderMode && p_object.dragItemData && p_object.dragItemData->isBuilderSync) placement.snapGrid = 0;
    const Vector3 position = placement.PutOn(p_object, p_position, p_hitNormal);
    if (p_moveIt) p_object.object().SetPosition(position);
    return position;
}

Vector3 BuilderBaseProcess::SnapObjectToGrid(WorldObject& p_object, const Vector3& p_position, bool p_moveIt) const {
    const Vector3 position = GetPlacement().Snap(p_object, p_position);
    if (p_moveIt) p_object.object().SetPosition(position);
    return position;
}

}  // namespace game
