/*
 * Runs the greeting choice of a waiter and the order menu of a guest. A click on a card rebuilds
 * the order system's shared orderList from the ticks, and the done button follows from that list.
 * Ordering spends the coins first, then closes the menu and passes the order to the waiter.
 */
#include "game/minigames/restaurant/screens/OrderPanels.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantViewControl.h"
#include "game/minigames/restaurant/orders/OrderSystemController.h"
#include "game/minigames/restaurant/screens/LocalMainbHUD.h"
#include "game/progression/chat/ChatManager.h"

namespace game::restaurant {

REGISTER(PreGreetings)
REGISTER(OrderDetails)
REGISTER(LocalHUDOrderActionPanel)

// ---- A waiter greets

void PreGreetings::Show() {
    // customerUsername must be set before the panel is shown, because the name is looked up only
    // here.
    lblGuest->text = hud->gameController->GetDisplayName(customerUsername);
    Parent::Show();
    Audio::Play(hud->gameController->kind().greetingSound);
}

void PreGreetings::TogglesChoice(int p_line) {
    Audio::Play(hud->gameController->kind().clickSound);
    hud->gameController->orderSystemController->SendActionShowMenu("", customerUsername);
    ChatManager::SendChat(labels.at(p_line)->text);
    Hide();
}

void PreGreetings::ResetMainToggles() {
    for (const Ref<Toggle>& toggle : mainToggles) toggle->Set(false);
    for (const Ref<Label>& label : mainLabels) label->object().SetActive(true);
}

// ---- A guest chooses

void OrderDetails::OnCreate() {
    picture->ShowModel(dish->sprite, PICTURE_ANGLE);
    lblName->text = dish->name();
    lblPrice->text = Text("<sprite=Coin> ", dish->price());
}

void LocalHUDOrderActionPanel::OnCreate() {
    cards = object().GetAllInChildren<OrderDetails>();
    // The handler captures card by value, so each toggle keeps reporting its own card after the
    // loop has ended.
    for (const Ref<OrderDetails>& card : cards) card->toggle->EventChange.Add({this, [this, card](bool) { OnClickOrder(*card); }});
}

void LocalHUDOrderActionPanel::Show() {
    Parent::Show();
    UpdateOrder();
    Audio::Play(hud->gameController->Sound("menuappear"));
}

void LocalHUDOrderActionPanel::Hide() {
    // Clears the ticks without calling UpdateOrder, so orderList keeps its entries after the menu
    // has closed.
    ResetOrderMenu();
    hud->gameController->viewControl->popUp->object().SetActive(false);  // it was about this order
    Parent::Hide();
}

void LocalHUDOrderActionPanel::ResetOrderMenu() {
    for (const Ref<OrderDetails>& card : cards) card->toggle->Set(false, false);
}

void LocalHUDOrderActionPanel::OnClickOrder(const OrderDetails& p_card) {
    // Ticking a second dish of a type replaces the first, while things that are ready to serve may
    // be combined freely. Unticking skips this and leaves the other cards alone.
    if (p_card.toggle->isSet && !OrderType::IsReadyToServe(p_card.type))
        for (const Ref<OrderDetails>& other : cards)
            if (other->type == p_card.type && &*other != &p_card) other->toggle->Set(false, false);
    UpdateOrder();
    hud->gameController->orderSystemController->ReportChoosing();
    Audio::Play(hud->gameController->Sound("customer_order"));
}

void LocalHUDOrderActionPanel::UpdateOrder() {
    // The list is built anew from the ticks instead of being edited, so a replaced dish cannot
    // linger in it.
    OrderSystemController& orders = *hud->gameController->orderSystemController;
    orders.orderList.clear();
    for (const Ref<OrderDetails>& card : cards)
        if (card->toggle->isSet) orders.orderList.push_back({card->dish->name(), hud->gameController->userName(), card->type});
    btnDone->SetActive(!orders.orderList.empty());
    lblTotal->text = Text("<sprite=Coin> ", hud->gameController->HowMuchOrder());
}

void LocalHUDOrderActionPanel::OnClickOrderBtn() {
    RestaurantGameController& game = *hud->gameController;
    if (game.orderSystemController->orderList.empty()) return;
    game.viewControl->ShowBalanceInfoObj(true);
    if (!CheckHowMuchYouOrder()) return;
    // Reached only once the coins are spent. If they do not suffice, the menu stays open with its
    // ticks, so the guest can choose something cheaper.
    Hide();
    game.orderSystemController->SendActionSendListToStaff(staffName, game.userName());
}

// More than a check: an affordable total is spent at once, so call this once per order.
bool LocalHUDOrderActionPanel::CheckHowMuchYouOrder() {
    RestaurantGameController& game = *hud->gameController;
    const int total = game.HowMuchOrder();
    const bool isAffordable = game.CheckCoins(total);
    if (isAffordable) game.SendUseCoin(total);
    else game.viewControl->popUp->ShowMessage("You don't have enough coins.");
    return isAffordable;
}

void LocalHUDOrderActionPanel::OnUIClickClose() { hud->gameController->orderSystemController->DismissWaiter(); }

}  // namespace game::restaurant
