#pragma once

#include "game/pets/actor/PetController.h"

namespace game {

// Reaches a target wherever that is: its owner, a toy or a bed.
class KindLocomotion : public PetLocomotion {
    EXPOSE(KindLocomotion, PetLocomotion)
protected:
    bool isReached() const override { return true; }
};

// A pet that fetches as well as it has been trained. In the first two stages it comes back without the toy, in the third it circles it first and
// drops it on the way back, in the fourth it still does so at times.
class TrainedPetController : public PetController {
    EXPOSE(TrainedPetController, PetController)
public:
    void OnFetch(const PetActionVO& p_action) override;

protected:
    void OnToyPickedUp() override;
    virtual void OnToyReached() {}  // by one that dares to touch it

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
