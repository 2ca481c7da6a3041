/*
 * Registers pet furniture and the pet's name display as components, and puts a copy of a food's
 * model at a bowl's spawn point.
 */
#include "game/pets/actor/PetProps.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(PetPropItemBase)
REGISTER(PetPropBed)
REGISTER(PetPropFoodBowl)
REGISTER(PetUIHandler)

Ref<SceneObject> PetPropFoodBowl::SpawnAndGetFoodInBowl(const Shared<PetFoodVO>& p_food) {
    const Ref<SceneObject> food = p_food ? p_food->modelTemplate() : nullptr;
    if (!food) return nullptr;
    return spawnedFood = &food->Instantiate(foodSpawnPoint->position(), {});
}

}  // namespace game
