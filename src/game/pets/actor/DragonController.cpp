#include "game/pets/actor/DragonController.h"

#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/CharacterLocomotion.h"
#include "game/pets/actor/ModelPetController.h"
#include "game/pets/actor/PetAIBehaviour.h"
#include "game/pets/actor/PetAnimatorController.h"
#include "game/pets/actor/PetProps.h"
#include "game/pets/actor/ThrownObject.h"
#include "game/world/WorldHelper.h"
#include "game/world/player/WorldHandlerPet.h"
#include "game/world/player/WorldPlayerController.h"

namespace game {

REGISTER(DragonLocomotion)
REGISTER(DragonController)

static constexpr float BOWL_RANGE = 5;
static constexpr Vector3 HAND{0, 2, 0.5f};  // where the owner lets go of food

void DragonController::LoadModel(const Shared<PetData>& p_record) {
    constexpr float SIZE = 0.75f;
    TrainedPetController::LoadModel(p_record);
    if (modelController && modelController->modelHolder) modelController->SetModelScale(Vector3::ONE * SIZE);
}

bool DragonController::CheckForPropItem(PetItemType p_itemType, Pet_PropItemType p_propType, const Ref<SceneObject>& p_from, float p_range) {
    const Vector3 middle = (p_from ? *p_from : object()).position();
    for (const Ref<Collider>& near : Physics::FindInSphere(middle, p_range, checkerLayer)) {
        const Ref<WorldObject> thing = WorldHelper::GetWorldObject(near, true);
        const Shared<PetItemVO> item = thing ? thing->itemVO.As<PetItemVO>() : nullptr;
        if (!item || item->petItemType != p_itemType) continue;
        currentPropItem = thing->object().Get<PetPropItemBase>();
        if (currentPropItem && currentPropItem->propItemType == p_propType) return true;
        currentPropItem = nullptr;
    }
    return false;
}

Ref<SceneObject> DragonController::FindBowl() {
    const bool isFound = CheckForPropItem(PetItemType::Furniture, Pet_PropItemType::PET_FOODBOWL, ownerTransform, BOWL_RANGE);
    return isFound ? &currentPropItem->object() : nullptr;
}

// ---- Throwing food

Ref<FoodController> DragonController::MakeFood(const PetFoodVO& p_food, const Ref<SceneObject>& p_bowl) const {
    const Ref<SceneObject> model = p_food.modelTemplate();
    if (!ownerTransform || !model) return nullptr;
    SceneObject& thrown = Templates::Find("Pets/ThrownFood")->Instantiate(ownerTransform->ToWorld(HAND), {});
    model->Instantiate(thrown);
    const Ref<FoodController> food = thrown.Get<FoodController>();
    food->SetFoodBowl(p_bowl);
    return food;
}

// Throws food ahead, or in an arc that ends in the bowl.
void DragonController::ThrowFood(FoodController& p_food, const Callback<void()>& p_onPickUp) const {
    constexpr Vector3 UPWARDS{0, 0.1f, 0};
    constexpr float FLIGHT = 0.8f;                         // seconds to the bowl
    p_food.object().SetPosition(FindThrowingPoint(HAND));  // the owner has turned meanwhile
    p_food.SetFoodBowlCheck(bool(p_food.foodBowl));
    if (!p_food.foodBowl) return p_food.Throw(ownerTransform->forward() + UPWARDS, 1, p_onPickUp);
    const Vector3 way = p_food.foodBowl->position() - p_food.object().position();
    p_food.rBody->drag = 0;
    p_food.Throw(way / FLIGHT - Physics::gravity * (FLIGHT / 2), p_food.rBody->mass, p_onPickUp);
}

namespace {

// Disables a player's control during a throw. The destructor restores it, even when the routine is stopped.
class Standstill {
public:
    Standstill(const DragonController& p_pet, const WorldPlayerController& p_player, const Ref<SceneObject>& p_towards)
        : pet(&p_pet), input(p_player.input()), motor(p_player.locomotion()) {
        if (input) input->LockControl(p_pet);
        if (motor) motor->StopMovement(true);
        if (motor && p_towards) p_player.TurnTowards(p_towards->position());
    }
    ~Standstill() {
        if (pet && input) input->LockControl(*pet, false);
        if (motor) motor->StopMovement(false);
    }
    Standstill(const Standstill&) = delete;

private:
    Ref<const DragonController> pet;
    Ref<CharacterBaseInput> input;
    Ref<CharacterLocomotion> motor;
};

}  // namespace

Routine DragonController::ThrowByHand(Ref<FoodController> p_food, Callback<void()> p_onPickUp, float p_seconds) {
    if (ownerPlayer) {
        if (!p_food->foodBowl) TurnOwnerAside();
        const Standstill standstill(*this, *ownerPlayer, p_food->foodBowl);
        if (const auto model = ownerPlayer->character ? ownerPlayer->character->modelController : nullptr) model->UnderThrow();
        co_await Seconds(p_seconds);
    }
    if (p_food && ownerTransform) ThrowFood(*p_food, p_onPickUp);
}

// ---- Eating

void DragonController::OnEat(const Shared<PetFoodData>& p_food, const Callback<void()>& p_onDone) {
    if (isEating) return;
    OnDoneEating = p_onDone;
    isEating = true;
    if (const Ref<WorldHandlerPet> realm = handler(); realm && isMe()) realm->SendPetCommand(*petData, PetActionDAO::EAT, p_food->id);
    StartRoutine(EatRoutine(p_food, FindBowl()));
}

Routine DragonController::EatRoutine(Shared<PetFoodData> p_food, Ref<SceneObject> p_bowl) {
    constexpr float PATIENCE = 15;    // seconds, for food that cannot be reached
    constexpr float INEXACTNESS = 1;  // metres between the places of a pet on two clients
    // Ends the meal in its destructor, even when another command stops the routine.
    struct Meal {
        DragonController& pet;
        Ref<FoodController> food;
        ~Meal() { pet.EndEating(food); }
    };
    Meal meal{*this, nullptr};  // before the first wait: a pet that is far away is called back in the same frame
    co_await EndOfFrame();
    meal.food = MakeFood(*p_food->petFoodVO, p_bowl);
    if (!meal.food) co_return;
    const Ref<FoodController> food = meal.food;
    food->SetOwner(&object());
    if (!isMe()) food->SetTriggerColliderRadius(INEXACTNESS);
    // The callback is a named variable, since GCC 12 destroys a braced temporary in a co_await expression twice, with all that it holds.
    const Callback<void()> onPickUp{this, [this, food, vo = p_food->petFoodVO] {
                                        if (food && food->foodBowl) StartRoutine(StayAtBowl());
                                        EatFood(food, vo);
                                    }};
    co_await StartRoutine(ThrowByHand(food, onPickUp, p_bowl ? 0.65f : 0.68f));
    co_await Seconds(1);
    if (food && !food->object().parent()) {
        ChangeActionAIState(PetAIActionState::DoingAction);
        ChangeAIState(PetAIState::following);
        SetLocomotionTarget(&food->object(), 0, false, StopTrigger::OTHER);
    }
    const double latest = Clock::timeIn(PATIENCE);
    co_await Until([this, latest] { return !isEating || Clock::isPast(latest); });
}

void DragonController::EatFood(const Ref<FoodController>& p_thrown, const Shared<PetFoodVO>& p_food) {
    if (!p_thrown || !modelController || !modelController->animator) return;
    ChangeAIState(PetAIState::following);
    SetLocomotionTarget(&p_thrown->object(), 1, false, StopTrigger::OTHER);
    if (locomotion) locomotion->StopMovement(false);
    PetAnimatorController& animator = *modelController->animator;
    animator.EatVfx(*p_food);
    animator.Eat({this, [this, p_thrown] {
                      if (p_thrown) EndEating(p_thrown);  // otherwise this meal was broken off, and the pet may be at the next one
                  }});
    if (!animator.foodHolder) return;
    // A bowl is placed in front of the pet, which bows its head to it. Other food is held in the mouth.
    const Vector3 place = p_food->mouthTransform.positionOffset;
    p_thrown->object().SetParent(place == Vector3() ? animator.foodHolder : Ref<SceneObject>(&object()));
    p_thrown->object().SetLocalPosition(place);
    p_thrown->object().SetLocalRotation(Quaternion::FromEuler(p_food->mouthTransform.rotationOffset));
}

void DragonController::EndEating(const Ref<FoodController>& p_thrown) {
    if (!std::exchange(isEating, false)) return;
    if (!isAtBowl) {
        ChangeActionAIState(PetAIActionState::NotDoingAction);
        ChangeAIState(PetAIState::following);
        FollowOwner(2);
    }
    if (p_thrown) p_thrown->object().Destroy();
    std::exchange(OnDoneEating, nullptr)();
}

// The pet lingers at its bowl once it has eaten, unless it gets a command.
Routine DragonController::StayAtBowl() {
    struct Stay {
        DragonController& pet;
        ~Stay() {
            pet.isAtBowl = false;
            pet.DelayedIdleState();
        }
    };
    isAtBowl = true;
    const Stay stay{*this};
    co_await Seconds(3);
}

void DragonController::DelayedIdleState() {
    ChangeAIState(PetAIState::idle);
    ChangeActionAIState(PetAIActionState::NotDoingAction);
    FollowOwner(2);
}

// ---- Dropped food

void DragonController::OnDropFood(const Shared<PetFoodData>& p_food) {
    if (std::exchange(isDroppingfood, true)) return;
    StartRoutine(DropRoutine(p_food, FindBowl()));
}

Routine DragonController::DropRoutine(Shared<PetFoodData> p_food, Ref<SceneObject> p_bowl) {
    struct Drop {
        DragonController& pet;
        ~Drop() { pet.isDroppingfood = false; }
    };
    const Drop drop{*this};
    co_await EndOfFrame();
    const Ref<FoodController> food = MakeFood(*p_food->petFoodVO, p_bowl);
    if (!food) co_return;
    food->SetOwner(ownerTransform);
    food->isDropOnly = true;
    const Callback<void()> onPickUp{food.Get(), [food] { food->object().Destroy(); }};
    co_await StartRoutine(ThrowByHand(food, onPickUp, 0.58f));
    co_await Seconds(1);
}

}  // namespace game
