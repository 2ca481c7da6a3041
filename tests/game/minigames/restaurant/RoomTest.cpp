// The roles of players in a restaurant. The others are plain clients who may send anything.
#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "game/character/CharacterLocomotion.h"
#include "game/minigames/framework/MinigamePlayerHandler.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/RestaurantViewControl.h"
#include "game/minigames/restaurant/kitchen/FireExtinguisher.h"
#include "game/minigames/restaurant/orders/OrderSystemController.h"
#include "game/minigames/restaurant/screens/LocalMainbHUD.h"
#include "game/minigames/restaurant/screens/OrderPanels.h"
#include "game/minigames/restaurant/staff/AwardController.h"
#include "game/minigames/restaurant/staff/EarnedPanel.h"
#include "game/minigames/restaurant/staff/PaymentController.h"
#include "game/minigames/restaurant/staff/ProfessionController.h"
#include "game/net/SFSManager.h"
#include "support/Errors.h"
#include "support/MinigameSession.h"

namespace game::restaurant::room_test {

// Starts the pizza restaurant with ann alone in it. Bob and carl exist but have not joined, so a
// test can give them user variables before anybody sees them.
class RestaurantRoomTest : public MinigameSession {
protected:
    RestaurantRoomTest() {
        const Shared<MinigameVO> record = GameGateway::GetGame("PizzaGame");
        Launch(*record->LoadGameTemplate(), record);
    }
    ~RestaurantRoomTest() override { gateway().QuitGame(); }

    static RestaurantGameController& game() { return dynamic_cast<RestaurantGameController&>(*gateway().gameController); }
    static ProfessionController& professions() { return *game().professionController; }

    static void Send(TestPlayer& p_player, const std::string& p_record) {
        p_player.client.SendPublicMessage("sync::~~==act][" + p_record);
        Deliver(p_player);
    }
    // Covers actions that need only the two names; the remaining fields are empty or 0.
    static void Act(TestPlayer& p_player, const char* p_action, const char* p_target, const char* p_name) {
        Send(p_player, Text(p_action, "|", p_target, "|", p_name, "|0||0||0"));
    }

    TestPlayer bob{server, "bob"}, carl{server, "carl"};
};

// The state of a player who was there earlier comes from user variables alone, without the actions
// that led to it. All of it has to be in place once the player is ready, and be undone when they
// leave.
TEST_F(RestaurantRoomTest, ThoseWhoWereThereAreShownAsTheyAre) {
    Join(bob);
    bob.client.SetUserVariables({{"isSit", true}, {"isHold", "FireExtinguisher2"}, {"isAim", true}, {"isOrderHand", true}, {"IsStaff", "Waiter"}});
    SetReady(bob, GameGatewayHandler::READY_IN_GAME);
    const auto player = game().GetPlayer("bob");
    ASSERT_TRUE(player);
    EXPECT_TRUE(player->locomotion()->isSit);
    EXPECT_EQ(game().FindFireExtinguishers("FireExtinguisher2")->carrier(), "bob");
    EXPECT_TRUE(game().orderSystemController->CheckIfAlreadyOrdering("bob"));
    EXPECT_EQ(professions().GetRoleName("bob"), "Waiter");

    bob.client.LeaveRoom();
    Deliver(bob);
    EXPECT_FALSE(professions().isPlayerStaff("bob"));
    ASSERT_TRUE(game().FindFireExtinguishers("FireExtinguisher2")) << "it is back on its stand";
    EXPECT_EQ(game().FindFireExtinguishers("FireExtinguisher2")->carrier(), "");
}

TEST_F(RestaurantRoomTest, EverybodySpeaksForThemselvesAlone) {
    for (TestPlayer* player : {&bob, &carl}) {
        Join(*player);
        SetReady(*player, GameGatewayHandler::READY_IN_GAME);
    }
    Act(carl, "rolePosition", "carl", "Cook");
    const Errors faults;
    // In turn, bob gives carl another job, seats him and takes his job away, then gives himself a
    // job that does not exist, and at last ends ann's shift with a sum. None of it may have an
    // effect.
    Act(bob, "rolePosition", "carl", "Waiter");
    Act(bob, "sitCustomer", "carl", "SitOnChair");
    Act(bob, "removedOnExit", "carl", "Cook");
    Act(bob, "rolePosition", "bob", "Boss");
    Send(bob, "shiftEnd|ann||5000||0||0");
    EXPECT_EQ(professions().GetRoleName("carl"), "Cook");
    EXPECT_FALSE(game().GetPlayer("carl")->locomotion()->isSit);
    EXPECT_FALSE(professions().isPlayerStaff("bob"));
    EXPECT_FALSE(game().viewControl->earnedPanel->object().isActive());

    // These messages name no extinguisher. They must not count as holding one, or bob could not
    // take the first one just below.
    for (TestPlayer* player : {&bob, &carl}) Act(*player, "holdFireExtinguisher", player == &bob ? "bob" : "carl", "hold");
    Send(bob, "holdFireExtinguisher|bob|hold|0|FireExtinguisher1|0||0");
    Send(carl, "holdFireExtinguisher|carl|hold|0|FireExtinguisher1|0||0");
    EXPECT_EQ(game().FindFireExtinguishers("FireExtinguisher1")->carrier(), "bob") << "one extinguisher, two hands";
}

// A guest is bound to the first real waiter who greets them. Greeting, opening the menu and
// passing on the order are each tried by carl, who is refused, and by bob, who is not.
TEST_F(RestaurantRoomTest, OnlyTheirOwnWaiterServesAGuest) {
    // Set before he joins, so the false job comes with his first state and not through a message.
    carl.client.SetUserVariables({{"IsStaff", "Boss"}});
    for (TestPlayer* player : {&bob, &carl}) {
        Join(*player);
        SetReady(*player, GameGatewayHandler::READY_IN_GAME);
    }
    EXPECT_FALSE(professions().isPlayerStaff("carl")) << "there is no such job";
    const OrderSystemController& orders = *game().orderSystemController;
    const auto isMenuOpen = [] { return game().viewControl->mainHUD->localHudOrderActionPanel->isShow(); };
    game().ChooseRoleCustomer();
    game().LoadPlayerSit("ann");
    game().OnOrderHand();

    Act(carl, "openDialogue", "carl", "ann");
    EXPECT_TRUE(orders.CheckIfAlreadyOrdering("ann")) << "another guest cannot take the order";
    Act(bob, "rolePosition", "bob", "Waiter");
    Act(bob, "openDialogue", "bob", "ann");
    // Carl is a proper waiter from here on, so what he is refused below is refused only because
    // ann already has bob.
    Act(carl, "rolePosition", "carl", "Waiter");
    Act(carl, "openDialogue", "carl", "ann");
    Act(carl, "openMenu", "carl", "ann");
    EXPECT_EQ(game().GetStaffName(), "bob");
    EXPECT_FALSE(isMenuOpen());
    Act(bob, "openMenu", "bob", "ann");
    EXPECT_TRUE(isMenuOpen());

    constexpr const char* SODA = "orderMenu|ann|Soda|3|1|0|1|0";
    Send(carl, SODA);
    EXPECT_EQ(orders.HowManyOrdersPending("ann"), 0);
    Send(bob, SODA);
    EXPECT_EQ(orders.HowManyOrdersPending("ann"), 1);
}

// An order fails when its time runs out while the player is there to see it. One that had ended
// before is heard but not counted as a failure of this shift.
TEST_F(RestaurantRoomTest, OrdersFailWhenTheirGuestHasWaitedForTooLong) {
    for (TestPlayer* player : {&bob, &carl}) {
        Join(*player);
        SetReady(*player, GameGatewayHandler::READY_IN_GAME);
    }
    // The last field is the end of the wait in server time, so a negative p_seconds gives an order
    // that is already over.
    const auto wait = [](TestPlayer& p_guest, const char* p_name, float p_seconds) {
        Send(p_guest, Text("showWaitingOrder|", p_name, "||1||0||", SFSManager::ToServerTime(Clock::realTime() + p_seconds)));
    };
    const PaymentController& shift = *game().paymentController;
    wait(bob, "bob", -1);  // it had ended before the player came, who only hears so
    EXPECT_TRUE(RunUntil([] { return Audio::IsPlaying("piz_timer_fail"); }));
    wait(carl, "carl", 0.5f);
    ASSERT_TRUE(RunUntil([&] { return shift.ordersFailed > 0; }));
    EXPECT_FALSE(game().orderSystemController->CheckIfAlreadyWaiting("carl"));
    // Two waits ended but only carl's counts, so the result is 1 and not 2.
    EXPECT_EQ(shift.ordersFailed, 1);
}

TEST_F(RestaurantRoomTest, ASecondChequeTakesThePlaceOfOneThatIsNotBanked) {
    // Shown twice with 25, the panel must hold 25 and not the sum of 50.
    for (int i = 0; i < 2; ++i) game().viewControl->ShowEarnedPanel(25);
    EXPECT_EQ(game().viewControl->earnedPanel->Value(), 25);
}

TEST_F(RestaurantRoomTest, WithAllJobsTakenOneIsAGuest) {
    // With no job to give, the player must be able to move without having chosen a role, and
    // neither panel may stay in the way.
    professions().TotalMaxStaff = 0;
    ASSERT_TRUE(RunUntil([] { return game().inputController->isAllowInput; }));
    EXPECT_FALSE(game().viewControl->chooseRolePanel->isActive());
    EXPECT_FALSE(game().viewControl->waitingPanel->isActive());
}

// Ties go to whoever was added first, which gives every player of the room the same winner.
TEST(AwardControllerTest, TheFirstOfEqualsWins) {
    const Ref<AwardController> awards = &SceneObject::Make("Awards").Add<AwardController>();
    EXPECT_EQ(awards->GetMostPizzaCooked(), "");
    // The second "bob" must neither move him in the order nor add him again.
    for (const char* name : {"ann", "bob", "carl", "bob"}) awards->AddInitStaff(name);
    awards->SetStaffStatus("bob", "pizzaCooked", 3);
    awards->SetStaffStatus("carl", "pizzaCooked", 3);
    // Dora was never added, so her 9 wins nothing.
    awards->SetStaffStatus("dora", "pizzaCooked", 9);
    // Burnt pizzas are a tally of their own; the 9 here must not count as cooked.
    awards->SetStaffStatus("ann", "pizzaBurnt", 9);
    EXPECT_EQ(awards->GetMostPizzaCooked(), "bob");
    // Nobody has served any, so all three are equal at nothing and ann, who was added first, wins.
    EXPECT_EQ(awards->GetMostPizzaServed(), "ann");
}

}  // namespace game::restaurant::room_test
