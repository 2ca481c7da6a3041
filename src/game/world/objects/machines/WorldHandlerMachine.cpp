/*
 * Keeps a list of machines for each owner and moves players in and out of them. The local player's
 * taps arrive in EventSelectVehicle, which seats them and publishes the seat as a user variable.
 * For a given player, ReloadPlayerMachines builds and removes machines from a list of ids, and
 * ReloadUsingMachine seats them from such a variable. Both ways meet in MovePlayerIntoVehicle and
 * MovePlayerOutVehicle. A machine's layer decides what it collides with, so entering, leaving and
 * OnPhysicsStep all switch it.
 */
#include "game/world/objects/machines/WorldHandlerMachine.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/data/ActionRecords.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"
#include "game/net/sync/SFSSyncVehicleProcess.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/ui/StatusBanner.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/builder/WorldHandlerBuilder.h"
#include "game/world/objects/machines/WorldComponentCockpit.h"
#include "game/world/objects/machines/WorldComponentFilter.h"
#include "game/world/objects/machines/WorldVehicleController.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerTerrain.h"
#include "game/world/social/WorldHandlerSocial.h"
#include "game/world/ui/dialogs/WorldHUDInfoPanel.h"

namespace game {

REGISTER(WorldHandlerMachine)

WorldHandlerObject& WorldHandlerMachine::handlerObject() const { return *worldController->handlerObject; }
Ref<WorldPlayerController> WorldHandlerMachine::mainPlayer() const { return worldController->mainPlayer(); }

void WorldHandlerMachine::Init(WorldController& p_controller) {
    WorldHandlerBase::Init(p_controller);
    inputControl = worldController->inputControl;
}

void WorldHandlerMachine::AddEvents() {
    Listen(WorldVehicleController::VEHICLE_SELECT, Call<&WorldHandlerMachine::EventSelectVehicle>(this));
    Listen(WorldEventId::TRIGGER_PLAYER_LEAVE_VEHICLE, Call<&WorldHandlerMachine::EventTriggerPlayerLeaveVehicle>(this));
    Listen(WorldEventId::REMOTE_TERRAFORM_ACTION, Call<&WorldHandlerMachine::EventTerraform>(this));
}

void WorldHandlerMachine::CallDestroy() {
    WorldHandlerBase::CallDestroy();
    inputControl = nullptr;
}

// ---- Registry

void WorldHandlerMachine::TrackMachine(const std::string& p_owner, const Ref<WorldBlockGroup>& p_machine) {
    if (p_owner.empty() || !p_machine) return;
    DbLog::Log(Text("Track Machine (", p_owner, ") : ", p_machine->nId));
    auto& machines = allPlayerMachines[p_owner];
    // Dead references go first, because the search for the same id below reads through each entry.
    std::erase_if(machines, [](const auto& p_known) { return !p_known; });
    if (Contains(machines, p_machine)) return;
    const auto same = std::ranges::find_if(machines, [&](const auto& p_known) { return p_known->nId == p_machine->nId; });
    if (same == machines.end()) {
        machines.push_back(p_machine);
    } else {
        DbLog::LogError("Add tracking machine but already has another machine with same id: " + p_machine->nId);
        // The new machine takes over the slot before the old one is destroyed, so a lookup by id
        // finds the new one from then on. The list needs no further change, hence the false.
        RemoveMachine(std::exchange(*same, p_machine), false);
    }
    handlerObject().TrackObject(p_machine);
}

// Tells whether the machine was in its owner's list, which ResetMachineForBuilder uses to decide
// if the server must hear of it. The object handler forgets the machine in either case.
bool WorldHandlerMachine::RemoveTrackMachine(const std::string& p_owner, const Ref<WorldBlockGroup>& p_machine) {
    if (p_owner.empty() || !p_machine) return false;
    handlerObject().RemoveTrackObject(p_machine);
    const auto machines = allPlayerMachines.find(p_owner);
    return machines != allPlayerMachines.end() && std::erase(machines->second, p_machine) > 0;
}

Ref<WorldBlockGroup> WorldHandlerMachine::GetTrackMachine(const std::string& p_owner, const std::string& p_machineId) {
    const auto machines = allPlayerMachines.find(p_owner);
    if (p_machineId.empty() || machines == allPlayerMachines.end()) return nullptr;
    std::erase_if(machines->second, [](const auto& p_known) { return !p_known; });
    for (WorldBlockGroup& machine : LiveList(machines->second))
        if (machine.nId == p_machineId) return &machine;
    return nullptr;
}

void WorldHandlerMachine::AddMainPlayerMachine(WorldBlockGroup& p_machine) {
    TrackMachine(PlayerManager::userName(), &p_machine);
    if (p_machine.vehicleController) p_machine.vehicleController->SetTerrain(worldController->handlerTerrain->voxelTerrain);
}

void WorldHandlerMachine::ResetMachineForBuilder(const Ref<WorldBlockGroup>& p_machine) {
    if (!p_machine) return;
    // Hands a machine back to the builder as a plain group of blocks. The order matters: the
    // player has to get out while the vehicle controller still exists, since MovePlayerOutVehicle
    // finds the machine through it. Only a machine that was listed is reported as gone.
    const bool wasListed = RemoveTrackMachine(p_machine->owner, p_machine);
    const Ref<CharacterBaseController> me = mainPlayer() ? mainPlayer()->character : nullptr;
    if (me && me->vehicle && me->vehicle == p_machine->vehicleController) MoveMainPlayerOutVehicle();
    if (wasListed) SFSManager::handlerUser().SendExtUnSpawnMachine(p_machine->nId);
    p_machine->EnablePhysics(false);
    p_machine->RemoveVehicleController();
    if (const auto sync = p_machine->object().Get<SFSSyncTransform>()) sync->CallDestroy();
}

// The machine is passed by value, so that it stays valid here even if the caller's reference is an
// entry of the list from which RemoveTrackMachine erases it.
void WorldHandlerMachine::RemoveMachine(Ref<WorldBlockGroup> p_machine, bool p_removeTracking) {
    if (!p_machine) return;
    if (p_removeTracking) RemoveTrackMachine(p_machine->owner, p_machine);
    const Ref<WorldVehicleController> vehicle = p_machine->vehicleController;
    const Ref<RigidBody> driver = vehicle && vehicle->isCharacterInsideCockpit && vehicle->cockpit ? vehicle->cockpit->characterRigid : nullptr;
    // The driver gets out before the machine is destroyed, because standing up measures its bounds
    // and casts rays at its parts.
    if (driver) MovePlayerOutVehicle(driver->object().Get<WorldPlayerController>());
    p_machine->CallDestroy();
}

void WorldHandlerMachine::EventTerraform() {
    for (WorldBlockGroup& machine : LiveList(allPlayerMachines[PlayerManager::userName()]))
        if (machine.vehicleController) machine.vehicleController->RiseWithGround();
}

void WorldHandlerMachine::RemoveAllMachines(const WorldPlayerController& p_player) {
    // Takes the whole list out of the map, so that nothing changes it during the loop. That is why
    // RemoveMachine is told not to untrack. A player without user data yields an empty node and
    // nothing happens.
    const auto machines = p_player.userData ? allPlayerMachines.extract(p_player.userData->username) : decltype(allPlayerMachines)::node_type();
    if (machines.empty()) return;
    for (WorldBlockGroup& machine : LiveList(machines.mapped())) {
        handlerObject().RemoveTrackObject(&machine);
        RemoveMachine(&machine, false);
    }
}

// ---- Entering and leaving

static void TellWhatIsMissing(const WorldComponentFilter& p_parts) {
    // Collects the missing parts in a fixed order: a machine with just a seat and a battery gives
    // "a control box, an engine, wheels or propellers".
    std::string missing;
    for (const auto& [isThere, part] : {std::pair(p_parts.isHasCockpit(), "a seat"),
                                        {p_parts.isHasControllerBlock(), "a control box"},
                                        {p_parts.isHasEngine(), "an engine"},
                                        {p_parts.isHasPowerSource(), "a battery"},
                                        {p_parts.isHasMovementComponent(), "wheels or propellers"}})
        if (!isThere) missing += Text(missing.empty() ? "" : ", ", part);
    WorldHUDInfoPanel::ShowInfoPanel("NOT READY TO GO",
                                     Text("It still needs: ", missing, ".\nLook under Build, Machines, and then the blue cogwheel."), "OK");
}

// Explains how to get in, unless another tap follows at once. The guide does so the first time.
void WorldHandlerMachine::ExplainSingleTap() {
    constexpr float PATIENCE = 1;  // seconds
    const bool isBusy = worldController->handleMode != WorldHandleMode::NONE || currentVehicle || mainPlayer()->hasBall;
    // The guide is asked first, so it can show its tip even when the player is busy. The hint that
    // is scheduled otherwise is cancelled by the next tap in EventSelectVehicle.
    if (NarrativeManager::Instance().CheckAndShowMachineFirstTap() || isBusy || inputControl->isBigMovement()) return;
    CallLater(PATIENCE, Call<&WorldHandlerMachine::ShowTapHint>(this));
}

void WorldHandlerMachine::ShowTapHint() { StatusBanner::ShowNews("Tap a machine twice, quickly, to get in."); }

// Enters or leaves a machine on the second of two quick taps.
void WorldHandlerMachine::EventSelectVehicle(const Ref<WorldVehicleController>& p_vehicle, int p_selectAgain) {
    if (worldController->handleMode == WorldHandleMode::BUILDER_MACHINE || mainPlayer()->isInLockPosition()) return;
    const bool isMine = p_vehicle->owner().empty() || p_vehicle->owner() == PlayerManager::userName();
    if (!isMine) return NarrativeManager::Instance().CheckAndShowMachineOfAnother();
    // This has to come before ExplainSingleTap, or it would cancel the hint that the same tap has
    // just scheduled. A p_selectAgain of 0 is the first tap and 1 the second; further taps in a
    // row do nothing but cancel the hint.
    CancelCall(Call<&WorldHandlerMachine::ShowTapHint>(this));
    if (p_selectAgain == 0) ExplainSingleTap();
    if (p_selectAgain != 1) return;
    if (worldController->handlerSocial->currentSocialGame) return StatusBanner::ShowNews("This course is for runners. Your machine waits for you.");
    // Only a missing seat keeps the player out. Other missing parts are named once they sit
    // inside.
    if (!p_vehicle->cockpit) return TellWhatIsMissing(*p_vehicle->engineFilter);
    if (p_vehicle == currentVehicle) MoveMainPlayerOutVehicle();
    else MoveMainPlayerIntoVehicle(p_vehicle, p_vehicle->cockpit);
}

void WorldHandlerMachine::MoveMainPlayerIntoVehicle(const Ref<WorldVehicleController>& p_vehicle, const Ref<WorldComponentCockpit>& p_cockpit) {
    if (!p_cockpit) return;
    // MovePlayerIntoVehicle takes the player out of a previous machine through
    // MovePlayerOutVehicle, which does not touch currentVehicle, so the new value survives a
    // direct change of machines.
    currentVehicle = p_vehicle;
    MovePlayerIntoVehicle(mainPlayer(), p_vehicle, p_cockpit);
    worldController->mainCam->MoveInsideCockpit(*p_cockpit);
    // The value is the machine's id, a comma and the id of the seat's block, as in "owner_3,17".
    // The overload of MovePlayerIntoVehicle that takes a string splits it at the comma.
    SFSManager::handlerUser().UpdateUserVariable(SFSVariable::USING_MACHINE, Text(p_vehicle->vehicleGroup->nId, ",", p_cockpit->mainObject->nId));
    EventManager::DispatchEvent(WorldEventId::VEHICLE_ACTION, 1);
    if (!p_vehicle->engineFilter->isHasEnoughComponentToMove()) TellWhatIsMissing(*p_vehicle->engineFilter);
}

void WorldHandlerMachine::MoveMainPlayerOutVehicle() {
    MovePlayerOutVehicle(mainPlayer());
    // The selection is dropped while currentVehicle still names the machine. Otherwise the next
    // tap could count as a repeated one.
    if (currentVehicle) handlerObject().DeselectObject(currentVehicle->vehicleGroup);
    worldController->mainCam->MoveOutsideCockpit(mainPlayer()->object());
    currentVehicle = nullptr;
    SFSManager::handlerUser().UpdateRemoveUserVariable(SFSVariable::USING_MACHINE);
    EventManager::DispatchEvent(WorldEventId::VEHICLE_ACTION, 0);
}

// While somebody drives it, another player's machine passes through the local player and their machines, unless it carries them.
void WorldHandlerMachine::OnPhysicsStep() {
    for (const WorldPlayerController& driver : LiveList(worldController->remotePlayers())) {
        if (!driver.isInsideCockpit() || !mainPlayer()) continue;
        WorldBlockGroup& machine = *driver.character->vehicle->vehicleGroup;
        // A solid machine is on the layer of buildings, one that passes through on that of its
        // driver. IsSolidForMe reads the layer back as its memory of the previous step.
        const int layer = IsSolidForMe(machine) ? LayerHelper::LAYER_DYNAMIC_BUILDING : driver.object().layer;
        if (machine.object().layer != layer) machine.SwitchLayer(layer);
    }
}

// A machine that waits with its driver is as solid as a parked one, unless it has stopped around the local player. It stays so while they stand or
// jump on it.
bool WorldHandlerMachine::IsSolidForMe(const WorldBlockGroup& p_machine) const {
    constexpr float SLOW = 0.5f;             // metres per second
    constexpr float JUMP = 10, STEP = 0.3f;  // metres; whoever a plane has thrown up comes down on it
    const CharacterLocomotion& me = *mainPlayer()->locomotion();
    const Bounds body = me.collider->bounds();
    const auto hasPartBetween = [&](float p_bottom, float p_top) {
        // The search covers a column 0.4 metres wide around the middle of the body. With the feet
        // at a height of 20, a solid machine is looked for from 10 to 20.3, which gives a half
        // height of 5.15.
        const Vector3 middle = body.center(), half{0.2f, (p_top - p_bottom) / 2, 0.2f};
        const auto parts =
            Physics::FindInBox({middle.x, (p_top + p_bottom) / 2, middle.z}, half, Quaternion(), {p_machine.object().layer}, Triggers::IGNORE);
        // The layer holds other objects too, so only colliders that belong to this machine count.
        return std::ranges::any_of(parts, [&](const Ref<Collider>& p_part) { return p_part->object().IsBelow(p_machine.object()); });
    };
    const bool isSolid = p_machine.object().layer == LayerHelper::LAYER_DYNAMIC_BUILDING;
    if (isSolid && hasPartBetween(body.min.y - JUMP, body.min.y + STEP)) return true;
    // Measured against the velocity with which the player is carried: for somebody riding at 5
    // metres per second, a machine that moves along at the same speed is waiting.
    const bool isWaiting = Distance(p_machine.rigid->VelocityAt(body.center()), me.carriedVelocity) < SLOW;
    // A machine that is not yet solid must have no part between knee and head, or it would close
    // around the player. One that is solid already skips this test.
    return isWaiting && !mainPlayer()->isInsideCockpit() && (isSolid || !hasPartBetween(body.min.y + STEP, body.max.y));
}

void WorldHandlerMachine::MovePlayerIntoVehicle(const Ref<WorldPlayerController>& p_player, const Ref<WorldVehicleController>& p_vehicle,
                                                const Ref<WorldComponentCockpit>& p_cockpit) {
    // A repeated call for the machine in which the player sits does nothing, even if it names
    // another seat.
    if (!p_player || !p_vehicle || !p_cockpit || p_player->character->vehicle == p_vehicle) return;
    MovePlayerOutVehicle(p_player);
    DbLog::Log(Text("Player ", p_player->object().name, " move into vehicle ", p_vehicle->vehicleGroup->nId));
    const Ref<WorldBlockObject> block = p_cockpit->mainObject.As<WorldBlockObject>();
    p_vehicle->SetControlBlock(block);
    const Ref<RigidBody> body = p_player->locomotion()->rigid;
    // Lets the body tilt with the machine. MovePlayerOutVehicle freezes all axes again.
    body->frozenRotation = {};
    p_player->object().SetPlace(p_cockpit->sitPosition->position(), p_cockpit->sitPosition->rotation());
    p_player->MoveIntoVehicle(p_vehicle, p_cockpit);
    // Only the local player's machine changes layers here. Those of remote drivers get theirs in
    // OnPhysicsStep.
    if (p_player == mainPlayer()) p_vehicle->vehicleGroup->SwitchLayer(p_player->object().layer);
    p_vehicle->ActivateVehicle(block, true);
    // The connection comes last, when the player is already placed on the seat and the vehicle is
    // active.
    p_vehicle->SetCharacterConnection(body);
}

void WorldHandlerMachine::MovePlayerOutVehicle(const Ref<WorldPlayerController>& p_player) {
    const Ref<WorldVehicleController> vehicle = p_player ? p_player->character->vehicle : nullptr;
    if (!vehicle) return;
    DbLog::Log(Text("Player ", p_player->object().name, " leave vehicle ", vehicle->vehicleGroup ? vehicle->vehicleGroup->nId : "null"));
    // The player must be released before StandUp moves them, or the connection would still tie
    // them to the machine.
    vehicle->RemoveCharacterConnection();
    vehicle->vehicleGroup->SwitchLayer(p_player->object().layer);  // a friend's machine that waits is on that of buildings
    StandUp(*p_player, *vehicle->vehicleGroup);
    vehicle->vehicleGroup->SwitchLayer(LayerHelper::LAYER_DYNAMIC_BUILDING);
    p_player->locomotion()->rigid->frozenRotation = ALL_AXES;
    p_player->MoveOutVehicle();
    // Keeps only the heading, so that a player who leaves a tilted machine stands upright: (20,
    // 90, 5) becomes (0, 90, 0).
    p_player->object().SetRotation(Quaternion::FromEuler({0, p_player->object().rotation().euler().y, 0}));
    vehicle->SetFocus(false);
}

// Puts the player on top of what the machine has above the seat, or just above the seat if there is nothing, or no room below the ceiling of a
// garage. While it is driven, the machine is on the player's layer, so that the ray passes through all else.
void WorldHandlerMachine::StandUp(WorldPlayerController& p_player, WorldBlockGroup& p_machine) {
    constexpr float RAY_HEIGHT = 3, STEP = 0.5f;
    const Vector3 seat = p_player.object().position();
    const auto lookDown = [&](float p_from, float p_to) {  // metres above the seat
        return Physics::CastRay({seat + Vector3::UP * p_from, -Vector3::UP}, p_from - p_to, {p_machine.object().layer}, Triggers::IGNORE);
    };
    // With the seat at a height of 10 and the machine's top at 14, this is 4.5. The first ray then
    // covers 14.5 down to 13 and finds a high roof. If it hits nothing, the second one covers 13
    // down to the seat.
    const float top = p_machine.ReloadBound().GetWorldBounds().max.y - seat.y + STEP;
    const Hit highRoof = top > RAY_HEIGHT ? lookDown(top, RAY_HEIGHT) : Hit();  // of a cabin that would lock the player in
    const Hit hit = highRoof ? highRoof : lookDown(RAY_HEIGHT, 0);
    if (!hit) p_player.object().SetPosition(seat + Vector3::UP * RAY_HEIGHT);
    else if (&hit.collider->bodyObject() != &p_player.object() && WorldHelper::HasRoomForAvatar(hit.point)) p_player.object().SetPosition(hit.point);
    else p_player.object().SetPosition(seat + Vector3::UP * STEP);
}

void WorldHandlerMachine::MovePlayerIntoVehicle(const Ref<WorldPlayerController>& p_player, const CharacterActionDAO& p_action) {
    MovePlayerIntoVehicle(p_player, p_action.data);
}

void WorldHandlerMachine::MovePlayerIntoVehicle(const Ref<WorldPlayerController>& p_player, const std::string& p_machineData) {
    if (!p_player || !p_player->userData) return;
    const std::size_t comma = p_machineData.find(',');
    // Without a comma, the whole text is the machine's id. The machine is still looked up, but
    // there is no seat and the player stays where they are.
    const std::string machineId = p_machineData.substr(0, comma);
    const Ref<WorldBlockGroup> machine = GetTrackMachine(p_player->userData->username, machineId);
    if (!machine) return DbLog::LogError("Player move into vehicle, but vehicle not found. Track id: " + machineId);
    if (!machine->vehicleController) return DbLog::LogError("Player move into vehicle, found vehicle but not found vehicle controller");
    const Ref<WorldBlockObject> seat = comma == std::string::npos ? nullptr : machine->GetObjectWithNId(p_machineData.substr(comma + 1));
    if (seat) MovePlayerIntoVehicle(p_player, machine->vehicleController, seat->GetObjectComponent<WorldComponentCockpit>());
}

// ---- Remote machines

void WorldHandlerMachine::ReloadUsingMachine(const Ref<WorldPlayerController>& p_player, const std::string& p_machineData) {
    if (!p_player || !p_player->userData) return;
    // An empty value means that the player sits in no machine.
    if (p_machineData.empty()) MovePlayerOutVehicle(p_player);
    else MovePlayerIntoVehicle(p_player, p_machineData);
}

void WorldHandlerMachine::ReloadPlayerMachines(const WorldPlayerController& p_player, std::vector<std::string> p_machineIds) {
    if (!p_player.userData) return;
    if (p_machineIds.empty()) return RemoveAllMachines(p_player);
    const std::string& owner = p_player.userData->username;
    // Erasing has two uses: an id that is not found marks a machine to remove, and those left over
    // are new. With machines 1 and 2 and the ids 2 and 3, machine 1 goes, 2 stays and 3 is built.
    // The loop runs over a copy, because RemoveMachine changes the list. Removing first also frees
    // places below the limit in AddNewMachine.
    for (const Ref<WorldBlockGroup>& machine : std::vector(allPlayerMachines[owner]))
        if (machine && std::erase(p_machineIds, machine->nId) == 0) RemoveMachine(machine, true);
    if (!p_player.userData->sfsUser) return;
    for (const std::string& id : p_machineIds) AddNewMachine(owner, id, *p_player.userData->sfsUser);
}

Ref<WorldBlockGroup> WorldHandlerMachine::AddNewMachine(const std::string& p_owner, const std::string& p_machineId, const ServerUser& p_user) {
    return p_user.variables.Has(p_machineId) ? AddNewMachine(p_owner, p_machineId, p_user.variables.Find(p_machineId)) : nullptr;
}

// Builds another player's machine from their user variable. The id must begin with the owner's name, so that nobody can take over other objects.
Ref<WorldBlockGroup> WorldHandlerMachine::AddNewMachine(const std::string& p_owner, const std::string& p_machineId, const Value& p_variable) {
    constexpr std::size_t MAX_MACHINES = 10;  // for each player
    const std::string prefix = p_owner + "_";
    // The user variable comes from another player, so its type is checked as well before it is
    // read as text.
    if (p_owner.empty() || !p_machineId.starts_with(prefix) || !p_variable.Is<std::string>()) return nullptr;
    if (allPlayerMachines[p_owner].size() >= MAX_MACHINES) return nullptr;
    const Ref<WorldBlockGroup> machine =
        WorldBlockGroup::GenerateGroup(p_variable.As<std::string>(), p_owner, worldController->handlerBuilder->container, true);
    if (!machine) return nullptr;
    // The id must be set before TrackMachine, which compares it with those of the owner's other
    // machines.
    machine->nId = p_machineId;
    machine->EnablePhysics(true);
    TrackMachine(p_owner, machine);
    // The sync gets the id without the owner's prefix: "owner_7" is passed on as "7".
    const auto sync =
        SFSSyncSubPlayerUVTransform::Sync(&machine->object(), p_owner, p_machineId.substr(prefix.size()), false, SFSSyncMode::INTERPOLATION);
    auto& process = sync->AddSyncProcess<SFSSyncVehicleProcess>();
    // A machine without a controller is still tracked and synchronized, but it has nothing to
    // drive.
    if (!machine->vehicleController) return machine;
    process.rigid = machine->rigid;  // so that it carries whoever stands on it
    machine->vehicleController->SetSync(sync);
    machine->vehicleController->SetRemoteVehicle(true);
    return machine;
}

}  // namespace game
