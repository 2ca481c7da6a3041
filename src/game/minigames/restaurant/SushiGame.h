/*
 * Gives the sushi restaurant types of its own, while the behaviour stays in the base classes. Most
 * of the classes add nothing but their EXPOSE line. SushiGameController is where the variant is
 * chosen: it names its kind and opens the two channels with the sushi types.
 */
#pragma once

#include "game/minigames/restaurant/RestaurantCamera.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/RestaurantPlayerHandler.h"
#include "game/minigames/restaurant/RestaurantViewControl.h"

// The sushi restaurant's subclasses of the classes that both restaurants share.
namespace game::restaurant {

class SushiGamePlayerController : public RestaurantPlayerController {
    EXPOSE(SushiGamePlayerController, RestaurantPlayerController)
};
class SushiGamePlayerHandler : public RestaurantPlayerHandler {
    EXPOSE(SushiGamePlayerHandler, RestaurantPlayerHandler)
};
class SushiGameViewControl : public RestaurantViewControl {
    EXPOSE(SushiGameViewControl, RestaurantViewControl)
};
class SushiGameCameraControl : public RestaurantCameraControl {
    EXPOSE(SushiGameCameraControl, RestaurantCameraControl)
};
class SushiGameSyncGameAction : public RestaurantSyncGameAction {
    EXPOSE(SushiGameSyncGameAction, RestaurantSyncGameAction)
};
class SushiGameSyncGameItem : public RestaurantSyncGameItem {
    EXPOSE(SushiGameSyncGameItem, RestaurantSyncGameItem)
};
// Derives straight from the gateway handler, with no restaurant class in between.
class SushiGameHandler : public GameGatewayHandler {
    EXPOSE(SushiGameHandler, GameGatewayHandler)
};

class SushiGameController : public RestaurantGameController {
    EXPOSE(SushiGameController, RestaurantGameController)
public:
    const RestaurantKind& kind() const override { return RestaurantKind::SUSHI; }

protected:
    // The action channel comes first and the item channel second. Both inherit their senders, so
    // shared kitchen code can use them through the base types.
    void SetSyncs() override { OpenChannels<SushiGameSyncGameAction, SushiGameSyncGameItem>(); }
};

}  // namespace game::restaurant
