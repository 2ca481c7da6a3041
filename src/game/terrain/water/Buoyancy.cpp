/*
 * Lets a rigid body float by pushing up at sample points in its collider, each according to its
 * depth below the surface. Init creates the points once, merges them down to a limit and shares
 * the buoyancy among them. Triggers set the water body that OnPhysicsStep asks for the surface.
 * _isInWater changes at once, while isInWater follows with a delay when the object leaves.
 */
#include "game/terrain/water/Buoyancy.h"

#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/terrain/water/WaterBody.h"

namespace game {

REGISTER(Buoyancy)

namespace {

constexpr float LEAVING_SECONDS = 0.5f;  // a delay, so that a wave does not count as leaving the water

// Compares each pair, starting from the first two points, so there must be at least two. The first
// index is always the smaller one, which WeldPoints needs.
std::pair<std::size_t, std::size_t> FindClosestPoints(const std::vector<Vector3>& p_points) {
    std::pair<std::size_t, std::size_t> closest{0, 1};
    for (std::size_t i = 0; i < p_points.size(); ++i)
        for (std::size_t j = i + 1; j < p_points.size(); ++j)
            if (Distance(p_points[i], p_points[j]) < Distance(p_points[closest.first], p_points[closest.second])) closest = {i, j};
    return closest;
}

// Merges the two closest points until the target count is reached.
void WeldPoints(std::vector<Vector3>& p_points, std::size_t p_target) {
    // A target of 0 or 1 switches merging off. With 8 points and a target of 5, three merges
    // follow.
    if (p_target <= 1) return;
    while (p_points.size() > std::max<std::size_t>(p_target, 2)) {
        const auto [first, second] = FindClosestPoints(p_points);
        const Vector3 middle = (p_points[first] + p_points[second]) / 2;
        // The larger index is erased first, since erasing the smaller one would shift it.
        p_points.erase(p_points.begin() + second);
        p_points.erase(p_points.begin() + first);
        p_points.push_back(middle);
    }
}

// Returns whether a point is inside a mesh, which is the case if rays from all six sides hit the collider before they reach it.
bool PointIsInsideMeshCollider(const Collider& p_collider, const Vector3& p_point) {
    constexpr float FAR = 1000;
    // One ray that gets through proves the point to be outside. A hollow that is covered on all
    // six sides still counts as inside.
    for (const Vector3& axis : {Vector3::UP, Vector3::RIGHT, Vector3::FORWARD})
        for (const Vector3& direction : {axis, -axis})
            if (!p_collider.Meet({p_point - direction * FAR, direction}, FAR)) return false;
    return true;
}

Vector3 GetNormal(const Vector3& p_a, const Vector3& p_b, const Vector3& p_c) { return Cross(p_b - p_a, p_c - p_a).normalized(); }

}  // namespace

void Buoyancy::OnStart() {
    if (isAutoInit) Init();
}

void Buoyancy::Init() {
    // The flag is set before the work, because UpdateDensity and UpdateMassUnit call Init again
    // and would otherwise recurse without end.
    if (std::exchange(isInit, true)) return;
    if (!object().Get<Collider>()) {
        const Ref<MeshRenderer> seen = object().Get<MeshRenderer>();
        MeshCollider& added = object().Add<MeshCollider>();
        added.isConvex = true;
        if (seen && seen->mesh) added.SetMesh(*seen->mesh);
        DbLog::LogWarning(Text(object().name, " had no collider to float with, a mesh collider was added"));
    }
    rigid = object().Get<RigidBody>();
    if (!rigid) {
        rigid = &object().Add<RigidBody>();
        DbLog::LogWarning(Text(object().name, " had no rigid body to float with, one was added"));
    }
    // The order matters: the force is divided by the number of points, which has to be final by
    // then.
    SliceIntoVoxels();
    WeldPoints(voxels, voxelsLimit);
    UpdateDensity(density);
    _isInWater = isInWater = false;
}

void Buoyancy::SliceIntoVoxels() {
    const Collider& collider = *object().Get<Collider>();
    const Bounds box = collider.BoundsAt({}, {});
    const Vector3 size = box.size(), cell = size / slicesPerAxis;
    // Half the shortest edge of a cell. A box of (4, 2, 6) with 2 slices has cells of (2, 1, 3),
    // which gives 0.5.
    voxelHalfHeight = std::min({size.x, size.y, size.z}) / (2 * slicesPerAxis);

    voxels.clear();
    // Takes the centre of each cell and divides by the object's scale, so that ToWorld can apply
    // it again. With 2 slices, a box from -1 to 1 and a scale of 2, the centres -0.5 and 0.5
    // become -0.25 and 0.25.
    for (int x = 0; x < slicesPerAxis; ++x)
        for (int y = 0; y < slicesPerAxis; ++y)
            for (int z = 0; z < slicesPerAxis; ++z) voxels.push_back(Divide(box.min + Scale(cell, {x + 0.5f, y + 0.5f, z + 0.5f}), object().scale()));

    const Ref<MeshCollider> mesh = object().Get<MeshCollider>();
    if (!mesh || !isConcave) return;
    const bool wasConvex = mesh->isConvex;
    // A convex shape would fill the hollows that this test has to find, so the flag is off during
    // the test only.
    mesh->isConvex = false;
    std::erase_if(voxels, [&](const Vector3& p_voxel) { return !PointIsInsideMeshCollider(*mesh, object().ToWorld(p_voxel)); });
    mesh->isConvex = wasConvex;
    // At least one point has to remain, as the force is divided by their number.
    if (voxels.empty()) voxels = {Divide(box.center(), object().scale())};
}

void Buoyancy::UpdateDensity(float p_density) {
    Init();
    density = p_density;
    UpdateMassUnit(1);
}

void Buoyancy::UpdateMassUnit(float p_scale) {
    Init();
    // Mass by density is the volume, and the weight of that much water is shared evenly. With mass
    // 500, density 250 and 8 points, each carries an eighth of the buoyancy of volume 2. A p_scale
    // of 2 halves the force. Neither factor may be zero.
    localArchimedesForce = rigid->mass / (density * p_scale) * std::abs(Physics::gravity.y) * WATER_DENSITY / voxels.size();
}

// If isInWater is still set and no trigger follows, OnPhysicsStep finds no water body and calls
// LeaveWater.
void Buoyancy::OnEnable() {
    waterBody = nullptr;
    _isInWater = isInWater;  // restarts the delay if it was disabled while leaving the water
}

void Buoyancy::OnTriggerBegin(Collider& p_other) {
    if (p_other.object().layer != LayerHelper::LAYER_WATER) return;
    const Ref<WaterBody> entered = p_other.object().Get<WaterBody>();
    if (!entered) return;
    waterBody = entered;
    _isInWater = isInWater = true;
    // A delayed change that is still waiting would report the status once more.
    StopRoutine("ChangeWaterInOutStatus");
    OnChangeWaterStatus();
}

void Buoyancy::OnTriggerEnd(Collider& p_other) {
    if (waterBody && &waterBody->object() == &p_other.object()) LeaveWater();  // it may have entered another water body meanwhile
}

// OnChangeWaterStatus is called twice, now with isInWater unchanged and again after the delay.
void Buoyancy::LeaveWater() {
    waterBody = nullptr;
    _isInWater = false;
    StopRoutine("ChangeWaterInOutStatus");
    StartRoutine(ChangeWaterInOutStatus(LEAVING_SECONDS));
    OnChangeWaterStatus();
}

Routine Buoyancy::ChangeWaterInOutStatus(float p_wait) {
    co_await Seconds(p_wait);
    isInWater = _isInWater;
    OnChangeWaterStatus();
}

void Buoyancy::OnPhysicsStep() {
    if (!waterBody) {
        // LeaveWater resets _isInWater, so this happens once and not in each step.
        if (_isInWater) LeaveWater();  // the water has been destroyed
        return;
    }
    const auto levelAt = [this](const Vector3& p_point) { return waterBody->GetOffsetByPosition(p_point) + Vector3::UP * waterDeep; };
    Vector3 direction = Vector3::UP;
    if (voxels.size() >= 3) {
        const Vector3 a = levelAt(object().ToWorld(voxels[0])), b = levelAt(object().ToWorld(voxels[1])), c = levelAt(object().ToWorld(voxels[2]));
        // Tilts the push towards the normal of the water surface under three points. A
        // waveVelocity of 0 leaves it upright.
        direction = (GetNormal(a, b, c) * waveVelocity + Vector3::UP).normalized();
    }
    for (const Vector3& voxel : voxels) {
        const Vector3 point = object().ToWorld(voxel);
        const float level = levelAt(point).y;
        if (point.y - voxelHalfHeight >= level) continue;
        // The submerged part of the point's cell. With a half height of 0.5, a point at the
        // surface gives 0.5, and one 0.5 below it gives 1.
        const float sunk = std::clamp((level - point.y) / (2 * voxelHalfHeight) + 0.5f, 0.f, 1.f);
        // The root makes the force rise quickly at first: half submerged already gives about 71
        // percent. Damping acts against the velocity at each submerged point, so it grows with
        // their number.
        rigid->AddForceAt(rigid->VelocityAt(point) * (-DAMPFER * rigid->mass) + direction * (std::sqrt(sunk) * localArchimedesForce), point);
    }
}

}  // namespace game
