#include "game/world/objects/builder/BuilderMachineProcess.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "engine/camera/FreeLookCamera.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/resources/Templates.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/LayerHelper.h"
#include "game/data/MachineInventory.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/terrain/WorldObjectBase.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/builder/WorldHandlerBuilder.h"
#include "game/world/objects/machines/WorldComponentCockpit.h"
#include "game/world/objects/machines/WorldHandlerMachine.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerRoom.h"

namespace game {

REGISTER(BuilderMachineProcess)

Ref<BuilderMachineProcess> BuilderMachineProcess::GenerateBuilder(const std::string& p_path) {
    return Templates::Instantiate<BuilderMachineProcess>(p_path);
}

void BuilderMachineProcess::Init(WorldInputControl& p_input, WorldHandlerBuilder& p_handler) {
    BuilderBaseProcess::Init(p_input, p_handler);
    SetCamera(worldController->mainCam);
    subRoomInfo->id = PlayerManager::userName() + "_machineRoom";
    answerListeners.Add(AnswerTo(SFSCommand::PROCESS_UPDATE_SPAWN_MACHINE), Call<&BuilderMachineProcess::EventMachineAnswer>(this));
    machineIconCam->enabled = false;
}

// When the player leaves the realm, the blocks on the platform go back into the inventory, until the platform is restored at the next visit. Those of
// a saved machine still belong to it on the server.
void BuilderMachineProcess::CallDestroy() {
    ReturnItems(allObjects);
    for (const WorldBlockGroup& group : LiveList(allGroups)) PlayerInventory::instance().RemoveItems(SavedParts(group.nId), false);
    answerListeners.Clear();  // a late answer would store the platform as empty
    allGroups.clear();
    allObjects.clear();
    mainCam = nullptr;
    BuilderBaseProcess::CallDestroy();
}

void BuilderMachineProcess::AddEvents() {
    BuilderBaseProcess::AddEvents();
    Listen(BuilderEventId::UI_SELECT_BUILD_MACHINE, Call<&BuilderMachineProcess::EventUISelectBuildMachine>(this));
}

// Places the camera behind the player, so that they see the machine over the avatar's head.
static void LookPast(FreeLookCam& p_camera, const Vector3& p_player, const Vector3& p_machine) {
    constexpr float TILT = 57;  // degrees
    const Vector3 ahead = p_camera.FindOpenView(p_player, (p_machine - p_player).flat().normalized());
    p_camera.ForceCameraPostion(p_player - ahead * p_camera.zoom, Quaternion::Looking(ahead));
    p_camera.SetTiltAngle(TILT);
}

void BuilderMachineProcess::ActiveBuilderMode(bool p_active) {
    if (p_active) {
        if (worldController->isCharacterInsideCockpit()) worldController->handlerMachine->MoveMainPlayerOutVehicle();
        mainCam->CamProtectExcludeLayer(LayerHelper::LAYER_DYNAMIC_BUILDING);
        PlaceWorkshop();
        HidePropsBelow();
    } else {
        BeginEdit(WorldBuilderEditMode::NONE);                           // what was taken off a machine belongs to it again
        if (handlerBuilder->isAllowBuilderMachine()) SaveMainBuilder();  // otherwise the parts wait on the platform, or would be lost as a machine
        StorePlatform();
        for (SceneObject& prop : LiveList(hiddenProps)) prop.SetActive(true);
        hiddenProps.clear();
        NotificationDialogManager::Withdraw(std::exchange(question, nullptr));  // it may still wait behind other news
        mainCam->CamProtectIncludeLayer(LayerHelper::LAYER_DYNAMIC_BUILDING);
    }
    BuilderBaseProcess::ActiveBuilderMode(p_active);
    workshop->SetActive(p_active);
    if (p_active && !std::exchange(isPlatformRestored, true)) RestorePlatform();
}

static float WaterLevel() {
    return VoxelTerrainControl::instance ? VoxelTerrainControl::instance->waterLevel() : std::numeric_limits<float>::lowest();
}

// Returns the ground below a point; far down where there is none.
static float FindGround(const Vector3& p_above) {
    constexpr float FARTHEST = 300;
    const Hit ground =
        Physics::CastRay({p_above, -Vector3::UP}, FARTHEST, LayerMask{LayerHelper::LAYER_TERRAIN, LayerHelper::LAYER_DEFAULT}, Triggers::IGNORE);
    return ground ? ground.point.y : p_above.y - FARTHEST;
}

// Whether a new machine would drop from the workshop into a valley or into the water.
static bool IsAtPrecipice(const Vector3& p_place) {
    constexpr float DEEPEST = 2;  // metres
    const float ground = FindGround(p_place + Vector3::UP * DEEPEST);
    return ground < p_place.y - DEEPEST || ground < WaterLevel();
}

// Whether a new machine would roll down the slope below the workshop.
static bool IsSteep(const Vector3& p_place) {
    constexpr float STEEPEST = 1.5f, HEIGHT = 4;                                 // metres
    constexpr Vector3 SIDES[] = {{2, 0, 0}, {-2, 0, 0}, {0, 0, 2}, {0, 0, -2}};  // where the machine's ends would be
    const auto ground = [&](const Vector3& p_side) { return FindGround(p_place + p_side + Vector3::UP * HEIGHT); };
    return std::ranges::any_of(SIDES, [&](const Vector3& p_side) { return ground(p_side) < ground({}) - STEEPEST; });
}

// The corners of the platform, the middles of its edges, and its middle.
static std::vector<Vector3> ListPlatformPoints(const Vector3& p_middle) {
    constexpr float HALF_SIZE = 4;  // metres
    std::vector<Vector3> points;
    for (const float x : {-HALF_SIZE, 0.f, HALF_SIZE})
        for (const float z : {-HALF_SIZE, 0.f, HALF_SIZE}) points.push_back(p_middle + Vector3{x, 0, z});
    return points;
}

static constexpr float HIGHEST_RISE = 2;  // metres above the player's feet: the platform lies on lower ground, but higher ground buries it
static constexpr float RAY_HEIGHT = 15;   // metres from which the ground is looked for

static std::size_t CountBuriedPoints(const Vector3& p_place) {
    const Ref<VoxelTerrainControl> terrain = VoxelTerrainControl::instance;  // the town has none
    const auto isBuried = [&](const Vector3& p_point) {
        const float ground = terrain ? terrain->GetTerrainExactHeight(p_point) : FindGround(p_point + Vector3::UP * RAY_HEIGHT);
        return ground >= p_point.y + HIGHEST_RISE;
    };
    return static_cast<std::size_t>(std::ranges::count_if(ListPlatformPoints(p_place), isBuried));
}

// Whether the platform would lie where everybody arrives in a public realm, such as the town. They would be caught in a machine with walls.
bool BuilderMachineProcess::IsAtArrival(const Vector3& p_place) const {
    constexpr float CLEARANCE = 5;  // metres: half of the platform, and room to stand
    const Shared<WorldSubRoomInfo> room = worldController->currentSubRoom();
    if (WorldController::currentRoom()->isPlayerWorld || !room || !room->defaultPosition) return false;
    const Vector3 offset = p_place - room->defaultPosition->object().position();
    return std::max(std::abs(offset.x), std::abs(offset.z)) < CLEARANCE;
}

// Finds the place with the fewest obstacles: in front of the player if possible, otherwise at another side of them. p_player is on the ground.
Vector3 BuilderMachineProcess::FindRoomForWorkshop(const Vector3& p_player, const Vector3& p_ahead) const {
    constexpr std::size_t PRECIPICE = 1000, ARRIVAL = 100, SLOPE = 10;  // count as so many obstacles
    constexpr Vector3 HALF_SIZE{4.5f, 1.7f, 4.5f};                      // metres, above the ankles
    constexpr LayerMask OBSTACLES{LayerHelper::LAYER_DEFAULT, LayerHelper::LAYER_BUILDING, LayerHelper::LAYER_DYNAMIC_BUILDING,
                                  LayerHelper::LAYER_OBJECT, LayerHelper::LAYER_PLAYER};
    Vector3 best;
    std::size_t fewest = std::numeric_limits<std::size_t>::max();
    for (const float away : {5.f, 8.f})  // metres along x or z: the workshop's sides face north, south, east and west
        for (const float turn : {0.f, 45.f, -45.f, 90.f, -90.f, 135.f, -135.f, 180.f}) {
            const Vector3 side = Quaternion::About(Vector3::UP, turn) * p_ahead;
            const Vector3 place = p_player + side * (away / std::max(std::abs(side.x), std::abs(side.z)));
            const std::size_t count = Physics::FindInBox(place + Vector3::UP * 1.9f, HALF_SIZE, {}, OBSTACLES, Triggers::IGNORE).size() +
                                      CountBuriedPoints(place) + (IsAtPrecipice(place) ? PRECIPICE : 0) + (IsAtArrival(place) ? ARRIVAL : 0) +
                                      (IsSteep(place) ? SLOPE : 0);
            if (count < fewest) best = place;
            fewest = std::min(fewest, count);
        }
    return best;
}

// Puts the platform above the highest ground at its place, and turns the camera to it.
void BuilderMachineProcess::PlaceWorkshop() {
    constexpr float DISTANCE = 10, GRASS = 0.5f;  // metres
    const SceneObject& player = worldController->mainPlayer()->object();
    const Vector3 ahead = mainCam->camera->object().forward().flat().normalized();
    const float feet = std::max(FindGround(player.position() + Vector3::UP), WaterLevel());  // the player may be in the air, or swim
    Vector3 place = WorldHelper::SnapVector(FindRoomForWorkshop({player.position().x, feet, player.position().z}, ahead), 1);
    place.y = feet;
    for (const Vector3& point : ListPlatformPoints(place)) {
        const Ray down{{point.x, feet + RAY_HEIGHT, point.z}, -Vector3::UP};
        const Hit ground =
            Physics::CastRay(down, RAY_HEIGHT * 2, LayerMask{LayerHelper::LAYER_TERRAIN, LayerHelper::LAYER_DEFAULT}, Triggers::IGNORE);
        if (ground && ground.point.y < feet + HIGHEST_RISE) place.y = std::max(place.y, ground.point.y);
    }
    workshop->SetPosition(WorldHelper::SnapVector(place + Vector3::UP * GRASS, snapGrid));
    mainCam->SetZoom(std::max(mainCam->zoom, DISTANCE));
    LookPast(*mainCam, player.position(), workshop->position());
}

// Hides the props that players can walk through, such as flowers, ferns and foxes.
void BuilderMachineProcess::HidePropsBelow() {
    constexpr float REACH = 5;  // metres, with leaves that reach in from beside the platform
    for (const Ref<WorldObjectBase>& prop : worldController->handlerRoom->roomInfo->object().GetAllInChildren<WorldObjectBase>()) {
        SceneObject& object = prop->object();
        const Vector3 offset = object.position() - workshop->position();
        if (std::max(std::abs(offset.x), std::abs(offset.z)) > REACH || !object.isActive() || object.GetInChildren<Collider>()) continue;
        object.SetActive(false);
        hiddenProps.push_back(&object);
    }
}

void BuilderMachineProcess::UpdateProcess() {
    constexpr float LOWEST_VIEW = 0.5f;  // the camera's middle orbit, from which the platform is still seen from above
    BuilderBaseProcess::UpdateProcess();
    float& height = mainCam->camFreeLook->vertical.value;
    height = std::max(height, LOWEST_VIEW);
    MarkLooseGroups();
    if (std::exchange(isPlatformChanged, false)) StorePlatform();
}

void BuilderMachineProcess::MarkLooseGroups() {
    constexpr float ABOVE = 0.3f;  // metres
    const Ref<WorldBlockGroup> main = GetMainGroup();
    std::size_t count = 0;
    for (const WorldBlockGroup& group : LiveList(allGroups)) {
        if (&group == main.Get() || !group.boundInfo) continue;
        if (count == looseSigns.size()) looseSigns.push_back(&looseSign->Instantiate(*workshop));
        SceneObject& sign = *looseSigns[count++];
        sign.SetActive(true);
        sign.SetPosition(group.boundInfo->boundWorldCenter() + Vector3::UP * (group.boundInfo->halfBoundScaledSize.y + ABOVE));
    }
    for (; count < looseSigns.size(); ++count) looseSigns[count]->SetActive(false);
}

// ---- Dragging

void BuilderMachineProcess::StartDragObject(Ref<WorldObject> p_object, bool p_changeMoveMode) {
    BuilderBaseProcess::StartDragObject(p_object, p_changeMoveMode);
    objectPlane->SetLayer(isObjectMoving ? LayerHelper::LAYER_WATER : LayerHelper::LAYER_IGNORE_RAYCAST, SceneObject::Below::ALL);
}

void BuilderMachineProcess::StopDragObject(Ref<WorldObject> p_object) {
    BuilderBaseProcess::StopDragObject(p_object);
    objectPlane->SetLayer(LayerHelper::LAYER_IGNORE_RAYCAST, SceneObject::Below::ALL);
}

BuilderPlacement BuilderMachineProcess::GetPlacement() const { return {snapGrid, gridOrigin, objectPlane->Get<Collider>()->bounds()}; }

void BuilderMachineProcess::AddCurrentActionObject() {
    if (const Ref<WorldBlockGroup> machine = actionObject.As<WorldBlockGroup>()) {
        actionObject = nullptr;
        isNewObject = false;
        if (const Ref<WorldBlockGroup> standing = FindInRealm(*machine)) RemoveFromRealm(*standing);
        if (!Contains(allGroups, machine)) AddGroup(machine);
        StopDragObject(machine);
        handlerObject->TrackObject(machine);
        return StopBuilderEditMode();
    }
    const Ref<WorldBlockObject> block = actionObject.As<WorldBlockObject>();
    if (!block || CheckCurrentBlockNearWorldMachine()) return;
    if (!Contains(allObjects, block)) AddBlock(block);
    BuilderBaseProcess::AddCurrentActionObject();
    AutoLinkObjectToGroup(block);
}

void BuilderMachineProcess::AddGroup(const Ref<WorldBlockGroup>& p_group) {
    allGroups.push_back(p_group);
    for (const Ref<WorldBlockObject>& block : p_group->objects) {
        LimitToGrid(*block);
        AddBlock(block);
    }
}

void BuilderMachineProcess::AddBlock(const Ref<WorldBlockObject>& p_block) {
    allObjects.push_back(p_block);
    if (p_block->isStandaloneBlock) standaloneBlocks.push_back(p_block);
}

void BuilderMachineProcess::RemoveBlock(const Ref<WorldBlockObject>& p_block) {
    isPlatformChanged = true;
    std::erase(allObjects, p_block);
    std::erase(standaloneBlocks, p_block);
}

void BuilderMachineProcess::DestroyObject(Ref<WorldObject> p_object, bool p_checkInventory, bool p_syncRemove) {
    if (const Ref<WorldBlockObject> block = p_object.As<WorldBlockObject>()) {
        RemoveBlock(block);
        DetachObject(block);
    }
    BuilderBaseProcess::DestroyObject(p_object, p_checkInventory, p_syncRemove);
}

// A saved machine is removed from the player's machines when nothing is left of it, or when it has become a part of another one.
void BuilderMachineProcess::DestroyGroup(Ref<WorldBlockGroup> p_group, bool) {
    if (!p_group) return;
    std::erase(allGroups, p_group);
    if (p_group->isGroupChanged) ForgetMachine(p_group->nId);
    BuilderBaseProcess::DestroyGroup(p_group, true);
}

void BuilderMachineProcess::SynchPaintObject(WorldObject& p_object, WorldBuilderEditMode, const Shared<PaintMaterialVO>&) {
    const Ref<WorldBlockObject> block = Ref<WorldObject>(&p_object).As<WorldBlockObject>();
    if (block && block->groupParent) block->groupParent->isGroupChanged = true;
    isPlatformChanged = true;
}

void BuilderMachineProcess::EditTransformComplete(WorldObjectEditTransformLink& p_link, Ref<WorldObject> p_object, bool p_success) {
    BuilderBaseProcess::EditTransformComplete(p_link, p_object, p_success);
    const Ref<WorldBlockObject> block = p_object.As<WorldBlockObject>();
    if (!p_success || !block) return;
    DetachObject(block);
    AutoLinkObjectToGroup(block);
    if (block == selectedObject) ShowSelectionBox(block, false);
}

// ---- Groups

Ref<WorldBlockGroup> BuilderMachineProcess::GetMainGroup() const {
    const auto size = [](const Ref<WorldBlockGroup>& p_group) { return p_group ? p_group->objectCount() : 0; };
    const auto largest = std::ranges::max_element(allGroups, {}, size);
    return largest == allGroups.end() ? nullptr : *largest;
}

// Whether the player's machines include this one exactly as it is now.
bool BuilderMachineProcess::IsSaved(const WorldBlockGroup& p_group) {
    return !p_group.isGroupChanged && PlayerManager::machineInventory().HasMachine(p_group.nId);
}

Ref<WorldBlockGroup> BuilderMachineProcess::AutoLinkObjectToGroup(const Ref<WorldBlockObject>& p_block) {
    constexpr float TOLERANCE = 0.1f;  // metres
    isPlatformChanged = true;
    std::vector<Ref<WorldBlockGroup>> found;
    for (WorldBlockObject& other : LiveList(allObjects)) {
        if (&other == p_block.Get() || !p_block->IsNeighborAndCanConnect(&other, TOLERANCE)) continue;
        p_block->AddNeighborConnection(&other, false);
        if (other.groupParent && !Contains(found, other.groupParent)) found.push_back(other.groupParent);
    }
    if (p_block->isStandaloneBlock) return nullptr;
    if (found.empty()) return &GenerateNewGroup(p_block, true);
    std::ranges::stable_partition(found, [](const auto& p_group) { return PlayerManager::machineInventory().HasMachine(p_group->nId); });
    found[0]->AddObject(p_block, true);
    found[0]->EncapsulateBound(p_block);
    for (std::size_t i = 1; i < found.size(); ++i) MergeGroup(found[0], found[i], true);
    return found[0];
}

WorldBlockGroup& BuilderMachineProcess::GenerateNewGroup(const Ref<WorldBlockObject>& p_block, bool p_addToList) {
    WorldBlockGroup& group = handlerBuilder->GenerateGroup("");
    group.object().SetParent(container);
    group.AddBound();
    group.AddRigid();
    group.Init();
    group.object().SetLocalPosition({});
    if (p_block) {
        group.object().SetPosition(p_block->object().position());
        group.AddObject(p_block, true);
        group.EncapsulateBound(p_block);
    }
    if (p_addToList) allGroups.push_back(&group);
    return group;
}

Ref<WorldBlockGroup> BuilderMachineProcess::MergeGroup(const Ref<WorldBlockGroup>& p_main, const Ref<WorldBlockGroup>& p_target,
                                                       bool p_destroyTarget) {
    if (!p_main || !p_target) return p_main;
    p_main->MergeGroup(p_target);
    p_main->ReloadBound();
    if (p_destroyTarget) DestroyGroup(p_target, true);
    return p_main;
}

void BuilderMachineProcess::RemoveLinkObject(const Ref<WorldBlockObject>& p_block) {
    const Ref<WorldBlockGroup> group = p_block ? p_block->groupParent : nullptr;
    if (!group) return;
    group->RemoveObject(p_block, true, true);
    p_block->object().SetParent(container);
    group->ReloadBound();
}

void BuilderMachineProcess::DetachObject(Ref<WorldObject> p_object) {
    const Ref<WorldBlockObject> block = p_object.As<WorldBlockObject>();
    const Ref<WorldBlockGroup> group = block ? block->groupParent : nullptr;
    if (!group) return;
    RemoveLinkObject(block);
    CheckAndSeperateSubGroup(group);
}

void BuilderMachineProcess::PutBack(WorldObject& p_object) {
    BuilderBaseProcess::PutBack(p_object);
    const Ref<WorldBlockObject> block = Ref<WorldObject>(&p_object).As<WorldBlockObject>();
    if (Contains(allObjects, block) && !block->groupParent) AutoLinkObjectToGroup(block);
}

// Splits a group whose blocks no longer hang together. The first part keeps the group; returns the number of parts.
int BuilderMachineProcess::CheckAndSeperateSubGroup(const Ref<WorldBlockGroup>& p_group) {
    if (!p_group) return 0;
    if (p_group->hasNoObject()) {
        DestroyGroup(p_group, true);
        return 0;
    }
    WorldBlockObject::Blocks left = p_group->objects;
    int count = 0;
    while (!left.empty()) {
        WorldBlockObject::Blocks part = left[0]->GetAllConnectedObjects();
        std::erase_if(part, [&](const auto& p_block) { return !Contains(left, p_block); });
        if (part.empty()) part = {left[0]};
        if (count == 0 && part.size() == left.size()) return 1;
        if (count++ == 0) {
            p_group->ReloadObjects(part);
        } else {
            WorldBlockGroup& group = GenerateNewGroup(nullptr, true);
            group.object().SetPosition(part[0]->object().position());
            for (const Ref<WorldBlockObject>& block : part) group.AddObject(block, true);
            group.ReloadBound();
        }
        std::erase_if(left, [&](const auto& p_block) { return Contains(part, p_block); });
    }
    return count;
}

}  // namespace game
