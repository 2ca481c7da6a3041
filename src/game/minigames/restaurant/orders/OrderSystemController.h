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

class OrderMenuUIHandler;
class RestaurantGameController;
class RestaurantSyncGameAction;
struct GameActionDAO;

// How far a guest's order is. An idle guest may still be owed what they have paid for.
enum class GuestPhase { IDLE, CALLING, GREETED, CHOOSING, PAID, WAITING };

// Runs ordering in a restaurant, the same on every client: a guest raises a hand, a waiter greets them and opens their menu, takes the list to
// an order monitor, and each dish is pending until it has been served or its guest is gone.
class OrderSystemController : public Component {
    EXPOSE(OrderSystemController, Component, foodMenu, orderVO, orderContainer, menuDishes, menuPrices, orderItem, orderWaiting, orderHand,
           orderUIMenuHandler)
public:
    // A dish of an order that a guest is choosing or has paid for, or that a waiter carries to the kitchen.
    struct custOrder {
        std::string orderName;
        std::string customerName;
        int type = 0;
    };

    Ref<FoodMenuController> foodMenu;
    Shared<OrderVO> orderVO;
    Ref<SceneObject> orderContainer;    // what has been ordered, a tile for each dish
    Ref<Label> menuDishes, menuPrices;  // on the wall, a line for each dish
    TemplatePath orderItem = "Games/Restaurant/Screens/OrderTile", orderWaiting = "Games/Restaurant/Screens/OrderWaiting",
                 orderHand = "Games/Restaurant/Screens/OrderHand", orderUIMenuHandler = "Games/Restaurant/Screens/OrderList";

    Ref<RestaurantGameController> gameController;
    Ref<GameGatewayHandler> gatewayHandler;
    Ref<RestaurantSyncGameAction> syncGameAction;

    std::vector<OrderData> PlayerOrders;  // the pending dishes of all guests, in the order in which they came
    std::vector<custOrder> orderList;     // what the local guest has chosen, until the kitchen has the order
    std::vector<custOrder> carriedList;   // what the local waiter carries to the kitchen
    std::string customerName;             // the guest whom the local waiter serves
    int QueNumberTracker = 0;             // the number of the last order

    void SetController(const Ref<GameGatewayHandler>& p_gatewayHandler, RestaurantGameController& p_gameController);
    void SetActionSync(const Ref<RestaurantSyncGameAction>& p_syncGameAction);
    void SetPriceOnTheCounter();          // shows the dishes and prices of the menu
    void LoadMultiplayerFoodOrderData();  // loads the dishes that are pending when the local player arrives

    // ---- A guest
    GuestPhase guestPhase() const;  // of the local player
    bool isEating() const;          // whether the local player is eating
    bool mayOrder() const;          // whether the local player may call a waiter now
    void SendActionStartOrderAction(const std::string& p_customer);
    void ReportChoosing();  // the local guest has ticked a dish, so their waiter stays for longer
    void SendActionSendListToStaff(const std::string& p_staff, const std::string& p_customer);
    void LoadPlayerOrderHand(const std::string& p_customer);  // shows a hand that was raised before the local player came
    void RemoveOrderHand(const std::string& p_customer);
    bool CheckOrderList(const std::string& p_customer) const;                               // whether a dish of theirs is in the order list
    bool CheckIfAlreadyOrdering(const std::string& p_customer, float p_seconds = 0) const;  // whether they have had a hand up for so long
    bool CheckIfAlreadyWaiting(const std::string& p_customer) const;                        // whether they are waiting for dishes

    // ---- A waiter
    bool isBusy() const;  // whether the waiter has a guest, who has some time to order before others may have their turn
    void SendActionOrderingDialogue(const std::string& p_staff, const std::string& p_customer);
    void SendActionShowMenu(const std::string& p_staff, const std::string& p_customer);  // without a name the local player is the waiter
    void OnSelectOrder(SceneObject& p_monitor);                                          // takes the list to the kitchen

    // ---- Serving
    bool IsThisYourFood(const std::string& p_food, const std::string& p_customer) const;
    std::vector<custOrder> FindOwedDishes() const;  // what the local guest has paid for and not got yet
    bool IsOwed(const std::string& p_food) const;
    int HowManyOrdersPending(const std::string& p_customer) const;
    void RemoveOrderFromList(const std::string& p_food, const std::string& p_customer);  // called when the dish has been served

    // ---- A guest leaves the seat or the room
    void RemovedOrderFromList(const std::string& p_customer);  // also removes the displays over their head
    void SendActionRemovePlayerOrderOnExit(const std::string& p_customer);
    void DismissWaiter();  // the local guest has closed the menu without ordering
    void LoseWaiter();     // lets the local guest call another waiter, who takes over what has been paid for
    void LeaveGuest();     // frees the local waiter for another guest

    void OnCreate() override { SetPriceOnTheCounter(); }
    void OnFrame() override { FindNextWaiter(); }

private:
    // Room variables: the number of pending dishes, and with an index each of them; the guests who wait, and with each of these names an empty text.
    static constexpr const char *LIST_ORDERFOOD = "ordrfd", *LIST_ORDERWAITING = "ordwtg";
    static constexpr const char* ORDER_WAITING = "orderwait_";

    static constexpr double NEVER = -1000;

    double greetingTime = NEVER;  // when the local player greeted a guest, was greeted, or paid; on Clock::realTime
    double choosingTime = NEVER;  // when the local waiter's guest last ticked a dish
    double mealTime = NEVER;      // when the local player was last served

    bool IsMe(const std::string& p_userName) const;
    void Play(const char* p_sound, SceneObject& p_source, float p_delay = 0) const;

    // Displays over a player's head.
    template <class T> Ref<T> FindOver(const std::string& p_userName) const;
    template <class T> Ref<T> ShowOver(const std::string& p_userName, const TemplatePath& p_display, float p_height) const;
    template <class T> bool RemoveFrom(const std::string& p_userName) const;

    // ---- Handlers of the channel's actions, which also receive the local player's own
    void SyncActionStartOrder(GameActionDAO& p_action);
    void SyncActionStartOrderDialogue(GameActionDAO& p_action);
    void SyncActionShowMenu(GameActionDAO& p_action);
    void SyncActionChoosing(GameActionDAO& p_action);
    void SyncActionSendListToStaff(GameActionDAO& p_action);
    void SyncActionSendOrderToStaff(GameActionDAO& p_action);
    void SyncActionDestroyOrderUIHandler(GameActionDAO& p_action);
    void SyncActionOrderMenu(GameActionDAO& p_action);
    void SyncActionOrderWaiting(GameActionDAO& p_action);
    void SyncActionRemovePlayerOrderOnExit(GameActionDAO& p_action);

    bool IsStaff(const std::string& p_userName) const;
    void Refuse(const std::string& p_staff);  // sends away a waiter who came too late to greet the local guest
    void FindNextWaiter();
    bool InputOrder(const OrderData& p_order);  // false if the order is impossible
    void OnOrderWaiting(const std::string& p_customer, int p_number, std::int64_t p_endTime);
    void FinishOrder(const std::string& p_customer);
    void UpdateOrderWaitFoodList(const std::string& p_customer);
    void ShowList(OrderMenuUIHandler& p_display, const std::string& p_customer) const;
    void StoreOwedDishes() const;
    void LoadOwedDishes();
    void SaveOrders(const std::string& p_customer);  // stores the dishes for later arrivals
    Table FindLists() const;                         // the variables that all guests share, with absent values for those to remove
    static bool IsOfOneGuest(std::string_view p_variable) { return p_variable.find('|') != std::string_view::npos; }
};

}  // namespace game::restaurant
