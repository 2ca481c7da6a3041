#pragma once

#include "game/pets/actor/PetController.h"

namespace game {

// The locomotion of animals and drones, which reach any kind of target: their owner, a toy or a bed.
class KindLocomotion : public PetLocomotion {
    EXPOSE(KindLocomotion, PetLocomotion)
protected:
    bool isReached() const override { return true; }
};

// A pet that fetches as well as it has been trained. In the first two stages it comes back without the toy. In the third it circles the toy first and
// drops it on the way back, and in the fourth it still drops it at times.
class TrainedPetController : public PetController {
    EXPOSE(TrainedPetController, PetController)
public:
    void OnFetch(const PetActionVO& p_action) override;

protected:
    void OnToyPickedUp() override;
    virtual void OnToyReached() {}  // called when a pet reaches the toy and is trained to take it

private:
    int stage() const { return selectedActionData ? selectedActionData->currentStage : 0; }
    Routine FetchCoroutine();
    void LookBack();
    void MoveForward();
    void EventReachToy();
    Routine GoBackToOnwer();
    Routine CircleAroundBall();
};

}  // namespace game
