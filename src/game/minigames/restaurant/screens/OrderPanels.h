#pragma once

#include <string>
#include <vector>

#include "engine/ui/Controls.h"
#include "game/minigames/restaurant/orders/MenuRecords.h"
#include "game/ui/BasePanel.h"
#include "game/ui/ItemPictures.h"

namespace game::restaurant {

class LocalMainbHUD;

// What a waiter may say to a guest who has called. It is said in the chat, and opens the guest's menu.
class PreGreetings : public BasePanel {
    EXPOSE(PreGreetings, BasePanel, hud, lblGuest, labels, TogglesChoice)
public:
    Ref<LocalMainbHUD> hud;
    Ref<Label> lblGuest;
    std::vector<Ref<Label>> labels;  // the lines to choose from

    std::string customerUsername;

    void Show() override;
    void TogglesChoice(int p_line);  // counted from 0
};

// A card of the order menu: one thing that a guest can tick.
class OrderDetails : public Component {
    EXPOSE(OrderDetails, Component, type, dish, toggle, picture, lblName, lblPrice)
public:
    int type = 0;  // an OrderType
    Shared<KitchenVO> dish;
    Ref<Toggle> toggle;
    Ref<ItemPicture> picture;
    Ref<Label> lblName, lblPrice;

    void OnCreate() override;
};

// The menu in which a guest ticks one dish of each kind, and as much of what is served as it is as they like.
class LocalHUDOrderActionPanel : public BasePanel {
    EXPOSE(LocalHUDOrderActionPanel, BasePanel, hud, btnDone, lblTotal, OnClickOrderBtn)
public:
    Ref<LocalMainbHUD> hud;
    Ref<SceneObject> btnDone;  // seen as soon as something is ticked
    Ref<Label> lblTotal;

    std::vector<Ref<OrderDetails>> cards;  // all below it
    std::string staffName;                 // who serves the guest

    void Show() override;
    void OnClickOrderBtn();
    void OnUIClickClose() override;  // a guest who wants nothing gets up

    void OnCreate() override;

private:
    void OnClickOrder(const OrderDetails& p_card);  // ticked or unticked
    void ResetOrderMenu();
    void UpdateOrder();
    bool CheckHowMuchYouOrder();
};

}  // namespace game::restaurant
