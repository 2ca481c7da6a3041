#include "game/world/objects/blocks/WorldObjectConnectionInfo.h"

#include "engine/data/Find.h"
#include "engine/object/Register.h"
#include "game/world/objects/blocks/WorldBlockGroup.h"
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
    if (!object1RequirePhysics() && object2RequirePhysics()) std::swap(object1, object2);
    if (p_createPhysicsLink) CreatePhysicsLink();
}

bool WorldObjectNeighborConnection::object1RequirePhysics() const { return RequiresJoint(object1); }
bool WorldObjectNeighborConnection::object2RequirePhysics() const { return RequiresJoint(object2); }

static bool IsHinge(const WorldBlockObject& p_block) { return p_block.rigid && p_block.rigid->object().Get<WorldComponentKnee>(); }

// Whether a block stands on the arm of a hinge, and not beside it.
static bool IsOnArm(const WorldBlockObject& p_block, const WorldBlockObject& p_hinge) {
    if (!IsHinge(p_hinge) || !p_hinge.boundInfo || !p_block.boundInfo) return false;
    const Bounds& box = p_hinge.boundInfo->bound;
    const Vector3 place = p_hinge.object().ToLocal(p_block.boundInfo->boundWorldCenter());
    return place.y > box.max.y && place.x > box.min.x && place.x < box.max.x && place.z > box.min.z && place.z < box.max.z;
}

// What an arm carries is joined to nothing else. The motor would work against the other joints, and the machine would leap.
Ref<Joint> WorldObjectNeighborConnection::CreatePhysicsLink() {
    if (physicLink || !IsAllowPhysics()) return physicLink;
    const Ref<WorldBlockObject> holder = object1RequirePhysics() ? object1 : object2, partner = OtherThan(holder);
    const bool isOnArm = IsOnArm(*holder, *partner);
    const Ref<RigidBody> partnersArm = isOnArm ? partner->rigid : RequiresJoint(partner) ? partner->connectionInfo->FindArm() : nullptr;
    if (holder->connectionInfo->FindArm() != partnersArm) return nullptr;
    physicLink = &holder->object().Add<FixedJoint>();
    // The bodies of wheels and hinges turn. What stands beside them is joined to the group's body.
    const bool isTurning = partner->HasObjectComponent<WorldComponentWheel>() || (IsHinge(*partner) && !isOnArm);
    physicLink->connectedBody = (partner->rigid && !isTurning) || !partner->groupParent ? partner->rigid : partner->groupParent->rigid;
    return physicLink;
}

void WorldObjectNeighborConnection::DestroyPhysicsLink(bool p_calledByBreakForce) {
    if (physicLink && !p_calledByBreakForce) {
        physicLink->enabled = false;  // releases the bodies at once
        physicLink->Destroy();
    }
    physicLink = nullptr;
}

void WorldObjectNeighborConnection::CallDestroy() {
    DestroyPhysicsLink(false);
    object1 = object2 = nullptr;
}

// ---- WorldObjectConnectionInfo

using NeighborConnection = WorldObjectConnectionInfo::Connection;

NeighborConnection WorldObjectConnectionInfo::GetNeighborConnection(const Ref<WorldBlockObject>& p_block) const {
    return FindWhere(neighbors, [&](const Connection& p_connection) { return p_connection->Joins(p_block); });
}

WorldBlockObject::Blocks WorldObjectConnectionInfo::GetAllConnectedObjects() const {
    WorldBlockObject::Blocks found{block()};
    std::unordered_set<const WorldBlockObject*> visited{block().Get()};
    Flood(found, visited);
    return found;
}

Ref<RigidBody> WorldObjectConnectionInfo::FindArm() const {
    std::unordered_set<const WorldBlockObject*> visited{block().Get()};
    return FindArm(visited);
}

Ref<RigidBody> WorldObjectConnectionInfo::FindArm(std::unordered_set<const WorldBlockObject*>& p_visited) const {
    for (const Connection& connection : neighbors)
        if (const Ref<WorldBlockObject> hinge = connection->OtherThan(block()); hinge && IsOnArm(*block(), *hinge)) return hinge->rigid;
    Ref<RigidBody> arm;
    for (const Connection& connection : neighbors) {
        const Ref<WorldBlockObject> next = connection->OtherThan(block());
        if (!RequiresJoint(next)) return nullptr;  // it is a part of the machine's body
        if (p_visited.insert(next.Get()).second && !arm) arm = next->connectionInfo->FindArm(p_visited);
    }
    return arm;
}

void WorldObjectConnectionInfo::Flood(WorldBlockObject::Blocks& p_found, std::unordered_set<const WorldBlockObject*>& p_visited) const {
    for (const Connection& connection : neighbors) {
        const Ref<WorldBlockObject> next = connection->OtherThan(block());
        if (!next || !p_visited.insert(next.Get()).second) continue;
        p_found.push_back(next);
        if (next->connectionInfo) next->connectionInfo->Flood(p_found, p_visited);
    }
}

NeighborConnection WorldObjectConnectionInfo::AddNeighbor(const Ref<WorldBlockObject>& p_block, bool p_createPhysicsLink) {
    if (!p_block) return nullptr;
    if (const Connection known = GetNeighborConnection(p_block)) return known;
    const Connection connection = std::make_shared<WorldObjectNeighborConnection>(block(), p_block, p_createPhysicsLink);
    neighbors.push_back(connection);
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

void WorldObjectConnectionInfo::RemoveNeighbor(Connection p_connection, bool p_removeOtherConnection, bool p_destroyPhysicsLink) {
    if (!p_connection || std::erase(neighbors, p_connection) == 0) return;
    const Ref<WorldBlockObject> other = p_connection->OtherThan(block());
    if (p_removeOtherConnection && other && other->connectionInfo) std::erase(other->connectionInfo->neighbors, p_connection);
    if (p_destroyPhysicsLink) p_connection->CallDestroy();
}

void WorldObjectConnectionInfo::DestroyAllConnections(bool p_removeOtherConnection) {
    while (!neighbors.empty()) RemoveNeighbor(neighbors.back(), p_removeOtherConnection, true);
}

bool WorldObjectConnectionInfo::AddPhysicsConnection() {
    bool hasJoint = false;
    for (const Connection& connection : neighbors) hasJoint |= bool(connection->CreatePhysicsLink());
    return hasJoint;
}

void WorldObjectConnectionInfo::CallDestroy() {
    DestroyAllConnections(true);
    WorldObjectMetaInfo::CallDestroy();
}

}  // namespace game
