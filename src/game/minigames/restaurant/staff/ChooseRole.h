#pragma once

#include "engine/ui/Controls.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/ui/BasePanel.h"

namespace game::restaurant {

// At the entrance: guest or staff?
class ChooseRole : public BasePanel {
    EXPOSE(ChooseRole, BasePanel, gameController, viewControl, roomView, OnSelectCustomer, OnSelectStaff)
public:
    Ref<RestaurantGameController> gameController;
    Ref<RestaurantViewControl> viewControl;
    Ref<SceneObject> roomView;  // from where the camera shows the restaurant meanwhile

    void OnSelectCustomer();
    void OnSelectStaff();

    void OnEnable() override;

private:
    void BecomeGuest();
};

// Then the position. The camera shows where it is.
class ChooseStaffRole : public BasePanel {
    EXPOSE(ChooseStaffRole, BasePanel, gameController, viewControl, NextObj, PrevObj, label, hint, Rotation, OnSelectStaffRole, OnSelectBack)
public:
    Ref<RestaurantGameController> gameController;
    Ref<RestaurantViewControl> viewControl;
    Ref<SceneObject> NextObj, PrevObj;
    Ref<Label> label, hint;

    std::string rolePositionName;  // the one that is shown

    void Rotation();  // to the other one
    void OnSelectStaffRole();
    void OnSelectBack();

    void OnEnable() override { SetDefault(); }

private:
    void SetDefault();
    void ShowPosition(std::string_view p_position);
    void Leave(bool p_isChosen);
};

}  // namespace game::restaurant
