#pragma once

#include <string>
#include <vector>

#include "engine/ui/Controls.h"
#include "game/minigames/restaurant/orders/MenuRecords.h"
#include "game/ui/BasePanel.h"
#include "game/ui/ItemPictures.h"

namespace game::restaurant {

class LocalMainbHUD;

// The greetings from which a waiter chooses for a guest who has called. The choice is said in the chat, and opens the guest's menu.
class PreGreetings : public BasePanel {
    EXPOSE(PreGreetings, BasePanel, hud, lblGuest, labels, mainToggles, mainLabels, TogglesChoice)
public:
    Ref<LocalMainbHUD> hud;
    Ref<Label> lblGuest;
    std::vector<Ref<Label>> labels;  // the lines to choose from
    std::vector<Ref<Toggle>> mainToggles;
    std::vector<Ref<Label>> mainLabels;  // one for each of mainToggles

    std::string customerUsername;

    void Show() override;
    void TogglesChoice(int p_line);  // counted from 0
    void ResetMainToggles();         // switches them off, and shows their labels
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

// The menu in which a guest ticks one dish of each kind, and any number of things that are served as they are. It always opens
// without ticks.
class LocalHUDOrderActionPanel : public BasePanel {
    EXPOSE(LocalHUDOrderActionPanel, BasePanel, hud, btnDone, lblTotal, OnClickOrderBtn)
public:
    Ref<LocalMainbHUD> hud;
    Ref<SceneObject> btnDone;  // shown as soon as something is ticked
    Ref<Label> lblTotal;

    std::vector<Ref<OrderDetails>> cards;  // all cards of the menu
    std::string staffName;                 // the waiter who serves the guest

    void Show() override;
    void Hide() override;
    void OnClickOrderBtn();
    void OnUIClickClose() override;

    void OnCreate() override;

private:
    void OnClickOrder(const OrderDetails& p_card);  // called when a card has been ticked or unticked
    void ResetOrderMenu();
    void UpdateOrder();
    bool CheckHowMuchYouOrder();
};

}  // namespace game::restaurant
