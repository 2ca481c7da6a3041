/*
 * Treats a set of blocks as one unit that can be edited, driven as a machine, saved and loaded.
 * The methods share the list objects: AddObject and RemoveObject keep it in step with a block's
 * groupParent, and changes to it raise isGroupChanged. The bounds lie in the group's local space
 * and do not follow the list by themselves, so code that adds or removes blocks has to update
 * them. Loading creates the blocks, connects neighbours, and for a finished machine then sets
 * mass, physics connections and vehicle controller, in that order.
 */
#include "game/world/objects/blocks/WorldBlockGroup.h"

#include <algorithm>

#include "engine/data/Json.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/resources/Assets.h"
#include "game/core/DbLog.h"
#include "game/core/GameConfig.h"
#include "game/core/LayerHelper.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSVariable.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/blocks/WorldObjectConnectionInfo.h"
#include "game/world/objects/machines/WorldComponentFilter.h"
#include "game/world/objects/machines/WorldVehicleController.h"

namespace game {

REGISTER(WorldBlockGroup)

WorldBlockGroup& WorldBlockGroup::GenerateGroup(const std::string& p_owner) {
    auto& group = SceneObject::Make("BlockGroup").Add<WorldBlockGroup>();
    group.SetOwner(p_owner);
    return group;
}

void WorldBlockGroup::CallDestroy() {
    for (WorldBlockObject& block : LiveList(objects)) block.CallDestroy();
    objects.clear();
    RemoveVehicleController();
    WorldBlockObject::CallDestroy();
}

// ---- Blocks

int WorldBlockGroup::GetTotalObject() const {
    int total = 0;
    for (const WorldBlockObject& block : LiveList(objects)) {
        const auto* group = dynamic_cast<const WorldBlockGroup*>(&block);
        // A nested group counts by its content and not as a block: two blocks and a group of three
        // make 5.
        total += group ? group->GetTotalObject() : 1;
    }
    return total;
}

bool WorldBlockGroup::ContainObject(const Ref<WorldBlockObject>& p_block) const { return p_block && Contains(objects, p_block); }

Ref<WorldBlockObject> WorldBlockGroup::GetObjectWithNId(const std::string& p_id) const {
    // An empty id would otherwise match the first block that has none.
    if (p_id.empty()) return nullptr;
    for (WorldBlockObject& block : LiveList(objects))
        if (block.nId == p_id) return &block;
    return nullptr;
}

void WorldBlockGroup::AddObject(Ref<WorldBlockObject> p_block, bool p_moveTransform) {
    // A block that is already listed is left as it is, without a new parent and without marking
    // the group as changed.
    if (!p_block || ContainObject(p_block)) return;
    isGroupChanged = true;
    objects.push_back(p_block);
    p_block->groupParent = this;
    if (p_moveTransform && p_block->object().parent() != &object()) p_block->object().SetParent(&object());
}

// Returns false and changes nothing if the block is null or not in this group. The bounds still
// include a removed block until ReloadBound runs.
bool WorldBlockGroup::RemoveObject(Ref<WorldBlockObject> p_block, bool p_removeTransformParent, bool p_destroyLinks) {
    if (!p_block || std::erase(objects, p_block) == 0) return false;
    isGroupChanged = true;
    p_block->groupParent = nullptr;
    if (p_removeTransformParent) p_block->object().SetParent(nullptr);
    if (p_destroyLinks && p_block->connectionInfo) p_block->connectionInfo->DestroyAllConnections(true);
    return true;
}

// Forgets the blocks without destroying or detaching them. CallDestroy is the method that ends
// them.
void WorldBlockGroup::ClearObjects() {
    isGroupChanged = true;
    objects.clear();
    if (boundInfo) boundInfo->ClearBound();
}

// Takes the list as it comes, with no check for null or duplicates. The groupParent and the scene
// parent of the blocks are left to the caller.
void WorldBlockGroup::ReloadObjects(Blocks p_blocks) {
    isGroupChanged = true;
    objects = std::move(p_blocks);
    if (boundInfo) ReloadBound();
}

// Takes over the target's blocks. The caller has to update the bounds.
void WorldBlockGroup::MergeGroup(const Ref<WorldBlockGroup>& p_target) {
    if (!p_target || p_target == this) return;
    // The target's list is emptied before the first block is added here, so no block stays in
    // both. The target itself remains, as an empty group.
    for (const Ref<WorldBlockObject>& block : std::exchange(p_target->objects, {})) AddObject(block, true);
    p_target->isGroupChanged = true;
}

// ---- Bounds and pivot

WorldObjectBoundInfo& WorldBlockGroup::ReloadBound() {
    // Makes sure that boundInfo exists, as EncapsulateBound does nothing without it and the return
    // dereferences it.
    AddBound().ClearBound();
    for (const Ref<WorldBlockObject>& block : objects) EncapsulateBound(block);
    return *boundInfo;
}

void WorldBlockGroup::EncapsulateBound(const Ref<WorldBlockObject>& p_block) {
    if (p_block && boundInfo) boundInfo->EncapsulateBound(p_block->boundInfo, true);
}

Vector3 WorldBlockGroup::GetModelCenterPos(bool p_bottom) {
    if (hasNoObject()) return {};
    // A size of zero counts as bounds that have not been worked out yet.
    if (!boundInfo || boundInfo->boundSize() == Vector3()) ReloadBound();
    const Vector3 center = boundInfo->bound.center();
    // For bounds from y = 0 to y = 4, the height is 2, or 0 with p_bottom.
    return {center.x, p_bottom ? boundInfo->bound.min.y : center.y, center.z};
}

// Moves the pivot while the blocks stay where they are in the world, so the local bounds shift the
// other way. With the pivot going from x = 10 to 12 on an unrotated, unscaled group, bounds from 1
// to 3 become -1 to 1.
void WorldBlockGroup::ChangeGroupPosition(const Vector3& p_position) {
    // Has to be worked out before MovePivot, since afterwards the new position would be the local
    // origin and the shift zero.
    const Vector3 shift = object().ToLocal(p_position);
    MovePivot(p_position, object().rotation());
    if (boundInfo) boundInfo->bound = {boundInfo->bound.min - shift, boundInfo->bound.max - shift};
}

void WorldBlockGroup::ChangeGroupCenterPositionSnap(float p_snapGrid, bool p_bottom) {
    ChangeGroupPosition(WorldHelper::SnapVector(GetModelCenterWorldPos(p_bottom), p_snapGrid));
}

void WorldBlockGroup::ChangeGroupRotationFollow(const WorldObject& p_mainObject) {
    MovePivot(object().position(), p_mainObject.object().rotation());
    // The local axes have turned, so the old box cannot just be shifted as in ChangeGroupPosition.
    // It is built anew from the blocks.
    ReloadBound();
}

void WorldBlockGroup::MovePivot(const Vector3& p_position, const Quaternion& p_rotation) {
    struct Place {
        SceneObject& block;
        Vector3 position;
        Quaternion rotation;
    };
    // Moving the group carries its children along. Their world places are noted first, and
    // restored once the group has moved.
    std::vector<Place> places;
    for (const WorldBlockObject& block : LiveList(objects)) places.push_back({block.object(), block.object().position(), block.object().rotation()});
    object().SetPlace(p_position, p_rotation);
    for (const Place& place : places) place.block.SetPlace(place.position, place.rotation);
}

// ---- As a machine

float WorldBlockGroup::GetTotalWeightUnit() const {
    float total = 0;
    // Weight is volume. A nested group's own sum is multiplied by its scale: a weight of 3 at
    // scale 2 on each axis counts as 8 * 3 = 24. A block without bounds adds nothing.
    for (const WorldBlockObject& block : LiveList(objects)) {
        if (const auto* group = dynamic_cast<const WorldBlockGroup*>(&block))
            total += group->object().localScale().volume() * group->GetTotalWeightUnit();
        else if (block.boundInfo) total += block.boundInfo->boundScaledSize.volume();
    }
    return total;
}

Vector3 WorldBlockGroup::CalculateCenterOfMass() {
    constexpr float LEAST_MASS = 0.01f;  // the physics divides by it
    totalMass = GetTotalWeightUnit() * GameConfig::DEFAULT_MASS_UNIT;
    // The minimum goes to the body alone. totalMass keeps the real sum, which is 0 for a group
    // without weight.
    AddRigid().mass = std::max(totalMass, LEAST_MASS);
    return localCenterOfMass = rigid->centerOfMass();
}

// What the arms of hinges carry moves below them first, and becomes a part of their bodies. A hinge that is carried keeps its own load.
void WorldBlockGroup::AddPhysicsConnection() {
    for (const WorldBlockObject& hinge : LiveList(objects)) {
        const Blocks carried = hinge.connectionInfo ? hinge.connectionInfo->FindCarried() : Blocks();
        const auto isHolding = [&](const Ref<WorldBlockObject>& p_block) { return hinge.object().IsBelow(p_block->object()); };
        // An earlier round may have put this hinge below a block that it would carry itself.
        // Moving that block below the hinge would then close a circle of parents.
        if (std::ranges::any_of(carried, isHolding)) continue;  // two hinges arm to arm: the first one carries the other
        for (const Ref<WorldBlockObject>& block : carried) {
            const Ref<WorldBlockObject> holder = block->object().parent()->GetInParents<WorldBlockObject>();
            // A carried block that hangs below another carried block moves along with it and stays
            // there. If the hinge carries B and C, and C is below B, just B gets a new parent.
            if (!Contains(carried, holder)) block->object().SetParent(&hinge.rigid->object());
        }
    }
    // A second loop, because the connections are to be made when the moves for the whole group are
    // done.
    for (const WorldBlockObject& block : LiveList(objects))
        if (block.connectionInfo && block.connectionInfo->AddPhysicsConnection()) isAddedPhysicsConnection = true;
}

void WorldBlockGroup::EnablePhysics(bool p_enable) {
    WorldBlockObject::EnablePhysics(p_enable);
    for (WorldBlockObject& block : LiveList(objects)) block.EnablePhysics(p_enable);
}

WorldComponentFilter& WorldBlockGroup::AddComponentFilter(bool p_autoFilter) {
    auto& filter = object().GetOrAdd<WorldComponentFilter>();
    filter.Init(this);
    if (p_autoFilter) filter.Filter(this, false);
    return filter;
}

// An existing controller is kept and looks for its control block and parts again, so references to
// it stay valid. A group without one becomes a machine here.
WorldVehicleController& WorldBlockGroup::ReloadVehicleController() {
    if (vehicleController) {
        vehicleController->SetControlBlock(vehicleController->AutoFindControlBlock());
        vehicleController->ReloadParts();
    } else {
        vehicleController = &object().GetOrAdd<WorldVehicleController>();
        vehicleController->Init(*this, nullptr);
    }
    return *vehicleController;
}

void WorldBlockGroup::ActivateVehicle(const Ref<WorldBlockObject>& p_controlBlock, bool p_characterInsideCockpit) {
    if (vehicleController) vehicleController->ActivateVehicle(p_controlBlock, p_characterInsideCockpit);
}

void WorldBlockGroup::ReloadVehicleParts() {
    if (vehicleController) vehicleController->ReloadParts();
}

void WorldBlockGroup::RemoveVehicleController() {
    if (vehicleController) vehicleController->CallDestroy();
    // With the reference gone, the next ReloadVehicleController runs Init again instead of
    // reloading parts.
    vehicleController = nullptr;
}

// A tap on a child counts for the group first. The controller then learns which block it was.
void WorldBlockGroup::EventOnSelect(WorldBlockObject& p_child, int p_selectAgain) {
    EventOnSelect(p_selectAgain);
    if (vehicleController) vehicleController->EventOnSelect(p_child, p_selectAgain);
}

// ---- The saved form

Ref<WorldBlockGroup> WorldBlockGroup::GenerateGroup(const std::string& p_json, const std::string& p_owner, const Ref<SceneObject>& p_parent,
                                                    bool p_buildPhysicsAndMachine) {
    // An empty text means that there is no group, and gives null without a warning.
    if (p_json.empty()) return nullptr;
    try {
        // Tested before parsing, so that no work goes into an overlong text. The catch below turns
        // the error into a warning and null.
        if (p_json.size() > MAX_SAVED_TEXT_LENGTH) throw DataError("it is too long");
        return GenerateGroup(ParseJson(p_json).As<Table>(), p_owner, p_parent, p_buildPhysicsAndMachine);
    } catch (const DataError& error) {
        DbLog::LogWarning(Text("Discarded a saved group of ", p_owner, ": ", error.what()));
        return nullptr;
    }
}

Ref<WorldBlockGroup> WorldBlockGroup::GenerateGroup(const Table& p_data, const std::string& p_owner, const Ref<SceneObject>& p_parent,
                                                    bool p_buildPhysicsAndMachine) {
    const Ref<WorldHandlerObject> registry = WorldHandlerObject::current();
    // The owner is given before Load runs, because LoadChild decides by it which items to admit.
    WorldBlockGroup& group = registry ? registry->GenerateGroup(p_owner) : GenerateGroup(p_owner);
    if (p_parent) group.object().SetParent(p_parent);
    // The caller gets a loaded group or null, and no half loaded one.
    return group.TryLoad([&] { group.Load(p_data, p_buildPhysicsAndMachine); }) ? &group : nullptr;
}

Table WorldBlockGroup::Save() const {
    Table data = WorldBlockObject::Save();
    Value::List children;
    for (const WorldBlockObject& block : LiveList(objects)) children.push_back(block.Save());
    // A group without blocks is saved without this key, and LoadChildren then sets up no bounds,
    // body or machine for it.
    if (!children.empty()) data[Key::OBJECTS] = std::move(children);
    return data;
}

void WorldBlockGroup::Load(const Table& p_data, bool p_buildPhysicsAndMachine) {
    WorldBlockObject::Load(p_data);
    LoadChildren(p_data, p_buildPhysicsAndMachine, true);
}

// Without p_clearObjects the saved blocks join those already in the group, and the connections and
// the mass cover both.
void WorldBlockGroup::LoadChildren(const Table& p_data, bool p_buildPhysicsAndMachine, bool p_clearObjects) {
    if (p_clearObjects) ClearObjects();
    if (p_data.Has(Key::OBJECTS)) {
        const Value::List& entries = p_data.Get<Value::List>(Key::OBJECTS);
        const bool isFinished = p_buildPhysicsAndMachine;  // what the player still works on may be larger
        // Thrown before the first block is created, though the old blocks may already be off the
        // list.
        if (isFinished && entries.size() > MAX_SAVED_OBJECTS) throw DataError("os has too many blocks");
        // EncapsulateBound skips blocks while there are no bounds, so these have to exist before
        // LoadChild.
        AddBound();
        AddRigid();
        Init();
        for (const Value& entry : entries) LoadChild(entry);
        // Needs the blocks in place, as it compares them in pairs, and comes before
        // AddPhysicsConnection, which works from the connections.
        ConnectNeighbors();
        if (p_buildPhysicsAndMachine) {
            CalculateCenterOfMass();
            AddPhysicsConnection();
            ReloadVehicleController();
        }
    }
    SwitchLayer(LayerHelper::LAYER_DYNAMIC_BUILDING);
}

// Whether the machine builder has the item in its lists. It does not have the gates of a course, for example, which ask players a question.
static bool IsForMachines(const Shared<ItemVO>& p_item) {
    // Both lists are looked up at the first call and kept for later ones.
    static const Shared<ListItemsVO> BLOCKS = Assets::Find<ListItemsVO>("Data/ListItemsVO/BuilderBlocks");
    static const Shared<ListItemsVO> PARTS = Assets::Find<ListItemsVO>("Data/ListItemsVO/BuilderParts");
    return Contains(BLOCKS->items, p_item) || Contains(PARTS->items, p_item);
}

// Creates only blocks, neither nested groups nor other items of the catalogue. Other players' machines consist of what the machine builder offers.
void WorldBlockGroup::LoadChild(const Value& p_entry) {
    const Table& data = p_entry.As<Table>();
    const Shared<ItemVO> item = ItemManager::GetItem(data.Get<std::string>(Key::ITEM_ID));
    const Ref<SceneObject> model = item ? item->modelTemplate() : nullptr;
    // An unknown item, or one whose model is no block, is left out, and the other entries still
    // load.
    if (!model || !model->Get<WorldBlockObject>()) return;
    if (owner != PlayerManager::userName() && !IsForMachines(item)) return;
    // Created below the group at once, so AddObject has no parent to change. It and
    // EncapsulateBound both ignore a null block.
    const Ref<WorldBlockObject> block = GenerateObject(data, owner, &object()).As<WorldBlockObject>();
    AddObject(block, true);
    EncapsulateBound(block);
}

void WorldBlockGroup::ConnectNeighbors() {
    constexpr float TOLERANCE = 0.25f;  // metres
    // Tests a pair once, as second starts behind first: 4 blocks make 6 tests, and 100 blocks make
    // 4950. A null first block ends its round at once.
    for (auto first = objects.begin(); first != objects.end(); ++first)
        for (auto second = first + 1; *first && second != objects.end(); ++second)
            if ((*first)->IsNeighborAndCanConnect(*second, TOLERANCE)) (*first)->AddNeighborConnection(*second, false);
}

}  // namespace game
