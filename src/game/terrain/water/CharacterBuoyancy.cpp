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
    locomotion->waterDeep = 0;  // however fast he has come in, he floats with his head above the water
}

// He wades until the water is up to his chest, and swims until his feet find ground that is a little less deep.
bool CharacterBuoyancy::HasToSwim() const {
    constexpr float CHEST = 1.05f, WAIST = 0.85f;
    if (!isInWater || !waterBody) return isInWater && locomotion->isInWater;  // for a moment after he has left it
    const float depth = waterBody->waterSurfaceY - object().position().y;
    return locomotion->isInWater ? depth > WAIST || !locomotion->isGrounded : depth > CHEST;
}

}  // namespace game
