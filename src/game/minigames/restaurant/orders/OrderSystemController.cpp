/*
 * Carries an order through three lists: the guest's orderList, the waiter's carriedList, and
 * PlayerOrders, which each client fills for all guests. The Send methods mostly only announce a
 * step on the channel, and the SyncAction handlers then change lists and displays when the action
 * arrives. The hand and the waiting display over a guest's head are state as well, since
 * guestPhase is worked out from them. SetController and SetActionSync have to come before any
 * action, and LoadMultiplayerFoodOrderData fills in what was pending before the local player came.
 * SaveOrders copies the pending dishes to room variables, and the local guest's owed dishes to the
 * device.
 */
#include "game/minigames/restaurant/orders/OrderSystemController.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/data/Contains.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/SpeechLift.h"
#include "game/core/DbLog.h"
#include "game/core/StorageManager.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/RestaurantViewControl.h"
#include "game/minigames/restaurant/orders/OrderDisplays.h"
#include "game/minigames/restaurant/orders/ServingStations.h"
#include "game/minigames/restaurant/screens/LocalMainbHUD.h"
#include "game/minigames/restaurant/screens/OrderPanels.h"
#include "game/minigames/restaurant/staff/AwardController.h"
#include "game/minigames/restaurant/staff/PaymentController.h"
#include "game/minigames/restaurant/staff/ProfessionController.h"
#include "game/net/SFSManager.h"
#include "game/ui/StatusBanner.h"

namespace game::restaurant {

REGISTER(OrderSystemController)

constexpr int MAX_PENDING = 20;             // dishes of one guest
constexpr float PATIENCE = 30;              // seconds for which a waiter and a guest wait for each other after the greeting
constexpr float MENU_PATIENCE = 120;        // seconds for which a waiter waits at most while the guest ticks dishes
constexpr float PAID_PATIENCE = 60;         // seconds in which the waiter must bring a paid order to the kitchen
constexpr int LAST_NUMBER = 1'000'000'000;  // of an order; then the numbers start again

// Both texts grow in the same call of add, so that line n of the prices belongs to line n of the
// dishes. OnCreate calls this, so foodMenu and both labels must be set by then.
void OrderSystemController::SetPriceOnTheCounter() {
    std::string dishes, prices;
    const auto add = [&](const KitchenVO& p_thing) {
        dishes += p_thing.name() + "\n";
        prices += Text(p_thing.price(), "\n");
    };
    for (const Shared<MenuIngredientsVO>& dish : foodMenu->menuIngredientsData) add(*dish);
    for (const Shared<IngredientsVO>& item : foodMenu->menuReadyToServeData) add(*item);
    menuDishes->text = dishes;
    menuPrices->text = prices;
}

// Nearly everything here goes through gameController, so this comes first. Until then OnFrame gets
// by without it as long as orderList is empty, because FindNextWaiter tests the list before it
// asks for the phase.
void OrderSystemController::SetController(const Ref<GameGatewayHandler>& p_gatewayHandler, RestaurantGameController& p_gameController) {
    gatewayHandler = p_gatewayHandler;
    gameController = &p_gameController;
    gameController->viewControl->mainHUD->gameController = gameController;
}

void OrderSystemController::SetActionSync(const Ref<RestaurantSyncGameAction>& p_syncGameAction) {
    using Channel = RestaurantSyncGameAction;
    syncGameAction = p_syncGameAction;
    // Actions are mapped with NAMED_PLAYER unless another sender is given. The two handlers that
    // read p_action.user, for the list over a waiter's head and for a dish that reaches the
    // kitchen, are mapped with PLAYER and compare the user by themselves.
    const auto map = [this](const char* p_action, RestaurantSyncGameAction::ActionProcess p_process,
                            ActionSender p_sender = ActionSender::NAMED_PLAYER) {
        syncGameAction->MapActionProcess(p_action, std::move(p_process), p_sender);
    };
    map(Channel::ACTION_STARTORDER, Call<&OrderSystemController::SyncActionStartOrder>(this));
    map(Channel::ACTION_OPENDIALOGUE, Call<&OrderSystemController::SyncActionStartOrderDialogue>(this));
    map(Channel::ACTION_OPENMENU, Call<&OrderSystemController::SyncActionShowMenu>(this));
    map(Channel::ACTION_CHOOSING, Call<&OrderSystemController::SyncActionChoosing>(this));
    map(Channel::ACTION_SENDLISTTOSTAFF, Call<&OrderSystemController::SyncActionSendListToStaff>(this));
    map(Channel::ACTION_SENDORDERSTAFF, Call<&OrderSystemController::SyncActionSendOrderToStaff>(this), ActionSender::PLAYER);
    map(Channel::ACTION_DESTROYLISTONHEAD, Call<&OrderSystemController::SyncActionDestroyOrderUIHandler>(this));
    map(Channel::ACTION_ORDERMENU, Call<&OrderSystemController::SyncActionOrderMenu>(this), ActionSender::PLAYER);
    map(Channel::ACTION_SHOWWAITINGORDER, Call<&OrderSystemController::SyncActionOrderWaiting>(this));
    map(Channel::ACTION_REMOVEDPLAYERORDER, Call<&OrderSystemController::SyncActionRemovePlayerOrderOnExit>(this), ActionSender::PLAYER);
}

bool OrderSystemController::IsMe(const std::string& p_userName) const { return gameController->IsMe(p_userName); }

void OrderSystemController::Play(const char* p_sound, SceneObject& p_source, float p_delay) const {
    Audio::Play(gameController->Sound(p_sound), {.source = &p_source, .delay = p_delay});
}

// ---- Displays over a player's head

template <class T> Ref<T> OrderSystemController::FindOver(const std::string& p_userName) const {
    // Looks only at the direct children of the player, which is where ShowOver puts a display, and
    // takes the first with a T. The result is null both for a player who is not found and for one
    // without such a display.
    if (const Ref<RestaurantPlayerController> player = gameController->GetPlayer(p_userName))
        for (const auto& child : player->object().children())
            if (const Ref<T> display = child->Get<T>()) return display;
    return nullptr;
}

// Does not look for a display of the same kind, so callers check for one or remove it first. The
// result is null if the player is not found, and callers must expect that.
template <class T> Ref<T> OrderSystemController::ShowOver(const std::string& p_userName, const TemplatePath& p_display, float p_height) const {
    const Ref<RestaurantPlayerController> player = gameController->GetPlayer(p_userName);
    if (!player) return nullptr;
    constexpr float NAME_HEIGHT = 0.45f;  // players do not see their own name, so their displays hang lower
    const Ref<T> display = Templates::Instantiate<T>(p_display, player->object());
    // A list at height 1.6 hangs at 1.15 over the local player, and at 1.6 over everybody else.
    display->object().SetPosition(player->object().position() + Vector3::UP * (p_height - (player->isMe() ? NAME_HEIGHT : 0)));
    if (!player->isMe()) display->object().template Add<SpeechLift>();
    return display;
}

// The display must be gone at once: SyncActionStartOrder removes the old displays and, in the same
// call, LoadPlayerOrderHand looks for them again. The result tells whether there was one to
// remove.
template <class T> bool OrderSystemController::RemoveFrom(const std::string& p_userName) const {
    const Ref<T> display = FindOver<T>(p_userName);
    if (!display) return false;
    display->object().DestroyNow();
    return true;
}

// ---- A guest raises a hand, and a waiter greets them

bool OrderSystemController::CheckOrderList(const std::string& p_customer) const {
    return std::ranges::any_of(orderList, [&](const custOrder& p_dish) { return p_dish.customerName == p_customer; });
}

// Without p_seconds any raised hand counts. With 5, a hand raised at 100 counts from 105 on.
bool OrderSystemController::CheckIfAlreadyOrdering(const std::string& p_customer, float p_seconds) const {
    const Ref<OrderHand> hand = FindOver<OrderHand>(p_customer);
    return hand && Clock::time() >= hand->raisedAt + p_seconds;
}
bool OrderSystemController::CheckIfAlreadyWaiting(const std::string& p_customer) const { return bool(FindOver<OrderWaiting>(p_customer)); }

bool OrderSystemController::isEating() const {
    constexpr float SECONDS = 4;
    return Clock::realTime() - mealTime < SECONDS;
}

// The phase is not stored but found anew from the displays, the waiter's name, the order panel and
// orderList, so a change to one of these can change the phase in the middle of a method. The order
// of the tests matters: a guest with a raised hand and a paid list is CALLING, not PAID.
GuestPhase OrderSystemController::guestPhase() const {
    if (CheckIfAlreadyOrdering(gameController->userName())) return GuestPhase::CALLING;
    if (CheckIfAlreadyWaiting(gameController->userName())) return GuestPhase::WAITING;
    if (gameController->GetStaffName().empty()) return GuestPhase::IDLE;
    if (gameController->viewControl->mainHUD->localHudOrderActionPanel->isShow()) return GuestPhase::CHOOSING;
    return orderList.empty() ? GuestPhase::GREETED : GuestPhase::PAID;  // a list outlives the menu only if it is paid for
}

// Guests who have been greeted or have paid may call again once their waiter has taken too long.
// Someone who paid at 200 may do so from 260 on. While a hand is up, the menu is open or dishes
// are awaited, the answer is no.
bool OrderSystemController::mayOrder() const {
    if (!gameController->CheckIfSitting() || isBusy()) return false;
    const double seconds = Clock::realTime() - greetingTime;  // since they were greeted, or paid
    switch (guestPhase()) {
        case GuestPhase::IDLE: return true;
        case GuestPhase::GREETED: return seconds >= PATIENCE;
        case GuestPhase::PAID: return seconds >= PAID_PATIENCE;
        default: return false;
    }
}

void OrderSystemController::SendActionStartOrderAction(const std::string& p_customer) {
    if (!mayOrder()) return;
    // The local player may still have a guest of their own whose time is over, as isBusy no longer
    // counts that one. The guest is let go before the player becomes a guest too.
    LeaveGuest();
    syncGameAction->StartOrdering(p_customer);
    gameController->PlayerUpdateUserVariable(RestaurantGameController::IS_ORDER_HAND, true);
}

// A guest who has paid and lost their waiter calls the next one automatically.
void OrderSystemController::FindNextWaiter() {
    // Runs on each frame. The call still goes through mayOrder, so a guest who stands keeps the
    // paid list and calls only after sitting down.
    if (!orderList.empty() && guestPhase() == GuestPhase::IDLE) SendActionStartOrderAction(gameController->userName());
}

// Removes the old order first: a customer also raises their hand again after waiting in vain for the waiter or the kitchen.
void OrderSystemController::SyncActionStartOrder(GameActionDAO& p_action) {
    // The order of the two calls matters, as LoadPlayerOrderHand does nothing while an old hand or
    // waiting display is still there. For the local guest the first call also puts what is owed
    // back into orderList.
    RemovedOrderFromList(p_action.target);
    LoadPlayerOrderHand(p_action.target);
}

void OrderSystemController::LoadPlayerOrderHand(const std::string& p_customer) {
    constexpr float HEIGHT = 1.3f;
    // A repeated call leaves the first hand as it is, and with it raisedAt, from which the time
    // with a raised hand is measured.
    if (CheckIfAlreadyOrdering(p_customer) || CheckIfAlreadyWaiting(p_customer)) return;
    const Ref<OrderHand> hand = ShowOver<OrderHand>(p_customer, orderHand, HEIGHT);
    if (!hand) return;
    hand->userName = p_customer;
    hand->gameController = gameController;
    Play("handiconappear", hand->object());
    gameController->AnimRaiseHand(true, p_customer, nullptr);
}

void OrderSystemController::RemoveOrderHand(const std::string& p_customer) {
    // Each client removes the display, but only the guest's own client resets the user variable,
    // and only if a hand was really up. The arm is lowered in any case.
    if (RemoveFrom<OrderHand>(p_customer) && IsMe(p_customer))
        gameController->PlayerUpdateUserVariable(RestaurantGameController::IS_ORDER_HAND, false);
    gameController->AnimRaiseHand(false, p_customer, nullptr);
}

bool OrderSystemController::IsStaff(const std::string& p_userName) const { return gameController->professionController->isPlayerStaff(p_userName); }

bool OrderSystemController::isBusy() const {
    // With a greeting at 100 and no tick, the guest keeps the waiter until 130. A tick at 125
    // extends that to 155, and one at 210 only to 220, because of MENU_PATIENCE. A tick left over
    // from an earlier guest came before the greeting, so it cannot extend anything.
    const double endOfChoice = std::min(choosingTime + PATIENCE, greetingTime + MENU_PATIENCE);  // each ticked dish renews the patience
    const bool isWithGuest = !customerName.empty() && Clock::realTime() < std::max(greetingTime + PATIENCE, endOfChoice);
    // A carried list keeps the waiter busy without a time limit, until it is brought to a monitor
    // or LeaveGuest drops it.
    return !carriedList.empty() || isWithGuest;
}

void OrderSystemController::SendActionOrderingDialogue(const std::string& p_staff, const std::string& p_customer) {
    // A waiter has one guest at a time, so the previous one is let go first. The new customerName
    // is set only when the greeting comes back to SyncActionStartOrderDialogue.
    LeaveGuest();
    syncGameAction->OpenDialogue(p_staff, p_customer);
}

// If two waiters greet a guest at once, the guest takes the first whom the server relays, and sends the other one away.
void OrderSystemController::SyncActionStartOrderDialogue(GameActionDAO& p_action) {
    const std::string &staff = p_action.target, &guest = p_action.name;
    if (!IsStaff(staff)) return;
    LocalMainbHUD& hud = *gameController->viewControl->mainHUD;
    if (IsMe(guest)) {
        // Only a guest with a raised hand accepts. The first greeting takes the hand down at the
        // end of this handler, so a second one finds another phase and is refused.
        if (guestPhase() != GuestPhase::CALLING) return Refuse(staff);
        hud.localHudOrderActionPanel->staffName = staff;
        greetingTime = Clock::realTime();
    } else if (staff == hud.GetStaffName()) {
        // The local guest's waiter has greeted somebody else and so no longer serves them.
        LoseWaiter();
    }
    // The waiter's client takes the guest on without knowing whether another waiter was faster. If
    // so, the refusal comes from the guest's client.
    if (IsMe(staff)) {
        customerName = guest;
        greetingTime = Clock::realTime();
        gameController->ShowGreetingDialogue(guest);
    }
    // Has to stay behind the test of the phase, which is CALLING only while the hand is there.
    RemoveOrderHand(guest);
}

// Sends away a waiter whose greeting came too late, so that they are free for the next guest.
void OrderSystemController::Refuse(const std::string& p_staff) {
    // A repeated greeting from the waiter whom the guest already has must not send that waiter
    // away.
    if (p_staff != gameController->GetStaffName()) syncGameAction->SendLeaveStaff(p_staff);
}

void OrderSystemController::SendActionShowMenu(const std::string& p_staff, const std::string& p_customer) {
    // LeaveGuest may have emptied customerName since the greeting, and then no menu is opened.
    if (!customerName.empty()) syncGameAction->OpenMenu(p_staff, p_customer);
}

// Only the guest's client acts. A greeted guest gets the menu, while one who has already paid
// hands the same list to the new waiter without choosing again. In the other phases nothing
// happens, so a menu that is already open stays as it is.
void OrderSystemController::SyncActionShowMenu(GameActionDAO& p_action) {
    if (!IsMe(p_action.name)) return;
    if (p_action.target != gameController->GetStaffName()) return Refuse(p_action.target);
    if (guestPhase() == GuestPhase::GREETED) return gameController->ShowMenu(p_action.target, p_action.name);
    if (guestPhase() == GuestPhase::PAID) SendActionSendListToStaff(p_action.target, p_action.name);  // the guest has lost the previous waiter
}

void OrderSystemController::ReportChoosing() { syncGameAction->Choose(gameController->userName()); }

void OrderSystemController::SyncActionChoosing(GameActionDAO& p_action) {
    // Ticks of other guests are ignored. The time is what isBusy uses to prolong the waiter's
    // stay.
    if (p_action.target == customerName) choosingTime = Clock::realTime();
}

// ---- The list goes from the guest to the waiter, and on to the kitchen

void OrderSystemController::SendActionSendListToStaff(const std::string& p_staff, const std::string& p_customer) {
    // From here on greetingTime counts from the payment, or from the moment a new waiter gets the
    // list, and mayOrder measures PAID_PATIENCE from it.
    greetingTime = Clock::realTime();
    StoreOwedDishes();
    // There is one action for each dish, and each carries the size of the whole list, by which the
    // waiter's client knows when it has them all.
    for (const custOrder& dish : orderList)
        syncGameAction->SendListToStaff(p_staff, dish.orderName, p_customer, dish.type, static_cast<int>(orderList.size()));
}

void OrderSystemController::SyncActionSendListToStaff(GameActionDAO& p_action) {
    // The place that this dish would take in the list. It is right only if carriedList was empty
    // before the first dish, which OnSelectOrder and LeaveGuest see to.
    const int count = static_cast<int>(carriedList.size()) + 1;
    if (!IsMe(p_action.otherTarget) || p_action.target != customerName || !foodMenu->Find(p_action.name) || count > MAX_PENDING) return;
    carriedList.push_back({p_action.name, p_action.target, p_action.type});
    DbLog::LogWarning(Text("orderList.Count ", carriedList.size()));
    // Of three dishes each carries "3", so only the third, with count 3, makes the list appear
    // over the waiter's head.
    if (FromText<int>(p_action.foodData) == count) syncGameAction->SendOrderToStaff(p_action.target, gameController->userName());
}

void OrderSystemController::SyncActionSendOrderToStaff(GameActionDAO& p_action) {
    constexpr float HEIGHT = 1.6f;
    // The action has to come from the very player over whose head the list is to hang.
    if (p_action.user != p_action.name) return;
    // ShowOver would hang a second list beside an old one.
    RemoveFrom<OrderMenuUIHandler>(p_action.name);
    if (const Ref<OrderMenuUIHandler> display = ShowOver<OrderMenuUIHandler>(p_action.name, orderUIMenuHandler, HEIGHT)) {
        ShowList(*display, p_action.target);
        Play("customer_clickorder", display->object());
    }
}

// Shows the dishes of the local lists, which only the guest and the waiter have.
void OrderSystemController::ShowList(OrderMenuUIHandler& p_display, const std::string& p_customer) const {
    // The guest's client reads orderList, and the others carriedList. On a client that is neither
    // the guest's nor the waiter's, no dish matches and the row stays without pictures.
    std::vector<std::string> dishes;
    for (const custOrder& dish : IsMe(p_customer) ? orderList : carriedList)
        if (dish.customerName == p_customer) dishes.push_back(dish.orderName);
    p_display.dishes->Show(*foodMenu, dishes);
}

// Logs "mira|Soda|mira_3|3|1767027600000|12".
static void LogDish(const std::string& p_customer, const std::string& p_dish, int p_type, std::int64_t p_endTime, int p_number) {
    DbLog::LogWarning(Text(p_customer, "|", p_dish, "|", p_customer, "_", p_type, "|", p_type, "|", p_endTime, "|", p_number));
}
static void LogDish(const OrderData& p_order) { LogDish(p_order.p_username, p_order.orderName, p_order.type, p_order.orderTime, p_order.tableNo); }

void OrderSystemController::OnSelectOrder(SceneObject& p_monitor) {
    MonitorSlot& monitor = *p_monitor.Get<MonitorSlot>();
    // A monitor takes one list at a time, and the waiter needs both a list and a guest. The object
    // passed in must have a MonitorSlot.
    if (monitor.orderUIMenuHanlder || carriedList.empty() || customerName.empty()) return;
    const Ref<OrderMenuUIHandler> display = Templates::Instantiate<OrderMenuUIHandler>(orderUIMenuHandler, p_monitor);
    ShowList(*display, customerName);
    monitor.SendToKitchen(*display);
    syncGameAction->DestroyListOnHead(gameController->userName());

    // The end is sent in server time, and each client converts it to its own clock. All dishes of
    // the order get the same end and number, by which they are later recognized as one order.
    const std::int64_t endTime = SFSManager::ToServerTime(Clock::realTime() + orderVO->WaitingTimer);
    // Gives 13 after 12, and 1 after 0 or after LAST_NUMBER. The result thus stays within the
    // range that InputOrder accepts.
    const int number = QueNumberTracker % LAST_NUMBER + 1;
    for (const custOrder& dish : carriedList) {
        LogDish(dish.customerName, dish.orderName, dish.type, endTime, number);
        syncGameAction->OrderMenu(dish.orderName, dish.customerName, dish.type, endTime, number, static_cast<int>(carriedList.size()));
    }
    // Cleared directly and not through LeaveGuest, which would also tell the guest that the waiter
    // has left. Both must wait until the list has been shown and sent, and then the waiter is
    // free.
    carriedList.clear();
    customerName.clear();
}

void OrderSystemController::SyncActionDestroyOrderUIHandler(GameActionDAO& p_action) { RemoveFrom<OrderMenuUIHandler>(p_action.target); }

// ---- Pending dishes

static auto IsOf(const std::string& p_customer) {
    // The predicate refers to the caller's string and does not copy it. The string must outlive
    // it, and must not belong to an element of PlayerOrders that is being erased; the same holds
    // for IsDish.
    return [&p_customer](const OrderData& p_order) { return p_order.p_username == p_customer; };
}
static auto IsDish(const std::string& p_food, const std::string& p_customer) {
    return [&](const OrderData& p_order) { return p_order.p_username == p_customer && p_order.orderName == p_food; };
}

void OrderSystemController::SyncActionOrderMenu(GameActionDAO& p_action) {
    // Only staff can bring dishes to the kitchen, and the local guest accepts them only from their
    // present waiter.
    if (!IsStaff(p_action.user) || (IsMe(p_action.target) && p_action.user != gameController->GetStaffName())) return;
    const Ref<RestaurantPlayerController> guest = gameController->GetPlayer(p_action.target);
    if (!guest || !guest->locomotion()->isSit || CheckIfAlreadyOrdering(p_action.target)) return;  // the guest has just given up that waiter
    OrderData order;
    order.p_username = p_action.target;
    order.orderName = p_action.name;
    order.orderId = Text(p_action.name, "_", p_action.type);
    order.type = p_action.type;
    order.orderTime = p_action.serverTime;
    // The number and the size of the order travel as text in fields that other actions use for
    // other things.
    order.tableNo = FromText<int>(p_action.otherTarget);
    order.totalcnt = FromText<int>(p_action.foodData);
    // A dish that is turned down is not counted as work and does not bring the order closer to
    // being complete.
    if (!InputOrder(order)) return;
    gameController->CountWork(p_action.user, AwardController::DELIVERED);
    if (!IsMe(order.p_username)) return;

    const auto isSameOrder = [&](const OrderData& p_other) { return p_other.p_username == order.p_username && p_other.tableNo == order.tableNo; };
    // The rest waits for the last dish. With three dishes under number 13 the count is 1, then 2,
    // and only at 3 does the guest's client go on. Comparing the number keeps dishes of another
    // order out of the count.
    if (std::ranges::count_if(PlayerOrders, isSameOrder) != order.totalcnt) return;
    // Must come before SaveOrders. As long as orderList has the guest's dishes, FindOwedDishes may
    // answer with it instead of with the pending dishes, and FindNextWaiter would call another
    // waiter for an order that the kitchen already has.
    orderList.clear();
    gameController->HideMenu(order.p_username);
    SaveOrders(order.p_username);
    syncGameAction->ShowWaitingOrder(order.p_username, order.tableNo, order.orderTime);
}

// Checks everything before it changes anything, so a dish that is turned down leaves no entry and
// no tile. A guest with 20 pending dishes gets no more.
bool OrderSystemController::InputOrder(const OrderData& p_order) {
    const bool isNumbered = p_order.tableNo >= 1 && p_order.tableNo <= LAST_NUMBER;
    const bool isGuestHere = bool(gatewayHandler->FindPlayer(p_order.p_username));
    if (!isNumbered || !isGuestHere || !foodMenu->Find(p_order.orderName) || HowManyOrdersPending(p_order.p_username) >= MAX_PENDING) return false;
    PlayerOrders.push_back(p_order);
    // Each client follows the number, so whichever waiter comes next continues from it.
    QueNumberTracker = p_order.tableNo;
    const Ref<OrderItem> tile = Templates::Instantiate<OrderItem>(orderItem, *orderContainer);
    tile->object().SetLayer(orderContainer->layer, SceneObject::Below::ALL);
    tile->SetOrderItem(*foodMenu, p_order, orderVO);
    return true;
}

void OrderSystemController::SyncActionOrderWaiting(GameActionDAO& p_action) { OnOrderWaiting(p_action.target, p_action.type, p_action.serverTime); }

void OrderSystemController::OnOrderWaiting(const std::string& p_customer, int p_number, std::int64_t p_endTime) {
    constexpr float HEIGHT = 1.5f;
    if (CheckIfAlreadyWaiting(p_customer)) return;
    const Ref<OrderWaiting> display = ShowOver<OrderWaiting>(p_customer, orderWaiting, HEIGHT);
    if (!display) return;
    display->timeUpSound = gameController->Sound("timer_fail");
    // Negative if the time was over before this call, as can happen with an order loaded from the
    // room variables.
    const float secondsLeft = SFSManager::ToLocalTime(p_endTime) - Clock::realTime();
    const bool isOver = secondsLeft < 0;  // before the local player came, whose shift it does not spoil
    if (!isOver) display->EventTimeUp = Call<&PaymentController::CountFailure>(gameController->paymentController.Get());
    display->SetWaitingOrder(p_number, p_endTime, orderVO);
    UpdateOrderWaitFoodList(p_customer);
    // With 90 seconds left, the guest's client saves again after 91. By then the end has passed,
    // so FindLists no longer names the order among those waited for, though its dishes stay
    // pending.
    if (IsMe(p_customer)) CallLater(secondsLeft + 1, {this, [this, p_customer] { SaveOrders(p_customer); }});
    Audio::Play(gameController->kind().waitingSound, &display->object());
    Play("timericonappear", display->object(), 0.5f);
}

void OrderSystemController::UpdateOrderWaitFoodList(const std::string& p_customer) {
    const Ref<OrderWaiting> display = FindOver<OrderWaiting>(p_customer);
    // There is no display before the order is complete, nor after its time is up.
    if (!display) return;
    std::vector<std::string> dishes;
    for (const OrderData& order : PlayerOrders)
        if (order.p_username == p_customer) dishes.push_back(order.orderName);
    display->dishes->Show(*foodMenu, dishes);
}

int OrderSystemController::HowManyOrdersPending(const std::string& p_customer) const {
    return static_cast<int>(std::ranges::count_if(PlayerOrders, IsOf(p_customer)));
}

bool OrderSystemController::IsThisYourFood(const std::string& p_food, const std::string& p_customer) const {
    return std::ranges::any_of(PlayerOrders, IsDish(p_food, p_customer));
}

bool OrderSystemController::IsOwed(const std::string& p_food) const { return Contains(FindOwedDishes(), p_food, &custOrder::orderName); }

// ---- Dishes that are served, or given up

void OrderSystemController::RemoveOrderFromList(const std::string& p_food, const std::string& p_customer) {
    // Takes the oldest match only, so a guest who ordered two sodas is still owed one after the
    // first is served.
    const auto served = std::ranges::find_if(PlayerOrders, IsDish(p_food, p_customer));
    if (served == PlayerOrders.end()) return;
    LogDish(*served);
    PlayerOrders.erase(served);
    for (const Ref<OrderItem>& tile : orderContainer->GetAllInChildren<OrderItem>()) {
        DbLog::LogWarning(Text(tile->orderBy, " ", tile->orderName, " ", p_customer, " ", p_food));
        if (tile->orderBy != p_customer || tile->orderName != p_food) continue;
        tile->object().DestroyNow();
        // One dish has one tile, so a second tile of the same name must stay for the dish that is
        // still pending.
        break;
    }
    // With the last dish the order is over. Otherwise the pictures over the guest's head are made
    // again from what is left.
    if (HowManyOrdersPending(p_customer) == 0) FinishOrder(p_customer);
    else UpdateOrderWaitFoodList(p_customer);
    if (!IsMe(p_customer)) return;
    mealTime = Clock::realTime();
    SaveOrders(p_customer);
}

void OrderSystemController::FinishOrder(const std::string& p_customer) {
    const Ref<OrderWaiting> display = FindOver<OrderWaiting>(p_customer);
    if (!display) return;  // the guest has waited for too long
    // isEarly is asked while the timer still exists, so the display is destroyed only afterwards.
    gameController->paymentController->CountOrder(display->isEarly());
    display->object().DestroyNow();
}

std::vector<OrderSystemController::custOrder> OrderSystemController::FindOwedDishes() const {
    // While the menu is open, orderList holds ticks that are not paid for, so only pending dishes
    // count then.
    const bool isPaid = CheckOrderList(gameController->userName()) && guestPhase() != GuestPhase::CHOOSING;
    // The two lists are never added up. If two of three paid dishes have reached the kitchen, the
    // answer is the three of orderList, not five.
    if (isPaid) return orderList;  // the kitchen may already have some of its dishes
    std::vector<custOrder> dishes;
    for (const OrderData& order : PlayerOrders)
        if (IsMe(order.p_username)) dishes.push_back({order.orderName, order.p_username, order.type});
    return dishes;
}

// A guest who gets up or calls again keeps the paid dishes, so that the next waiter gets the list.
void OrderSystemController::RemovedOrderFromList(const std::string& p_customer) {
    // Has to come before the pending dishes are erased, or those in the kitchen would be lost to
    // the guest. It also drops ticks that were not paid for. p_customer must not refer to
    // customerName or to an element of PlayerOrders, as both change before its last use.
    if (IsMe(p_customer)) orderList = FindOwedDishes();
    for (const OrderData& order : PlayerOrders)
        if (order.p_username == p_customer) LogDish(order);
    std::erase_if(PlayerOrders, IsOf(p_customer));
    for (const Ref<OrderItem>& tile : orderContainer->GetAllInChildren<OrderItem>())
        if (tile->orderBy == p_customer) tile->object().DestroyNow();
    RemoveFrom<OrderWaiting>(p_customer);
    RemoveOrderHand(p_customer);

    if (customerName == p_customer) LeaveGuest();
    // Other clients stop here, as a guest's dishes are saved by the guest, or by the host after
    // the guest has left.
    if (!IsMe(p_customer)) return;
    gameController->HideMenu(p_customer);
    SaveOrders(p_customer);
}

void OrderSystemController::LeaveGuest() {
    // Makes the call harmless for a player without a guest, which matters since several methods
    // call it just in case.
    if (customerName.empty()) return;
    // The name is emptied before the action goes out, so a call of LeaveGuest from within would
    // end at once.
    syncGameAction->SendLeaveStaff(std::exchange(customerName, ""));
    for (; !carriedList.empty(); carriedList.pop_back()) DbLog::LogWarning("removed orderlist " + gameController->userName());
    gameController->viewControl->mainHUD->ClosePreGreetingsPanel();
    syncGameAction->DestroyListOnHead(gameController->userName());
}

void OrderSystemController::DismissWaiter() {
    // If the ticked dishes stayed, FindNextWaiter would take them for a paid list once the guest
    // is idle and raise the hand again.
    orderList.clear();
    syncGameAction->SendLeaveStaff(gameController->HideMenu(gameController->userName()));
}

void OrderSystemController::LoseWaiter() {
    // Asked before HideMenu, since the phase depends on the open panel. A paid list is kept, and
    // FindNextWaiter then calls somebody for it.
    if (guestPhase() == GuestPhase::CHOOSING) {
        StatusBanner::ShowNews("Your waiter had to go. Raise your hand for the next one.");
        orderList.clear();
    }
    gameController->HideMenu(gameController->userName());
}

// Each client removes the order by itself and does not wait for the host, since a guest and the host may leave at the same moment.
void OrderSystemController::SendActionRemovePlayerOrderOnExit(const std::string& p_customer) {
    // Both answers are needed after the removal, which empties customerName and erases the pending
    // dishes they are drawn from.
    const bool isMyWaiter = p_customer == gameController->GetStaffName();
    const bool isMyGuest = p_customer == customerName || (IsStaff(gameController->userName()) && HowManyOrdersPending(p_customer) > 0);
    RemovedOrderFromList(p_customer);
    if (isMyWaiter) LoseWaiter();
    if (isMyWaiter || isMyGuest) StatusBanner::ShowNews(gameController->GetDisplayName(p_customer) + " has left.");
    if (!gameController->isHost()) return;
    syncGameAction->SendRemovedPlayerOrderOnExit(p_customer);
    // With the dishes already gone from PlayerOrders, this only marks the guest's variables for
    // removal and renews the shared lists.
    SaveOrders(p_customer);
}

void OrderSystemController::SyncActionRemovePlayerOrderOnExit(GameActionDAO& p_action) {
    // A guest who is back in the room by the time the action arrives keeps their dishes. Where
    // they were already removed, the second removal finds nothing.
    if (!gatewayHandler->FindPlayer(p_action.name)) RemovedOrderFromList(p_action.name);
}

// ---- The paid dishes of the local guest are also stored on the device, so that they are still owed after a lost connection, or on the next visit

static std::string OwedDishesOf(const RestaurantGameController& p_game) { return p_game.gameVO->id + ".owedDishes"; }

void OrderSystemController::StoreOwedDishes() const {
    // Two dishes are stored as "3,Soda|1,Soup", the type before the name.
    std::vector<std::string> dishes;
    for (const custOrder& dish : FindOwedDishes()) dishes.push_back(Text(dish.type, ",", dish.orderName));
    StorageManager::SetString(OwedDishesOf(*gameController), Join(dishes, "|"));
}

void OrderSystemController::LoadOwedDishes() {
    const std::string dishes = StorageManager::GetString(OwedDishesOf(*gameController));
    if (dishes.empty()) return;
    for (const std::string_view text : Split(dishes, "|")) {
        custOrder dish{.customerName = gameController->userName()};
        ReadFields(text, ",", dish.type, dish.orderName);
        // A dish that has since gone from the menu is dropped. The others count as paid, so
        // FindNextWaiter calls a waiter for them as soon as the guest may order.
        if (foodMenu->Find(dish.orderName)) orderList.push_back(dish);
    }
}

// ---- For later arrivals, each pending dish is a room variable. Only its guest writes it, or the host once that guest has left. The same client also
// rewrites the lists of all dishes and of all guests who wait, which may lack what another guest has written at the same moment.

Table OrderSystemController::FindLists() const {
    // First marks all the old shared variables as absent, then gives a value to those still
    // needed, so that leftovers are removed by the same update. Two pending dishes give "ordrfd0",
    // "ordrfd1" and the number 2 in "ordrfd".
    const Table& variables = gatewayHandler->currentRoom->variables;
    Table lists;
    for (const auto& [name, value] : variables)
        if (name.starts_with(ORDER_WAITING) || (name.starts_with(LIST_ORDERFOOD) && !IsOfOneGuest(name))) lists[name] = Value();
    Value::List waiting;
    int number = 0;
    for (const OrderData& order : PlayerOrders) {
        lists[Text(LIST_ORDERFOOD, number++)] = order.ToString();
        const std::string id = Text(order.p_username, "|", order.tableNo, "|", order.orderTime);
        // Leaves out orders whose time is up, and names each order once: three dishes of one order
        // share the id "mira|12|1767027600000", and the second and third find it already there.
        if (SFSManager::ToLocalTime(order.orderTime) < Clock::realTime() || !lists.Find(Text(ORDER_WAITING, id)).isAbsent()) continue;
        waiting.emplace_back(id);
        lists[Text(ORDER_WAITING, id)] = "";
    }
    lists[LIST_ORDERFOOD] = number;
    lists[LIST_ORDERWAITING] = waiting;
    return lists;
}

void OrderSystemController::SaveOrders(const std::string& p_customer) {
    if (IsMe(p_customer)) StoreOwedDishes();
    // The bar at the end keeps the dishes of "mira2" apart from those of "mira".
    const std::string prefix = Text(LIST_ORDERFOOD, p_customer, "|");
    Table changes;
    // If one of three dishes has been served, the variables 0 and 1 are written anew below, and 2
    // stays absent and is removed.
    for (const auto& [name, value] : gatewayHandler->currentRoom->variables)
        if (name.starts_with(prefix)) changes[name] = Value();
    int number = 0;
    for (const OrderData& order : PlayerOrders)
        if (order.p_username == p_customer) changes[Text(prefix, number++)] = order.ToString();
    // This guest has no dishes now and had none in the room, so the shared lists are not written
    // either.
    if (changes.size() == 0) return;
    for (const auto& [name, value] : FindLists()) changes[name] = value;
    gatewayHandler->UpdateRoomVariables(changes);
}

void OrderSystemController::LoadMultiplayerFoodOrderData() {
    // Has to come first, because SaveOrders at the end writes the owed dishes to the device again
    // and would replace what was stored there.
    LoadOwedDishes();
    std::vector<OrderData> orders;
    for (const auto& [name, value] : gatewayHandler->currentRoom->variables)
        if (name.starts_with(LIST_ORDERFOOD) && IsOfOneGuest(name)) {
            try {
                orders.emplace_back().LoadData(value.As<std::string>());
            } catch (const DataError& error) {
                DbLog::LogWarning(Text(name, ": ", error.what()));
                // Removes the entry that was added for this variable, so one unreadable dish does
                // not keep the others from loading.
                orders.pop_back();
            }
        }
    // InputOrder sets the tracker to the number of each dish, so in ascending order it ends at the
    // highest number accepted.
    std::ranges::stable_sort(orders, [](const OrderData& p_one, const OrderData& p_other) { return p_one.tableNo < p_other.tableNo; });
    // The local guest's own dishes are left out, as LoadOwedDishes has already brought back what
    // they are owed.
    for (const OrderData& order : orders)
        if (!IsMe(order.p_username) && InputOrder(order)) OnOrderWaiting(order.p_username, order.tableNo, order.orderTime);
    // OnOrderWaiting made each display at the first dish of an order and ignored the later ones,
    // so the pictures are completed here.
    for (const OrderData& order : PlayerOrders) UpdateOrderWaitFoodList(order.p_username);
    SaveOrders(gameController->userName());  // removes dishes of an earlier visit, whose end no host noticed if the game crashed
}

}  // namespace game::restaurant
