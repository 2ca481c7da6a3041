#pragma once

#include <optional>

#include "engine/maths/Color.h"
#include "engine/physics/Physics.h"
#include "game/core/EventManager.h"
#include "game/core/GameConfig.h"
#include "game/data/ItemKinds.h"
#include "game/world/objects/WorldObject.h"
#include "game/world/objects/builder/BuilderEventId.h"
#include "game/world/objects/builder/BuilderPlacement.h"

namespace game {

class SelectionBoxIndicator;
class WorldBlockGroup;
class WorldBlockObject;
class WorldBuilderGridIndicator;
class WorldController;
class WorldHUDInfoPanel;
class WorldHandlerBuilder;
class WorldHandlerObject;
class WorldInputControl;
class WorldObjectEditTransformLink;

// The editing functions that both builders of a realm share: an object that follows the finger and snaps to the grid, selecting, copying, deleting
// and painting, and the handles of the selection box. WorldHandlerBuilder switches it on and calls UpdateProcess. The Synch functions are called
// after every finished change, and each builder decides what it sends to the server.
class BuilderBaseProcess : public Component {
    EXPOSE(BuilderBaseProcess, Component, container, snapScale, snapAngle, snapGrid)
public:
    Ref<SceneObject> container;                                                  // the parent of all objects that this builder places
    float snapScale = GameConfig::SNAP_SCALE, snapGrid = GameConfig::SNAP_GRID;  // steps in metres
    float snapAngle = GameConfig::SNAP_ANGLE;                                    // in degrees
    Vector3 gridOrigin;                                                          // a corner of the grid, in the world

    Ref<WorldInputControl> inputControl;
    Ref<WorldHandlerBuilder> handlerBuilder;
    Ref<WorldHandlerObject> handlerObject;
    Ref<WorldController> worldController;
    Ref<WorldBuilderGridIndicator> gridIndicator;
    Ref<SelectionBoxIndicator> selectionBoxIndicator;

    bool isInBuilderMode = false;
    WorldBuilderEditMode editMode = WorldBuilderEditMode::NONE;
    Shared<ItemVO> currentItemVO;  // the item that is being placed, or the paint in use
    Color currentColor;

    Ref<WorldObject> actionObject;                      // follows the finger
    bool isNewObject = false;                           // the action object is not placed yet
    bool isObjectMoving = false;                        // the action object is being dragged
    Ref<WorldObject> selectedObject;                    // the object in the selection box
    Ref<WorldObject> lastPaintObject, lastCloneObject;  // the last ones of this paint stroke, and of this row of copies
    bool isInLimitBounds = true, isOverlap = false;     // at the present place of the action object
    Vector3 moveObjectOriginalPosition;                 // the position before the drag or the edit

    virtual void Init(WorldInputControl& p_input, WorldHandlerBuilder& p_handler);
    virtual void CallDestroy();
    virtual void ActiveBuilderMode(bool p_active);
    virtual void UpdateProcess();                                            // once a frame
    bool isShouldProcess() const { return actionObject || selectedObject; }  // true outside of the builder mode, too
    // How many of the player's items this builder uses that the server's total of them still includes.
    virtual int CountInUse(const std::string& /*p_item*/) const { return 0; }

    // ---- The object under the finger. It is hidden until the touch finds a place for it.
    Ref<WorldObject> GenerateNewActionObject(const Shared<ItemVO>& p_item, bool p_startDrag);
    Ref<WorldObject> GenerateNewActionObject(const Shared<DragItemData>& p_dragItem, bool p_startDrag);  // for panels outside the builder mode
    Ref<WorldObject> CloneNewActionObject(const Ref<WorldObject>& p_target, bool p_startDrag);
    Ref<WorldObject> DuplicateNewActionObject(const Ref<WorldObject>& p_target, bool p_startDrag) {
        return CloneNewActionObject(p_target, p_startDrag);
    }
    virtual void StartDragObject(Ref<WorldObject> p_object, bool p_changeMoveMode);
    virtual void StopDragObject(Ref<WorldObject> p_object);
    virtual void AddCurrentActionObject();  // places the action object
    void ClearCurrentActionObject();        // discards a new object, and puts an existing one back to where it was
    // The only way from one activity to the next: puts back what is in hand, and deselects the selected object.
    void BeginEdit(WorldBuilderEditMode p_mode, const Shared<ItemVO>& p_item = nullptr);
    void StopBuilderEditMode();  // for an activity that the builder itself ends; the panel is told

    virtual void DestroyObject(Ref<WorldObject> p_object, bool p_checkInventory, bool p_syncRemove);
    virtual void DestroyGroup(Ref<WorldBlockGroup> p_group, bool p_destroyChildren);

    // ---- Geometry. p_reduction is subtracted from each half of the object's size. Below 0 it has its default, with which neighbours on the grid do
    // not overlap. What may stand on the object, such as a wall on a floor, is left out.
    std::vector<Ref<WorldObject>> FindOverlapping(const Ref<WorldObject>& p_object, const Vector3& p_position, float p_reduction = -1) const;
    bool CheckObjectOverlap(const Ref<WorldObject>& p_object, const Vector3& p_position, float p_reduction = -1) const {
        return !FindOverlapping(p_object, p_position, p_reduction).empty();
    }
    virtual bool CheckObjectInLimitBounds(const Ref<WorldObject>& /*p_object*/, const Vector3& /*p_position*/) const { return true; }
    Vector3 SnapObjectHitNormal(WorldObject& p_object, const Vector3& p_position, const Vector3& p_hitNormal, bool p_moveIt) const;
    Vector3 SnapObjectToGrid(WorldObject& p_object, const Vector3& p_position, bool p_moveIt) const;

    // ---- Paint
    void PaintColor(const Ref<WorldObject>& p_object, const Shared<PaintMaterialVO>& p_paint);
    void PaintMaterial(const Ref<WorldObject>& p_object, const Shared<PaintMaterialVO>& p_paint);
    void PaintClear(const Ref<WorldObject>& p_object);

    // ---- Sounds. The sound of an edit does not restart while it plays.
    static void PlayPaintSFX();
    static void PlayEditRotateSFX();
    static void PlayEditScaleSFX(bool p_scaleUp);

    void OnDestroy() override;

protected:
    // Called after each finished change.
    virtual void SynchNewObject(WorldObject&) {}
    virtual void SynchMoveObject(WorldObject&) {}
    virtual void SynchRemoveObject(WorldObject&) {}
    virtual void SynchEditObjectTransform(WorldObject&, WorldObjectEditTransformLink&) {}
    virtual void SynchPaintObject(WorldObject&, WorldBuilderEditMode, const Shared<PaintMaterialVO>&) {}

    virtual void AddEvents();  // called when the builder mode begins
    virtual void RemoveEvents() { panelListeners.Clear(); }
    template <class... Values> void Listen(EventId<Values...> p_id, const EventListener<Values...>& p_listener) {
        panelListeners.Add(p_id, p_listener);
    }

    void ScaleToGrid(WorldObject& p_object) const;  // gives a new object its initial size, and the limits for stretching it
    void LimitToGrid(WorldObject& p_object) const;  // gives a copy or a stored object these limits, and keeps its size
    void GenerateIndicators();
    void ClearIndicators();
    void ShowSelectionBox(const Ref<WorldObject>& p_object, bool p_isError);  // null hides the box
    void HoldPanelInput(bool p_hasActiveObject);  // makes the world ignore the touch that has chosen something in the panel, unless it pulls it out

    void ShowMessage(const std::string& p_header, const std::string& p_text);  // shows one message at a time, however many objects are concerned
    void ShowRefusal(const std::string& p_error);                              // p_error is an error code of the server

    virtual void DetachObject(Ref<WorldObject>) {}  // called when the selected object is picked up
    virtual void PutBack(WorldObject& p_object);    // returns it to where it was picked up
    virtual void PutAway();                         // removes the action object, which was dragged back into the panel
    virtual void EventChangeSelectedObject(const Ref<WorldObject>& p_object, bool p_selected);
    virtual void EditTransformComplete(WorldObjectEditTransformLink& p_link, Ref<WorldObject> p_object, bool p_success);

    virtual BuilderPlacement GetPlacement() const { return {snapGrid, gridOrigin, {}}; }  // decides where things stand

    int actionFrame = 0;  // frame of the last choice or placing; releasing that touch must not place anything

private:
    void EventUISelectBuildObject(WorldBuilderEditMode p_mode, bool p_selected, const Shared<ItemVO>& p_item);
    void EventUISelectPaintAction(WorldBuilderEditMode p_mode, bool p_selected, const PaintChoice& p_choice);
    void EventUISelectObjectAction(const std::string& p_action);
    void UISelectDelete();
    void UISelectMove();
    void UISelectDuplicate();
    void ShowBeside(WorldObject& p_original, const Ref<WorldObject>& p_copy);

    Ref<WorldObject> HoldNewObject(const Ref<WorldObject>& p_object, bool p_startDrag);
    void LeaveSeatOf(const WorldObject& p_object) const;
    void DropSelectedObject();
    bool IsEditable(const WorldBlockObject& p_block) const;

    void CheckEditModeAndProcess();
    void CheckStartDragBuildObject();
    void CheckLookAround();
    bool isPutAway() const;
    bool isUsingPanel() const;
    Hit FindSurfaceUnderTouch();
    bool isPointing() const;
    Hit FindSurfaceUnderMouse() const;
    void CheckMoveBuildObject();
    void CheckPlace(const Ref<WorldObject>& p_object);  // sets isOverlap and isInLimitBounds
    void CheckAddBuildObject();
    void PlaceActionObject();  // if there is room
    static void CelebratePlacing(const WorldObject& p_object);
    void ContinueAfterPlacing(const Ref<WorldObject>& p_placed, WorldBuilderEditMode p_mode);
    void CheckAddPaintMaterial();
    void PaintObject(WorldObject& p_object);

    void CheckEditTransform();
    bool CheckEditTransformBegin(WorldObjectEditTransformLink& p_link);
    void CheckEditTransformProcess(WorldObjectEditTransformLink& p_link);
    void ProcessCloneExtend(WorldObjectEditTransformLink& p_link);
    bool CheckEditTransformComplete(WorldObjectEditTransformLink& p_link);

    EventListeners panelListeners, selectionListeners;
    Ref<WorldHUDInfoPanel> message;
    enum class TouchUse { OPEN, LOOK, SHIFT } touchUse = TouchUse::SHIFT;
    Vector2 mouseAtLastTouch;
    std::optional<float> editedRest;  // the height of what the edited object stood on
    bool isDraggedOut = false;        // the item was pulled out of the panel, so it is placed only once
};

}  // namespace game
