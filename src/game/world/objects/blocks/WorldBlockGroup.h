#pragma once

#include "game/world/objects/blocks/WorldBlockObject.h"

namespace game {

class WorldVehicleController;

// Blocks that are saved, weighed and moved as one: a machine, or a part of one that is being built.
class WorldBlockGroup : public WorldBlockObject {
    EXPOSE(WorldBlockGroup, WorldBlockObject, objects)
public:
    // A saved group that exceeds these limits is refused.
    static constexpr std::size_t MAX_SAVED_OBJECTS = 500, MAX_SAVED_TEXT_LENGTH = 256 * 1024;

    Blocks objects;
    bool isGroupChanged = false;  // set by every change of the list, and cleared by the code that saves the group
    bool isAddedPhysicsConnection = false;
    Vector3 localCenterOfMass;
    float totalMass = 0;
    Ref<WorldVehicleController> vehicleController;

    bool isTopGroup() const { return !groupParent; }
    int objectCount() const { return static_cast<int>(objects.size()); }
    bool hasNoObject() const { return objects.empty(); }

    // Creates an empty group, or loads a saved one. Returns null when that is damaged or too large.
    static WorldBlockGroup& GenerateGroup(const std::string& p_owner);
    static Ref<WorldBlockGroup> GenerateGroup(const std::string& p_json, const std::string& p_owner, const Ref<SceneObject>& p_parent,
                                              bool p_buildPhysicsAndMachine);
    static Ref<WorldBlockGroup> GenerateGroup(const Table& p_data, const std::string& p_owner, const Ref<SceneObject>& p_parent,
                                              bool p_buildPhysicsAndMachine);
    void CallDestroy() override;  // also destroys the blocks

    // ---- Blocks, which keep their places in the world
    int GetTotalObject() const;  // counts the blocks of nested groups, too
    bool ContainObject(const Ref<WorldBlockObject>& p_block) const;
    Ref<WorldBlockObject> GetObjectWithNId(const std::string& p_id) const;
    void AddObject(Ref<WorldBlockObject> p_block, bool p_moveTransform);
    bool RemoveObject(Ref<WorldBlockObject> p_block, bool p_removeTransformParent, bool p_destroyLinks);
    void ClearObjects();  // the blocks stay below the group in the scene
    void ReloadObjects(Blocks p_blocks);
    void MergeGroup(const Ref<WorldBlockGroup>& p_target);  // takes all of its blocks

    // ---- Bounds and pivot; the blocks stay where they are
    WorldObjectBoundInfo& ReloadBound();
    void EncapsulateBound(const Ref<WorldBlockObject>& p_block);
    Vector3 GetModelCenterPos(bool p_bottom);
    Vector3 GetModelCenterWorldPos(bool p_bottom) { return object().ToWorld(GetModelCenterPos(p_bottom)); }
    void ChangeGroupPosition(const Vector3& p_position);
    void ChangeGroupCenterPosition(bool p_bottom) { ChangeGroupPosition(GetModelCenterWorldPos(p_bottom)); }
    void ChangeGroupCenterPositionSnap(float p_snapGrid, bool p_bottom);
    void ChangeGroupRotationFollow(const WorldObject& p_mainObject);

    // ---- As a machine
    float GetTotalWeightUnit() const;  // cubic metres
    Vector3 CalculateCenterOfMass();   // also sets the mass of the group's body
    void AddPhysicsConnection();
    void EnablePhysics(bool p_enable) override;
    WorldComponentFilter& AddComponentFilter(bool p_autoFilter);
    WorldVehicleController& ReloadVehicleController();
    void ActivateVehicle(const Ref<WorldBlockObject>& p_controlBlock, bool p_characterInsideCockpit);
    void ReloadVehicleParts();
    void RemoveVehicleController();

    using WorldBlockObject::EventOnSelect;
    virtual void EventOnSelect(WorldBlockObject& p_child, int p_selectAgain);

    // ---- The saved form
    Table Save() const override;
    void Load(const Table& p_data) override { Load(p_data, true); }
    void Load(const Table& p_data, bool p_buildPhysicsAndMachine);
    void LoadChildren(const Table& p_data, bool p_buildPhysicsAndMachine, bool p_clearObjects);

protected:
    void FindSurfaces() override {}  // the blocks have the surfaces

private:
    void MovePivot(const Vector3& p_position, const Quaternion& p_rotation);
    void LoadChild(const Value& p_entry);
    void ConnectNeighbors();
};

}  // namespace game
