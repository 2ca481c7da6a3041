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
    Ref<SceneObject> foodSpawnPoint;  // where food settles
    Ref<SceneObject> spawnedFood;     // the last one

    void SpawnFoodInBowl(const Shared<PetFoodVO>& p_food) { SpawnAndGetFoodInBowl(p_food); }
    Ref<SceneObject> SpawnAndGetFoodInBowl(const Shared<PetFoodVO>& p_food);
};

// The name over a pet. The switch that shows all characters' names leaves it alone.
class PetUIHandler : public CharacterUIHandler {
    EXPOSE(PetUIHandler, CharacterUIHandler)
public:
    void AddEvents() override {}
    void RemoveEvents() override {}
};

}  // namespace game
