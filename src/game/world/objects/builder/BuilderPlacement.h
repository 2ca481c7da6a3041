#pragma once

#include <optional>
#include <vector>

#include "engine/maths/Quaternion.h"
#include "engine/physics/Physics.h"
#include "game/world/objects/WorldObject.h"

namespace game {

// Decides where an object stands that a player puts down, shifts, turns, stretches or copies: in the nearest place to the finger where it stands on
// something and in nothing. What kinds of things do differently follows from their WorldObjectBoundInfo:
//
//   blocks, parts of machines   fill cells of the grid
//   doors, star lifts           keep their size (isOnlyAllowMoveRotate), and line up with blocks, since their snapAnchor is a corner
//   furniture, plants, toys     keep their size, stand on whatever is under them, and leave the grid where it would put them into a neighbour.
//                               The snapAnchor of furniture is at its back
//   trophies                    hang on walls as well, since their groundAnchor is at their back
class BuilderPlacement {
public:
    float snapGrid;                  // the size of a cell in metres; 0 for no grid
    Vector3 gridOrigin;              // a corner of the grid
    std::optional<Bounds> platform;  // the floor of the machine builder

    // In a realm nothing stands on a machine, which would drive off. Where the finger is on one, the floor below it counts.
    Hit LookThroughMachine(const Hit& p_surface) const { return IsMachine(p_surface) ? FindBelow(p_surface.point) : p_surface; }

    // ---- Nothing is moved: each returns a position or a rotation for the object.
    Vector3 Snap(const WorldObject& p_object, const Vector3& p_position) const;  // to the grid, whatever is there
    Vector3 PutOn(const WorldObject& p_object, const Vector3& p_point, const Vector3& p_normal) const;
    // What is new and has a back turns that to a wall, or shows the player its front. Without p_toPlayer only what hangs is turned.
    Quaternion FindRotation(const WorldObject& p_object, const Vector3& p_point, const Vector3& p_normal,
                            const std::optional<Vector3>& p_toPlayer) const;
    // For an object that was turned, stretched or shifted to p_position. p_rest is what FindRest returned before; without it the object may float.
    Vector3 Settle(const WorldObject& p_object, const Vector3& p_position, const std::optional<float>& p_rest) const;
    std::optional<float> FindRest(const WorldObject& p_object) const;  // the height of what it stands on, if it does
    // The nearest place for a copy, first to the right, and preferably one that can be seen from the original.
    std::optional<Vector3> FindBeside(const WorldObject& p_original, const WorldObject& p_copy, const Vector3& p_right) const;

    // Whether an object would be below the platform, or so deep in the ground that neither of its ends looks out.
    bool IsCovered(const WorldObject& p_object, const Vector3& p_position) const;
    // Whether what keeps its size would stand in something. Blocks may reach a little into a plant.
    static bool IsStuck(const WorldObject& p_object, const Vector3& p_position);
    // Whether the other object stands on this one: planks may lie under blocks, and rugs under furniture, unless it would hide them.
    static bool LiesUnder(const WorldObject& p_object, const Vector3& p_position, const WorldObject& p_other);
    // Returns what reaches into the object's box at a place, also what may stand on it. p_reduction is subtracted from each half of its size.
    static std::vector<Ref<WorldObject>> FindInBox(const WorldObject& p_object, const Vector3& p_position, float p_reduction);

private:
    struct Target {
        Vector3 position;
        std::optional<Vector3> finger;  // which the object has to reach
        std::optional<float> height;    // of its lower end; without it, which needs a finger for blocks, the object stands on what is there
    };
    struct Offset {  // along an axis, from the wanted position
        float metres, cost;
    };
    Vector3 FindNearest(const WorldObject& p_object, const Target& p_target) const;
    std::vector<Offset> ListOffsets(const WorldObject& p_object, const Target& p_target, float Vector3::*p_axis) const;
    std::vector<float> ListHeights(const WorldObject& p_object, const Bounds& p_box, const Target& p_target) const;
    bool IsMachine(const Hit& p_hit) const { return !platform && p_hit && p_hit.collider->body(); }
    Hit FindBelow(const Vector3& p_point) const;
    bool IsSupported(const WorldObject& p_object, const Vector3& p_position) const;
    float FindFloor(const Bounds& p_box) const;
    float FindPlatform(const Bounds& p_box) const;
    float FindLayer(float p_height) const;  // the nearest one
    float HeightOnLayer(const WorldObject& p_object, float p_layer, float p_floor) const;
    float HeightOnFloor(const WorldObject& p_object, float p_floor) const;
    float Uncover(const WorldObject& p_object, const Vector3& p_position, float p_height) const;
};

}  // namespace game
