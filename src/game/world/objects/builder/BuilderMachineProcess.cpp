#include "game/world/objects/builder/BuilderMachineProcess.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

#include "engine/camera/FreeLookCamera.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/resources/Templates.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/LayerHelper.h"
#include "game/data/MachineInventory.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/progression/notifications/NotificationDialogManager.h"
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

// Shows the platform over the avatar's head: below a roof from as far as possible, and from the other side when a wall is right behind the player.
// Where they stand behind a mast or in a cabin, the platform alone is shown. Later the camera passes through what players have built.
static void LookAcross(FreeLookCam& p_camera, const Vector3& p_player, const Vector3& p_platform, float p_aside) {
    constexpr float FARTHEST = 10, NEAREST = 4, ABOVE = 1;  // metres
    const Vector3 straight = (p_platform - p_player).flat().normalized();
    for (const bool needsPlayer : {true, false}) {
        // Turns the camera, and returns whether that view is a good one. From below, the platform would hide what is built on it.
        const auto lookFrom = [&](float p_turn, const GameBaseCam::View& p_view) {
            const Vector3 ahead = Quaternion::About(Vector3::UP, p_turn) * straight;
            p_camera.ForceCameraPostion(p_player - ahead, Quaternion::Looking(ahead));
            p_camera.SetView(p_view);
            const bool isAbove = p_camera.camFreeLook->wantedPlace().y > p_platform.y + ABOVE;
            return isAbove && p_camera.WillShow(p_platform) && (!needsPlayer || p_camera.WillShow(p_player));
        };
        for (float zoom = std::max(p_camera.zoom, FARTHEST); zoom >= NEAREST; --zoom)
            if (lookFrom(p_aside, {.zoom = zoom, .height = 0.75f})) return;
        for (const float turn : {150.f, -150.f, 180.f})  // degrees
            if (lookFrom(turn, {.zoom = 12, .height = 0.55f})) return;
    }
}

void BuilderMachineProcess::ActiveBuilderMode(bool p_active) {
    if (p_active) {
        if (worldController->isCharacterInsideCockpit()) worldController->handlerMachine->MoveMainPlayerOutVehicle();
        PlaceWorkshop();  // while the player's walls still count for the camera
        mainCam->CamProtectExcludeLayer(LayerHelper::LAYER_DYNAMIC_BUILDING);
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

static constexpr float FARTHEST_GROUND = 300;  // metres; what is deeper counts as missing

// What a ray hits besides machines.
static std::vector<Hit> FindLand(const Ray& p_ray, float p_distance) {
    std::vector<Hit> hits = Physics::CastRayAll(p_ray, p_distance, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE);
    std::erase_if(hits, [](const Hit& p_hit) { return bool(p_hit.collider->body()); });
    return hits;
}

// Returns the height of the highest ground, floor or roof below a point.
static float FindGround(const Vector3& p_above) {
    float highest = p_above.y - FARTHEST_GROUND;
    for (const Hit& hit : FindLand({p_above, -Vector3::UP}, FARTHEST_GROUND)) highest = std::max(highest, hit.point.y);
    return highest;
}

// Returns the height of the water's surface, above or below a point.
static float FindWater(const Vector3& p_place) {
    const Ray down{p_place + Vector3::UP * FARTHEST_GROUND, -Vector3::UP};
    const Hit surface = Physics::CastRay(down, 2 * FARTHEST_GROUND, {LayerHelper::LAYER_WATER}, Triggers::HIT);
    return surface ? surface.point.y : p_place.y - FARTHEST_GROUND;
}

// The middles of the square metres around a point.
static std::vector<Vector3> ListCells(const Vector3& p_middle, float p_reach) {
    std::vector<Vector3> cells;
    for (float x = -p_reach; x <= p_reach; ++x)
        for (float z = -p_reach; z <= p_reach; ++z) cells.push_back(p_middle + Vector3{x, 0, z});
    return cells;
}

// The Chebyshev distance on the ground, since the workshop's sides face north, south, east and west.
static float AxisDistance(const Vector3& p_one, const Vector3& p_other) {
    return std::max(std::abs(p_one.x - p_other.x), std::abs(p_one.z - p_other.z));
}

static constexpr float PLATFORM_REACH = 4;  // metres from the platform's middle to its outermost cells
static constexpr float HIGHEST_RISE = 2;    // metres above the player's feet; higher ground does not lift the platform

// Whether a new machine has room above a square metre: no hill or wall hides it from the player, the ground is dry and about as high as theirs, and
// nothing stands there. p_cell is at the height of the player's feet.
static bool IsFree(const Vector3& p_cell, const Vector3& p_player, float p_water) {
    constexpr float DEEPEST_DROP = 3, EYES = 2.5f;  // metres; the camera looks over the avatar's head
    constexpr Vector3 HALF_SIZE{0.5f, 1.7f, 0.5f};
    const Vector3 eyes = p_player + Vector3::UP * EYES, above = p_cell + Vector3::UP * EYES;
    if (!FindLand({eyes, above - eyes}, Distance(eyes, above)).empty()) return false;
    const float ground = FindGround(above);
    return ground <= p_cell.y + HIGHEST_RISE && ground >= std::max(p_cell.y - DEEPEST_DROP, p_water) &&
           WorldHelper::HasRoom(p_cell, HALF_SIZE, {LayerHelper::LAYER_PLAYER});
}

// Finds the place with the fewest blocked cells and none in the middle, where the machine will stand, as near as possible to the one in front of the
// player. p_player is on the ground.
static Vector3 FindRoomForWorkshop(const Vector3& p_player, const Vector3& p_ahead) {
    constexpr float NEAREST = 5, FARTHEST = 8;  // metres from the player
    std::vector<Vector3> blocked = ListCells(p_player, FARTHEST + PLATFORM_REACH);
    std::erase_if(blocked, [&, water = FindWater(p_player)](const Vector3& p_cell) { return IsFree(p_cell, p_player, water); });
    const Shared<WorldSubRoomInfo> room = WorldController::instance->currentSubRoom();
    if (room && room->defaultPosition) blocked.push_back(room->defaultPosition->object().position());  // others would arrive inside of the machine

    const Vector3 front = p_player + p_ahead * (NEAREST / AxisDistance(p_ahead, {}));
    std::vector<Vector3> places = ListCells(p_player, FARTHEST);
    std::erase_if(places, [&](const Vector3& p_place) { return AxisDistance(p_place, p_player) < NEAREST; });
    return std::ranges::min(places, {}, [&](const Vector3& p_place) {
        const auto isBelow = [&](const Vector3& p_cell) { return AxisDistance(p_cell, p_place) <= PLATFORM_REACH; };
        return std::tuple(Contains(blocked, p_place), std::ranges::count_if(blocked, isBelow), Distance(p_place, front));
    });
}

// Puts the platform above the highest ground at its place, and turns the camera to it.
void BuilderMachineProcess::PlaceWorkshop() {
    constexpr float GRASS = 0.5f;  // metres
    const SceneObject& player = worldController->mainPlayer()->object();
    // On a narrow screen the panel would cover a part of the platform, which therefore lies to the left.
    const float aside = Screen::aspect() < 1.6f ? 30 : 0;  // degrees
    const Vector3 ahead = Quaternion::About(Vector3::UP, -aside) * mainCam->camera->object().forward().flat().normalized();
    const float feet = std::max(FindGround(player.position() + Vector3::UP), FindWater(player.position()));  // the player may be in the air, or swim
    const Vector3 middle = WorldHelper::SnapVector(player.position(), 1);
    Vector3 place = FindRoomForWorkshop({middle.x, feet, middle.z}, ahead);
    for (const Vector3& cell : ListCells(place, PLATFORM_REACH)) place.y = std::max(place.y, FindGround(cell + Vector3::UP * HIGHEST_RISE));
    workshop->SetPosition(WorldHelper::SnapVector(place + Vector3::UP * GRASS, snapGrid));
    LookAcross(*mainCam, player.position(), workshop->position(), aside);
}

// Hides the props that players can walk through, such as flowers, ferns and foxes.
void BuilderMachineProcess::HidePropsBelow() {
    constexpr float REACH = 5;  // metres, with leaves that reach in from beside the platform
    for (const Ref<WorldObjectBase>& prop : worldController->handlerRoom->roomInfo->object().GetAllInChildren<WorldObjectBase>()) {
        SceneObject& object = prop->object();
        if (AxisDistance(object.position(), workshop->position()) > REACH || !object.isActive() || object.GetInChildren<Collider>()) continue;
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
