#pragma once

#include "engine/ui/Label.h"
#include "game/minigames/restaurant/kitchen/CookingGuide.h"

namespace game::restaurant {

class LocalMainbHUD;

// Tells guests and staff what to do next, and shows them what they need for it.
class NextStepPanel : public Component {
    EXPOSE(NextStepPanel, Component, hud, plate, label, btnOrderHand, orderBoard, OnUIClickOrderHand)
public:
    Ref<LocalMainbHUD> hud;
    Ref<SceneObject> plate;  // shown while there is a next step
    Ref<Label> label;
    Ref<SceneObject> btnOrderHand;  // shown while the player may call a waiter
    Ref<SceneObject> orderBoard;    // the dishes for which guests wait

    void OnUIClickOrderHand();

    void OnStart() override;

private:
    void ShowNextStep();
    bool isStaff() const;
    bool isDining() const;
    NextStep FindNextStep() const;
    NextStep FindNextStepOfGuest() const;
    NextStep FindNextStepOfStaff() const;
    NextStep FindNextStepOfCarrying(bool p_isServing) const;
    NextStep FindNextStepOfCooking() const;
    NextStep FindNextStepOfServing() const;
};

}  // namespace game::restaurant
