// The part of the builders that lets an object follow the finger over the grid, until it is placed.
#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/Clock.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Touches.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/LayerHelper.h"
#include "game/data/PlayerInventory.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/ui/StatusBanner.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/DragItemData.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/WorldObjectPlayer.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"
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

// Whether the object rests on whatever is under it, as furniture does. Furniture snaps to the grid only horizontally, and blocks in height as well.
static bool StandsFreely(const WorldObject& p_object) {
    const Shared<ItemVO>& item = p_object.itemVO;
    return item && (item->itemType == ItemType::HABITANT || item->itemType == ItemType::PET_FURNITURE);
}

// Lowers a block by one layer where it would float above ground that lies between two layers of the grid.
void BuilderBaseProcess::SinkIntoGround(WorldObject& p_object, const Hit& p_surface) const {
    constexpr float WIDEST_GAP = 0.2f, LEAST_UPWARD = 0.7f;
    const bool isGround = p_surface.collider->object().layer == LayerHelper::LAYER_TERRAIN && p_surface.normal.y > LEAST_UPWARD;
    if (!isInBuilderMode || !isGround || !p_object.boundInfo || StandsFreely(p_object)) return;
    const float bottom = p_object.boundInfo->boundWorldCenter().y - p_object.boundInfo->halfBoundScaledSize.y;
    if (bottom > p_surface.point.y + WIDEST_GAP) p_object.object().SetPosition(p_object.object().position() - Vector3::UP * snapGrid);
}

// Returns by how much a block would have to be raised that is hidden in the ground at p_offset from its place; 0 for one that can be seen.
float BuilderBaseProcess::FindDepthInGround(const WorldObject& p_object, const Vector3& p_offset) const {
    constexpr float LEAST_SEEN = 0.05f;  // metres
    const Ref<VoxelTerrainControl> terrain = VoxelTerrainControl::instance;
    if (worldController->handleMode == WorldHandleMode::BUILDER_MACHINE || !terrain || !p_object.boundInfo) return 0;
    const Bounds box = p_object.boundInfo->GetWorldBounds();
    const float ground = terrain->GetTerrainExactHeight(box.center() + p_offset) - p_offset.y;
    return box.max.y < ground + LEAST_SEEN ? ground - box.min.y : 0;
}

// Lays a block on the ground that would be hidden in it. A plank is thinner than the ground is uneven.
void BuilderBaseProcess::RaiseFromGround(WorldObject& p_object) const {
    p_object.object().SetPosition(p_object.object().position() + Vector3::UP * FindDepthInGround(p_object, {}));
}

// What hangs on a wall rests on it with its back. Other furniture stands in front of it.
static bool StandsOnFloor(const WorldObject& p_object) {
    return StandsFreely(p_object) && p_object.boundInfo && p_object.boundInfo->groundAnchor == Vector3();
}

// Puts the lower end of furniture onto the ground below its middle. On a slope, the finger may have touched its side, or a higher place.
static void StandOnGround(WorldObject& p_object, const Hit& p_surface) {
    const Ref<VoxelTerrainControl> terrain = VoxelTerrainControl::instance;
    if (!terrain || !StandsOnFloor(p_object) || p_surface.collider->object().layer != LayerHelper::LAYER_TERRAIN) return;
    const Bounds box = p_object.boundInfo->GetWorldBounds();
    p_object.object().SetPosition(p_object.object().position() + Vector3::UP * (terrain->GetMeshHeight(box.center()) - box.min.y));
}

static constexpr float WALL = 0.1f;  // the normal of a wall points up by less

// Turns the front of what hangs on a wall away from it.
static void HangOnWall(WorldObject& p_object, const Vector3& p_normal) {
    if (StandsFreely(p_object) && !StandsOnFloor(p_object) && std::abs(p_normal.y) < WALL)
        p_object.object().SetRotation(Quaternion::Looking(p_normal.flat()));
}

// Between two touches the player may walk and look around. An object that has found no room stays where the last touch has left it.
void BuilderBaseProcess::CheckMoveBuildObject() {
    if (!actionObject || !isObjectMoving) return;
    CheckLookAround();
    const WorldInputControl& input = *inputControl;
    inputControl->SetHasActiveObject(input.isHasMainTouch() && touchUse == TouchUse::SHIFT);
    const Hit surface = touchUse == TouchUse::LOOK ? Hit() : input.isHasMainTouch() ? FindSurfaceUnderTouch() : FindSurfaceUnderMouse();
    if (!surface) {
        if (isUsingPanel() || (!input.isHasMainTouch() && (actionObject == lastCloneObject || !isPointing()))) return;
        actionObject->SetActive(false);
        return ShowSelectionBox(nullptr, false);
    }
    HangOnWall(*actionObject, surface.normal);
    SnapObjectHitNormal(*actionObject, surface.point, surface.normal, true);
    StandOnGround(*actionObject, surface);
    SinkIntoGround(*actionObject, surface);
    RaiseFromGround(*actionObject);
    const Vector3 position = actionObject->object().position();
    isOverlap = CheckObjectOverlap(actionObject, position);
    isInLimitBounds = CheckObjectInLimitBounds(actionObject, position);
    if (isInLimitBounds && !actionObject->isShowing()) {
        actionObject->SetActive(true);
        actionObject->SwitchLayer(LayerHelper::LAYER_DRAG);
    }
    if (!isInLimitBounds) actionObject->SetActive(false);
    ShowSelectionBox(isInLimitBounds ? actionObject : nullptr, isOverlap);
}

// Shows a new copy in the nearest free place, first to the right of the original. It waits there for a finger, but follows a mouse as soon as that
// moves.
void BuilderBaseProcess::ShowBeside(const WorldObject& p_original, const Ref<WorldObject>& p_copy) {
    constexpr int FARTHEST = 8;  // steps of the grid
    const Vector3 toRight = worldController->mainCam->camera->object().right();
    const Vector3 right =
        std::abs(toRight.x) > std::abs(toRight.z) ? Vector3{std::copysign(1.f, toRight.x), 0, 0} : Vector3{0, 0, std::copysign(1.f, toRight.z)};
    const Vector3 ahead{-right.z, 0, right.x};
    mouseAtLastTouch = Input::mousePosition();
    p_copy->object().SetRotation(p_original.object().rotation());
    for (int step = 1; step <= FARTHEST; ++step)
        for (const Vector3& direction : {right, -right, ahead, -ahead}) {
            const Vector3 place = p_original.object().position() + direction * (static_cast<float>(step) * snapGrid);
            if (CheckObjectOverlap(p_copy, place) || !CheckObjectInLimitBounds(p_copy, place)) continue;
            p_copy->object().SetPosition(place);
            p_copy->SetActive(true);
            p_copy->SwitchLayer(LayerHelper::LAYER_DRAG);
            return ShowSelectionBox(p_copy, false);
        }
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
    const Vector3 position = placed->object().position();
    isOverlap = CheckObjectOverlap(placed, position);
    isInLimitBounds = CheckObjectInLimitBounds(placed, position);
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

// Whether an object would take the place of another one of its size. Slopes, arches and decks are hollow in the middle, so that a query there misses
// them.
static bool FillSameBox(const WorldObjectBoundInfo& p_own, const Vector3& p_center, const WorldObjectBoundInfo& p_other) {
    constexpr float TOLERANCE = 0.01f;                                                              // metres
    const Bounds middle = Bounds::Around(p_other.bound.center(), p_other.bound.halfSize() * 0.9f);  // neighbours may be half a block away
    return Distance(p_own.boundScaledSize, p_other.boundScaledSize) < TOLERANCE && middle.Contains(p_other.object().ToLocal(p_center));
}

std::vector<Ref<WorldObject>> BuilderBaseProcess::FindOverlapping(const Ref<WorldObject>& p_object, const Vector3& p_position,
                                                                  float p_reduction) const {
    constexpr float LEAST_HALF = 0.005f;
    if (!p_object || !p_object->boundInfo) return {};
    const WorldObjectBoundInfo& bounds = *p_object->boundInfo;
    const float reduction = p_reduction < 0 ? std::max(snapGrid * 0.7f, 0.25f) : p_reduction;
    const Vector3 halfSize = Max(bounds.halfBoundScaledSize - Vector3::ONE * reduction, Vector3::ONE * LEAST_HALF);
    const Vector3 center = p_position + p_object->object().VectorToWorld(bounds.bound.center());
    const Ref<WorldActionLockPosition> seats = p_object->object().Get<WorldActionLockPosition>();  // whoever sits on it comes along
    std::vector<Ref<WorldObject>> found;
    for (const Ref<Collider>& collider :
         Physics::FindInBox(center, halfSize, p_object->object().rotation(), LayerHelper::layerMaskWorldBuilderOverlap, Triggers::IGNORE)) {
        const Ref<WorldObject> other = WorldHelper::GetWorldObject(collider, true);
        if (!other || other == p_object || (seats && seats->IsTakenBy(other->object()))) continue;
        if (other->boundInfo || other.As<WorldObjectPlayer>()) found.push_back(other);
    }
    for (const Ref<Collider>& collider : Physics::FindInBox(center, bounds.halfBoundScaledSize, p_object->object().rotation(),
                                                            LayerHelper::layerMaskWorldBuilderOverlap, Triggers::IGNORE)) {
        const Ref<WorldObject> other = WorldHelper::GetWorldObject(collider, true);
        if (other && other != p_object && other->boundInfo && FillSameBox(bounds, center, *other->boundInfo)) found.push_back(other);
    }
    return found;
}

// Returns the height of what lies below a place in front of a wall.
static float FindFloor(const Vector3& p_place) {
    constexpr float DEEPEST = 50;  // metres
    const Hit floor = Physics::CastRay({p_place, -Vector3::UP}, DEEPEST, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE);
    return floor ? floor.point.y : p_place.y;
}

Vector3 BuilderBaseProcess::SnapObjectHitNormal(WorldObject& p_object, const Vector3& p_position, const Vector3& p_hitNormal, bool p_moveIt) const {
    const bool isFree = !isInBuilderMode && p_object.dragItemData && p_object.dragItemData->isBuilderSync;
    Vector3 position = p_object.boundInfo ? p_object.boundInfo->GetSnapToGridAvoidObject(p_position, p_hitNormal, 0) : p_position;
    if (std::abs(p_hitNormal.y) < WALL && StandsOnFloor(p_object)) position.y = FindFloor({position.x, p_position.y, position.z});
    if (!isFree) return SnapObjectToGrid(p_object, position, p_moveIt);
    if (p_moveIt) p_object.object().SetPosition(position);
    return position;
}

// Furniture may be narrower than a cell. Where the grid would put it into a neighbour, it stays off the grid, along one axis if that is enough.
Vector3 BuilderBaseProcess::KeepOutOfNeighbours(WorldObject& p_object, const Vector3& p_snapped, const Vector3& p_position) const {
    constexpr float TOUCH = 0.05f;  // metres by which neighbours may overlap
    for (const auto& [x, z] :
         {std::pair{p_snapped.x, p_snapped.z}, {p_position.x, p_snapped.z}, {p_snapped.x, p_position.z}, {p_position.x, p_position.z}}) {
        const Vector3 place{x, p_snapped.y, z};
        const std::vector<Ref<WorldObject>> overlapping = FindOverlapping(&p_object, place, TOUCH);
        if (std::ranges::none_of(overlapping, [](const auto& p_other) { return bool(p_other->boundInfo); })) return place;  // players move on
    }
    return p_snapped;
}

Vector3 BuilderBaseProcess::SnapObjectToGrid(WorldObject& p_object, const Vector3& p_position, bool p_moveIt) const {
    const Vector3 place = p_position - gridOrigin;
    Vector3 position = p_object.boundInfo ? p_object.boundInfo->GetSnapToGrid(place, snapGrid) : WorldHelper::SnapVector(place, snapGrid);
    position += gridOrigin;
    if (StandsFreely(p_object)) position.y = p_position.y;
    if (p_object.boundInfo && p_object.boundInfo->isOnlyAllowMoveRotate) position = KeepOutOfNeighbours(p_object, position, p_position);
    if (p_moveIt) p_object.object().SetPosition(position);
    return position;
}

}  // namespace game
