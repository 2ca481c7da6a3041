#pragma once

#include <string>

#include "game/character/CharacterUIHandler.h"
#include "game/pets/PetItems.h"

namespace game {

enum class Pet_PropItemType { NONE = 0, PET = 1, PET_BED = 2, PET_FOODBOWL = 3, DRONE = 51, DRONE_CHARGING_STATION = 52 };

// Furniture that a pet uses.
class PetPropItemBase : public Component {
    EXPOSE(PetPropItemBase, Component, propItemType, targetPetPos)
public:
    std::string id;
    Pet_PropItemType propItemType = Pet_PropItemType::NONE;
    Ref<SceneObject> targetPetPos;  // where a pet lies or stands at it

    void SetName(const std::string& p_name) { object().name = p_name; }
};

class PetPropBed : public PetPropItemBase {
    EXPOSE(PetPropBed, PetPropItemBase)
};

class PetPropFoodBowl : public PetPropItemBase {
    EXPOSE(PetPropFoodBowl, PetPropItemBase, foodSpawnPoint)
public:
    Ref<SceneObject> foodSpawnPoint;  // where food is placed
    Ref<SceneObject> spawnedFood;     // the food that was placed last

    void SpawnFoodInBowl(const Shared<PetFoodVO>& p_food) { SpawnAndGetFoodInBowl(p_food); }
    Ref<SceneObject> SpawnAndGetFoodInBowl(const Shared<PetFoodVO>& p_food);
};

// The name over a pet. It is not affected by the switch that shows all characters' names.
class PetUIHandler : public CharacterUIHandler {
    EXPOSE(PetUIHandler, CharacterUIHandler)
public:
    void AddEvents() override {}
    void RemoveEvents() override {}
};

}  // namespace game
