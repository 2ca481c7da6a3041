#include "game/terrain/VoxelTerrainGroundStick.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Renderer.h"
#include "game/core/LayerHelper.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/terrain/VoxelTerrainData.h"
#include "game/terrain/VoxelTerrainGrowth.h"
#include "game/terrain/WorldCoreObjectBase.h"

namespace game {

REGISTER(VoxelTerrainGroundStick)
REGISTER(VoxelTerrainPropStick)

static constexpr float FALLEN_TIME = 30;  // seconds until a fallen prop is removed

void VoxelTerrainGroundStick::Init() {
    if (!rigitbody) rigitbody = object().Get<RigidBody>();
    if (rigitbody) rigitbody->isKinematic = true;
    nextCheck = Clock::time();
}

// Not a repeated call: those are kept sorted, which is slow with the thousands of plants around a player.
void VoxelTerrainGroundStick::OnFrame() {
    if (!Clock::isPast(nextCheck)) return;
    nextCheck += timeBetweenCheck;
    Check();
}

void VoxelTerrainGroundStick::CallDispose(bool p_destroyObject) {
    for (const Ref<SceneObject>& point : std::exchange(stickPoints, {}))
        if (point) point->Destroy();
    if (p_destroyObject) object().Destroy();
    else Destroy();
}

void VoxelTerrainGroundStick::Check() {
    const Ref<VoxelTerrainControl> terrain = VoxelTerrainControl::instance;
    const auto isHeld = [&terrain](const Ref<SceneObject>& p_point) {
        return terrain->GetTerrainExactHeight(p_point->position()) >= p_point->position().y;
    };
    if (terrain && terrain->isTerrainDataLoaded() && std::ranges::none_of(stickPoints, isHeld)) Release();
}

void VoxelTerrainGroundStick::Release() {
    if (!rigitbody) return;
    rigitbody->isKinematic = false;
    enabled = false;
}

void VoxelTerrainPropStick::Check() {
    constexpr float LEAST_CHANGE = 0.01f;  // metres
    if (vanishes) HideUnderFloors();
    const auto thing = object().Get<WorldCoreObjectBase>();
    const Shared<WorldPropInfo> prop = thing ? thing->propInfo : nullptr;
    if (!prop || !prop->growth) return VoxelTerrainGroundStick::Check();
    const Ref<VoxelTerrainControl> terrain = VoxelTerrainControl::instance;
    if (!terrain || !terrain->isTerrainDataLoaded()) return;
    const Vector3 place = object().position();
    if (!prop->growth->HasRoomAt(*terrain->terrainData, place, prop->material)) return Release();
    const float height = terrain->GetTerrainExactHeight(place);
    if (std::abs(height - place.y) > LEAST_CHANGE) object().SetPosition({place.x, height, place.z});
}

// Plants would show through floors and rugs that players lay over them, and through machines, which are on the player's layer while they drive.
// Behind a machine on its way they would blink.
void VoxelTerrainPropStick::HideUnderFloors() {
    constexpr Vector3 HALF_SIZE{0.05f, 0.2f, 0.05f};
    constexpr float SLOW = 0.5f;  // metres per second
    const Vector3 middle = object().position() + Vector3::UP * HALF_SIZE.y;
    const auto things =
        Physics::FindInBox(middle, HALF_SIZE, {}, {LayerHelper::LAYER_DYNAMIC_BUILDING, LayerHelper::LAYER_MAIN_PLAYER}, Triggers::IGNORE);
    object().Get<Renderer>()->enabled = std::ranges::none_of(things, [](const Ref<Collider>& p_thing) {
        const bool isPlayer = p_thing->bodyObject().tag == LayerHelper::TAG_PLAYER;
        const Ref<RigidBody> body = p_thing->body();
        return !isPlayer && (!body || body->velocity.length() < SLOW);
    });
}

void VoxelTerrainPropStick::Release() {
    if (const auto thing = object().Get<WorldCoreObjectBase>()) thing->RemoveObjectInChunk(true);
    if (!vanishes) FallOver();
    CallDispose(vanishes);
}

// Lets the prop fall downhill. Its high mass prevents players from pushing it away.
void VoxelTerrainPropStick::FallOver() {
    object().Destroy(FALLEN_TIME);
    auto& body = object().Add<RigidBody>();
    body.mass = 200;
    const Vector3 downhill = -VoxelTerrainControl::instance->GetTerrainNormalV3(object().position()).flat();
    body.angularVelocity = Cross(Vector3::UP, downhill == Vector3() ? object().forward() : downhill).normalized() * 0.5f;
}

}  // namespace game
