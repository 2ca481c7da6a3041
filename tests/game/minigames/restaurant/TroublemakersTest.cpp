// Players with modified clients who try to spoil the game for everybody else.
#include <gtest/gtest.h>

#include "game/minigames/restaurant/RestaurantViewControl.h"
#include "game/minigames/restaurant/kitchen/ChoppingBoardSlot.h"
#include "game/minigames/restaurant/kitchen/MixerControl.h"
#include "game/minigames/restaurant/kitchen/PotSlot.h"
#include "game/minigames/restaurant/orders/OrderSystemController.h"
#include "game/minigames/restaurant/orders/ServingStations.h"
#include "game/minigames/restaurant/staff/ChairManager.h"
#include "game/minigames/restaurant/staff/EarnedPanel.h"
#include "support/Errors.h"
#include "support/KitchenSession.h"

namespace game::restaurant::troublemakers_test {

// Lets bob send records with extreme numbers, false times, endless repetitions or claims on what
// belongs to others, and checks that the game goes on for ann. Most tests mix his records with
// ann's own calls, run enough frames for a time limit to pass, and then look at the kitchen, the
// orders or the seats. The sushi fixture gives access to the restaurant's controllers and can make
// bob guest and waiter at once, which the tests about orders need. The last test loads a pizza
// kitchen from faulty room variables.
class SushiTroubleTest : public KitchenSession {
protected:
    SushiTroubleTest() : KitchenSession("SushiGame") {}

    static RestaurantGameController& game() { return *gateway().gameController.As<RestaurantGameController>(); }
    static OrderSystemController& orders() { return *game().orderSystemController; }

    // Makes bob a guest, and then his own waiter.
    void HireBob() {
        SetReady(bob, GameGatewayHandler::READY_IN_GAME);
        Send(bob, "act][sitCustomer|bob|SitOnChair|0||0||0");
        Send(bob, "act][rolePosition|bob|Waiter|0||0||0");
    }
};

TEST_F(SushiTroubleTest, TheHighestNumberEndsNeitherCookingNorOrdering) {
    Spawn(bob, "Salmon_bob_1000000000");
    ASSERT_TRUE(Find("Salmon_bob_1000000000"));
    // Ids for new food must still be found after bob's huge number. Two rounds show that they also
    // go on differing from each other.
    for (int i = 0; i < 2; ++i) {
        const std::string id = kitchen().GenId("Tofu");
        kitchen().syncGameItem->SpawnItem({1, 1, 5}, "Tofu", id);
        EXPECT_TRUE(Find(id)) << id;
    }

    HireBob();
    Send(bob, "act][orderMenu|bob|Soda|3|999|0|1|0");
    ASSERT_EQ(orders().HowManyOrdersPending("bob"), 1);
    game().syncGameAction->SendChangeRolePosition("ann", "Staff", "Waiter");
    // Ann now waits on bob herself. Her order has to get a place beside the one that bob numbered
    // 999, which makes two.
    orders().customerName = "bob";
    orders().carriedList = {{"Tea", "bob", 3}};
    orders().OnSelectOrder(kitchen().monitorSlot.front()->object());
    EXPECT_EQ(orders().HowManyOrdersPending("bob"), 2);
}

TEST_F(SushiTroubleTest, OrdersAreForGuestsWhoAreThereAndComeToAnEnd) {
    HireBob();
    // 3e7 seconds are about 347 days, far beyond what the game would wait for by itself.
    const std::int64_t inAYear = kitchen().ricePotSlot->FindEndTime(3e7f);
    for (const char* guest : {"nobody", "bob"}) Send(bob, Text("act][orderMenu|", guest, "|Soda|3|1|0|1|", inAYear));
    EXPECT_EQ(orders().PlayerOrders.size(), 1u);
    Send(bob, Text("act][showWaitingOrder|bob||1||0||", inAYear));
    ASSERT_TRUE(orders().CheckIfAlreadyWaiting("bob"));
    // Each of the three frames lasts as long as the normal waiting time, so the guest stops
    // waiting by the game's own limit and not by the end that bob has sent.
    RunFrames(3, orders().orderVO->WaitingTimer);
    EXPECT_FALSE(orders().CheckIfAlreadyWaiting("bob"));
}

TEST_F(SushiTroubleTest, WorkThatNobodyEndsEndsByItself) {
    Spawn(bob, "Salmon_bob_1");
    SetReady(bob, GameGatewayHandler::READY_IN_GAME);
    Send(bob, "act][foodOnChoppingBoard||Salmon_bob_1|1||0||0");
    Send(bob, "act][chop|bob|Salmon_bob_1|1||0||0");
    const Ref<ChoppingBoardSlot> board = kitchen().choppingBoardSlot.front();
    ASSERT_TRUE(board->isWorking);
    // For ten seconds bob reports progress once a second but never the end. His reports must not
    // put off the moment when the board is cleared.
    for (int second = 0; second < 10; ++second) {
        RunFrames(10, 0.1f);
        Send(bob, "act][chopProgress||Salmon_bob_1|1||0||0");
    }
    EXPECT_FALSE(board->isOccupied);
}

TEST_F(SushiTroubleTest, TheMixerServesWhatItsLastCookKeepsBack) {
    Send(bob, "act][mixer||1_1_1|0||0||0");
    ASSERT_TRUE(kitchen().mixer->isProgressing);
    // Bob starts the mixer but sends no finished noodles. After fifteen seconds ann's client
    // provides the one portion itself.
    RunFrames(150, 0.1f);
    Deliver(bob);
    EXPECT_EQ(kitchen().trackingObjects.size(), 1u);
}

TEST_F(SushiTroubleTest, NothingBurnsBeforeItHasBeenCooked) {
    // The rice is given an end time of 1, which is long past. A pot that looked at nothing else
    // would burn at once.
    Send(bob, "itm][spawnrice|1|1|5||RiceCooked_bob_1|0|1||");
    const Ref<RicePotSlot> pot = kitchen().ricePotSlot;
    ASSERT_TRUE(pot->isOccupied);
    RunFrames(10, 0.1f);
    EXPECT_FALSE(pot->isBurning);
}

TEST_F(SushiTroubleTest, NobodyCarriesTwoThings) {
    // New food goes straight into the hand of the player who spawns it, so the second salmon makes
    // bob drop the first.
    for (const char* id : {"Salmon_bob_1", "Salmon_bob_2"}) Spawn(bob, id);
    EXPECT_FALSE(Find("Salmon_bob_1")->isHeld());
    EXPECT_TRUE(Find("Salmon_bob_2")->isHeld());
}

TEST_F(SushiTroubleTest, NobodyTakesFoodOutOfAnothersHand) {
    Join(carl);
    Spawn(carl, "Salmon_carl_1");
    RunFrames(30, 0.1f);
    Drag(bob, "Salmon_carl_1", true);
    EXPECT_EQ(Find("Salmon_carl_1")->holder, "carl");
}

TEST_F(SushiTroubleTest, WhoSitsFirstKeepsTheirSeat) {
    SetReady(bob, GameGatewayHandler::READY_IN_GAME);
    game().ChooseRoleCustomer();
    GameChair& chair = *game().chairManager->object().GetInChildren<GameChair>();
    const auto sit = [&] {
        game().mainPlayer()->object().SetPosition(chair.object().position());
        game().SelectSeat(chair);
        // An assertion in a lambda leaves the lambda and not the test, so the checks that follow
        // still run.
        ASSERT_TRUE(game().CheckIfSitting());
    };
    const std::string claim = "sync::~~==act][sitCustomer|bob|SitOnChair|0||0||0";
    // Bob is moved to the chair, so that his claim cannot fail for his distance from it.
    bob.client.SetUserVariables({{Key::SYNC_TIME, 1.0}, {Key::POSITION, chair.object().position()}});
    sit();
    Deliver(bob);
    bob.client.SendPublicMessage(claim);
    Deliver(bob);
    EXPECT_TRUE(game().CheckIfSitting());

    game().LeaveSeat();
    Send(bob, "act][sitCustomer|bob|LeaveChair|0||0||0");
    bob.client.SendPublicMessage(claim);
    // Here bob's claim is sent before ann sits down but reaches her afterwards. She takes the seat
    // for a moment and has to give it up.
    bob.Settle();  // and ann has not heard of it yet
    sit();
    Deliver(bob);
    EXPECT_FALSE(game().CheckIfSitting());
}

TEST_F(SushiTroubleTest, AWaiterKeepsOneGuestWaitingAtMost) {
    HireBob();
    game().ChooseRoleCustomer();
    game().LoadPlayerSit("ann");
    game().OnOrderHand();
    Send(bob, "act][openDialogue|bob|ann|0||0||0");
    ASSERT_EQ(game().GetStaffName(), "bob");
    // Turning to another guest releases ann from the dialogue, so she may order again.
    Send(bob, "act][openDialogue|bob|carl|0||0||0");
    EXPECT_TRUE(orders().mayOrder());
}

TEST_F(SushiTroubleTest, ABoxIsNotKeptPouring) {
    for (int second = 0; second < 5; ++second) {
        // Bob starts to pour again each second. Ann's own water must still get into the mixer,
        // after which no more is accepted.
        Send(bob, "act][addWater|bob||0||0||0");
        RunFrames(10, 0.1f);
    }
    kitchen().syncGameAction->SendAddIngredients("ann", "Water");
    RunFrames(30, 0.1f);
    Deliver(bob);
    EXPECT_FALSE(kitchen().mixer->CanPour("WaterBox"));
}

TEST_F(SushiTroubleTest, TheHostCannotKeepPayChequesInFrontOfOthers) {
    const auto isChequeShown = [] { return game().viewControl->earnedPanel->object().isActive(); };
    game().syncGameAction->SendReward("ann", 25);
    ASSERT_TRUE(isChequeShown());
    game().viewControl->earnedPanel->BankItBtn();
    // The first cheque has been banked, and a second one for the same work must not cover the
    // screen again.
    game().syncGameAction->SendReward("ann", 25);
    EXPECT_FALSE(isChequeShown());
}

class PizzaTroubleTest : public KitchenSession {
protected:
    PizzaTroubleTest() : KitchenSession("PizzaGame") {}
};

// Each of these records is about something that this restaurant does not have.
TEST_F(PizzaTroubleTest, WhoComesInLateFindsTheKitchenInSpiteOfFaultyRecords) {
    // The records name unsuitable food or hold values of the wrong type. The last one is sound,
    // and finding its box shows that the faulty ones have not stopped the loading.
    bob.client.SetRoomVariables({{"rce:RiceCooked_bob_1", "RiceCooked_bob_1,RiceCooked,bob,1,0,1,1,0,0,0,1,1,5"},
                                 {"fudplt:Plates_bob_2", "Plates_bob_2,,bob,1,1,5,Moon+Moon"},
                                 {"grlfud:Beef_bob_3", "Beef_bob_3,Beef,bob,1,0,1,1,1,5"},
                                 {"ovenState0", "on fire"},
                                 {"mixerState", 5},
                                 {"ordrfdbob|0", 5},
                                 {"pbx:PizzaBoxes_bob_4", "PizzaBoxes_bob_4,,bob,1,1,5"}});
    Deliver(bob);
    const Errors faults;
    kitchen().LoadMultiplayerData();
    EXPECT_TRUE(Find("PizzaBoxes_bob_4"));
}

}  // namespace game::restaurant::troublemakers_test
