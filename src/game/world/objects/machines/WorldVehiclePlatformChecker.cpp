/*
 * Answers ground and water questions for a machine from its lowest block. AddPlatformChecker has
 * to supply that block first. A ray cast from just above the block's foot measures the distance to
 * the ground, and the land and standing tests both read that shared, briefly cached distance.
 */
#include "game/world/objects/machines/WorldVehiclePlatformChecker.h"

#include "engine/object/Clock.h"
#include "engine/physics/Physics.h"
#include "game/core/LayerHelper.h"
#include "game/terrain/water/Buoyancy.h"

namespace game {

void WorldVehiclePlatformChecker::AddPlatformChecker(const Ref<SceneObject>& p_bottomObject, const Ref<Buoyancy>& p_buoyancy) {
    bottomObject = p_bottomObject;
    buoyancy = p_buoyancy || !bottomObject ? p_buoyancy : bottomObject->Get<Buoyancy>();
    isAddedBuoyancyAuto = isHasBuoyancy();
}

bool WorldVehiclePlatformChecker::CheckForLand() {
    constexpr float SECONDS_BETWEEN_TESTS = 0.15f, RAY_LENGTH = 5, GROUND_DISTANCE = 3;
    constexpr float INSIDE = 0.1f;  // above the block's foot, which may scrape along the ground
    if (!bottomObject) return false;
    // The negative start value makes the first call measure at once; later calls within 0.15 s
    // repeat the last answer without a ray.
    if (timerCheckLand >= 0 && Clock::realTime() - timerCheckLand <= SECONDS_BETWEEN_TESTS) return _isInLand;
    timerCheckLand = Clock::realTime();
    const Ray down{GetBottomPosition() + Vector3::UP * INSIDE, -Vector3::UP};
    const Hit hit = Physics::CastRay(down, RAY_LENGTH, LayerHelper::layerMaskMainGroundChecking, Triggers::IGNORE);
    groundDistance = hit ? Distance(hit.point, GetBottomPosition()) : RAY_LENGTH;
    return _isInLand = groundDistance < GROUND_DISTANCE;
}

bool WorldVehiclePlatformChecker::CheckForStanding() {
    constexpr float UNEVEN = 0.5f;  // metres of air below the lowest block, on a slope or a bump
    // CheckForLand runs first because it refreshes groundDistance: 0.4 m counts as standing, 0.8 m
    // only as near land.
    return CheckForLand() && groundDistance < UNEVEN;
}

bool WorldVehiclePlatformChecker::isInWater() const { return buoyancy && buoyancy->isInWater; }

void WorldVehiclePlatformChecker::Clear() {
    if (std::exchange(isAddedBuoyancyAuto, false) && buoyancy) buoyancy->Destroy();
    buoyancy = nullptr;
    bottomObject = nullptr;
}

}  // namespace game
