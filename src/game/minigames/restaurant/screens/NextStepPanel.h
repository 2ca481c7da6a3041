#pragma once

#include <string>

#include "engine/ui/Label.h"

namespace game::restaurant {

class LocalMainbHUD;

// Tells guests and staff what to do next, and shows them what they need for it.
class NextStepPanel : public Component {
    EXPOSE(NextStepPanel, Component, hud, plate, label, btnOrderHand, orderBoard, OnUIClickOrderHand)
public:
    Ref<LocalMainbHUD> hud;
    Ref<SceneObject> plate;  // seen while there is something to tell
    Ref<Label> label;
    Ref<SceneObject> btnOrderHand;  // seen while the player may call a waiter
    Ref<SceneObject> orderBoard;    // for the staff

    void OnUIClickOrderHand();

    void OnStart() override;

private:
    void ShowNextStep();
    bool isStaff() const;
    bool isDining() const;
    std::string FindNextStep() const;
    std::string FindNextStepOfGuest() const;
    std::string FindNextStepOfStaff() const;
    std::string FindNextStepOfCooking() const;
    std::string FindNextStepOfPizza(bool p_isOrdered) const;
    std::string FindNextStepOfSushi() const;
    std::string FindNextStepOfServing() const;
};

}  // namespace game::restaurant
