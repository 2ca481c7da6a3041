/*
 * Runs the two builders of a realm, one for the realm itself and one for machines, and carries the
 * player's view across each switch between them. A request first comes in as a check event, which
 * tests the room's permission and sends on the trigger event that does the switching. Both modes
 * save the camera in the same viewBefore, so one has to be left before the other is entered. Init
 * must run before the rest, because it makes the realm's builder, which is then used without a
 * null check. The same class makes, copies and pools objects for the builders by way of
 * handlerObject.
 */
#include "game/world/objects/builder/WorldHandlerBuilder.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/LocalizationManager.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/ui/StatusBanner.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"
#include "game/world/objects/blocks/WorldObjectConnectionInfo.h"
#include "game/world/objects/builder/BuilderGlobalProcess.h"
#include "game/world/objects/builder/BuilderMachineProcess.h"
#include "game/world/objects/machines/WorldHandlerMachine.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerRoom.h"

namespace game {

REGISTER(WorldHandlerBuilder)

static bool IsOn(const Ref<BuilderBaseProcess>& p_builder) { return p_builder && p_builder->isInBuilderMode; }

BlockBuilderData& WorldHandlerBuilder::blockBuilderData() const { return *builderGlobalProcess->blockBuilderData; }
// isReady comes first, so the current room is not asked for its rights before there is one to ask.
bool WorldHandlerBuilder::isAllowBuilderGlobal() const { return isReady() && WorldController::currentRoom()->isAllowGlobalBuilder; }
bool WorldHandlerBuilder::isAllowBuilderMachine() const { return isReady() && WorldController::currentRoom()->isAllowMachineBuilder; }
bool WorldHandlerBuilder::isInBuilderGlobalMode() const { return IsOn(builderGlobalProcess); }
bool WorldHandlerBuilder::isInBuilderMachineMode() const { return IsOn(builderMachineProcess); }

// Looks at isObjectMoving alone and not at the mode, so either builder can answer yes. A machine
// builder that has not been made yet counts as holding nothing.
bool WorldHandlerBuilder::isHoldingObject() const {
    const auto isHolding = [](const Ref<BuilderBaseProcess>& p_builder) { return p_builder && p_builder->isObjectMoving; };
    return isHolding(builderGlobalProcess) || isHolding(builderMachineProcess);
}

// Adds up both builders: with 3 pieces of an item in use in the realm's and 2 in the machine's,
// the result is 5. Before the machine builder exists its share is 0.
int WorldHandlerBuilder::CountInUse(const std::string& p_item) const {
    return builderGlobalProcess->CountInUse(p_item) + (builderMachineProcess ? builderMachineProcess->CountInUse(p_item) : 0);
}

void WorldHandlerBuilder::Init(WorldController& p_controller) {
    WorldHandlerBase::Init(p_controller);
    inputControl = p_controller.inputControl;
    handlerObject = p_controller.handlerObject;
    container = &SceneObject::Make("BuilderContainer");
    // This builder is made at once, the machine builder only on its first use. That is why
    // builderMachineProcess is tested for null throughout and this one mostly is not.
    builderGlobalProcess = &container->Add<BuilderGlobalProcess>();
    builderGlobalProcess->container = container;
    builderGlobalProcess->Init(*inputControl, *this);
    // Lets the inventory ask how many pieces of an item the builders are using. The callback holds
    // this handler and needs the builder made above.
    PlayerInventory::instance().CountInUse = Call<&WorldHandlerBuilder::CountInUse>(this);
}

void WorldHandlerBuilder::AddEvents() {
    Listen(WorldEventId::CHECK_BUILDER_GLOBAL_MODE_TRIGGER, Call<&WorldHandlerBuilder::EventCheckTriggerBuilderGlobalMode>(this));
    Listen(WorldEventId::CHECK_BUILDER_MACHINE_MODE_TRIGGER, Call<&WorldHandlerBuilder::EventCheckTriggerBuilderMachineMode>(this));
    Listen(WorldEventId::BUILDER_GLOBAL_MODE_TRIGGER, Call<&WorldHandlerBuilder::EventTriggerBuilderGlobalMode>(this));
    Listen(WorldEventId::BUILDER_MACHINE_MODE_TRIGGER, Call<&WorldHandlerBuilder::EventTriggerBuilderMachineMode>(this));
    // Both permissions share one handler, since it compares each mode with its own right and needs
    // no argument to tell them apart.
    Listen(WorldEventId::ALLOW_GLOBAL_BUILDER_MODE, Call<&WorldHandlerBuilder::EventAllowBuilder>(this));
    Listen(WorldEventId::ALLOW_MACHINE_BUILDER_MODE, Call<&WorldHandlerBuilder::EventAllowBuilder>(this));
}

void WorldHandlerBuilder::CallDestroy() {
    for (const Ref<BuilderBaseProcess>& builder : {Ref<BuilderBaseProcess>(builderGlobalProcess), builderMachineProcess})
        if (builder) builder->CallDestroy();
    WorldHandlerBase::CallDestroy();
}

// The first layer of blocks lies on the ground on which players arrive.
void WorldHandlerBuilder::SetFollowTarget(SceneObject& p_target) {
    // Only the height of the grid is set here; x and z stay as they were. The room's info has to
    // be present by the time a target is set.
    builderGlobalProcess->gridOrigin.y = worldController->handlerRoom->roomInfo->GetMainRoom()->room->position().y;
    builderGlobalProcess->SetFollowTarget(p_target);
}

void WorldHandlerBuilder::OnFrame() {
    if (!isReady()) return;
    // At most one builder is updated in a frame. The realm's goes first, and isShouldProcess can
    // keep it running outside its mode, in which case the machine builder waits.
    if (isInBuilderGlobalMode() || builderGlobalProcess->isShouldProcess()) builderGlobalProcess->UpdateProcess();
    else if (isInBuilderMachineMode()) builderMachineProcess->UpdateProcess();
}

// ---- Switching. Turning one builder on turns the other one off.

static void Switch(PanelState p_request, EventId<bool> p_eventId, bool p_isOn, EventId<bool> p_otherEventId, bool p_isOtherOn) {
    // SHOW asks for on, TOGGLE for the opposite of the present state, and any other request for
    // off. TOGGLE while the mode is on therefore gives false, and SHOW while it is on changes
    // nothing.
    const bool isWanted = p_request == PanelState::SHOW || (p_request == PanelState::TOGGLE && !p_isOn);
    if (isWanted == p_isOn) return;
    // The other mode goes off first, so that it can put the player's view back before the new mode
    // saves a view in the same viewBefore.
    if (isWanted && p_isOtherOn) EventManager::DispatchEvent(p_otherEventId, false);
    EventManager::DispatchEvent(p_eventId, isWanted);
}

void WorldHandlerBuilder::EventCheckTriggerBuilderGlobalMode(PanelState p_request) {
    // A mode that is already on gets past this even without permission, or the player could not
    // leave it once the right is gone. It cannot be entered that way, since Switch ignores a
    // request for the present state.
    if (!isAllowBuilderGlobal() && !isInBuilderGlobalMode()) return;
    Switch(p_request, WorldEventId::BUILDER_GLOBAL_MODE_TRIGGER, isInBuilderGlobalMode(), WorldEventId::BUILDER_MACHINE_MODE_TRIGGER,
           isInBuilderMachineMode());
}

void WorldHandlerBuilder::EventCheckTriggerBuilderMachineMode(PanelState p_request) {
    if (!isAllowBuilderMachine() && !isInBuilderMachineMode()) return;
    Switch(p_request, WorldEventId::BUILDER_MACHINE_MODE_TRIGGER, isInBuilderMachineMode(), WorldEventId::BUILDER_GLOBAL_MODE_TRIGGER,
           isInBuilderGlobalMode());
}

// The realm's owner may withdraw the right while the player builds.
void WorldHandlerBuilder::EventAllowBuilder() {
    // Losing the right to the mode that is not in use has no effect: someone in the machine
    // builder stays there when only the global right is withdrawn.
    const bool isForbidden = (isInBuilderGlobalMode() && !isAllowBuilderGlobal()) || (isInBuilderMachineMode() && !isAllowBuilderMachine());
    if (!isForbidden) return;
    worldController->SwitchHandleMode(WorldHandleMode::NONE);
    StatusBanner::ShowNews(LocalizationManager::GetError(SFSErrorCode::BUILDER_NOT_ALLOW));
}

// Tilts the camera down. From behind, the avatar would hide the place where the next block goes.
static void LookDown(FreeLookCam& p_camera) {
    constexpr float DISTANCE = 10, TILT = 57;
    // Only ever moves the camera further out: a zoom of 6 becomes 10, while 14 stays 14.
    p_camera.SetZoom(std::max(p_camera.zoom, DISTANCE));
    p_camera.SetTiltAngle(TILT);
}

void WorldHandlerBuilder::EventTriggerBuilderGlobalMode(bool p_isOn) {
    if (!isReady()) return;
    FreeLookCam& camera = *worldController->mainCam;
    // Acts on a real change only. A repeated on event would otherwise overwrite viewBefore with
    // the view that is already tilted down.
    if (p_isOn && !isInBuilderGlobalMode()) {
        viewBefore = camera.GetView();
        LookDown(camera);
        // Below a low ceiling the camera comes into the player's head. Whoever sits or lies there would see only a wall.
        const WorldPlayerController& player = *worldController->mainPlayer();
        if (player.isInLockPosition() && !camera.WillShow(player.object().position())) camera.SetView(viewBefore);
    } else if (!p_isOn && isInBuilderGlobalMode()) {
        camera.SetView(viewBefore);
    }
    builderGlobalProcess->ActiveBuilderMode(p_isOn);
}

// Shows a new machine beside the avatar, which would hide it from straight behind. Where neither side is open, the camera looks over their shoulder.
static void LookBeside(FreeLookCam& p_camera, const Vector3& p_player, const Vector3& p_machine) {
    constexpr float ASIDE = 30;  // degrees
    // Height is left out, so a machine on a slope above or below the avatar gives the same angle
    // as one on level ground.
    const Vector3 straight = (p_machine - p_player).flat().normalized();
    const Vector3 right = Quaternion::About(Vector3::UP, ASIDE) * straight, left = Quaternion::About(Vector3::UP, -ASIDE) * straight;
    // The right side is taken only if FindOpenView hands back the very direction it was given. Any
    // other answer means left, which is not tested itself.
    p_camera.SetLookAngle(Quaternion::Looking(p_camera.FindOpenView(p_player, right) == right ? right : left).euler().y);
}

// Takes the last entry of the player's list as the newest, or null if the player has no machines.
static Ref<WorldBlockGroup> FindNewestMachine(WorldController& p_realm) {
    const auto& machines = p_realm.handlerMachine->allPlayerMachines[PlayerManager::userName()];
    return machines.empty() ? nullptr : machines.back();
}

// The room of the machine builder is made when it is first needed, in the mode that tells its builder which grid to use.
void WorldHandlerBuilder::EventTriggerBuilderMachineMode(bool p_isOn) {
    if (!isReady() || (!p_isOn && !builderMachineProcess)) return;
    if (!builderMachineProcess) {
        // If no builder comes back, the mode stays off and the camera has not been touched yet.
        builderMachineProcess = BuilderMachineProcess::GenerateBuilder();
        if (!builderMachineProcess) return;
        builderMachineProcess->Init(*inputControl, *this);
    }
    builderMachineProcess->object().SetPosition({});
    FreeLookCam& camera = *worldController->mainCam;
    // Read before ActiveBuilderMode, which changes the mode. The steps after that call still need
    // to know whether this was a real change.
    const bool wasOn = isInBuilderMachineMode();
    if (p_isOn && !wasOn) viewBefore = camera.GetView();
    if (!p_isOn) {
        camera.SetFollowTarget(&worldController->mainPlayer()->object(), true);
        if (const Ref<WorldRoomInfo> room = worldController->handlerRoom->roomInfo; room->voxelTerrain)
            room->voxelTerrain->isUpdateViewPosition = true;
    }
    // Leaving the builder can add a machine to the realm. Comparing the newest one before and
    // after the call shows whether it did: with two machines before and a third after, the camera
    // turns to the third.
    const Ref<WorldBlockGroup> newestBefore = FindNewestMachine(*worldController);
    builderMachineProcess->ActiveBuilderMode(p_isOn);
    if (p_isOn || !wasOn) return;
    // The saved view goes back first, because what follows turns the camera starting from it.
    camera.SetView(viewBefore);
    const Vector3 player = worldController->mainPlayer()->object().position();
    const Ref<WorldBlockGroup> newest = FindNewestMachine(*worldController);
    if (newest && newest != newestBefore) LookBeside(camera, player, newest->object().position());
    else camera.TurnToOpenView(player);  // in the builder, machines did not stop the camera
}

// ---- Objects

Ref<WorldObject> WorldHandlerBuilder::GenerateObject(const Shared<ItemVO>& p_item, const std::string& p_owner) {
    return handlerObject->GenerateObject(p_item, p_owner);
}

Ref<WorldObject> WorldHandlerBuilder::CloneObject(const Ref<WorldObject>& p_object, const std::string& p_owner) {
    const Ref<WorldObject> clone = handlerObject->CloneObject(p_object, p_owner);
    if (!clone) return nullptr;
    clone->itemVO = p_object->itemVO;
    if (clone->boundInfo) clone->boundInfo->ReloadBound();
    const Ref<WorldBlockObject> block = clone.As<WorldBlockObject>(), source = p_object.As<WorldBlockObject>();
    if (!block || !source) return clone;
    // The copy will stand somewhere else, so links to the blocks around the original must not stay
    // with it.
    if (block->connectionInfo) block->connectionInfo->ClearNeighbors();
    block->UpdateCloneFrom(*source);
    return clone;
}

WorldBlockGroup& WorldHandlerBuilder::GenerateGroup(const std::string& p_owner) { return handlerObject->GenerateGroup(p_owner); }

void WorldHandlerBuilder::DestroyObject(const Ref<WorldObject>& p_object) {
    if (!p_object) return;
    // Selection and tracking are given up before the object goes to the pool, from where it may be
    // handed out again as something else.
    handlerObject->DeselectObject(p_object);
    handlerObject->RemoveTrackObject(p_object);
    handlerObject->AddPooling(p_object);
}

void WorldHandlerBuilder::DestroyGroup(const Ref<WorldBlockGroup>& p_group) { DestroyObject(p_group); }

}  // namespace game
