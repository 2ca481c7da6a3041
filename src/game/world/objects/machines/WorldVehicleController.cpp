/*
 * Turns a group of blocks into a machine that can be driven: it settles on a control block, has
 * the filter sort the parts around it, and sets up a pilot that does the steering. Init comes
 * first, because it sets the group and the filter that nearly everything else uses;
 * ActivateVehicle makes up for it if it has not run. A new control block leads to ReloadParts, and
 * that to ReloadPilot, so a change of seat can also change the pilot. Frames and physics steps go
 * on to the pilot, while the late frame keeps a machine that is not remote from sinking into the
 * terrain.
 */
#include "game/world/objects/machines/WorldVehicleController.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/data/PlayerManager.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/terrain/water/Buoyancy.h"
#include "game/world/objects/machines/PilotControlBase.h"
#include "game/world/objects/machines/WorldComponentCockpit.h"
#include "game/world/objects/machines/WorldComponentFilter.h"
#include "game/world/objects/machines/WorldComponentPropeller.h"
#include "game/world/objects/machines/WorldComponentWheel.h"

namespace game {

REGISTER(WorldVehicleController)

bool WorldVehicleController::isMoving() const { return pilot && pilot->isMoving; }
bool WorldVehicleController::isFollowingTarget() const { return pilot && pilot->isFollowingTarget; }

// One block in water is enough, however many are dry. Empty entries in the list are skipped.
bool WorldVehicleController::isFloating() const {
    return std::ranges::any_of(vehicleGroup->objects, [](const Ref<WorldBlockObject>& p_block) {
        const Ref<Buoyancy> buoyancy = p_block ? p_block->object().Get<Buoyancy>() : nullptr;
        return buoyancy && buoyancy->isInWater;
    });
}

bool WorldVehicleController::hasGrip() { return isFloating() || vehiclePlatformChecker.CheckForStanding(); }

// ---- Parts

void WorldVehicleController::Init(WorldBlockGroup& p_group, const Ref<WorldBlockObject>& p_controlBlock) {
    vehicleGroup = &p_group;
    vehicleGroup->AddRigid().isInterpolated = true;
    engineFilter = &p_group.AddComponentFilter(false);
    // A block that was passed in wins over one chosen earlier, and that over a search. On the
    // first Init, isInited is still false here, so SetControlBlock does not reload and the parts
    // are sorted just once, below.
    SetControlBlock(p_controlBlock ? p_controlBlock : controlBlock ? controlBlock : AutoFindControlBlock());
    isInited = true;
    ReloadParts();
}

Ref<WorldBlockObject> WorldVehicleController::AutoFindControlBlock() { return WorldComponentFilter::AutoFindControlBlock(vehicleGroup->objects); }

// The control block's axes decide in which direction each part pushes.
void WorldVehicleController::SetControlBlock(const Ref<WorldBlockObject>& p_block) {
    const bool isNew = p_block != controlBlock;
    controlBlock = p_block;
    cockpit = controlBlock ? controlBlock->GetObjectComponent<WorldComponentCockpit>() : nullptr;
    engineFilter->SetControlBlock(controlBlock);
    // A control block with a body of its own, for instance on a hinge, is the one to steer;
    // otherwise it is the body of the whole group.
    rigid = controlBlock && controlBlock->rigid ? controlBlock->rigid : vehicleGroup->rigid;
    if (isInited && isNew) ReloadParts();
}

void WorldVehicleController::ReloadParts() {
    DbLog::Log("Reload vehicle parts");
    // SetControlBlock calls this method again when a block is found, so the rest must not run here
    // as well. If none is found, nothing is new to it, and the two do not call each other forever.
    if (!controlBlock && !vehicleGroup->hasNoObject()) return SetControlBlock(AutoFindControlBlock());
    engineFilter->Clear();
    engineFilter->SetControlBlock(controlBlock);
    engineFilter->Filter(vehicleGroup, true);
    localCenterOfMass = vehicleGroup->CalculateCenterOfMass();
    if (engineFilter->isHasMotorWheel()) SmoothHull();
    FreeWheels();
    vehiclePlatformChecker.AddPlatformChecker(FindBottomObject(), nullptr);
    // Comes last, because the choice of pilot counts the parts that the filter has just sorted.
    ReloadPilot();
}

// Everything but the wheels gets little friction, or a machine would get stuck on every bump.
void WorldVehicleController::SmoothHull() const {
    for (const WorldBlockObject& block : LiveList(vehicleGroup->objects)) {
        const Ref<WorldComponentWheel> wheel = block.GetObjectComponent<WorldComponentWheel>();
        // With MINIMUM the smaller friction of the two surfaces counts, so a hull on ground of 0.6
        // still slides with 0.1. On a block with a wheel, only the wheel's own collider keeps its
        // grip.
        for (Collider& collider : LiveList(block.colliders))
            if (!wheel || wheel->wheelCollider != &collider) collider.surface = {.friction = 0.1f, .combine = Combine::MINIMUM};
    }
}

// The colliders of wheels, floats and the arms of hinges, with what these carry. They are bodies of their own.
std::vector<Ref<Collider>> WorldVehicleController::ListLimbs() const {
    // Built anew at each call from the bodies above the colliders, so it follows changes to the
    // blocks without any upkeep.
    std::vector<Ref<Collider>> limbs;
    for (const WorldBlockObject& block : LiveList(vehicleGroup->objects))
        for (Collider& collider : LiveList(block.colliders))
            if (collider.object().GetInParents<RigidBody>() != vehicleGroup->rigid) limbs.push_back(&collider);
    return limbs;
}

// A wheel is larger than its block, and would rub against a float or another wheel beside it.
void WorldVehicleController::FreeWheels() const {
    // Needs the filter to have run, as it reads the motor wheels from there. Each of them is
    // paired with every limb: 4 wheels and 10 limbs make 40 pairs.
    const std::vector<Ref<Collider>> limbs = ListLimbs();
    for (const WorldComponentWheel& wheel : LiveList(engineFilter->listMotorWheels))
        for (const Ref<Collider>& limb : limbs)
            if (wheel.wheelCollider) Physics::IgnoreCollision(*wheel.wheelCollider, *limb);
}

// What hinges carry does not count: it is not below the machine itself, and may hang high above the ground.
Ref<SceneObject> WorldVehicleController::FindBottomObject() const {
    Ref<SceneObject> lowest;
    for (const WorldBlockObject& block : LiveList(vehicleGroup->objects)) {
        const SceneObject& one = block.object();
        // Direct children share one parent, so their local heights can be compared. Of two equally
        // low blocks, the first in the list stays.
        if (one.parent() == &object() && (!lowest || one.localPosition().y < lowest->localPosition().y)) lowest = &block.object();
    }
    // The result is never null: without a control block or a direct child, the machine itself
    // stands in.
    return controlBlock && lowest ? lowest : &object();
}

bool WorldVehicleController::CheckBasicComponents() const {
    return engineFilter->isHasControllerBlock() && engineFilter->isHasEngine() && engineFilter->isHasPowerSource();
}

// ---- Pilot

// Keeps a pilot that is of the right class already, with its state.
template <class Pilot> void WorldVehicleController::ChoosePilot() {
    if (!std::dynamic_pointer_cast<Pilot>(pilot)) pilot = std::make_shared<Pilot>();
}

// Only the longer horizontal side counts, not the height: 8 by 2 metres is big, exactly 7 is still
// small. A propeller without known bounds counts as small.
bool WorldVehicleController::isBig(const WorldObjectComponent& p_propeller) const {
    constexpr float LONGEST_SMALL = 7;  // metres
    const Ref<WorldObjectBoundInfo> bound = p_propeller.mainObject ? p_propeller.mainObject->boundInfo : nullptr;
    return bound && std::max(bound->boundSize().x, bound->boundSize().z) > LONGEST_SMALL;
}

void WorldVehicleController::ReloadPilot() {
    int bigRotors = 0, smallRotors = 0;
    // Propellers that push in other directions count neither as big nor as small, so they cannot
    // make a helicopter or a drone.
    for (const WorldComponentPropeller& propeller : LiveList(engineFilter->listPropellers))
        if (propeller.forceDirectionFromCenter == WorldObjectForceDirection::UPWARD) ++(isBig(propeller) ? bigRotors : smallRotors);

    const bool isLifted = engineFilter->totals.isHasUpwardForceComponent;
    // The order matters. Wings win over rotors, and one big rotor wins over several small ones: 1
    // big and 4 small give a helicopter, 2 small alone a drone. A single small one with a booster
    // gets no rocket, since that must have no propeller at all.
    if (engineFilter->isHasOppositeWings()) ChoosePilot<PilotAirplane>();
    else if (isLifted && bigRotors > 0) ChoosePilot<PilotHelicopter>();
    else if (isLifted && smallRotors > 1) ChoosePilot<PilotDrone>();
    else if (isLifted && !engineFilter->isHasPropeller() && engineFilter->isHasBooster()) ChoosePilot<PilotRocket>();
    else ChoosePilot<PilotControlBase>();
    pilot->isMainPlayerVehicle = owner().empty() || owner() == PlayerManager::userName();
    // Runs for a pilot that was kept too, since the parts it steers may have changed. Whose
    // machine it is must be set before.
    pilot->Init(*this);
}

void WorldVehicleController::SetSync(const Ref<SFSSyncPlayerTransform>& p_sync) {
    // Stored even while there is no pilot to hand it to.
    syncTransform = p_sync;
    if (pilot) pilot->ReloadSync(syncTransform);
}

// A remote machine is placed by its owner's transform, and must not react to forces.
void WorldVehicleController::SetRemoteVehicle(bool p_remote) {
    // Passing false clears the flag, which brings back the ground checks, but does not turn the
    // physics on again.
    isRemoteVehicle = p_remote;
    if (vehicleGroup && p_remote) vehicleGroup->EnablePhysics(false);
}

// ---- Driver

void WorldVehicleController::ActivateVehicle(const Ref<WorldBlockObject>& p_controlBlock, bool p_characterInsideCockpit) {
    if (!isInited) Init(vehicleGroup ? *vehicleGroup : *object().Get<WorldBlockGroup>(), nullptr);
    isCharacterInsideCockpit = p_characterInsideCockpit;
    // Must precede the activation below: another control block reloads the parts and may replace
    // the pilot, and the new one would then stay inactive.
    if (p_controlBlock) SetControlBlock(p_controlBlock);
    else if (!controlBlock) SetControlBlock(AutoFindControlBlock());
    pilot->ActivateVehicle(true);
    engineFilter->ActivateVehicle(true);
}

// A driver is held by the control block, so it stays the same until they get out.
void WorldVehicleController::EventOnSelect(WorldBlockObject& p_child, int p_selectAgain) {
    if (!isCharacterInsideCockpit && p_child.HasObjectComponent<WorldComponentCockpit>()) SetControlBlock(&p_child);
    // Sent for blocks without a cockpit as well; only the choice of control block depends on one.
    EventManager::DispatchEvent(VEHICLE_SELECT, this, p_selectAgain);
}

void WorldVehicleController::SetFocus(bool p_focus) {
    if (pilot) pilot->SetFocus(p_focus);
}

void WorldVehicleController::SetCharacterConnection(const Ref<RigidBody>& p_characterRigid) {
    if (!cockpit || !p_characterRigid) return;
    // The cockpit has to know the driver first, because IgnoreDriver looks them up there.
    cockpit->SetCharacterConnection(p_characterRigid);
    IgnoreDriver(true);
}

// Beside the seat, limbs would push against the driver, and so against the machine.
void WorldVehicleController::IgnoreDriver(bool p_ignore) const {
    const Ref<Collider> driver = cockpit && cockpit->characterRigid ? cockpit->characterRigid->object().Get<Collider>() : nullptr;
    for (const Ref<Collider>& limb : ListLimbs())
        if (driver) Physics::IgnoreCollision(*limb, *driver, p_ignore);
}

void WorldVehicleController::RemoveCharacterConnection() {
    isCharacterInsideCockpit = false;
    // Must come before the cockpit lets go of the driver, or their collider could no longer be
    // found and would go on passing through the limbs.
    IgnoreDriver(false);
    if (cockpit) cockpit->RemoveCharacterConnection();
    pilot->RemoveCharacterConnection();
    pilot->ActivateVehicle(false);
    engineFilter->ActivateVehicle(false);
}

// ---- Following

void WorldVehicleController::SetFollowTarget(const Ref<SceneObject>& p_target) {
    // Without a pilot, a target is dropped and not kept for later. The same holds for the two
    // methods below.
    if (pilot) pilot->SetFollowTarget(p_target);
}

void WorldVehicleController::SetFollowTarget(const Vector3& p_position, float p_keepMinDistance, float p_timeStopFollow) {
    if (pilot) pilot->SetFollowTarget(p_position, p_keepMinDistance, p_timeStopFollow);
}

void WorldVehicleController::StopFollowTarget(float p_waitTime) {
    if (pilot) pilot->StopFollowTarget(p_waitTime);
}

// The rotation is taken by value because the routine goes on over many frames, when a reference to
// the caller's value might be gone.
Routine WorldVehicleController::TurnToDirection(Quaternion p_rotation, float p_turnSpeed) {
    const Quaternion start = GetRotation();
    // An angle of 90 at a speed of 45 takes 2 seconds. The speed must be above zero, or the turn
    // would not end; if the machine faces the right way already, the loop does not run.
    const float duration = Angle(start, p_rotation) / p_turnSpeed;
    for (float timer = 0; timer < duration; co_await NextFrame()) {
        timer += Clock::delta();
        SetRotation(Slerp(start, p_rotation, timer / duration));
    }
}

// ---- Steps

void WorldVehicleController::OnFrame() {
    if (pilot) pilot->OnFrame();
}

void WorldVehicleController::OnPhysicsStep() {
    if (pilot) pilot->OnPhysicsStep();
}

void WorldVehicleController::OnLateFrame() {
    // A remote machine is left where its owner's transform puts it, since lifting it here would
    // work against that.
    if (!isRemoteVehicle && voxelTerrain) PreventFallUnderground();
}

void WorldVehicleController::PreventFallUnderground() {
    constexpr float TOLERANCE = 0.8f, DEPTH_AFTERWARDS = 0.4f;  // metres
    const Vector3 bottom = vehiclePlatformChecker.GetBottomPosition();
    const float ground = voxelTerrain->GetMeshHeight(bottom);
    // With the bottom at 2 and the ground at 3, 2.8 is below 3, so the machine rises by 0.6 to
    // 2.6. That is 0.4 deep and within the tolerance, so the next frame does not lift it again.
    if (bottom.y + TOLERANCE < ground) object().SetPosition(object().position() + Vector3::UP * (ground - bottom.y - DEPTH_AFTERWARDS));
}

void WorldVehicleController::RiseWithGround() {
    if (isRemoteVehicle || !voxelTerrain) return;
    // Starting at zero means that the machine is only ever raised, by as much as its deepest block
    // needs, and never lowered.
    float depth = 0;
    for (const WorldBlockObject& block : LiveList(vehicleGroup->objects)) {
        if (!block.boundInfo) continue;
        const Vector3 middle = block.object().ToWorld(block.boundInfo->bound.center()), half = block.boundInfo->halfBoundScaledSize;
        const Vector3 up = block.object().DirectionToLocal(Vector3::UP);  // the block may lie on its side
        // How far one can go straight up or down from the middle before leaving the box through
        // this pair of sides. The lower limit avoids a division by zero and gives sides parallel
        // to the way a huge reach, so that they do not count.
        const auto reach = [](float p_half, float p_up) { return p_half / std::max(std::abs(p_up), 0.001f); };
        // The nearest side ends the way. Half sizes of 1, 0.5 and 2, tilted by 45 degrees about z,
        // give about 1.41, 0.71 and 2000, so 0.71.
        const float halfHeight = std::min({reach(half.x, up.x), reach(half.y, up.y), reach(half.z, up.z)});  // straight below the middle
        // With the ground at 10, the middle at 9.8 and a half height of 0.5, the block is 0.7
        // deep.
        depth = std::max(depth, voxelTerrain->GetTerrainExactHeight(middle) - middle.y + halfHeight);
    }
    object().SetPosition(object().position() + Vector3::UP * depth);
}

// Filter and pilot may be missing if Init never ran. They are told to clean up before the
// references go; after that, OnFrame and OnPhysicsStep find no pilot and do nothing.
void WorldVehicleController::CallDestroy() {
    if (engineFilter) engineFilter->CallDestroy();
    if (pilot) pilot->CallDestroy();
    vehiclePlatformChecker.CallDestroy();
    pilot = nullptr;
    rigid = nullptr;
    syncTransform = nullptr;
    cockpit = nullptr;
    controlBlock = nullptr;
    engineFilter = nullptr;
    Destroy();
}

}  // namespace game
