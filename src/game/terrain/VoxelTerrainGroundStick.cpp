#include "game/terrain/VoxelTerrainGroundStick.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/physics/RigidBody.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/terrain/WorldCoreObjectBase.h"

namespace game {

REGISTER(VoxelTerrainGroundStick)

static constexpr float FALLEN_TIME = 30;  // in seconds, after which nothing is left

void VoxelTerrainGroundStick::OnEnable() { CallRepeatedly(timeBetweenCheck, timeBetweenCheck, Call<&VoxelTerrainGroundStick::Check>(this)); }
void VoxelTerrainGroundStick::OnDisable() { CancelCalls(); }

void VoxelTerrainGroundStick::Check() {
    const Ref<VoxelTerrainControl> terrain = VoxelTerrainControl::instance;
    const auto isHeld = [&terrain](const Ref<SceneObject>& p_point) {
        return terrain->GetTerrainExactHeight(p_point->position()) >= p_point->position().y;
    };
    if (terrain && std::none_of(stickPoints.begin(), stickPoints.end(), isHeld)) Release();
}

void VoxelTerrainGroundStick::Release() {
    if (const auto thing = object().Get<WorldCoreObjectBase>()) thing->RemoveObjectInChunk(true);
    if (!isAutoDestroyObjectWhenNotOnGround) Fall();
    object().Destroy(isAutoDestroyObjectWhenNotOnGround ? 0 : FALLEN_TIME);
    Destroy();
}

// Downhill, with a weight that nobody kicks away.
void VoxelTerrainGroundStick::Fall() {
    const bool hasBody = bool(object().Get<RigidBody>());
    auto& body = object().GetOrAdd<RigidBody>();
    if (!hasBody) body.mass = 200;
    body.isKinematic = false;
    const Vector3 downhill = -VoxelTerrainControl::instance->GetTerrainNormalV3(object().position()).flat();
    body.angularVelocity = Cross(Vector3::UP, downhill == Vector3() ? object().forward() : downhill).normalized() * 0.5f;
}

}  // namespace game
