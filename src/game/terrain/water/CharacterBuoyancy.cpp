#include "game/terrain/water/CharacterBuoyancy.h"

#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"
#include "game/terrain/water/WaterBody.h"

namespace game {

REGISTER(CharacterBuoyancy)

void CharacterBuoyancy::Init() {
    if (isInit) return;
    if (!locomotion) locomotion = object().Get<CharacterLocomotion>();
    Buoyancy::Init();
}

void CharacterBuoyancy::OnPhysicsStep() {
    if (locomotion) OnChangeWaterStatus();
    if (!locomotion || locomotion->isInWater) Buoyancy::OnPhysicsStep();
    if (locomotion) waterDeep = locomotion->waterDeep;
}

void CharacterBuoyancy::OnChangeWaterStatus() {
    if (!locomotion || locomotion->isInWater == HasToSwim()) return;
    locomotion->SetInWater(!locomotion->isInWater);
    if (!locomotion->isInWater) return;
    locomotion->SetWaterSurfaceY(waterBody->waterSurfaceY);
    locomotion->waterDeep = 0;  // after a fast fall, too, swimmers float with their heads above the water
}

// Returns whether the character swims. It wades until the water is chest-deep, and swims until its feet reach the ground in slightly shallower water.
bool CharacterBuoyancy::HasToSwim() const {
    constexpr float CHEST = 1.05f, WAIST = 0.85f;
    if (!isInWater || !waterBody) return isInWater && locomotion->isInWater;  // during the delay after leaving the water
    const float depth = waterBody->waterSurfaceY - object().position().y;
    const bool isStanding = locomotion->isGrounded || locomotion->isOnVehicle;  // the ground check does not see the player's own machine
    return locomotion->isInWater ? depth > WAIST || !isStanding : depth > CHEST;
}

}  // namespace game
