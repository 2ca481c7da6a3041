#pragma once

#include <memory>
#include <unordered_set>

#include "engine/physics/Joint.h"
#include "game/world/objects/blocks/WorldBlockObject.h"

namespace game {

enum class ObjectJointType { NONE, FIXED, HINGE, SPRING };  // all but NONE get a fixed joint
enum class ObjectConnectDirection { NONE = 0, UP = 1, DOWN = 2, LEFT = 4, RIGHT = 8, FORWARD = 16, BACKWARD = 32 };
constexpr int LastValueOf(ObjectConnectDirection) { return 32; }

// Two blocks that touch, and the joint between them if one of them needs it. Both blocks list the same record.
class WorldObjectNeighborConnection {
public:
    WorldObjectNeighborConnection(const Ref<WorldBlockObject>& p_object1, const Ref<WorldBlockObject>& p_object2, bool p_createPhysicsLink);

    Ref<WorldBlockObject> object1, object2;  // the first holds the joint
    Ref<Joint> physicLink;

    bool hasConnection() const { return object1 && object2; }
    bool hasPhysicsLink() const { return bool(physicLink); }
    bool object1RequirePhysics() const;
    bool object2RequirePhysics() const;
    bool physicsConnectionBroken() const { return !hasConnection() && (!physicLink || !physicLink->partner()); }
    bool IsAllowPhysics() const { return hasConnection() && (object1RequirePhysics() || object2RequirePhysics()); }
    bool Joins(const Ref<WorldBlockObject>& p_block) const { return p_block && (object1 == p_block || object2 == p_block); }
    Ref<WorldBlockObject> OtherThan(const Ref<WorldBlockObject>& p_block) const { return object1 == p_block ? object2 : object1; }

    Ref<Joint> CreatePhysicsLink();  // returns the existing joint if there is one; null when neither block needs one
    void DestroyPhysicsLink(bool p_calledByBreakForce);
    void CallDestroy();
};

// The connections of a block to its neighbours: they tell what hangs together, and tie blocks with a body of their own to the rest.
class WorldObjectConnectionInfo : public WorldObjectMetaInfo {
    EXPOSE(WorldObjectConnectionInfo, WorldObjectMetaInfo, jointType, allowNeighborDirections)
public:
    using Connection = Shared<WorldObjectNeighborConnection>;

    ObjectJointType jointType = ObjectJointType::NONE;
    std::vector<ObjectConnectDirection> allowNeighborDirections;
    std::vector<Connection> neighbors;

    bool IsNeighbor(const Ref<WorldBlockObject>& p_block) const { return GetNeighborConnection(p_block) != nullptr; }
    Connection GetNeighborConnection(const Ref<WorldBlockObject>& p_block) const;
    WorldBlockObject::Blocks GetAllConnectedObjects() const;  // depth first, from this block on
    WorldBlockObject::Blocks FindCarried() const;  // what the arm of this hinge swings: nothing that is joined to the hinge elsewhere, or steers

    Connection AddNeighbor(const Ref<WorldBlockObject>& p_block, bool p_createPhysicsLink);  // adds the connection to both blocks
    Connection AddNeighbor(const Connection& p_connection);
    void RemoveNeighbor(const Ref<WorldBlockObject>& p_block, bool p_removeOtherConnection, bool p_destroyPhysicsLink);
    void RemoveNeighbor(Connection p_connection, bool p_removeOtherConnection, bool p_destroyPhysicsLink);
    void DestroyAllConnections(bool p_removeOtherConnection);
    void ClearNeighbors() { neighbors.clear(); }  // the other blocks and the joints stay as they are
    bool AddPhysicsConnection();                  // returns whether any connection has a joint afterwards

    void CallDestroy() override;

private:
    Ref<WorldBlockObject> block() const { return mainObject.As<WorldBlockObject>(); }
    void Flood(WorldBlockObject::Blocks& p_found, std::unordered_set<const WorldBlockObject*>& p_visited) const;
};

}  // namespace game
