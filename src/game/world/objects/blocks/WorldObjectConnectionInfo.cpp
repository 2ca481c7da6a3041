/*
 * Keeps the graph of touching blocks and the joints along its edges. Two neighbours share one
 * record, so a joint is made once, whichever side asks for it. Adding and removing can therefore
 * work on both lists, while the searches go from record to record to find what hangs together or
 * what a hinge swings. A joint is made only where the jointType of one of the blocks calls for it;
 * what stands on a hinge's arm is decided by where the bounds touch.
 */
#include "game/world/objects/blocks/WorldObjectConnectionInfo.h"

#include <algorithm>
#include <optional>

#include "engine/data/Find.h"
#include "engine/object/Register.h"
#include "game/world/objects/machines/MachinePowerParts.h"
#include "game/world/objects/machines/WorldComponentCockpit.h"
#include "game/world/objects/machines/WorldComponentKnee.h"
#include "game/world/objects/machines/WorldComponentWheel.h"

namespace game {

REGISTER(WorldObjectConnectionInfo)

// ---- WorldObjectNeighborConnection

static bool RequiresJoint(const Ref<WorldBlockObject>& p_block) {
    return p_block && p_block->connectionInfo && p_block->connectionInfo->jointType != ObjectJointType::NONE;
}

WorldObjectNeighborConnection::WorldObjectNeighborConnection(const Ref<WorldBlockObject>& p_object1, const Ref<WorldBlockObject>& p_object2,
                                                             bool p_createPhysicsLink)
    : object1(p_object1), object2(p_object2) {
    // If both blocks need a joint, the given order stays.
    if (!object1RequirePhysics() && object2RequirePhysics()) std::swap(object1, object2);
    if (p_createPhysicsLink) CreatePhysicsLink();
}

bool WorldObjectNeighborConnection::object1RequirePhysics() const { return RequiresJoint(object1); }
bool WorldObjectNeighborConnection::object2RequirePhysics() const { return RequiresJoint(object2); }

// The knee is looked for on the object that has the block's body, which need not be the block's
// own object.
static bool IsHinge(const WorldBlockObject& p_block) { return p_block.rigid && p_block.rigid->object().Get<WorldComponentKnee>(); }

// Returns the middle of the face that two blocks share. Neighbours may also meet at an edge, or have a gap between them.
static std::optional<Vector3> FindContact(const WorldBlockObject& p_one, const WorldBlockObject& p_other) {
    constexpr float GAP = 0.12f, EDGE = 0.1f;  // metres; thin blocks stand in the middle of their cell
    if (!p_one.boundInfo || !p_other.boundInfo) return std::nullopt;
    const Bounds one = p_one.boundInfo->GetWorldBounds(), other = p_other.boundInfo->GetWorldBounds();
    // Along an axis with a gap the size becomes negative: blocks from 0 to 1 and from 1.1 to 2.1
    // give -0.1, which GAP still accepts.
    const Bounds common{Max(one.min, other.min), Min(one.max, other.max)};
    const Vector3 size = common.size();
    // A shared face needs overlap on two axes. Unit cubes side by side give 0, 1 and 1 and pass;
    // cubes that meet at an edge give 0, 0 and 1 and do not.
    const bool isFace = std::min({size.x, size.y, size.z}) > -GAP && (size.x > EDGE) + (size.y > EDGE) + (size.z > EDGE) > 1;
    return isFace ? std::optional(common.center()) : std::nullopt;
}

// Whether a block stands on the arm of a hinge, and not beside it.
static bool IsOnArm(const WorldBlockObject& p_block, const WorldBlockObject& p_hinge) {
    constexpr float BELOW = 0.1f;  // metres
    const auto contact = IsHinge(p_hinge) ? FindContact(p_block, p_hinge) : std::nullopt;
    // Measured in the hinge's own space, so it works however the hinge is turned. With its top at
    // 0.5, a contact at height 0.5 is on the arm, and one at 0 is beside it. A contact exists only
    // if both blocks have bounds, so boundInfo is set here.
    return contact && p_hinge.object().ToLocal(*contact).y > p_hinge.boundInfo->bound.max.y - BELOW;
}

Ref<Joint> WorldObjectNeighborConnection::CreatePhysicsLink() {
    if (physicLink || !IsAllowPhysics()) return physicLink;
    const Ref<WorldBlockObject> holder = object1RequirePhysics() ? object1 : object2, partner = OtherThan(holder);
    physicLink = &holder->object().Add<FixedJoint>();
    // The bodies of wheels and hinges turn, and so does what arms carry. What stands beside them is joined to the body that carries it.
    const bool isTurning =
        partner->HasObjectComponent<WorldComponentWheel>() || IsHinge(*partner) || partner->object().parent() != holder->object().parent();
    // The search starts at the holder's parent, so it cannot return the holder's own body.
    physicLink->connectedBody = partner->rigid && !isTurning ? partner->rigid : holder->object().parent()->GetInParents<RigidBody>();
    return physicLink;
}

void WorldObjectNeighborConnection::DestroyPhysicsLink(bool p_calledByBreakForce) {
    // A joint that gave way to force is only forgotten here, not destroyed.
    if (physicLink && !p_calledByBreakForce) {
        physicLink->enabled = false;  // releases the bodies at once
        physicLink->Destroy();
    }
    physicLink = nullptr;
}

void WorldObjectNeighborConnection::CallDestroy() {
    DestroyPhysicsLink(false);
    // From now on Joins matches no block and OtherThan returns null, for whoever still has the
    // record.
    object1 = object2 = nullptr;
}

// ---- WorldObjectConnectionInfo

using NeighborConnection = WorldObjectConnectionInfo::Connection;

NeighborConnection WorldObjectConnectionInfo::GetNeighborConnection(const Ref<WorldBlockObject>& p_block) const {
    return FindWhere(neighbors, [&](const Connection& p_connection) { return p_connection->Joins(p_block); });
}

WorldBlockObject::Blocks WorldObjectConnectionInfo::GetAllConnectedObjects() const {
    WorldBlockObject::Blocks found{block()};
    // The start counts as visited, or its neighbours would lead back and list it twice.
    std::unordered_set<const WorldBlockObject*> visited{block().Get()};
    Flood(found, visited);
    return found;
}

WorldBlockObject::Blocks WorldObjectConnectionInfo::FindCarried() const {
    WorldBlockObject::Blocks carried;
    for (const Connection& connection : neighbors)
        if (const Ref<WorldBlockObject> next = connection->OtherThan(block()); next && IsOnArm(*next, *block())) carried.push_back(next);
    // The list grows during the walk, hence the index and the copied Ref: push_back may move the
    // entries.
    for (std::size_t i = 0; i < carried.size(); ++i) {  // adds what hangs on them
        const Ref<WorldBlockObject> one = carried[i];
        // Reaching the hinge means that the load is also fixed to its other side. If A stands on
        // the arm, and B touches both A and the hinge's side, the walk goes A, B, hinge, and
        // nothing is carried.
        if (one == block() || one->HasObjectComponent<WorldComponentCockpit>() || one->HasObjectComponent<WorldComponentController>()) return {};
        if (!one->connectionInfo) continue;
        for (const Connection& connection : one->connectionInfo->neighbors) {
            const Ref<WorldBlockObject> next = connection->OtherThan(one);
            // A block on an arm does not lead to the hinge below it. Otherwise the first carried
            // block would lead straight back to this hinge, and the result would be empty.
            if (!next || IsOnArm(*one, *next) || Contains(carried, next)) continue;
            if (FindContact(*one, *next)) carried.push_back(next);
        }
    }
    return carried;
}

void WorldObjectConnectionInfo::Flood(WorldBlockObject::Blocks& p_found, std::unordered_set<const WorldBlockObject*>& p_visited) const {
    for (const Connection& connection : neighbors) {
        const Ref<WorldBlockObject> next = connection->OtherThan(block());
        // Each block is followed once, so rings come to an end. A block without connection info is
        // found, but leads no further.
        if (!next || !p_visited.insert(next.Get()).second) continue;
        p_found.push_back(next);
        if (next->connectionInfo) next->connectionInfo->Flood(p_found, p_visited);
    }
}

NeighborConnection WorldObjectConnectionInfo::AddNeighbor(const Ref<WorldBlockObject>& p_block, bool p_createPhysicsLink) {
    if (!p_block) return nullptr;
    // A known pair gets no second record, and no joint either, even if p_createPhysicsLink is set.
    if (const Connection known = GetNeighborConnection(p_block)) return known;
    const Connection connection = std::make_shared<WorldObjectNeighborConnection>(block(), p_block, p_createPhysicsLink);
    neighbors.push_back(connection);
    // This overload only lists the finished record, so the two blocks do not call each other
    // without end.
    if (p_block->connectionInfo) p_block->connectionInfo->AddNeighbor(connection);
    return connection;
}

NeighborConnection WorldObjectConnectionInfo::AddNeighbor(const Connection& p_connection) {
    if (p_connection && !Contains(neighbors, p_connection)) neighbors.push_back(p_connection);
    return p_connection;
}

void WorldObjectConnectionInfo::RemoveNeighbor(const Ref<WorldBlockObject>& p_block, bool p_removeOtherConnection, bool p_destroyPhysicsLink) {
    RemoveNeighbor(GetNeighborConnection(p_block), p_removeOtherConnection, p_destroyPhysicsLink);
}

// The record is taken by value because DestroyAllConnections passes an entry of the very list that
// is erased from. A record that is not listed here is left alone, with its joint.
void WorldObjectConnectionInfo::RemoveNeighbor(Connection p_connection, bool p_removeOtherConnection, bool p_destroyPhysicsLink) {
    if (!p_connection || std::erase(neighbors, p_connection) == 0) return;
    // Has to be read before CallDestroy clears both ends.
    const Ref<WorldBlockObject> other = p_connection->OtherThan(block());
    if (p_removeOtherConnection && other && other->connectionInfo) std::erase(other->connectionInfo->neighbors, p_connection);
    if (p_destroyPhysicsLink) p_connection->CallDestroy();
}

// The loop ends because each call erases the last record. A null entry would never be erased;
// AddNeighbor keeps such entries out.
void WorldObjectConnectionInfo::DestroyAllConnections(bool p_removeOtherConnection) {
    while (!neighbors.empty()) RemoveNeighbor(neighbors.back(), p_removeOtherConnection, true);
}

bool WorldObjectConnectionInfo::AddPhysicsConnection() {
    bool hasJoint = false;
    // The operator |= does not stop at the first success, so each connection is asked for its
    // joint.
    for (const Connection& connection : neighbors) hasJoint |= bool(connection->CreatePhysicsLink());
    return hasJoint;
}

void WorldObjectConnectionInfo::CallDestroy() {
    DestroyAllConnections(true);
    WorldObjectMetaInfo::CallDestroy();
}

}  // namespace game
