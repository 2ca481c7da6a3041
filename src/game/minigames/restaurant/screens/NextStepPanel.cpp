/*
 * Works out one line of advice for the local player, five times a second, and shows it on a plate.
 * ShowNextStep asks FindNextStep, which picks the branch for guests or for staff; the staff branch
 * goes on to firefighting, carrying, cooking or serving. The first test that applies wins, so the
 * order of the tests is the order of urgency. A NextStep holds a text and perhaps a place, which
 * KitchenHints receives. No step is remembered: each call starts afresh from the orders, the
 * kitchen's objects and the players.
 */
#include "game/minigames/restaurant/screens/NextStepPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"
#include "game/minigames/restaurant/RestaurantPlayerController.h"
#include "game/minigames/restaurant/kitchen/ChoppingBoardSlot.h"
#include "game/minigames/restaurant/kitchen/Dispensers.h"
#include "game/minigames/restaurant/kitchen/FireExtinguisher.h"
#include "game/minigames/restaurant/kitchen/HeatingSlot.h"
#include "game/minigames/restaurant/kitchen/KitchenHints.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/orders/FoodMenuController.h"
#include "game/minigames/restaurant/orders/OrderDisplays.h"
#include "game/minigames/restaurant/orders/OrderSystemController.h"
#include "game/minigames/restaurant/orders/ServingStations.h"
#include "game/minigames/restaurant/screens/LocalMainbHUD.h"
#include "game/minigames/restaurant/screens/OrderPanels.h"
#include "game/minigames/restaurant/staff/ProfessionController.h"

namespace game::restaurant {

REGISTER(NextStepPanel)

static constexpr const char *CLEAR_UP = "Clear up first: drop old food into the bin", *AWAIT_GUEST = "Wait for a guest to raise a hand";

void NextStepPanel::OnStart() {
    constexpr float INTERVAL = 0.2f;  // seconds
    CallRepeatedly(0, INTERVAL, Call<&NextStepPanel::ShowNextStep>(this));
}

void NextStepPanel::ShowNextStep() {
    constexpr std::size_t LARGE_TILES = 4;  // more of them get smaller tiles, or they would cover the guests
    constexpr float SMALL = 0.66f;
    // The methods below use the game and its main player without checking, so this has to come
    // first.
    if (!hud->gameController || !hud->gameController->mainPlayer()) return;
    btnOrderHand->SetActive(hud->gameController->orderSystemController->mayOrder());
    // Four orders keep the full size; a fifth shrinks the whole board to 0.66.
    orderBoard->SetLocalScale(Vector3::ONE * (orderBoard->children().size() > LARGE_TILES ? SMALL : 1));
    const NextStep step = FindNextStep();
    // Written on each call, even when the step has no place, so that an old place does not linger.
    hud->gameController->receipeController->object().Get<KitchenHints>()->nextPlace = step.place;
    label->text = step.text;
    plate->SetActive(!label->text.empty());
}

void NextStepPanel::OnUIClickOrderHand() {
    Audio::Play(hud->gameController->Sound("ui_select"));
    hud->gameController->OnOrderHand();
}

bool NextStepPanel::isStaff() const { return hud->gameController->professionController->isPlayerStaff(hud->gameController->userName()); }

// Whether the local player is a guest at the moment, as staff may be, too.
bool NextStepPanel::isDining() const {
    // Sitting is not enough: while customerName is set, a seated member of staff still gets the
    // steps for staff.
    const RestaurantGameController& game = *hud->gameController;
    return game.CheckIfSitting() && game.orderSystemController->customerName.empty();
}

NextStep NextStepPanel::FindNextStep() const {
    const RestaurantGameController& game = *hud->gameController;
    // An empty step hides the plate, so no advice competes with an open panel or with blocked
    // input.
    if (!game.inputController->isAllowInput || hud->preGreetings->isShow() || hud->localHudOrderActionPanel->isShow()) return "";
    return isStaff() && !isDining() ? FindNextStepOfStaff() : FindNextStepOfGuest();
}

static bool IsAtGate(const RestaurantGameController& p_game) {
    constexpr float REACH = 1.5f;
    const auto& gates = p_game.restrictionObj->children();
    // The gates count only while the restriction is active; a player 1.4 away from one is at it,
    // one at 1.5 is not.
    return p_game.restrictionObj->isActive() &&
           std::ranges::any_of(gates, [&](const auto& p_gate) { return p_game.mainPlayer()->GetUserDistance(*p_gate) < REACH; });
}

// Whether somebody with that position is at work. Staff who have sat down to eat wait for the others.
static bool IsAtWork(const RestaurantGameController& p_game, std::string_view p_position) {
    return std::ranges::any_of(p_game.allPlayers(), [&](const RestaurantGameController::Player& p_player) {
        return !p_player->locomotion()->isSit && p_game.professionController->GetRoleName(p_player->userName()) == p_position;
    });
}

NextStep NextStepPanel::FindNextStepOfGuest() const {
    const RestaurantGameController& game = *hud->gameController;
    const OrderSystemController& orders = *game.orderSystemController;
    const bool isOwed = !orders.FindOwedDishes().empty();
    // Either role will do, because cooks and waiters stand in for each other when one is absent.
    const bool hasStaff = IsAtWork(game, ProfessionController::WAITER) || IsAtWork(game, game.kind().cook);
    // Being at the gate outranks even a meal that is owed. The tests for eating and ordering come
    // before the phases, which matter only once a call or an order is under way.
    if (IsAtGate(game)) return "The kitchen is for staff: leave, and come back to take a job";
    if (!game.CheckIfSitting()) return isOwed ? "Your meal is paid for: sit down to get it" : "Go to a free chair and tap it";
    if (orders.isEating()) return "Enjoy your meal!";
    if (orders.mayOrder()) return isOwed ? "Your meal is late. Raise your hand to ask for it again" : "Raise your hand to call a waiter";
    switch (orders.guestPhase()) {
        case GuestPhase::CALLING: return hasStaff ? "A waiter will be with you soon" : "No waiter yet: a friend can take the job";
        case GuestPhase::PAID: return "Your waiter is taking your order to the kitchen";
        case GuestPhase::WAITING: return hasStaff ? "The kitchen is cooking for you" : "Nobody is in the kitchen: a friend can take the job";
        default: return "Your waiter is here";
    }
}

// Finds the dish for a pending order, or the dispenser that gives it. Whoever has ordered first gets the first dish of a kind.
static Ref<KitchenObject> FindReady(const RestaurantGameController& p_game, const OrderData& p_order) {
    const ReceipeController& kitchen = *p_game.receipeController;
    // A dispenser does not run out here: one of them covers any number of orders for its item,
    // without counting the earlier ones.
    for (IngredientsSlot& dispenser : LiveList(kitchen.allIngredientsSlots))
        if (OrderType::IsReadyToServe(p_order.type) && dispenser.ingredientsData->IngredientsName == p_order.orderName) return &dispenser;
    // The order must be an element of PlayerOrders itself and not a copy, since its address marks
    // the end of the range that is counted.
    const OrderData* const first = p_game.orderSystemController->PlayerOrders.data();
    // For orders of soup, pizza and soup, the last one counts one earlier soup, so the loop passes
    // over the first soup it finds and returns the second.
    auto earlier = std::count_if(first, &p_order, [&p_order](const OrderData& p_other) { return p_other.orderName == p_order.orderName; });
    for (KitchenItem& item : LiveList(kitchen.trackingObjects))
        if (item.dishName() == p_order.orderName && earlier-- == 0) return &item;
    return nullptr;
}

static bool IsAllReady(const RestaurantGameController& p_game) {
    // Without any orders this holds as well, which the callers have to allow for.
    const auto isReady = [&p_game](const OrderData& p_order) { return bool(FindReady(p_game, p_order)); };
    return std::ranges::all_of(p_game.orderSystemController->PlayerOrders, isReady);
}

// Like FindReady, but without a dish that somebody already carries.
static Ref<KitchenObject> FindToServe(const RestaurantGameController& p_game, const OrderData& p_order) {
    const Ref<KitchenObject> ready = FindReady(p_game, p_order);
    // A dispenser is no KitchenItem, so it passes. If the dish meant for this order is being
    // carried, the result is null, even if another of its kind lies free.
    const Ref<KitchenItem> item = ready.As<KitchenItem>();
    return item && item->isHeld() ? nullptr : ready;
}

static Ref<KitchenObject> FindMonitor(const RestaurantGameController& p_game) {
    const auto distance = [&p_game](const Ref<MonitorSlot>& p_monitor) { return p_game.mainPlayer()->GetUserDistance(p_monitor->object()); };
    // There must be at least one monitor, as the result is dereferenced at once.
    return *std::ranges::min_element(p_game.receipeController->monitorSlot, {}, distance);
}

// The step while something burns, or while the player still holds the extinguisher. It has no text otherwise.
static NextStep FindNextStepOfFirefighting(const RestaurantGameController& p_game) {
    const bool hasExtinguisher = p_game.CheckIfHoldingItem(p_game.userName());
    const bool isOneFree = std::ranges::any_of(p_game.fireExtinguishers, [](const auto& p_one) { return p_one && p_one->isFree(); });
    // A fire is mentioned only to somebody who can act on it: the player holds an extinguisher, or
    // one is free to take. Otherwise the player gets a step for other work.
    for (const Ref<HeatingSlot>& station : p_game.receipeController->object().GetAllInChildren<HeatingSlot>())
        if (station->isOnFire() && (hasExtinguisher || isOneFree))
            return hasExtinguisher ? NextStep("Go to the fire and tap it to spray", station) : "Fire! Tap a red extinguisher to take it";
    return hasExtinguisher ? "Put the extinguisher back to free your hands" : "";
}

static bool IsGuestCalling(const RestaurantGameController& p_game, float p_seconds = 0) {
    return std::ranges::any_of(p_game.allPlayers(), [&](const RestaurantGameController::Player& p_player) {
        return p_game.orderSystemController->CheckIfAlreadyOrdering(p_player->userName(), p_seconds);
    });
}

static bool IsMealLate(const RestaurantGameController& p_game) {
    const auto dishes = p_game.orderSystemController->orderContainer->GetAllInChildren<OrderItem>();
    // One dish that is no longer early makes the meal late; with no dishes on display, nothing is
    // late.
    return !std::ranges::all_of(dishes, [](const Ref<OrderItem>& p_dish) { return p_dish->isEarly(); });
}

// Without a waiter the cooks serve, too, and without a cook the waiters cook. So they do when a guest waits for long, since the others may be away
// from their devices; but cooks cook first what has been ordered.
NextStep NextStepPanel::FindNextStepOfStaff() const {
    constexpr float LONGEST_CALL = 30;  // seconds
    const RestaurantGameController& game = *hud->gameController;
    const OrderSystemController& orders = *game.orderSystemController;
    const ReceipeController& kitchen = *game.receipeController;
    // Fire and a carried order come before any question of roles, so they apply to cooks and
    // waiters alike.
    if (const NextStep step = FindNextStepOfFirefighting(game); !step.text.empty()) return step;
    if (!orders.carriedList.empty()) return {"Take the order to a monitor, and tap it", FindMonitor(game)};

    // Only staff get this far, so whoever is not a waiter counts as a cook.
    const bool isCook = game.professionController->GetRoleName(game.userName()) != ProfessionController::WAITER;
    const bool isLate = IsMealLate(game);
    // A cook is called away only when no ordered dish is missing, and then only for a late meal or
    // a guest who has called for 30 seconds.
    const bool isWaitedFor = IsAllReady(game) && (isLate || IsGuestCalling(game, LONGEST_CALL));
    // With both roles at work and nothing late, a cook only cooks and a waiter only serves. A
    // waiter without a cook has both flags set.
    const bool isServing = !isCook || !IsAtWork(game, ProfessionController::WAITER) || isWaitedFor;
    const bool isCooking = isCook || !IsAtWork(game, game.kind().cook) || isLate;
    // Full hands come first, since the steps below ask the player to pick something up or to go to
    // a guest.
    if (kitchen.getTarget) return FindNextStepOfCarrying(isServing);

    // Food on the heat would burn while the player is with a guest. Until it is done, only whoever has put it there has to stay.
    const auto stations = kitchen.object().GetAllInChildren<HeatingSlot>();
    const auto isDone = [](const Ref<HeatingSlot>& p_station) { return p_station->isFinished; };
    const auto isMine = [&kitchen](const Ref<HeatingSlot>& p_station) {
        return p_station->isCooking && p_station->food && kitchen.IsMe(p_station->food->CurrentUsername);
    };
    // Finished food goes before a calling guest, whoever has cooked it, because it is about to
    // burn.
    if (isCooking && std::ranges::any_of(stations, isDone)) return FindNextStepOfCooking();
    if (isServing && !orders.isBusy() && IsGuestCalling(game)) {
        // Only food that this player has put on the heat holds them back; another cook's food does
        // not.
        const bool mustWait = isCooking && std::ranges::any_of(stations, isMine);
        return mustWait ? "A guest has raised a hand: go there once the food is done" : "A guest has raised a hand: go and tap it";
    }
    if (orders.isBusy()) return "Your guest is reading the menu";

    const auto isReady = [&game](const OrderData& p_order) { return bool(FindToServe(game, p_order)); };
    // Dishes in somebody's hands do not count, so two players are not sent for the same one.
    const bool canServe = isServing && std::ranges::any_of(orders.PlayerOrders, isReady);
    // A cook who can serve goes on to the serving steps below; a waiter gets there even with
    // nothing to carry yet.
    if (isCook && !canServe) return FindNextStepOfCooking();
    if (!orders.PlayerOrders.empty()) return FindNextStepOfServing();
    const auto isGuest = [&game](const RestaurantGameController::Player& p_player) {
        // Staff who have sat down count as guests too, since they may order.
        return p_player->locomotion()->isSit || !game.professionController->isPlayerStaff(p_player->userName());
    };
    if (std::ranges::any_of(game.allPlayers(), isGuest)) return AWAIT_GUEST;
    const NextStep practice = FindNextStepOfCooking();  // guests are other players, and all who are here work, so the player can only practise
    return {"No guests yet. " + practice.text, practice.place};
}

NextStep NextStepPanel::FindNextStepOfCarrying(bool p_isServing) const {
    const RestaurantGameController& game = *hud->gameController;
    const ReceipeController& kitchen = *game.receipeController;
    // The first order for this dish wins, so of two guests waiting for soup, the one who ordered
    // first is named.
    if (p_isServing)
        for (const OrderData& order : game.orderSystemController->PlayerOrders)
            if (order.orderName == kitchen.getTarget->dishName())
                return Text("Take it to ", game.GetDisplayName(order.p_username), " and drop it there");
    return kitchen.object().Get<KitchenHints>()->isPointing() ? "Drop it where an arrow points" : "Put it down on the counter";
}

static NextStep Explain(const char* p_aim, const MenuIngredientsVO& p_dish, const NextStep& p_step) {
    // With the aim "Practise " and a dish named Soup, the text becomes "Practise Soup: " and the
    // step; the place is passed on unchanged.
    return {Text(p_aim, p_dish.foodName, ": ", p_step.text), p_step.place};
}

// What the cook has to do first, whatever has been ordered. It has no text if there is nothing.
static NextStep FindNextStepOfUpkeep(const ReceipeController& p_kitchen) {
    // A full kitchen comes first, even before food that is about to burn.
    if (p_kitchen.isFull()) return CLEAR_UP;
    for (const Ref<HeatingSlot>& station : p_kitchen.object().GetAllInChildren<HeatingSlot>())
        if (station->isFinished) return {"Drag the food off the heat before it burns", station};
    for (const Ref<KitchenItem>& item : p_kitchen.trackingObjects) {
        const auto food = item.As<HeatedItem>();
        if (!food || !food->isBurned || food->isHeld()) continue;
        // The item may still refer to its station after it has been moved, so its position decides
        // whether the arrow points at the station or at the food itself.
        const bool isAtStation = food->station && food->station->IsBelow(*food);  // somebody may have taken it elsewhere
        if (isAtStation && food->station->isCooking) continue;                    // it lies below the next pizza
        return {"Drag the burnt food into the bin", isAtStation ? Ref<KitchenObject>(food->station) : food};
    }
    // Food that another player is chopping is left to them; idle food and the player's own are
    // offered.
    for (const Ref<ChoppingBoardSlot>& board : p_kitchen.choppingBoardSlot)
        if (board->isOccupied && (!board->isWorking || p_kitchen.IsMe(board->item->CurrentUsername)))
            return {"Press and hold the food to chop it", board};
    return "";
}

NextStep NextStepPanel::FindNextStepOfCooking() const {
    const ReceipeController& kitchen = *hud->gameController->receipeController;
    if (const NextStep step = FindNextStepOfUpkeep(kitchen); !step.text.empty()) return step;
    const CookingGuide guide(kitchen);
    const RestaurantGameController& game = *hud->gameController;
    // Holds the dishes of earlier orders that are not ready. With two orders for pizza and none
    // made, FindNext gets 0 for the first and 1 for the second, so the two are told apart.
    std::vector<Shared<MenuIngredientsVO>> missing;
    NextStep waiting;
    for (const OrderData& order : game.orderSystemController->PlayerOrders) {
        const auto dish = game.foodMenu->GetMenuData(order.orderName);
        if (!dish || FindReady(game, order)) continue;
        const NextStep step = Explain("", *dish, guide.FindNext(*dish, static_cast<int>(std::ranges::count(missing, dish))));
        // A step with a place can be done right now, so it beats waiting for an earlier order. If
        // there is none, the text for the first missing dish is shown.
        if (step.place) return step;
        if (missing.empty()) waiting = step;
        missing.push_back(dish);
    }
    if (!missing.empty()) return waiting;
    // Nothing is missing, so the player practises. FindBegunDish has to return a dish here, as it
    // is dereferenced below.
    const Shared<MenuIngredientsVO> dish = guide.FindBegunDish();
    const auto isDish = [&game](const Ref<KitchenItem>& p_item) { return p_item && game.foodMenu->GetMenuData(p_item->dishName()); };
    // Any tracked item whose name is on the menu counts as a cooked dish and earns the praise.
    const bool hasCooked = std::ranges::any_of(kitchen.trackingObjects, isDish);
    return Explain(hasCooked ? "That looks delicious! Practise " : "Practise ", *dish, guide.FindNext(*dish));
}

NextStep NextStepPanel::FindNextStepOfServing() const {
    const RestaurantGameController& game = *hud->gameController;
    if (game.receipeController->isFull()) return CLEAR_UP;
    const auto& orders = game.orderSystemController->PlayerOrders;
    // Takes the first order whose dish lies free, so a dish that is already on its way does not
    // hold up the next one.
    for (const OrderData& order : orders)
        if (const auto dish = FindToServe(game, order))
            return {Text("Drag the ", order.orderName, " to ", game.GetDisplayName(order.p_username)), dish};
    // Reached when each dish is ready but none is free to take, so others are carrying them, or
    // when there are no orders.
    if (IsAllReady(game)) return AWAIT_GUEST;
    const bool hasCook = IsAtWork(game, game.kind().cook);
    if (hasCook && !IsMealLate(game)) return "The kitchen is cooking: a dish will be ready soon";
    // The same advice depends on where the player is: in the kitchen it is the next cooking step,
    // outside it is to go in.
    const bool isInKitchen = game.mainPlayer()->object().position().z > RestaurantGameController::KITCHEN;
    if (isInKitchen) return FindNextStepOfCooking();
    return hasCook ? "The meal is late: go into the kitchen and help" : "There is no cook yet: go into the kitchen and cook";
}

}  // namespace game::restaurant
