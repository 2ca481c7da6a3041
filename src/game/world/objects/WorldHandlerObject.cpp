/*
 * Gives ids to objects and seats and finds both again by id. New objects and clones pass through
 * NameIfOwn, which names those without an owner or of the local player and leaves the others as
 * they came. A seat's id usually begins with the id of its furniture, so a change of an object's
 * nId has to be followed by RenameSeats; NameIfOwn and TrackObject see to that. Both maps let a
 * later entry replace an earlier one with the same id, which is why removal by object or seat
 * first checks who holds the entry.
 */
#include "game/world/objects/WorldHandlerObject.h"

#include "engine/data/Find.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"
#include "game/core/DbLog.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerManager.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(WorldHandlerObject)

Ref<WorldHandlerObject> WorldHandlerObject::current() { return WorldController::instance ? WorldController::instance->handlerObject : nullptr; }

// Listens from the start, since seats register while the realm loads, long before AddEvents.
void WorldHandlerObject::Init(WorldController& p_controller) {
    WorldHandlerBase::Init(p_controller);
    inputControl = p_controller.inputControl;
    Listen(WorldEventId::LOAD_LOCK_POSITION, Call<&WorldHandlerObject::EventLoadLockPosition>(this));
}

void WorldHandlerObject::CallDestroy() {
    WorldHandlerBase::CallDestroy();
    allObjectIds.clear();
    allLockPositionIds.clear();
    objectUnderInput = objectOver = objectPress = objectSelect = nullptr;
    colliderUnderInput = nullptr;
    inputControl = nullptr;
}

// ---- Creating objects

static bool IsLocalOwner(const std::string& p_owner) { return p_owner.empty() || p_owner == PlayerManager::userName(); }

std::string WorldHandlerObject::GenerateRandomObjectId() {
    // With the counter at 7 this gives an id such as "player_7_5312".
    return Text(PlayerManager::userName(), "_", OBJECT_COUNTER, "_", Random::Int(100, 100000));
}

std::string WorldHandlerObject::GetNoOverlapUniqueId() const {
    constexpr int ROUNDS = 5, TRIES = 999;
    std::string id;
    for (int attempt = 0; attempt < ROUNDS * TRIES; ++attempt) {
        // True for the first attempt, so a new id always comes with a new counter value, and again
        // after every 999 ids that were taken.
        if (attempt % TRIES == 0) ++OBJECT_COUNTER;
        id = GenerateRandomObjectId();
        if (!allObjectIds.contains(id)) break;
    }
    return id;
}

Ref<WorldObject> WorldHandlerObject::GenerateObject(const Shared<ItemVO>& p_item, const std::string& p_owner) {
    return NameIfOwn(WorldObject::GenerateObject(p_item, p_owner));
}

Ref<WorldObject> WorldHandlerObject::CloneObject(const Ref<WorldObject>& p_source, const std::string& p_owner) {
    return NameIfOwn(WorldObject::CloneObject(p_source, p_owner));
}

Ref<WorldObject> WorldHandlerObject::NameIfOwn(const Ref<WorldObject>& p_object) {
    if (!p_object || !IsLocalOwner(p_object->owner)) return p_object;
    p_object->nId = GetNoOverlapUniqueId();
    std::string& name = p_object->object().name;
    // With the counter at 7, "Bench(Clone)" becomes "Bench_7". A name without "(Clone)" is kept
    // whole before the number is added.
    name = Text(name.substr(0, name.find("(Clone)")), "_", OBJECT_COUNTER);
    RenameSeats(*p_object);
    return p_object;
}

WorldBlockGroup& WorldHandlerObject::GenerateGroup(const std::string& p_owner) {
    WorldBlockGroup& group = WorldBlockGroup::GenerateGroup(p_owner);
    if (!IsLocalOwner(p_owner)) return group;
    // Groups do not go through GetNoOverlapUniqueId, so the counter is raised here. From 7 it goes
    // to 8, and the id ends in "_gp_8".
    group.nId = Text(PlayerManager::userName(), "_gp_", ++OBJECT_COUNTER);
    group.object().name = Text("BlockGroup_", OBJECT_COUNTER);
    return group;
}

void WorldHandlerObject::AddPooling(Ref<WorldObject> p_object) {
    if (!p_object) return;
    // The seats leave the map before the object is destroyed, including those of objects nested in
    // it.
    for (const Ref<WorldActionLockPosition>& seats : p_object->object().GetAllInChildren<WorldActionLockPosition>())
        for (const Shared<LockPositionData>& seat : seats->positions) RemoveTrackLockPosition(seat);
    p_object->SetActive(false);
    p_object->CallDestroy();
}

void WorldHandlerObject::AddGroupPooling(const Ref<WorldBlockGroup>& p_group) { AddPooling(p_group); }

// ---- Objects by id

void WorldHandlerObject::TrackObject(const Ref<WorldObject>& p_object) {
    if (!p_object) return;
    // Objects with an empty id would all share one entry, each replacing the one before.
    if (p_object->nId.empty()) return DbLog::LogWarning("Track object but empty nId: " + p_object->object().name);
    allObjectIds[p_object->nId] = p_object;
    RenameSeats(*p_object);
}

void WorldHandlerObject::RemoveTrackObject(const Ref<WorldObject>& p_object) {
    // The id may meanwhile belong to another object, whose entry has to stay.
    if (p_object && GetTrackObject(p_object->nId) == p_object) RemoveTrackObject(p_object->nId);
}

Ref<WorldObject> WorldHandlerObject::GetTrackObject(const std::string& p_id) const { return FindAt(allObjectIds, p_id); }

Ref<WorldObject> WorldHandlerObject::UpdateTrackObjectId(std::string p_oldId, const std::string& p_newId) {
    const Ref<WorldObject> tracked = GetTrackObject(p_oldId);
    if (!tracked) return nullptr;
    // Removed while the old id is still known; otherwise the object would remain in the map under
    // both ids.
    RemoveTrackObject(p_oldId);
    tracked->nId = p_newId;
    tracked->object().name = "block_" + p_newId;
    // Also renews the ids of the object's seats, which were built from the old id.
    TrackObject(tracked);
    return tracked;
}

// ---- Seats by id

// Returns a path such as "Main/Park/Bench1", without the root of the realm. It is the same for every player, and differs for two benches of one name.
static std::string PathInRealm(const SceneObject& p_object) {
    // The recursion stops at an object directly below the root. For Bench1 in Park in Main it
    // reaches Main, returns "Main", and appends "/Park" and "/Bench1" on the way back.
    const Ref<SceneObject> parent = p_object.parent();
    return parent && parent->parent() ? Text(PathInRealm(*parent), "/", p_object.name) : p_object.name;
}

static std::string MakeSeatId(SceneObject& p_container) {
    const SceneObject& holder = p_container.parent() ? *p_container.parent() : p_container;
    const Ref<WorldObject> furniture = holder.Get<WorldObject>();
    // Furniture with an id gives "player_7_5312_Seat1"; a bench that is part of the realm gives
    // "Main/Park/Bench1_Seat1".
    return Text(furniture && !furniture->nId.empty() ? furniture->nId : PathInRealm(holder), "_", p_container.name);
}

void WorldHandlerObject::TrackLockPosition(const Shared<LockPositionData>& p_seat) {
    if (!p_seat) return;
    if (p_seat->uniqueId.empty()) p_seat->uniqueId = MakeSeatId(*p_seat->lockContainer);
    allLockPositionIds[p_seat->uniqueId] = p_seat;
}

// Removes only the seat's own entry, since another seat may have taken over the id.
void WorldHandlerObject::RemoveTrackLockPosition(const Shared<LockPositionData>& p_seat) {
    if (p_seat && GetTrackLockPosition(p_seat->uniqueId) == p_seat) RemoveTrackLockPosition(p_seat->uniqueId);
}

Shared<LockPositionData> WorldHandlerObject::GetTrackLockPosition(const std::string& p_id) const {
    const auto found = allLockPositionIds.find(p_id);
    // A seat without its container counts as not found, even if its entry is still there.
    return found != allLockPositionIds.end() && found->second->lockContainer ? found->second : nullptr;
}

void WorldHandlerObject::RenameSeats(const WorldObject& p_object) {
    const Ref<WorldActionLockPosition> seats = p_object.object().Get<WorldActionLockPosition>();
    if (!seats) return;
    for (const Shared<LockPositionData>& seat : seats->positions) {
        // The order matters: the old entry is found by the old id, and TrackLockPosition makes a
        // new id only if the seat has none.
        RemoveTrackLockPosition(seat);
        seat->uniqueId.clear();
        TrackLockPosition(seat);
    }
}

void WorldHandlerObject::EventLoadLockPosition(const Shared<LockPositionData>& p_seat) { TrackLockPosition(p_seat); }

}  // namespace game
