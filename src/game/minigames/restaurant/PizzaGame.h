/*
 * Binds the shared restaurant game to pizza. PizzaGameController answers kind() with the pizza
 * kind, from which the shared controller takes its music and the name of the cook's role, and it
 * opens the channels with the pizza types for actions and items. The other classes add no
 * behaviour of their own.
 */
#pragma once

#include "game/minigames/restaurant/RestaurantCamera.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/RestaurantPlayerHandler.h"
#include "game/minigames/restaurant/RestaurantViewControl.h"

// The pizza restaurant's subclasses of the classes that both restaurants share.
namespace game::restaurant {

class PizzaGamePlayerController : public RestaurantPlayerController {
    EXPOSE(PizzaGamePlayerController, RestaurantPlayerController)
};
class PizzaGamePlayerHandler : public RestaurantPlayerHandler {
    EXPOSE(PizzaGamePlayerHandler, RestaurantPlayerHandler)
};
class PizzaGameViewControl : public RestaurantViewControl {
    EXPOSE(PizzaGameViewControl, RestaurantViewControl)
};
class PizzaGameCameraControl : public RestaurantCameraControl {
    EXPOSE(PizzaGameCameraControl, RestaurantCameraControl)
};
class PizzaGameSyncGameAction : public RestaurantSyncGameAction {
    EXPOSE(PizzaGameSyncGameAction, RestaurantSyncGameAction)
};
class PizzaGameSyncGameItem : public RestaurantSyncGameItem {
    EXPOSE(PizzaGameSyncGameItem, RestaurantSyncGameItem)
};
class PizzaGameHandler : public GameGatewayHandler {
    EXPOSE(PizzaGameHandler, GameGatewayHandler)
};

class PizzaGameController : public RestaurantGameController {
    EXPOSE(PizzaGameController, RestaurantGameController)
public:
    const RestaurantKind& kind() const override { return RestaurantKind::PIZZA; }

protected:
    // Called by SetMainPlayer of the base class, which hands the channels to the kitchen, role and
    // order controllers straight afterwards, so both have to be open when this returns.
    void SetSyncs() override { OpenChannels<PizzaGameSyncGameAction, PizzaGameSyncGameItem>(); }
};

}  // namespace game::restaurant
