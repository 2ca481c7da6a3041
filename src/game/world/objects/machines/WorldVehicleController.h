#pragma once

#include "game/core/EventId.h"
#include "game/net/sync/SFSSyncPlayerTransform.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"
#include "game/world/objects/machines/WorldVehiclePlatformChecker.h"

namespace game {

class PilotControlBase;
class VoxelTerrainControl;
class WorldComponentCockpit;
class WorldComponentFilter;

// Makes a machine a vehicle. It chooses the block whose axes are the machine's and the pilot that suits the machine's parts, and holds the driver.
// Another player's machine is moved by what its owner sends; its pilot only shows which parts work.
class WorldVehicleController : public Component {
    EXPOSE(WorldVehicleController, Component)
public:
    static constexpr int ORDER = -5;  // the pilot asks for forces before the parts push

    static constexpr EventId<Ref<WorldVehicleController>, int> VEHICLE_SELECT{"VEHICLE.VEHICLE_SELECT"};  // 1 for the first quick repetition

    Ref<SFSSyncPlayerTransform> syncTransform;
    bool isRemoteVehicle = false;
    bool isCharacterInsideCockpit = false;
    Ref<WorldBlockGroup> vehicleGroup;
    Ref<WorldComponentCockpit> cockpit;  // the cockpit of the control block
    Ref<WorldBlockObject> controlBlock;
    Ref<WorldComponentFilter> engineFilter;
    WorldVehiclePlatformChecker vehiclePlatformChecker;
    Ref<VoxelTerrainControl> voxelTerrain;
    Ref<RigidBody> rigid;  // the body that the pilot steers
    Shared<PilotControlBase> pilot;
    Vector3 localCenterOfMass;
    bool isInited = false;

    std::string owner() const { return vehicleGroup ? vehicleGroup->owner : ""; }
    bool isCockpitController() const { return bool(cockpit); }
    bool isMoving() const;
    bool isFollowingTarget() const;
    bool isFloating() const;  // whether any of its floats is in the water
    bool hasGrip();           // whether it stands on the ground or floats

    void Init(WorldBlockGroup& p_group, const Ref<WorldBlockObject>& p_controlBlock);
    Ref<WorldBlockObject> AutoFindControlBlock();
    void SetControlBlock(const Ref<WorldBlockObject>& p_block);
    void ReloadParts();
    void ReloadPilot();
    bool CheckBasicComponents() const;

    void SetSync(const Ref<SFSSyncPlayerTransform>& p_sync);
    virtual void SetRemoteVehicle(bool p_remote);
    virtual void SetTerrain(const Ref<VoxelTerrainControl>& p_terrain) { voxelTerrain = p_terrain; }

    void ActivateVehicle(const Ref<WorldBlockObject>& p_controlBlock, bool p_characterInsideCockpit);
    virtual void EventOnSelect(WorldBlockObject& p_child, int p_selectAgain);
    void SetFocus(bool p_focus);
    void RiseWithGround();  // lifts the machine onto ground that was heaped up under it
    void SetCharacterConnection(const Ref<RigidBody>& p_characterRigid);
    void RemoveCharacterConnection();

    void SetFollowTarget(const Ref<SceneObject>& p_target);
    void SetFollowTarget(const Vector3& p_position, float p_keepMinDistance,
                         float p_timeStopFollow);  // p_timeStopFollow is in seconds; with 0 or less, following has no time limit
    void StopFollowTarget(float p_waitTime);
    void _StopFollowTarget() { StopFollowTarget(0); }

    Vector3 GetPosition() const { return rigid->position(); }
    Quaternion GetRotation() const { return rigid->rotation(); }
    void SetRotation(const Quaternion& p_rotation) { rigid->TurnTo(p_rotation); }
    Routine TurnToDirection(Quaternion p_rotation, float p_turnSpeed);  // degrees per second

    virtual void PreventFallUnderground();
    void CallDestroy();

    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnLateFrame() override;

private:
    template <class Pilot> void ChoosePilot();
    bool isBig(const WorldObjectComponent& p_propeller) const;
    Ref<SceneObject> FindBottomObject() const;
    void IgnoreDriver(bool p_ignore) const;
    void SmoothHull() const;
    std::vector<Ref<Collider>> ListLimbs() const;
    void FreeWheels() const;
};

}  // namespace game
