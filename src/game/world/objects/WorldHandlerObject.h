#pragma once

#include <string>
#include <unordered_map>

#include "game/world/objects/WorldObject.h"
#include "game/world/realm/WorldHandlerBase.h"

namespace game {

class InputController;
class WorldBlockGroup;
struct LockPositionData;

// The registry of a realm's objects and seats, by id. It creates objects, gives ids to those of the local player, and in every frame turns the main
// touch into input events of the objects: over and out, press, release, select and drag.
class WorldHandlerObject : public WorldHandlerBase {
    EXPOSE(WorldHandlerObject, WorldHandlerBase)
public:
    static inline int OBJECT_COUNTER = 0;      // part of every id; it is not reset between realms
    static Ref<WorldHandlerObject> current();  // none outside a realm

    Ref<InputController> inputControl;
    Ref<Collider> colliderUnderInput;
    Ref<WorldObject> objectUnderInput, objectOver, objectPress, objectSelect, objectDrag;
    bool isAllowInputObject = false;

    void Init(WorldController& p_controller) override;
    void CallDestroy() override;
    void SetAllowInputObject(bool p_allow);

    // ---- Creating objects. Objects without an owner and those of the local player get a new id. The caller has to track them.
    static std::string GenerateRandomObjectId();
    std::string GetNoOverlapUniqueId() const;
    Ref<WorldObject> GenerateObject(const Shared<ItemVO>& p_item, const std::string& p_owner);
    Ref<WorldObject> CloneObject(const Ref<WorldObject>& p_source, const std::string& p_owner);
    WorldBlockGroup& GenerateGroup(const std::string& p_owner);
    void AddPooling(Ref<WorldObject> p_object);  // hides and destroys it
    void AddGroupPooling(const Ref<WorldBlockGroup>& p_group);

    // ---- Objects by id
    void TrackObject(const Ref<WorldObject>& p_object);
    void RemoveTrackObject(const Ref<WorldObject>& p_object);
    void RemoveTrackObject(const std::string& p_id) { allObjectIds.erase(p_id); }
    Ref<WorldObject> GetTrackObject(const std::string& p_id) const;
    Ref<WorldObject> UpdateTrackObjectId(std::string p_oldId, const std::string& p_newId);

    // ---- Seats by id
    void TrackLockPosition(const Shared<LockPositionData>& p_seat);  // also gives an id to a seat that has none
    void RemoveTrackLockPosition(const Shared<LockPositionData>& p_seat);
    void RemoveTrackLockPosition(const std::string& p_id) { allLockPositionIds.erase(p_id); }
    Shared<LockPositionData> GetTrackLockPosition(const std::string& p_id) const;
    void RenameSeats(const WorldObject& p_object);  // called after the object's id has changed

    // ---- Selection
    void SelectObject(Ref<WorldObject> p_object, bool p_deselectOldObject);
    void DeselectObject(Ref<WorldObject> p_object);
    void DeselectCurrentObject() { DeselectObject(objectSelect); }
    void CleanUpObjects();  // clears the objects that are touched or pressed, but neither the selection nor the drag

    // ---- Dragging. A spawned object is hidden until the touch finds a surface for it.
    Ref<WorldObject> SpawnObject(const Shared<DragItemData>& p_dragItem, bool p_startDrag);
    Ref<WorldObject> SpawnObject(const Shared<ItemVO>& p_item, const std::string& p_owner, bool p_startDrag);
    void StartDragObject(Ref<WorldObject> p_object);
    void StopDragObject(Ref<WorldObject> p_object, bool p_success);
    static Vector3 SnapObjectHitNormal(WorldObject& p_object, const Vector3& p_position, const Vector3& p_hitNormal, bool p_autoSnap);

    void OnFrame() override;

private:
    Ref<WorldObject> NameIfOwn(const Ref<WorldObject>& p_object);
    void EventLoadLockPosition(const Shared<LockPositionData>& p_seat);

    void UpdateDragObject();
    void UpdateOverObject();
    void UpdatePressObject();
    void UpdateReleaseSelectObject();
    void UpdateEndDragObject();
    Ref<Collider> FindColliderUnderInput() const;
    bool isInputTaken() const;
    bool IsRepeatedSelection(const Ref<WorldObject>& p_object) const;
    void CheckReDrag();
    void DropObject(WorldObject& p_object);
    void RemoveDragObject(WorldObject& p_object, std::string_view p_reason);

    std::unordered_map<std::string, Ref<WorldObject>> allObjectIds;
    std::unordered_map<std::string, Shared<LockPositionData>> allLockPositionIds;
    int selectSameObjectCounter = 0;
    double timerSelectSameObject = 0;  // real time of the last selection, in seconds
    int actionFrame = 0;               // frame of the last spawn
};

}  // namespace game
