#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/object/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/restaurant/orders/FoodMenuController.h"
#include "game/minigames/restaurant/orders/OrderData.h"

namespace game::restaurant {

class RestaurantGameController;

// The raised hand over a guest who wants to order. Waiters touch it; for everybody else it is not in the way of what is behind it.
class OrderHand : public Component {
    EXPOSE(OrderHand, Component)
public:
    std::string userName;
    Ref<RestaurantGameController> gameController;
    double raisedAt = Clock::time();

    void OnFrame() override;
};

// A row with the pictures of some things on the menu, each of them once.
class DishPictures : public Component {
    EXPOSE(DishPictures, Component, picture)
public:
    TemplatePath picture;  // with an ItemPicture

    void Show(const FoodMenuController& p_menu, const std::vector<std::string>& p_dishes);
    void Show(const std::vector<Shared<KitchenVO>>& p_things);
};

// The dishes that a waiter carries to the kitchen, over their head and on the monitor.
class OrderMenuUIHandler : public Component {
    EXPOSE(OrderMenuUIHandler, Component, dishes)
public:
    Ref<DishPictures> dishes;
};

// Shows how much of a guest's waiting time has passed, the same on every client. It disappears when the time is up.
class OrderTimer : public Component {
    EXPOSE(OrderTimer, Component, fillbar, green, orange, red)
public:
    Ref<Sprite> fillbar;
    Color green, orange, red;  // from half of the time on it is orange, in the last quarter red

    bool isEarly() const { return fraction() <= 0.5f; }

    void OnFrame() override;

protected:
    void StartTimer(const Shared<OrderVO>& p_orderVO, std::int64_t p_endTime);
    virtual void ShowTime(float p_fraction);
    virtual void OnTimeUp() {}

    Shared<OrderVO> orderVO;

private:
    float fraction() const;
    double endTime = 0;  // in real time
};

// An ordered dish on the display that everybody sees, with its ingredients.
class OrderItem : public OrderTimer {
    EXPOSE(OrderItem, OrderTimer, foodHolder, ingredientsGroupHolder, number)
public:
    Ref<DishPictures> foodHolder, ingredientsGroupHolder;
    Ref<Label> number;

    std::string orderBy, orderName;  // the guest and the dish

    void SetOrderItem(const FoodMenuController& p_menu, const OrderData& p_order, const Shared<OrderVO>& p_orderVO);
};

// Shows over a guest's head what they are waiting for.
class OrderWaiting : public OrderTimer {
    EXPOSE(OrderWaiting, OrderTimer, imageBG, tableNo, dishes)
public:
    Ref<Sprite> imageBG;
    Ref<Label> tableNo;  // the order's number
    Ref<DishPictures> dishes;

    std::string timeUpSound;
    Callback<void()> EventTimeUp;

    void SetWaitingOrder(int p_number, std::int64_t p_endTime, const Shared<OrderVO>& p_orderVO);

protected:
    void ShowTime(float p_fraction) override;
    void OnTimeUp() override;
};

}  // namespace game::restaurant
