#pragma once

#include "game/minigames/restaurant/RestaurantGameController.h"

namespace game::restaurant {

// The exit, for players who walk into it or tap it.
class ExitDoor : public Component {
    EXPOSE(ExitDoor, Component, controller)
public:
    Ref<RestaurantGameController> controller;

    void OnTriggerBegin(Collider& p_other) override;
};

}  // namespace game::restaurant
