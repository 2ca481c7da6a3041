#include "game/pets/actor/TrainedPetController.h"

#include <array>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/pets/actor/PetAIBehaviour.h"

namespace game {

REGISTER(KindLocomotion)
REGISTER(TrainedPetController)

static constexpr float BESIDE = 2;

void TrainedPetController::OnFetch(const PetActionVO&) {
    if (!selectedActionData) return;
    ThrowToy();
    if (fetchTargetTransform) StartRoutine(FetchCoroutine());
}

// The pet watches the toy fly, and then runs after it.
Routine TrainedPetController::FetchCoroutine() {
    co_await EndOfFrame();
    LookBack();
    co_await Seconds(3);
    MoveForward();
}

void TrainedPetController::LookBack() { SetLocomotionTarget(ownerTransform, BESIDE, false, StopTrigger::OWNER); }

void TrainedPetController::MoveForward() {
    static constexpr std::array DARES_NOT{0.75f, 0.5f, 0.35f};  // the part of the way to the toy that the pet leaves, by training stage
    const auto trained = static_cast<std::size_t>(stage());
    SetLocomotionTarget(fetchTargetTransform, GetStoppingDistance(trained < DARES_NOT.size() ? DARES_NOT[trained] : 0), false, StopTrigger::OTHER);
    ChangeAIState(PetAIState::following);
    if (locomotion) locomotion->OnReachTarget = {this, [this] { EventReachToy(); }};
}

void TrainedPetController::EventReachToy() {
    if (!isCarryingOut(FETCH)) return;
    if (stage() < 2) StartRoutine(GoBackToOnwer());
    else if (stage() == 2) StartRoutine(CircleAroundBall());
    else OnToyReached();
}

Routine TrainedPetController::GoBackToOnwer() {
    LookBack();
    ChangeAIState(PetAIState::following);
    co_await Seconds(2);
    if (locomotion)
        locomotion->OnReachTarget = {this, [this] {
                                         if (isCarryingOut(FETCH) && stage() <= 2) GiveUp();
                                     }};
}

Routine TrainedPetController::CircleAroundBall() {
    constexpr float RADIUS = 5, CLOSE = 0.5f, LONGEST = 4;
    co_await EndOfFrame();
    const Vector3 toy = fetchTargetTransform->position();
    for (const Vector3& direction : {Vector3{RADIUS, 0, 0}, Vector3{0, 0, RADIUS}, Vector3{-RADIUS, 0, 0}, Vector3{0, 0, -RADIUS}}) {
        SetDestination(toy + direction, 0);
        co_await Seconds(1);
        const double latest = Clock::timeIn(LONGEST);  // one of the points may lie inside a wall
        co_await Until([this, latest] { return !petAI || petAI->GetRemainingDistance() <= CLOSE || Clock::isPast(latest); });
    }
    SetLocomotionTarget(fetchTargetTransform, 0, false, StopTrigger::OTHER);
    if (locomotion) locomotion->OnReachTarget = {this, [this] { OnToyReached(); }};
}

void TrainedPetController::OnToyPickedUp() {
    constexpr float CARELESS = 0.25f;
    StopRoutines();  // it may have caught the toy while it still watched it, or on its way round it
    BringToy(stage() == 2 || (stage() == 3 && Random::Chance(CARELESS)));
}

}  // namespace game
