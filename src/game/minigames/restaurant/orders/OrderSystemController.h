#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "game/minigames/restaurant/orders/FoodMenuController.h"
#include "game/minigames/restaurant/orders/OrderData.h"

namespace game {
class GameGatewayHandler;
}

namespace game::restaurant {

class RestaurantGameController;
class RestaurantSyncGameAction;

// Runs ordering in a restaurant, the same on every client: a guest raises a hand, a waiter greets them and opens their menu, takes the list to
// an order monitor, and each dish is pending until it has been served or its guest is gone.
class OrderSystemController : public Component {
    EXPOSE(OrderSystemController, Component, foodMenu, orderVO, orderContainer, priceLabels, orderItem, orderWaiting, orderHand, orderUIMenuHandler)
public:
    // A dish that the kitchen has been told of and nobody has served yet.
    struct Orders {
        std::string p_username;  // the guest
        std::string orderName;
        std::string orderId;  // the guest, "_" and the type
        int type = 0;
        std::int64_t orderTime = 0;  // when the wait ends, in server milliseconds
        int tableNo = 0;             // the number of the order
    };

    // A dish of an order that a guest is choosing, or that a waiter carries to the kitchen.
    struct custOrder {
        std::string orderName;
        std::string customerName;
        int type = 0;
    };

    Ref<FoodMenuController> foodMenu;
    Shared<OrderVO> orderVO;
    Ref<SceneObject> orderContainer;      // the kitchen's order board
    std::vector<Ref<Label>> priceLabels;  // on the counter, each named after its dish without the spaces
    TemplatePath orderItem, orderWaiting, orderHand, orderUIMenuHandler;

    Ref<RestaurantGameController> gameController;
    Ref<GameGatewayHandler> gatewayHandler;
    Ref<RestaurantSyncGameAction> syncGameAction;

    std::vector<Orders> PlayerOrders;  // of all guests, in the order in which they came
    std::vector<custOrder> orderList;  // of a guest: what they have chosen; of a waiter: what they carry
    std::string customerName;          // whom the local waiter serves
    int QueNumberTracker = 0;          // the last order's number

    void SetController(const Ref<GameGatewayHandler>& p_gatewayHandler, RestaurantGameController& p_gameController);
    void SetActionSync(const Ref<RestaurantSyncGameAction>& p_syncGameAction);

    // ---- A guest
    void SendActionStartOrderAction(const std::string& p_customer);  // raises a hand, unless an order is on its way
    void SendActionSendListToStaff(const std::string& p_staff, const std::string& p_customer);
    void LoadPlayerOrderHand(const std::string& p_customer);  // raised before we came
    void RemoveOrderHand(const std::string& p_customer);
    bool CheckOrderList(const std::string& p_customer) const;  // whether a dish of theirs is in the local list

    // ---- A waiter
    bool isBusy() const { return !orderList.empty() || !customerName.empty(); }
    void SendActionOrderingDialogue(const std::string& p_staff, const std::string& p_customer);
    void SendActionShowMenu(const std::string& p_staff, const std::string& p_customer);  // without a name the local player is the waiter
    void OnSelectOrder(SceneObject& p_monitor);                                          // hands the list to the kitchen

    // ---- Serving. The dish is done with once all three have been told, and the display once no order is pending.
    bool IsThisYourFood(const std::string& p_food, const std::string& p_customer) const;
    void RemovedRoomedVariableFoodOrder(const std::string& p_food, const std::string& p_customer);
    void RemoveOrderFromList(const std::string& p_food, const std::string& p_customer);
    int HowManyOrdersPending(const std::string& p_customer) const;
    void DestroyOrderWaiting(SceneObject& p_player);

    // ---- A guest leaves the seat or the room
    void RemovedRoomedVariableFoodOrder(const std::string& p_customer);
    void RemovedOrderFromList(const std::string& p_customer);
    void SendActionRemovePlayerOrderOnExit(const std::string& p_customer);

    void LoadMultiplayerFoodOrderData();  // what is pending when the local player arrives
};

}  // namespace game::restaurant
