#pragma once

#include "game/pets/actor/TrainedPetController.h"

namespace game {

class CharacterBaseInput;
class FoodController;

class DragonLocomotion : public KindLocomotion {
    EXPOSE(DragonLocomotion, KindLocomotion)
};

// An animal. It eats what its owner throws, out of a bowl if there is one, and finds its bed.
class DragonController : public TrainedPetController {
    EXPOSE(DragonController, TrainedPetController)
public:
    bool isDroppingfood = false;

    using PetController::LoadModel;
    void LoadModel(const Shared<PetData>& p_record) override;
    bool CheckForPropItem(PetItemType p_itemType, Pet_PropItemType p_propType, const Ref<SceneObject>& p_from, float p_range) override;
    using PetController::OnEat;
    void OnEat(const Shared<PetFoodData>& p_food, const Callback<void()>& p_onDone) override;
    void OnDropFood(const Shared<PetFoodData>& p_food) override;  // called instead of OnEat when the pet is full

private:
    Ref<SceneObject> FindBowl();
    Ref<FoodController> MakeFood(const PetFoodVO& p_food, const Ref<SceneObject>& p_bowl) const;
    void ThrowFood(FoodController& p_food, const Callback<void()>& p_onPickUp) const;
    Routine ThrowByHand(Ref<FoodController> p_food, Callback<void()> p_onPickUp, float p_seconds);

    Routine EatRoutine(Shared<PetFoodData> p_food, Ref<SceneObject> p_bowl);
    void EatFood(const Ref<FoodController>& p_thrown, const Shared<PetFoodVO>& p_food);
    void EndEating(const Ref<FoodController>& p_thrown);
    Routine StayAtBowl();
    void DelayedIdleState();
    Routine DropRoutine(Shared<PetFoodData> p_food, Ref<SceneObject> p_bowl);

    bool isAtBowl = false;  // from the first bite until a few seconds later
};

}  // namespace game
