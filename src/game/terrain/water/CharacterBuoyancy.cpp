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

void CharacterBuoyancy::OnChangeWaterStatus() {
    if (!locomotion) return;
    locomotion->SetInWater(isInWater);
    locomotion->SetWaterSurfaceY(waterBody ? waterBody->waterSurfaceY : 0);
}

void CharacterBuoyancy::OnPhysicsStep() {
    Buoyancy::OnPhysicsStep();
    if (locomotion) waterDeep = locomotion->waterDeep;
}

}  // namespace game
