#pragma once

#include "engine/ui/Controls.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/ui/BasePanel.h"

namespace game::restaurant {

// The panel at the entrance, which asks whether the player is a guest or staff.
class ChooseRole : public BasePanel {
    EXPOSE(ChooseRole, BasePanel, gameController, viewControl, roomView, guestHint, OnSelectCustomer, OnSelectStaff)
public:
    Ref<RestaurantGameController> gameController;
    Ref<RestaurantViewControl> viewControl;
    Ref<SceneObject> roomView;  // the view of the restaurant that the camera shows meanwhile
    Ref<Label> guestHint;       // what guests can expect

    void OnSelectCustomer();
    void OnSelectStaff();

    void OnEnable() override;
    void OnFrame() override;

private:
    void BecomeGuest();
};

// The panel that then asks staff for their position, while the camera shows its place.
class ChooseStaffRole : public BasePanel {
    EXPOSE(ChooseStaffRole, BasePanel, gameController, viewControl, NextObj, PrevObj, label, hint, Rotation, OnSelectStaffRole, OnSelectBack)
public:
    Ref<RestaurantGameController> gameController;
    Ref<RestaurantViewControl> viewControl;
    Ref<SceneObject> NextObj, PrevObj;
    Ref<Label> label, hint;

    std::string rolePositionName;  // the position that is shown

    void Rotation();  // shows the other position
    void OnSelectStaffRole();
    void OnSelectBack();

    void OnEnable() override { SetDefault(); }

private:
    void SetDefault();
    void ShowPosition(std::string_view p_position);
    void TakePosition();
    void Leave(bool p_isChosen);
};

}  // namespace game::restaurant
