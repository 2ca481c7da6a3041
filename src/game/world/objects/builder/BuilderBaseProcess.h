#pragma once

#include "engine/maths/Color.h"
#include "engine/physics/Physics.h"
#include "game/core/EventManager.h"
#include "game/core/GameConfig.h"
#include "game/data/ItemKinds.h"
#include "game/world/objects/WorldObject.h"
#include "game/world/objects/builder/BuilderEventId.h"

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

// The editing that both builders of a realm share: an object under the finger that snaps to the grid, selecting, copying and deleting, painting,
// and the handles of the selection box. WorldHandlerBuilder switches it on and calls UpdateProcess. The Synch operations hear of every finished
// change; each builder decides what the server learns.
class BuilderBaseProcess : public Component {
    EXPOSE(BuilderBaseProcess, Component, container, snapScale, snapAngle, snapGrid)
public:
    Ref<SceneObject> container;                                                  // the parent of all that this builder places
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
    Shared<ItemVO> currentItemVO;  // that is being placed, or painted with
    Color currentColor;

    Ref<WorldObject> actionObject;                      // follows the finger
    bool isNewObject = false;                           // the action object is not placed yet
    bool isObjectMoving = false;                        // it is being dragged
    Ref<WorldObject> selectedObject;                    // in the selection box
    Ref<WorldObject> lastPaintObject, lastCloneObject;  // of this stroke, and of this row of copies
    bool isInLimitBounds = true, isOverlap = false;     // where the action object is now
    Vector3 moveObjectOriginalPosition;                 // before the drag or the edit

    virtual void Init(WorldInputControl& p_input, WorldHandlerBuilder& p_handler);
    virtual void CallDestroy();
    virtual void ActiveBuilderMode(bool p_active);
    virtual void UpdateProcess();                                            // once a frame
    bool isShouldProcess() const { return actionObject || selectedObject; }  // also outside of the builder mode

    // ---- The object under the finger. It is hidden until the touch finds a place for it.
    Ref<WorldObject> GenerateNewActionObject(const Shared<ItemVO>& p_item, bool p_startDrag);
    Ref<WorldObject> GenerateNewActionObject(const Shared<DragItemData>& p_dragItem, bool p_startDrag);  // from a panel outside of the builder mode
    Ref<WorldObject> CloneNewActionObject(const Ref<WorldObject>& p_target, bool p_startDrag);
    Ref<WorldObject> DuplicateNewActionObject(const Ref<WorldObject>& p_target, bool p_startDrag) {
        return CloneNewActionObject(p_target, p_startDrag);
    }
    virtual void StartDragObject(Ref<WorldObject> p_object, bool p_changeMoveMode);
    virtual void StopDragObject(Ref<WorldObject> p_object);
    virtual void AddCurrentActionObject();  // places it
    void ClearCurrentActionObject();        // a new one is discarded, an existing one goes back to where it was
    void StopBuilderEditMode();

    virtual void DestroyObject(Ref<WorldObject> p_object, bool p_checkInventory, bool p_syncRemove);
    virtual void DestroyGroup(Ref<WorldBlockGroup> p_group, bool p_destroyChildren);

    // ---- Geometry. Reductions are taken off each half of the object's size; below 0 is the default, with which neighbours on the grid are free.
    std::vector<Ref<WorldObject>> FindOverlapping(const Ref<WorldObject>& p_object, const Vector3& p_position, float p_reduction = -1) const;
    bool CheckObjectOverlap(const Ref<WorldObject>& p_object, const Vector3& p_position, float p_reduction = -1) const {
        return !FindOverlapping(p_object, p_position, p_reduction).empty();
    }
    virtual bool CheckObjectInLimitBounds(const Ref<WorldObject>& /*p_object*/, const Vector3& /*p_position*/) const { return true; }
    Vector3 SnapObjectHitNormal(WorldObject& p_object, const Vector3& p_position, const Vector3& p_hitNormal, bool p_moveIt) const;
    Vector3 SnapObjectToGrid(WorldObject& p_object, const Vector3& p_position, bool p_moveIt) const;
    float SnapHeight(float p_height) const { return gridOrigin.y + std::round((p_height - gridOrigin.y) / snapGrid) * snapGrid; }  // to a layer

    // ---- Paint
    void PaintColor(const Ref<WorldObject>& p_object, const Shared<PaintMaterialVO>& p_paint);
    void PaintMaterial(const Ref<WorldObject>& p_object, const Shared<PaintMaterialVO>& p_paint);
    void PaintClear(const Ref<WorldObject>& p_object);

    // ---- Sounds. Those of an edit do not begin anew while they play.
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

    virtual void AddEvents();  // while in builder mode
    virtual void RemoveEvents() { panelListeners.Clear(); }
    void Listen(std::string_view p_id, const EventProcess& p_listener) { panelListeners.Add(p_id, p_listener); }

    void ScaleToGrid(WorldObject& p_object) const;  // to the size with which a new one begins
    void TurnToViewer(WorldObject& p_object) const;
    void GenerateIndicators();
    void ClearIndicators();
    void ShowSelectionBox(const Ref<WorldObject>& p_object, bool p_isError);  // none hides it
    void HoldPanelInput(bool p_hasActiveObject);                              // after a choice in the panel, whose touch means nothing to the world

    void ShowMessage(const std::string& p_header, const std::string& p_text);  // one at a time, however many objects are concerned
    void ShowRefusal(const std::string& p_error);                              // an error code of the server

    virtual void DetachObject(Ref<WorldObject>) {}  // the selected object is being picked up
    virtual void EventChangeSelectedObject(const EventObject& p_event);
    virtual void EditTransformComplete(WorldObjectEditTransformLink& p_link, Ref<WorldObject> p_object, bool p_success);

    int actionFrame = 0;  // when something was last chosen or placed: the release of that touch must not place anything

private:
    void EventUISelectBuildObject(const EventObject& p_event);
    void EventUISelectPaintAction(const EventObject& p_event);
    void EventUISelectObjectAction(const EventObject& p_event);
    void UISelectDelete();
    void UISelectMove();
    void UISelectDuplicate();
    void ShowBeside(const WorldObject& p_original, const Ref<WorldObject>& p_copy);

    Ref<WorldObject> HoldNewObject(const Ref<WorldObject>& p_object, bool p_startDrag);
    void DropSelectedObject();
    bool IsEditable(const WorldBlockObject& p_block) const;

    void CheckEditModeAndProcess();
    void CheckStartDragBuildObject();
    void CheckLookAround();
    Hit FindSurfaceUnderTouch();
    Hit FindSurfaceUnderMouse() const;
    void SinkIntoGround(WorldObject& p_object, const Hit& p_surface) const;
    void CheckMoveBuildObject();
    void CheckAddBuildObject();
    void PlaceActionObject();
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
    bool isDraggedOut = false;  // the item was pulled out of the panel: one is placed, and no more
};

}  // namespace game
