#include "game/minigames/restaurant/screens/NextStepPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/minigames/restaurant/kitchen/AssemblyMatSlot.h"
#include "game/minigames/restaurant/kitchen/ChoppingBoardSlot.h"
#include "game/minigames/restaurant/kitchen/DoughSlot.h"
#include "game/minigames/restaurant/kitchen/HeatingSlot.h"
#include "game/minigames/restaurant/kitchen/KitchenHints.h"
#include "game/minigames/restaurant/kitchen/MixerControl.h"
#include "game/minigames/restaurant/kitchen/PotSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/kitchen/TraySlot.h"
#include "game/minigames/restaurant/orders/OrderSystemController.h"
#include "game/minigames/restaurant/screens/LocalMainbHUD.h"
#include "game/minigames/restaurant/screens/OrderPanels.h"
#include "game/minigames/restaurant/staff/ProfessionController.h"

namespace game::restaurant {

REGISTER(NextStepPanel)

void NextStepPanel::OnStart() {
    constexpr float INTERVAL = 0.2f;  // seconds
    CallRepeatedly(0, INTERVAL, Call<&NextStepPanel::ShowNextStep>(this));
}

void NextStepPanel::ShowNextStep() {
    constexpr std::size_t LARGE_TILES = 4;  // more of them would cover the guests
    constexpr float SMALL = 0.66f;
    if (!hud->gameController || !hud->gameController->mainPlayer()) return;
    btnOrderHand->SetActive(hud->gameController->orderSystemController->mayOrder());
    orderBoard->SetActive(isStaff());
    orderBoard->SetLocalScale(Vector3::ONE * (orderBoard->children().size() > LARGE_TILES ? SMALL : 1));
    label->text = FindNextStep();
    plate->SetActive(!label->text.empty());
}

void NextStepPanel::OnUIClickOrderHand() {
    Audio::Play(hud->gameController->Sound("ui_select"));
    hud->gameController->OnOrderHand();
}

bool NextStepPanel::isStaff() const { return hud->gameController->professionController->isPlayerStaff(hud->gameController->userName()); }

// Staff may eat, too.
bool NextStepPanel::isDining() const {
    const RestaurantGameController& game = *hud->gameController;
    const OrderSystemController& orders = *game.orderSystemController;
    return orders.CheckOrderList(game.userName()) || (game.CheckIfSitting() && orders.customerName.empty());
}

std::string NextStepPanel::FindNextStep() const {
    const RestaurantGameController& game = *hud->gameController;
    if (!game.inputController->isAllowInput || hud->preGreetings->isShow() || hud->localHudOrderActionPanel->isShow()) return "";
    return isStaff() && !isDining() ? FindNextStepOfStaff() : FindNextStepOfGuest();
}

std::string NextStepPanel::FindNextStepOfGuest() const {
    const RestaurantGameController& game = *hud->gameController;
    const OrderSystemController& orders = *game.orderSystemController;
    const std::string& me = game.userName();
    const bool hasPaid = orders.CheckOrderList(me), isPending = orders.HowManyOrdersPending(me) > 0;
    if (!game.CheckIfSitting()) return hasPaid ? "Your meal is paid for: sit down to get it" : "Go to a free chair and tap it";
    if (orders.isEating()) return "Enjoy your meal!";
    if (orders.mayOrder()) return Text("Raise your hand to call a waiter", hasPaid || isPending ? ": your meal is paid for" : "");
    if (orders.CheckIfAlreadyOrdering(me))
        return game.professionController->Staff.empty() ? "No waiter yet: a friend can take the job" : "A waiter will be with you soon";
    if (hasPaid) return "Your waiter takes the order to the kitchen";
    return isPending ? "The kitchen is cooking for you" : "Your waiter is here";
}

static bool IsReady(const ReceipeController& p_kitchen, const OrderData& p_order) {
    const auto& food = p_kitchen.trackingObjects;
    const auto isIt = [&p_order](const Ref<KitchenItem>& p_item) { return p_item && p_item->dishName() == p_order.orderName; };
    return OrderType::IsReadyToServe(p_order.type) || std::ranges::any_of(food, isIt);
}

std::string NextStepPanel::FindNextStepOfStaff() const {
    const RestaurantGameController& game = *hud->gameController;
    const OrderSystemController& orders = *game.orderSystemController;
    const auto stations = game.receipeController->object().GetAllInChildren<HeatingSlot>();
    const bool hasExtinguisher = game.CheckIfHoldingItem(game.userName());
    if (std::ranges::any_of(stations, [](const Ref<HeatingSlot>& p_station) { return p_station->isBurning; }))
        return hasExtinguisher ? "Go to the fire and tap it to spray" : "Fire! Tap a red extinguisher to take it";
    if (hasExtinguisher) return "Put the extinguisher back, to have your hands free";
    if (!orders.orderList.empty()) return "Take the order to a monitor on the counter";

    const ProfessionController& staff = *game.professionController;
    const bool isWaiter =
        staff.GetRoleName(game.userName()) == ProfessionController::WAITER || staff.CountStaffRole(ProfessionController::WAITER) == 0;
    const auto players = game.allPlayers();
    const bool isCalled = std::ranges::any_of(
        players, [&](const RestaurantGameController::Player& p_player) { return orders.CheckIfAlreadyOrdering(p_player->userName()); });
    if (isWaiter && isCalled && !orders.isBusy()) return "A guest has raised a hand: go and tap it";
    if (!orders.customerName.empty()) return "Your guest is reading the menu";
    const ReceipeController& kitchen = *game.receipeController;
    if (kitchen.getTarget) return kitchen.object().Get<KitchenHints>()->isPointing() ? "Drop it where an arrow points" : "Put it down on the counter";
    const auto isReady = [&kitchen](const OrderData& p_order) { return IsReady(kitchen, p_order); };
    const bool isServable = std::ranges::any_of(orders.PlayerOrders, isReady);
    if (staff.GetRoleName(game.userName()) != ProfessionController::WAITER && !(isWaiter && isServable)) return FindNextStepOfCooking();
    return orders.PlayerOrders.empty() ? "Wait for a guest to raise a hand" : FindNextStepOfServing();
}

std::string NextStepPanel::FindNextStepOfCooking() const {
    const ReceipeController& kitchen = *hud->gameController->receipeController;
    if (kitchen.isFull()) return "Clear up first: drop old food into the bin";
    for (const Ref<HeatingSlot>& station : kitchen.object().GetAllInChildren<HeatingSlot>()) {
        if (station->isFinished) return "Take the food off the heat before it burns";
        if (station->food && station->food->isBurned) return "Drag the burnt food into the bin";
    }
    const auto& poured = kitchen.mixer->ingredientsOn;
    if (!kitchen.mixer->isActivated && std::ranges::find(poured, true) != poured.end()) return "The mixer needs water, flour and salt";
    const auto& orders = hud->gameController->orderSystemController->PlayerOrders;
    const bool isOrdered = std::ranges::any_of(orders, [&](const OrderData& p_order) { return !IsReady(kitchen, p_order); });
    if (!kitchen.doughSlot.empty())
        if (const std::string step = FindNextStepOfPizza(isOrdered); !step.empty()) return step;
    for (const Ref<ChoppingBoardSlot>& board : kitchen.choppingBoardSlot)
        if (board->isOccupied && (!board->isWorking || kitchen.IsMe(board->item->CurrentUsername))) return "Hold a finger on the food to chop it";
    if (!kitchen.assemblyMatSlot.empty())
        if (const std::string step = FindNextStepOfSushi(); !step.empty()) return step;
    return isOrdered ? "Cook what has been ordered" : "Practise a dish: drag what it needs to a board";
}

// Toppings, dough, oven. A pizza that nobody has ordered may still become another one.
std::string NextStepPanel::FindNextStepOfPizza(bool p_isOrdered) const {
    const RestaurantGameController& game = *hud->gameController;
    const auto& orders = game.orderSystemController->PlayerOrders;
    for (const Ref<KitchenItem>& item : game.receipeController->trackingObjects) {
        const Ref<DoughItem> dough = item.As<DoughItem>();
        if (!dough || dough->isHeld()) continue;
        if (!dough->isReadyToCook) return "Hold a finger on the dough to roll it out";
        const Shared<MenuIngredientsVO> pizza = game.foodMenu->GetMenuData(dough->ingredientsOn);
        const auto isOfThis = [&pizza](const OrderData& p_order) { return p_order.orderName == pizza->foodName; };
        const bool isWanted = pizza && (!p_isOrdered || std::ranges::any_of(orders, isOfThis));
        return isWanted ? "Drag the pizza into an oven" : "Drag chopped food from the trays onto the dough";
    }
    const auto& trays = game.receipeController->trays;
    const bool isChopped = std::ranges::any_of(trays, [](const Ref<TraySlot>& p_tray) { return p_tray->count() > 0; });
    return isChopped && !game.receipeController->mixer->isActivated ? "Tap water, flour and salt to mix a dough" : "";
}

// Rice is cooked, rolled and put on a plate with what has been chopped. Ramen comes together in a bowl.
std::string NextStepPanel::FindNextStepOfSushi() const {
    const ReceipeController& kitchen = *hud->gameController->receipeController;
    bool isRiceCooking = false, hasPlate = false;
    for (const Ref<KitchenItem>& item : kitchen.trackingObjects) {
        if (!item || item->isHeld()) continue;
        const Ref<RiceItem> rice = item.As<RiceItem>();
        if (rice && !rice->isRolled && !rice->isBurned) {
            if (rice->place.As<AssemblyMatSlot>()) return "Hold a finger on the rice to roll it";
            if (rice->isCooked) return "Drag the rice onto the bamboo mat";
            isRiceCooking = true;
        }
        const Ref<NoodleItem> noodles = item.As<NoodleItem>();
        if (noodles && !noodles->station && !noodles->isBurned) {
            if (noodles->isCooked) return "Drag the noodles into a bowl";
            if (kitchen.noodlePotSlot->isFree()) return "Drag the noodles into the blue pot";
        }
        if (!item->dishName().empty()) continue;
        if (item.As<RamenBowlItem>()) return "Ramen needs nori, egg, noodles, and shrimp or tofu";
        if (item.As<SushiPlateItem>()) hasPlate = true;
    }
    const int rolls = kitchen.FindTray("RiceCooked")->count();
    const auto isFilled = [](const Ref<TraySlot>& p_tray) { return p_tray->trayFoodName != "RiceCooked" && p_tray->count() > 0; };
    if (std::ranges::none_of(kitchen.trays, isFilled) || (rolls == 0 && isRiceCooking)) return "";
    if (rolls == 0) return "Tap the rice box to cook rice";
    return hasPlate ? "Drag rice and chopped food from the trays onto the plate" : "Drag a plate onto the counter";
}

std::string NextStepPanel::FindNextStepOfServing() const {
    const RestaurantGameController& game = *hud->gameController;
    for (const OrderData& order : game.orderSystemController->PlayerOrders)
        if (IsReady(*game.receipeController, order)) return Text("Drag the ", order.orderName, " to ", game.GetDisplayName(order.p_username));
    const bool hasCook = game.professionController->CountStaffRole(game.kind().cook) > 0;
    return hasCook ? "The kitchen is cooking: a dish will be ready soon" : "There is no cook yet: go into the kitchen and cook";
}

}  // namespace game::restaurant
