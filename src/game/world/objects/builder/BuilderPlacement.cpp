#include "game/world/objects/builder/BuilderPlacement.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

#include "game/core/LayerHelper.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/WorldObjectPlayer.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"

namespace game {

static constexpr float TOUCH = 0.05f;     // metres by which neighbours may overlap
static constexpr float WALL = 0.1f;       // the normal of a wall points up by less
static constexpr float PLANKS = 0.1f;     // metres; planks and rugs are not higher
static constexpr float STEP = 0.2f;       // metres; a floor of planks on uneven ground may be that much higher
static constexpr float DEEPEST = 50;      // metres down to a floor
static constexpr float ROUNDING = 0.01f;  // metres; positions are stored in hundredths
static constexpr float NO_FLOOR = std::numeric_limits<float>::lowest();

// ---- What it is

static bool KeepsSize(const WorldObject& p_object) { return p_object.boundInfo->isOnlyAllowMoveRotate; }
static bool LinesUp(const WorldObject& p_object) { return !KeepsSize(p_object) || p_object.boundInfo->snapAnchor.x != 0; }
static bool HasBack(const WorldObject& p_object) { return !LinesUp(p_object) && p_object.boundInfo->snapAnchor.z < 0; }
// Returns the furniture, or whatever else keeps its size, that has its surface at a point.
static Ref<WorldObject> FindFurniture(const Vector3& p_point, const Vector3& p_normal) {
    const Hit hit = Physics::CastRay({p_point + p_normal * TOUCH, -p_normal}, 2 * TOUCH, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE);
    const Ref<WorldObject> thing = WorldHelper::GetWorldObject(hit.collider, true);
    return thing && thing->boundInfo && KeepsSize(*thing) ? thing : nullptr;
}
// Trophies hang on walls, but stand in front of furniture.
static bool HangsOn(const WorldObject& p_object, const Vector3& p_point, const Vector3& p_normal) {
    return p_object.boundInfo->groundAnchor != Vector3() && std::abs(p_normal.y) < WALL && !FindFurniture(p_point, p_normal);
}

static Bounds BoxAt(const WorldObject& p_object, const Vector3& p_position) {
    const Bounds box = p_object.boundInfo->GetWorldBounds();
    const Vector3 offset = p_position - p_object.object().position();
    return {box.min + offset, box.max + offset};
}
static Bounds Shrink(const Bounds& p_box) { return Bounds::Around(p_box.center(), Max(p_box.halfSize() - Vector3::ONE * TOUCH, {})); }

// ---- What is there

// Keeps an object out of the queries below, as long as this lives: nothing stands on itself.
class InHand {
public:
    explicit InHand(const WorldObject& p_object) : object(p_object.object()), layer(object.layer) {
        object.SetLayer(LayerHelper::LAYER_DRAG, SceneObject::Below::ACTIVE);
    }
    ~InHand() { object.SetLayer(layer, SceneObject::Below::ACTIVE); }
    InHand(const InHand&) = delete;

private:
    SceneObject& object;
    const int layer;
};

static float FindTerrain(const Vector3& p_place) {
    const Ref<VoxelTerrainControl> terrain = VoxelTerrainControl::instance;
    return terrain ? terrain->GetMeshHeight(p_place) : NO_FLOOR;
}

Hit BuilderPlacement::FindBelow(const Vector3& p_point) const {
    Hit floor;
    for (const Hit& hit : Physics::CastRayAll({p_point, -Vector3::UP}, DEEPEST, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE))
        if (!IsMachine(hit) && (!floor || hit.distance < floor.distance)) floor = hit;
    return floor;
}

// Returns the height of the highest thing under a box, or of the ground under its middle.
float BuilderPlacement::FindFloor(const Bounds& p_box) const {
    constexpr float THIN = 0.01f;  // metres
    constexpr LayerMask THINGS{LayerHelper::LAYER_DEFAULT, LayerHelper::LAYER_BUILDING, LayerHelper::LAYER_DYNAMIC_BUILDING};
    const Vector3 half = Max(Shrink(p_box).halfSize(), Vector3::ONE * THIN), center = p_box.center();
    Ray down{{center.x, p_box.min.y + STEP, center.z}, -Vector3::UP};
    const auto cast = [&] { return Physics::CastBox(down, {half.x, THIN, half.z}, {}, DEEPEST, THINGS, Triggers::IGNORE); };
    Hit thing = cast();
    for (; IsMachine(thing); thing = cast()) down.origin.y = thing.point.y - THIN;
    return std::max({thing ? thing.point.y : NO_FLOOR, FindTerrain(center), FindPlatform(p_box)});
}

float BuilderPlacement::FindPlatform(const Bounds& p_box) const {
    const Bounds box = Shrink(p_box);
    return platform && platform->Intersects({{box.min.x, platform->min.y, box.min.z}, {box.max.x, platform->max.y, box.max.z}}) ? platform->max.y
                                                                                                                                : NO_FLOOR;
}

// Whether an object would take the place of another one of its size. Slopes, arches and decks are hollow in the middle, so that a query there misses
// them.
static bool FillSameBox(const WorldObjectBoundInfo& p_own, const Vector3& p_center, const WorldObjectBoundInfo& p_other) {
    constexpr float TOLERANCE = 0.01f;                                                              // metres
    const Bounds middle = Bounds::Around(p_other.bound.center(), p_other.bound.halfSize() * 0.9f);  // neighbours may be half a block away
    return Distance(p_own.boundScaledSize, p_other.boundScaledSize) < TOLERANCE && middle.Contains(p_other.object().ToLocal(p_center));
}

std::vector<Ref<WorldObject>> BuilderPlacement::FindInBox(const WorldObject& p_object, const Vector3& p_position, float p_reduction) {
    constexpr float LEAST_HALF = 0.005f;
    const WorldObjectBoundInfo& bounds = *p_object.boundInfo;
    const SceneObject& object = p_object.object();
    const Vector3 center = p_position + object.VectorToWorld(bounds.bound.center());
    const Vector3 halfSize = Max(bounds.halfBoundScaledSize - Vector3::ONE * p_reduction, Vector3::ONE * LEAST_HALF);
    const Ref<WorldActionLockPosition> seats = object.Get<WorldActionLockPosition>();  // whoever sits on it comes along
    std::vector<Ref<WorldObject>> found;
    for (const Ref<Collider>& collider :
         Physics::FindInBox(center, halfSize, object.rotation(), LayerHelper::layerMaskWorldBuilderOverlap, Triggers::IGNORE)) {
        const Ref<WorldObject> other = WorldHelper::GetWorldObject(collider, true);
        if (!other || other.Get() == &p_object || (seats && seats->IsTakenBy(other->object()))) continue;
        if (other->boundInfo || other.As<WorldObjectPlayer>()) found.push_back(other);
    }
    for (const Ref<Collider>& collider :
         Physics::FindInBox(center, bounds.halfBoundScaledSize, object.rotation(), LayerHelper::layerMaskWorldBuilderOverlap, Triggers::IGNORE)) {
        const Ref<WorldObject> other = WorldHelper::GetWorldObject(collider, true);
        if (other && other.Get() != &p_object && other->boundInfo && FillSameBox(bounds, center, *other->boundInfo)) found.push_back(other);
    }
    return found;
}

// ---- The nearest place

Vector3 BuilderPlacement::Snap(const WorldObject& p_object, const Vector3& p_position) const {
    const Vector3 place = p_position - gridOrigin;
    return gridOrigin + (p_object.boundInfo ? p_object.boundInfo->GetSnapToGrid(place, snapGrid) : WorldHelper::SnapVector(place, snapGrid));
}

float BuilderPlacement::FindLayer(float p_height) const { return gridOrigin.y + WorldHelper::SnapNumber(p_height - gridOrigin.y, snapGrid); }

// Returns the height of an object's lower end at a layer of the grid with a floor above it. What would be buried between two layers lies on the
// floor: planks are thin, and a star lift has a pad at its foot. A door keeps to the layer of its wall.
float BuilderPlacement::HeightOnLayer(const WorldObject& p_object, float p_layer, float p_floor) const {
    constexpr float PAD = 0.3f;  // metres
    const float size = p_object.boundInfo->GetWorldBounds().size().y;
    const bool isDoor = KeepsSize(p_object) && p_object.boundInfo->boundScaledSize.z < snapGrid;
    const float deepest = isDoor ? size : KeepsSize(p_object) ? PAD : size - TOUCH;
    return p_floor - p_layer > deepest ? p_floor : p_layer;
}

// Returns the height of an object's lower end when it stands on a floor. A layer of the grid may lie above the floor by a quarter of a cell.
float BuilderPlacement::HeightOnFloor(const WorldObject& p_object, float p_floor) const {
    return LinesUp(p_object) ? HeightOnLayer(p_object, FindLayer(p_floor - snapGrid / 4), p_floor) : p_floor;
}

// Returns the heights at which an object's lower end may be at a place, the best one first.
std::vector<float> BuilderPlacement::ListHeights(const WorldObject& p_object, const Bounds& p_box, const Target& p_target) const {
    if (p_target.height) return {*p_target.height};
    const float floor = FindFloor(p_box);
    if (floor == NO_FLOOR) return {p_box.min.y};
    const float lowest = HeightOnFloor(p_object, floor);
    if (KeepsSize(p_object)) return {lowest};

    // A finger low on a wall puts a block onto the floor, and one higher up puts it there.
    const float atFinger = HeightOnLayer(p_object, FindLayer(p_box.min.y), floor);
    return p_target.finger->y < lowest + p_box.size().y ? std::vector{lowest, atFinger} : std::vector{atFinger};
}

// On the grid or beside a neighbour. What lines up with blocks takes the next line of the grid there, and all else rather leaves the grid.
std::vector<BuilderPlacement::Offset> BuilderPlacement::ListOffsets(const WorldObject& p_object, const Target& p_target,
                                                                    float Vector3::*p_axis) const {
    const bool isHanging = p_object.boundInfo->groundAnchor != Vector3() && p_target.height;
    if (isHanging && std::abs(p_object.object().forward().*p_axis) > ROUNDING) return {{0, 0}};  // the wall may be off the grid
    const Bounds box = BoxAt(p_object, p_target.position);
    const Vector3 snapped = Snap(p_object, p_target.position);
    const float toGrid = (snapped - p_target.position).*p_axis;
    std::vector<Offset> offsets{{toGrid, std::abs(toGrid)}};
    const auto add = [&](float p_metres, float p_cost) {
        const auto isSame = [&](const Offset& p_offset) { return std::abs(p_offset.metres - p_metres) < 0.01f; };
        if (std::ranges::none_of(offsets, isSame)) offsets.push_back({p_metres, std::abs(p_metres) + p_cost});
    };
    const bool isOnGrid = LinesUp(p_object) && snapGrid > 0;
    const auto addBeside = [&](float p_metres, float p_side) {
        const float steps = isOnGrid ? std::ceil((p_side * (p_metres - toGrid) - TOUCH) / snapGrid) : 0;
        if (isOnGrid) add(toGrid + p_side * steps * snapGrid, 0);
        else add(p_metres, snapGrid / 2);
    };
    if (isHanging) add(toGrid - snapGrid / 2, 0), add(toGrid + snapGrid / 2, 0);  // on the middle of a block
    if (isOnGrid) add(toGrid - snapGrid, 0), add(toGrid + snapGrid, 0);
    else add(0, snapGrid / 2);
    for (const Vector3& position : {p_target.position, snapped})
        for (const Ref<WorldObject>& other : FindInBox(p_object, position, TOUCH)) {
            if (!other->boundInfo) continue;  // players move on
            const Bounds theirs = other->boundInfo->GetWorldBounds();
            addBeside(theirs.min.*p_axis - box.max.*p_axis, -1), addBeside(theirs.max.*p_axis - box.min.*p_axis, 1);
        }
    return offsets;
}

bool BuilderPlacement::LiesUnder(const WorldObject& p_object, const Vector3& p_position, const WorldObject& p_other) {
    if (!p_other.boundInfo || LinesUp(p_object) != LinesUp(p_other)) return false;
    const Bounds own = BoxAt(p_object, p_position), middle = Shrink(own), other = p_other.boundInfo->GetWorldBounds();
    const bool isHidden = other.Contains(middle.min) && other.Contains(middle.max);
    return own.size().y <= PLANKS && other.size().y > PLANKS && std::abs(own.min.y - other.min.y) < STEP && !isHidden;
}

// Returns what an object would stand in. A floor of planks rises into the cells on it, and the foot of a rotor is wider than its box. The back of a
// chair is above its box, and in the way all the same. A floor that is put down or copied stops at a wall.
static std::vector<Ref<WorldObject>> FindObstacles(const WorldObject& p_object, const Vector3& p_position) {
    const Bounds own = BoxAt(p_object, p_position);
    const bool isOnPlanks = LinesUp(p_object) && own.size().y > PLANKS;
    std::vector<Ref<WorldObject>> found = BuilderPlacement::FindInBox(p_object, p_position, TOUCH);
    std::erase_if(found, [&](const Ref<WorldObject>& p_other) {
        if (!p_other->boundInfo) return false;  // a player
        const Bounds box = p_other->boundInfo->GetWorldBounds();
        const bool isRugUnderIt = KeepsSize(p_object) && BuilderPlacement::LiesUnder(p_object, p_position, *p_other);
        return (isOnPlanks && box.size().y <= PLANKS) || isRugUnderIt || (LinesUp(*p_other) && !box.Intersects(Shrink(own)));
    });
    return found;
}

// Whether nothing but players is in the way, who move on.
static bool HasRoom(const WorldObject& p_object, const Vector3& p_position) {
    return std::ranges::none_of(FindObstacles(p_object, p_position), [](const auto& p_other) { return bool(p_other->boundInfo); });
}

bool BuilderPlacement::IsStuck(const WorldObject& p_object, const Vector3& p_position) {
    return p_object.boundInfo && KeepsSize(p_object) && !HasRoom(p_object, p_position);
}

// Whether the middle of an object is above what it stands on, and not beside the table. On the very edge, one of two points is beside it.
bool BuilderPlacement::IsSupported(const WorldObject& p_object, const Vector3& p_position) const {
    constexpr float STEEPEST = 0.2f;  // metres
    const Bounds box = BoxAt(p_object, p_position);
    return std::ranges::all_of(std::array{-TOUCH, TOUCH}, [&](float p_aside) {
        return FindFloor(Bounds::Around(box.center() + Vector3{p_aside, 0, p_aside}, {0, box.halfSize().y, 0})) > box.min.y - STEEPEST;
    });
}

// Whether the middle of something that hangs is in front of its wall, and not on the edge of it.
static bool HasWallBehind(const WorldObject& p_object, const Vector3& p_position) {
    const SceneObject& object = p_object.object();
    const Vector3 center = BoxAt(p_object, p_position).center();
    return std::ranges::all_of(std::array{-TOUCH, TOUCH}, [&](float p_aside) {
        const Ray back{center + object.right() * p_aside, -object.forward()};
        return bool(Physics::CastRay(back, p_object.boundInfo->halfBoundScaledSize.z + TOUCH, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE));
    });
}

// Tries the lines of the grid and the places beside neighbours, the nearest first, and takes the first one with room. A block may also go up to two
// layers higher. Where there is no room, the player sees the object in a red frame where they want it.
Vector3 BuilderPlacement::FindNearest(const WorldObject& p_object, const Target& p_target) const {
    constexpr float REACH = 0.4f;  // metres from the finger
    struct Place {
        Vector3 position;
        float cost;
    };
    const auto isNear = [&](const Vector3& p_position) {
        if (!p_target.finger) return Distance(p_position.flat(), p_target.position.flat()) < snapGrid;
        const Bounds box = BoxAt(p_object, p_position);
        const bool isBesidePlatform = p_target.finger->y < FindPlatform(box) - TOUCH;
        return !isBesidePlatform && Distance(*p_target.finger, Min(Max(*p_target.finger, box.min), box.max)) < REACH;
    };
    std::vector<Place> places;
    const std::vector<Offset> ahead = ListOffsets(p_object, p_target, &Vector3::z);
    for (const Offset& x : ListOffsets(p_object, p_target, &Vector3::x))
        for (const Offset& z : ahead) {
            const Vector3 position = p_target.position + Vector3{x.metres, 0, z.metres};
            if (isNear(position)) places.push_back({position, std::hypot(x.cost, z.cost)});
        }
    std::ranges::stable_sort(places, {}, &Place::cost);
    const bool isOnFloor = KeepsSize(p_object) && !p_target.height, isPutOnWall = p_target.finger && p_target.height;
    const float lowest = isOnFloor && !LinesUp(p_object) ? FindFloor(BoxAt(p_object, p_target.position)) - STEP : NO_FLOOR;
    std::optional<Vector3> lastChoice;  // the floor beside a table, or half beside the wall
    for (int step = 0; step <= (KeepsSize(p_object) ? 0 : 2); ++step)
        for (const Place& place : places) {
            const Bounds box = BoxAt(p_object, place.position);
            for (const float height : ListHeights(p_object, box, p_target)) {
                const Vector3 position = place.position + Vector3::UP * (height - box.min.y + static_cast<float>(step) * snapGrid);
                if (!isNear(position) || (lastChoice && height < lowest)) continue;
                if (!HasRoom(p_object, position) || (isOnFloor && !IsSupported(p_object, position))) continue;
                if (height >= lowest && (!isPutOnWall || HasWallBehind(p_object, position))) return position;
                if (!lastChoice) lastChoice = position;
            }
        }
    if (lastChoice) return *lastChoice;
    const Vector3 snapped = Snap(p_object, p_target.position);
    const Vector3 wanted = LinesUp(p_object) ? Vector3{snapped.x, p_target.position.y, snapped.z} : p_target.position;
    const Bounds box = BoxAt(p_object, wanted);
    return wanted + Vector3::UP * (ListHeights(p_object, box, p_target)[0] - box.min.y);
}

// Whether the side of something is that of a floor of planks or a rug, and no wall.
static bool IsStep(const Vector3& p_point, const Vector3& p_normal) {
    const Vector3 inFront = p_point + p_normal * TOUCH, above = inFront + Vector3::UP * STEP;
    return Physics::CastRay({inFront, -Vector3::UP}, STEP, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE) &&
           !Physics::CastRay({above, -p_normal}, 2 * TOUCH, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE);
}

// What keeps its size stands on the floor in front of a wall, unless it hangs on it. A rug goes under the furniture that the finger touches.
Vector3 BuilderPlacement::PutOn(const WorldObject& p_object, const Vector3& p_point, const Vector3& p_normal) const {
    if (!p_object.boundInfo) return Snap(p_object, p_point);
    const InHand inHand(p_object);
    const bool isHanging = HangsOn(p_object, p_point, p_normal), isStanding = KeepsSize(p_object) && !isHanging;
    const bool isWall = p_normal.y < WALL && !(isStanding && IsStep(p_point, p_normal));
    const bool isRug = isStanding && !LinesUp(p_object) && p_object.boundInfo->GetWorldBounds().size().y <= PLANKS;
    const Ref<WorldObject> furniture = isRug ? FindFurniture(p_point, p_normal) : nullptr;
    const bool isInFront = isWall && (!furniture || LinesUp(*furniture));  // in front of doors, too
    Target target{p_object.boundInfo->AvoidHit(p_point, isStanding && !isInFront ? Vector3::UP : p_normal), p_point, {}};
    const float height = BoxAt(p_object, target.position).min.y;
    if (isHanging) target.height = height;
    if (isWall && !isHanging) {  // a tall block does not reach through the floor in front, either
        const Hit hit = FindBelow(p_point + p_normal * TOUCH);
        const float floor = hit ? hit.point.y : NO_FLOOR;
        if (isStanding && hit) target.finger->y = floor;
        target.position.y += isStanding ? target.finger->y - height : std::max(floor - height, 0.f);
    }
    return FindNearest(p_object, target);
}

static Vector3 QuarterTurn(const Vector3& p_direction) {
    return std::abs(p_direction.x) > std::abs(p_direction.z) ? Vector3{std::copysign(1.f, p_direction.x), 0, 0}
                                                             : Vector3{0, 0, std::copysign(1.f, p_direction.z)};
}

Quaternion BuilderPlacement::FindRotation(const WorldObject& p_object, const Vector3& p_point, const Vector3& p_normal,
                                          const std::optional<Vector3>& p_toPlayer) const {
    constexpr float AWAY = 0.3f;  // metres from the surface, and so above the planks of a floor
    if (p_object.boundInfo && HangsOn(p_object, p_point, p_normal)) return Quaternion::Looking(p_normal.flat());
    if (!p_object.boundInfo || !HasBack(p_object) || !p_toPlayer) return p_object.object().rotation();
    Vector3 front = *p_toPlayer;
    float nearest = snapGrid;
    for (const Vector3& side : {Vector3::RIGHT, -Vector3::RIGHT, Vector3::FORWARD, -Vector3::FORWARD}) {
        const Hit hit = Physics::CastRay({p_point + p_normal * AWAY, side}, nearest, LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE);
        const Ref<WorldObject> wall = WorldHelper::GetWorldObject(hit.collider, true);
        if (!wall || !wall->boundInfo || KeepsSize(*wall)) continue;
        nearest = hit.distance;
        front = -side;
    }
    return Quaternion::Looking(QuarterTurn(front));
}

// ---- Changes

std::optional<float> BuilderPlacement::FindRest(const WorldObject& p_object) const {
    constexpr float WIDEST_GAP = 0.2f;  // metres
    const InHand inHand(p_object);
    const Bounds box = p_object.boundInfo->GetWorldBounds();
    const float height = box.min.y, floor = FindFloor(box), gap = std::abs(HeightOnFloor(p_object, floor) - height);
    if (gap < (KeepsSize(p_object) ? WIDEST_GAP : ROUNDING)) return floor;
    if (KeepsSize(p_object)) return std::nullopt;
    // The floor is that below the middle: a beam can lie on a slope with one end, and a plank be level with the one beside it.
    const bool isOnSlope = height < floor + snapGrid - TOUCH;
    const bool isBetweenLayers = std::abs(FindLayer(height) - height) > ROUNDING;
    return isOnSlope || isBetweenLayers ? std::optional(height) : std::nullopt;
}

bool BuilderPlacement::IsCovered(const WorldObject& p_object, const Vector3& p_position) const {
    const Bounds box = BoxAt(p_object, p_position);
    if (const float floor = FindPlatform(box); floor != NO_FLOOR) return box.min.y < floor - TOUCH;
    const Vector3 center = box.center(), toEnd = Max(box.halfSize() - Vector3::ONE * (snapGrid / 2), {});
    float lowest = std::numeric_limits<float>::max();
    for (const float x : {-toEnd.x, toEnd.x})
        for (const float z : {-toEnd.z, toEnd.z}) lowest = std::min(lowest, FindTerrain(center + Vector3{x, 0, z}));
    return box.max.y < lowest + TOUCH;
}

// Returns the height of an object's lower end, or that of the floor if the object would be covered.
float BuilderPlacement::Uncover(const WorldObject& p_object, const Vector3& p_position, float p_height) const {
    const Bounds box = BoxAt(p_object, p_position);
    const bool isCovered = IsCovered(p_object, p_position + Vector3::UP * (p_height - box.min.y));
    return isCovered ? HeightOnFloor(p_object, FindFloor(box)) : p_height;
}

Vector3 BuilderPlacement::Settle(const WorldObject& p_object, const Vector3& p_position, const std::optional<float>& p_rest) const {
    constexpr float RISE = 0.1f;  // metres up which it can be shifted, besides STEP
    if (!p_object.boundInfo) return Snap(p_object, p_position);
    const InHand inHand(p_object);
    const Bounds box = BoxAt(p_object, p_position);
    if (!KeepsSize(p_object)) {
        const Vector3 snapped = Snap(p_object, p_position), place{snapped.x, p_position.y, snapped.z};
        const float height = p_rest ? HeightOnFloor(p_object, *p_rest) : FindLayer(box.min.y);
        return place + Vector3::UP * (Uncover(p_object, place, height) - box.min.y);
    }
    Target target{p_position, {}, {}};
    if (!p_rest) target.height = Uncover(p_object, p_position, LinesUp(p_object) ? FindLayer(box.min.y) : box.min.y);
    else target.position.y += *p_rest + RISE - box.min.y;
    return FindNearest(p_object, target);
}

std::optional<Vector3> BuilderPlacement::FindBeside(const WorldObject& p_original, const WorldObject& p_copy, const Vector3& p_right) const {
    constexpr float FARTHEST = 6, TALL = 1;  // metres
    const InHand inHand(p_original);
    const Vector3 right = QuarterTurn(p_right), ahead{-right.z, 0, right.x}, center = p_original.boundInfo->boundWorldCenter();
    const std::optional<float> rest = FindRest(p_original);
    const bool isHanging = p_copy.boundInfo->groundAnchor != Vector3() && !rest;
    const bool isTall = p_original.boundInfo->GetWorldBounds().size().y > TALL;  // hides what is behind it
    std::optional<Vector3> hidden;
    for (float away = snapGrid; away <= FARTHEST; away += snapGrid)
        for (const Vector3& direction : {right, -right, -ahead, ahead}) {
            if (isHanging && std::abs(Dot(direction, p_original.object().forward())) > 0.5f) continue;  // off the wall
            const Vector3 place = Settle(p_copy, p_original.object().position() + direction * away, rest);
            const Bounds box = BoxAt(p_copy, place);
            // A step of the machine builder's grid is shorter than most parts, and their colliders can be smaller than their boxes.
            if (Shrink(box).Intersects(p_original.boundInfo->GetWorldBounds()) || !FindObstacles(p_copy, place).empty()) continue;
            const bool isHidden =
                (isTall && direction == ahead) || Physics::CastLine(center, box.center(), LayerHelper::layerMaskWorldBuilder, Triggers::IGNORE);
            if (!isHidden) return place;
            if (!hidden) hidden = place;
        }
    return hidden;
}

}  // namespace game
