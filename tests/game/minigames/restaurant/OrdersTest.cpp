// Orders between the local player, "ann", and others, who are plain clients.
#include <gtest/gtest.h>

#include "game/character/CharacterLocomotion.h"
#include "game/minigames/restaurant/RestaurantViewControl.h"
#include "game/minigames/restaurant/orders/OrderDisplays.h"
#include "game/minigames/restaurant/orders/OrderSystemController.h"
#include "game/minigames/restaurant/screens/LocalMainbHUD.h"
#include "game/minigames/restaurant/screens/OrderPanels.h"
#include "game/minigames/restaurant/staff/ProfessionController.h"
#include "support/KitchenSession.h"

namespace game::restaurant::orders_test {

// Ann is a guest here unless a test makes her a waiter, while bob and carl act through messages
// alone. The pizza restaurant is used, and both others are in the game before ann chooses her
// role.
class OrdersTest : public KitchenSession {
protected:
    OrdersTest() : KitchenSession("PizzaGame") {
        Join(carl);
        for (TestPlayer* player : {&bob, &carl}) SetReady(*player, GameGatewayHandler::READY_IN_GAME);
        game().ChooseRoleCustomer();
    }

    static RestaurantGameController& game() { return *gateway().gameController.As<RestaurantGameController>(); }
    static OrderSystemController& orders() { return *game().orderSystemController; }
    static void Act(TestPlayer& p_player, const std::string& p_action) { Send(p_player, "act][" + p_action); }

    // Returns the number of dishes on the order that a waiter carries.
    static int CountCarried(const std::string& p_staff) {
        // A waiter without any list gives -1, which keeps that apart from a list with no dishes on
        // it, which gives 0.
        const Ref<OrderMenuUIHandler> list = game().GetPlayer(p_staff)->object().GetInChildren<OrderMenuUIHandler>();
        return list ? static_cast<int>(list->dishes->object().children().size()) : -1;
    }
};

// An order that expired is dropped when its guest calls again, but the dishes stay paid for. The
// waiter who greets her next gets the same list without a menu. Ann shows this as the local player
// and carl as a remote one.
TEST_F(OrdersTest, WhoWaitsInVainCallsAgainWithoutPaying) {
    Act(bob, "rolePosition|bob|Waiter|0||0||0");
    // Greets the guest and passes on one Soda. The last field is the time at which the order ends,
    // and 0 is long past.
    const auto order = [this](const char* p_guest) {
        Act(bob, Text("openDialogue|bob|", p_guest, "|0||0||0"));
        Act(bob, Text("orderMenu|", p_guest, "|Soda|3|1|0|1|0"));  // the order expires at once
        EXPECT_EQ(orders().HowManyOrdersPending(p_guest), 1);
    };
    game().LoadPlayerSit("ann");
    game().OnOrderHand();
    order("ann");
    // She may call again only after her game has noticed that the order expired.
    ASSERT_TRUE(RunUntil([] { return orders().mayOrder(); }));
    game().OnOrderHand();
    EXPECT_EQ(orders().HowManyOrdersPending("ann"), 0);
    // Calling again starts over, so an order passed on before a new greeting is refused even
    // though bob served her earlier.
    Act(bob, "orderMenu|ann|Soda|3|2|0|1|0");
    EXPECT_EQ(orders().HowManyOrdersPending("ann"), 0) << "nobody has greeted her yet";
    Act(bob, "openDialogue|bob|ann|0||0||0");
    Act(bob, "openMenu|bob|ann|0||0||0");
    EXPECT_FALSE(game().viewControl->mainHUD->localHudOrderActionPanel->isShow()) << "the waiter gets the list that is paid for";
    EXPECT_TRUE(orders().CheckOrderList("ann"));

    Act(bob, "orderMenu|carl|Soda|3|2|0|1|0");
    EXPECT_EQ(orders().HowManyOrdersPending("carl"), 0) << "he does not even sit";
    Act(carl, "sitCustomer|carl|SitOnChair|0||0||0");
    Act(carl, "startOrdering|carl||0||0||0");
    order("carl");
    // The second call clears the expired order and leaves carl waiting to be greeted, just as it
    // did for ann.
    Act(carl, "startOrdering|carl||0||0||0");
    EXPECT_EQ(orders().HowManyOrdersPending("carl"), 0);
    EXPECT_TRUE(orders().CheckIfAlreadyOrdering("carl"));
}

// Only the Soda has been passed on when ann gets up, and the pizza is still to come. Both must be
// on her list exactly once, neither lost nor doubled.
TEST_F(OrdersTest, WhoGetsUpWhileTheOrderIsPassedOnStillHasItOnce) {
    Act(bob, "rolePosition|bob|Waiter|0||0||0");
    game().LoadPlayerSit("ann");
    game().OnOrderHand();
    Act(bob, "openDialogue|bob|ann|0||0||0");
    orders().orderList = {{"Soda", "ann", 3}, {"Cheese Pizza", "ann", 1}};
    Act(bob, "orderMenu|ann|Soda|3|1|0|2|0");
    game().LeaveSeat();
    EXPECT_EQ(orders().orderList.size(), 2u);
}

// Sitting down and getting up again must not touch the list that ann carries for carl, nor may she
// order while she has it.
TEST_F(OrdersTest, AWaiterWhoRestsKeepsTheListAndOrdersNothingWithIt) {
    game().professionController->AddPlayerStaff("ann", ProfessionController::WAITER);
    Act(carl, "startOrdering|carl||0||0||0");
    game().syncGameAction->OpenDialogue("ann", "carl");
    Act(carl, "sendListToStaff|carl|Soda|3|ann|0|1|0");
    // Passes ann's list on to bob although he has none of her dishes. He ends up with an empty
    // list, 0 and not -1, and hers stays as it was.
    Act(bob, "sendOrderToStaff|ann|bob|0||0||0");
    EXPECT_EQ(CountCarried("ann"), 1);
    EXPECT_EQ(CountCarried("bob"), 0) << "his list has other dishes";

    game().LoadPlayerSit("ann");
    EXPECT_FALSE(orders().mayOrder());
    game().LeaveSeat();
    EXPECT_EQ(CountCarried("ann"), 1);
    EXPECT_EQ(orders().customerName, "carl");
    EXPECT_EQ(orders().carriedList.size(), 1u);
}

// Being owed a dish as a guest does not keep ann from working as a waiter. She may greet anybody
// but herself, and what she is owed outlasts her getting up.
TEST_F(OrdersTest, AWaiterWhoIsOwedAMealServesOthers) {
    game().professionController->AddPlayerStaff("ann", ProfessionController::WAITER);
    game().LoadPlayerSit("ann");
    orders().orderList = {{"Soda", "ann", 3}};
    EXPECT_TRUE(game().MayGreet("carl")) << "from her chair";
    EXPECT_FALSE(game().MayGreet("ann"));
    game().LeaveSeat();
    EXPECT_TRUE(orders().IsOwed("Soda"));
    EXPECT_TRUE(game().MayGreet("carl"));
}

TEST_F(OrdersTest, WhoClosesTheMenuStaysSeatedAndStartsAnewWithAnyWaiter) {
    LocalHUDOrderActionPanel& menu = *game().viewControl->mainHUD->localHudOrderActionPanel;
    game().LoadPlayerSit("ann");
    // The second round uses another waiter, so anything left over from the first, such as the
    // greeting or the chosen dish, would show.
    for (TestPlayer* waiter : {&bob, &carl}) {
        const std::string name = waiter == &bob ? "bob" : "carl";
        game().OnOrderHand();
        Act(*waiter, Text("rolePosition|", name, "|Waiter|0||0||0"));
        Act(*waiter, Text("openDialogue|", name, "|ann|0||0||0"));
        Act(*waiter, Text("openMenu|", name, "|ann|0||0||0"));
        ASSERT_TRUE(menu.isShow());
        EXPECT_TRUE(orders().orderList.empty());
        // Choosing a card puts its dish on the list, so the empty list at the start of the next
        // round proves that closing cleared it.
        menu.cards.front()->toggle->Set(true);
        EXPECT_EQ(orders().orderList.size(), 1u);
        menu.OnUIClickClose();
        EXPECT_TRUE(game().CheckIfSitting());
        EXPECT_TRUE(orders().mayOrder());
    }
}

// Bob and ann each carry a Soda for the one that carl ordered. The server's order decides whose is
// eaten, and the other dish must not vanish with it.
TEST_F(OrdersTest, OfTwoWaitersWhoServeOneOrderAtOnceOneKeepsTheDish) {
    game().professionController->AddPlayerStaff("ann", ProfessionController::WAITER);
    Act(bob, "rolePosition|bob|Waiter|0||0||0");
    Act(carl, "sitCustomer|carl|SitOnChair|0||0||0");
    Act(carl, "startOrdering|carl||0||0||0");
    Act(bob, "openDialogue|bob|carl|0||0||0");
    // Ends a minute from now, so the order cannot expire during the test.
    Act(bob, Text("orderMenu|carl|Soda|3|1|0|1|", SFSManager::ToServerTime(Clock::realTime() + 60)));
    ASSERT_EQ(orders().HowManyOrdersPending("carl"), 1);
    Send(bob, "itm][spawn|1|1|5|Soda|Soda_bob_1|0|0||");
    kitchen().syncGameItem->SpawnItem({1, 1, 5}, "Soda", "Soda_ann_1");
    Act(bob, "eatOrder|carl|Soda_ann_1|0||0||0");
    EXPECT_TRUE(Find("Soda_ann_1")) << "nobody serves what another carries";

    // Reaches the server before ann's own serving does, but ann serves without having heard of it.
    // Her dish has to be there still after both have been settled.
    bob.client.SendPublicMessage("sync::~~==act][eatOrder|carl|Soda_bob_1|0||0||0");
    bob.Settle();
    kitchen().syncGameAction->EatOrder("carl", "Soda_ann_1");
    Deliver(bob);
    EXPECT_FALSE(Find("Soda_bob_1"));
    EXPECT_TRUE(Find("Soda_ann_1"));
}

// Carl's greeting arrives first, so bob's, which is just as valid by itself, changes nothing.
TEST_F(OrdersTest, OfTwoWaitersWhoGreetAtOnceTheGuestKeepsTheFirst) {
    for (const char* waiter : {"bob", "carl"}) game().professionController->AddPlayerStaff(waiter, ProfessionController::WAITER);
    game().LoadPlayerSit("ann");
    game().OnOrderHand();
    Act(carl, "openDialogue|carl|ann|0||0||0");
    Act(bob, "openDialogue|bob|ann|0||0||0");
    EXPECT_EQ(game().GetStaffName(), "carl");
}

// Ann believes that she serves carl until he tells her otherwise. The release counts only if it
// comes from the guest concerned; the same words from bob are ignored.
TEST_F(OrdersTest, AWaiterWhoComesTooLateIsFreeForTheNextGuest) {
    game().professionController->AddPlayerStaff("ann", ProfessionController::WAITER);
    Act(carl, "startOrdering|carl||0||0||0");
    game().syncGameAction->OpenDialogue("ann", "carl");
    ASSERT_EQ(orders().customerName, "carl");
    Act(bob, "leaveStaff|ann||0||0||0");
    EXPECT_EQ(orders().customerName, "carl") << "only the guest can say so";
    Act(carl, "leaveStaff|ann||0||0||0");
    EXPECT_FALSE(orders().isBusy());
}

TEST_F(OrdersTest, WhoeverArrivesHasNothingPendingFromAnEarlierVisit) {
    // A key is made of "ordrfd", the guest's name and a number. Only ann's own leftovers are
    // cleared when she arrives, since bob may still be waiting for his.
    gateway().UpdateRoomVariables({{"ordrfdann|0", "Soda"}, {"ordrfdbob|0", "Soda"}});
    Deliver(bob);
    orders().LoadMultiplayerFoodOrderData();
    // The removal has to go through the server before the room's variables show it.
    Deliver(bob);
    EXPECT_FALSE(variables().Has("ordrfdann|0"));
    EXPECT_TRUE(variables().Has("ordrfdbob|0"));
}

}  // namespace game::restaurant::orders_test
