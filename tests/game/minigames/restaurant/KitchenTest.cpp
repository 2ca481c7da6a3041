// The shared kitchen, with another cook as a plain client who may send anything.
#include <gtest/gtest.h>

#include <set>

#include "game/minigames/restaurant/RestaurantViewControl.h"
#include "game/minigames/restaurant/kitchen/ChoppingBoardSlot.h"
#include "game/minigames/restaurant/kitchen/Dispensers.h"
#include "game/minigames/restaurant/kitchen/FireExtinguisher.h"
#include "game/minigames/restaurant/kitchen/IngredientsItem.h"
#include "game/minigames/restaurant/kitchen/MixedItem.h"
#include "game/minigames/restaurant/kitchen/PotSlot.h"
#include "game/minigames/restaurant/kitchen/TraySlot.h"
#include "game/minigames/restaurant/orders/MenuRecords.h"
#include "game/minigames/restaurant/screens/LocalMainbHUD.h"
#include "game/minigames/restaurant/screens/NextStepPanel.h"
#include "game/minigames/restaurant/staff/ProfessionController.h"
#include "support/Errors.h"
#include "support/KitchenSession.h"

namespace game::restaurant::kitchen_test {

// Each record is written, read into a fresh one and written again, so a field lost in either
// direction changes the text that comes out.
TEST(KitchenRecordsTest, TextFormsKeepEverything) {
    Ingredient salmon;
    salmon.id = "Salmon_ann_3";
    salmon.voID = "Salmon";
    salmon.owner = "ann";
    salmon.x = 1.25f;
    // Small enough to be written with an exponent, as 1E-05 in the text below, which reading must
    // accept too.
    salmon.y = 0.00001f;
    salmon.z = -3.5f;
    salmon.isOnChoppingBoard = true;
    salmon.ChoppingBoardIndex = 2;
    salmon.choppingProgress = 1.5f;
    FoodPlate plate, emptyPlate;
    plate.id = "Plates_ann_4";
    plate.owner = "ann";
    // Copied before the ingredients are set, so emptyPlate shares the id and owner but holds no
    // food.
    emptyPlate = plate;
    plate.foodIngredients = {"RiceCooked", "Salmon"};

    const auto copyOf = [](auto p_record) {
        decltype(p_record) copy;
        copy.LoadData(p_record.ToString());
        return copy.ToString();
    };
    // The salmon's 1,2,1.5 says that it lies on board 2 with a progress of 1.5, and its last three
    // fields are x, y and z. Ingredients on a plate are joined by plus signs in a seventh field,
    // and a plate without any ends after the sixth, with no comma left over.
    const std::pair<std::string, std::string> cases[] = {
        {copyOf(salmon), "Salmon_ann_3,Salmon,ann,0,0,1,2,1.5,1.25,1E-05,-3.5"},
        {copyOf(plate), "Plates_ann_4,,ann,0,0,0,RiceCooked+Salmon"},
        {copyOf(emptyPlate), "Plates_ann_4,,ann,0,0,0"},
    };
    for (const auto& [copy, text] : cases) EXPECT_EQ(copy, text);

    Ingredient fromTable;
    fromTable.LoadData(salmon.ToSFSObject());
    EXPECT_EQ(fromTable.choppingProgress, 1.5f);
    // A salmon has eleven fields. The first text has only ten, the second has a word where a 0 or
    // 1 belongs, and the third has a progress that is not a number. Each must throw rather than
    // leave a half-filled record in use.
    for (const char* faulty : {"Salmon_ann_3,Salmon,ann,0,0,1,2,1.5,1,2", "Salmon_ann_3,Salmon,ann,yes,0,1,2,1.5,1,2,3", "x,x,x,0,0,0,0,nan,0,0,0"})
        EXPECT_THROW(Ingredient().LoadData(std::string_view(faulty)), DataError) << faulty;
}

TEST(KitchenLayoutTest, WhatIsChoppedHasATray) {
    for (const char* restaurant : {"Sushi", "Pizza"}) {
        // Both layouts come from their own templates, so a slot added to either kitchen is checked
        // here without being named.
        const ReceipeController& kitchen = *Templates::Instantiate<ReceipeController>(Text("Games/Restaurant/", restaurant, "/Kitchen"));
        EXPECT_GE(kitchen.choppingBoardSlot.size(), 2u);
        for (const Ref<IngredientsSlot>& slot : kitchen.allIngredientsSlots) {
            const auto piece = Templates::Find(slot->ingredientsData->prefab)->Get<IngredientsItem>();
            // A piece made from the prefab must point back to the same data as its slot. Otherwise
            // the crate would hand out one kind and the piece would behave as another.
            EXPECT_EQ(piece->ingredientsData, slot->ingredientsData) << slot->object().name;
            // Reads as "if choppable, then there is a tray": a piece that cannot be chopped passes
            // without one.
            EXPECT_TRUE(!piece->isChoppable() || kitchen.FindTray(slot->ingredientsData->IngredientsName)) << slot->object().name;
        }
    }
}

class KitchenTest : public KitchenSession {
protected:
    KitchenTest() : KitchenSession("SushiGame") {}
};

// An id is made of kind, owner and number, joined by underscores. The kitchen takes a spawn from
// bob only if all three parts hold up, and leaves nothing behind when it refuses one.
TEST_F(KitchenTest, PlayersGiveIdsOnlyInTheirOwnName) {
    const Errors faults;
    // In turn: another player's name, no number, zero, a field separator at the end, a number
    // beyond 32 bits, no parts at all, an empty kind, and a colon, which also separates the prefix
    // in the keys of room variables.
    for (const char* id :
         {"Salmon_ann_7", "Salmon_bob_", "Salmon_bob_0", "Salmon_bob_7|", "Salmon_bob_99999999999", "ingr", "_bob_1", "in:gr_bob_1", "Beef_bob_1"})
        Spawn(bob, id);
    EXPECT_TRUE(kitchen().trackingObjects.empty());

    Spawn(bob, "Salmon_bob_41");
    ASSERT_TRUE(Find("Salmon_bob_41"));
    // The same id a second time must not make a second object.
    Spawn(bob, "Salmon_bob_41");
    EXPECT_EQ(kitchen().trackingObjects.size(), 1u);
    // The count is shared by all owners and kinds: bob's Salmon has 41, so ann's first plate gets
    // 42.
    EXPECT_EQ(kitchen().GenId("Plates"), "Plates_ann_42") << "ids go on from the highest number in the room";
}

// Whoever's message the server passes on first has the piece. Both orders are tried with bob and
// carl, and then ann herself is one of the two, who acts before she hears of the other.
TEST_F(KitchenTest, TwoWhoTakeOneThingAtOnceAgreeOnWhoHasIt) {
    Join(carl);
    Spawn(bob, "Salmon_bob_1");
    Spawn(bob, "Salmon_bob_2");
    // A new piece is held by its maker, so bob has to let go before anybody can compete for it.
    for (const char* id : {"Salmon_bob_1", "Salmon_bob_2"}) Drag(bob, id, false);

    Drag(bob, "Salmon_bob_1", true);
    Drag(carl, "Salmon_bob_1", true);
    EXPECT_EQ(Find("Salmon_bob_1")->holder, "bob");
    Drag(carl, "Salmon_bob_2", true);
    Drag(bob, "Salmon_bob_2", true);
    EXPECT_EQ(Find("Salmon_bob_2")->holder, "carl");
    Drag(bob, "Salmon_bob_2", false);
    EXPECT_EQ(Find("Salmon_bob_2")->holder, "carl") << "nobody lets go for another";

    Drag(carl, "Salmon_bob_2", false);
    // Sent without Deliver, so that the server has bob's message first while ann's kitchen still
    // thinks the piece is loose.
    bob.client.SendPublicMessage("sync::~~==act][drag||Salmon_bob_2|1||0||0");
    bob.Settle();  // and ann has not heard of it yet
    kitchen().StartDragObject(*Find("Salmon_bob_2"));
    // Ann's own grip shows at once, without waiting for the server.
    EXPECT_EQ(Find("Salmon_bob_2")->holder, "ann");
    Deliver(bob);
    // Once the messages arrive in the server's order, bob's is the earlier, and ann's kitchen has
    // to give up what it showed.
    EXPECT_EQ(Find("Salmon_bob_2")->holder, "bob");
}

TEST_F(KitchenTest, WhatALeaverHeldFallsForTheHostToSee) {
    Spawn(bob, "Salmon_bob_1");
    // Held by bob since it was made, so only his leaving can let it fall.
    EXPECT_FALSE(Find("Salmon_bob_1")->isLoose());
    bob.client.LeaveRoom();
    Deliver(bob);
    EXPECT_TRUE(Find("Salmon_bob_1")->isLoose());
    // With bob gone, ann is the only player left to look after the piece.
    EXPECT_EQ(Find("Salmon_bob_1")->CurrentUsername, "ann");
}

// Ann's name is in the id and in the owner field, yet she does not hold the piece after loading.
// Who looks after it depends on who is in the room, not on who made it.
TEST_F(KitchenTest, FoodFollowsWhoHasItWhenItsMakerComesBack) {
    // The key is "ingr:" and the id, and the value is the text form of an Ingredient, here lying
    // loose at 1, 1, 5.
    kitchen().SaveState("ingr:Salmon_ann_1", "Salmon_ann_1,Salmon,ann,0,0,0,0,0,1,1,5");
    Deliver(bob);
    kitchen().LoadMultiplayerData();
    ASSERT_TRUE(Find("Salmon_ann_1"));
    EXPECT_FALSE(Find("Salmon_ann_1")->isLoose()) << "somebody else has taken care of it";
    bob.client.LeaveRoom();
    Deliver(bob);
    EXPECT_TRUE(Find("Salmon_ann_1")->isLoose()) << "now nobody does";
}

TEST_F(KitchenTest, OnePlayerCannotFillTheKitchen) {
    // All 400 are sent before any is handled, so the kitchen meets them in one go and has to stop
    // taking them by itself.
    for (int number = 1; number <= 400; ++number)
        bob.client.SendPublicMessage(Text("sync::~~==itm][spawn|1|1|5|Salmon|Salmon_bob_", number, "|0|0||"));
    {
        const Errors faults;
        Deliver(bob);
    }
    // The last one is refused, and what did get in leaves room for the other cooks.
    EXPECT_FALSE(Find("Salmon_bob_400"));
    EXPECT_FALSE(kitchen().isFull());
}

// Clearing starts before the limit is reached and stops as soon as there is room: with a limit of
// 8, six pieces are one too many and five are not. It passes over pieces on a board and those
// whose maker is still there.
TEST_F(KitchenTest, AFullKitchenIsClearedOfWhatLeaversHaveMade) {
    Join(carl);
    kitchen().MaxItems = 8;
    for (const char* id : {"Salmon_bob_1", "Salmon_bob_2", "Salmon_bob_3"}) Spawn(bob, id);
    // The oldest piece of all is put on a board, so that age alone would pick the wrong one.
    Send(bob, "act][foodOnChoppingBoard||Salmon_bob_1|1||0||0");
    for (const char* id : {"Salmon_carl_4", "Salmon_carl_5", "Salmon_carl_6"}) Spawn(carl, id);
    RunFrames(3, 0.02f);
    // The same six pieces stay as long as bob is in the room, so it is his leaving that makes them
    // fair game.
    EXPECT_EQ(kitchen().trackingObjects.size(), 6u);
    bob.client.LeaveRoom();
    Deliver(bob);
    RunFrames(3, 0.02f);
    EXPECT_TRUE(Find("Salmon_bob_1")) << "it lies on a board";
    // Of bob's two loose pieces the one with the lower number goes, which brings the count down to
    // five.
    EXPECT_FALSE(Find("Salmon_bob_2")) << "the oldest";
    EXPECT_TRUE(Find("Salmon_bob_3")) << "there is room again";
    EXPECT_TRUE(Find("Salmon_carl_4"));
}

TEST_F(KitchenTest, FoodThatIsDroppedOnItsCrateStaysThere) {
    const std::string id = kitchen().GenId("Salmon");
    kitchen().syncGameItem->SpawnItem({1, 1, 5}, "Salmon", id);
    // The drag has to end first, since the test is about a piece that was let go and then touches
    // the crate it came from.
    kitchen().OffDrag();
    Find(id)->OnContactBegin(kitchen().FindIngredientSlot("Salmon")->object());
    Deliver(bob);
    EXPECT_TRUE(Find(id));
}

// The same piece reaches ann twice, as a live message and as a record in the room. Loading has to
// recognise the id instead of making it again.
TEST_F(KitchenTest, WhatComesWhileTheKitchenIsBuiltIsThereOnce) {
    Spawn(bob, "Salmon_bob_1");
    bob.client.SetRoomVariables({{"ingr:Salmon_bob_1", "Salmon_bob_1,Salmon,bob,0,0,0,0,0,1,1,5"}});
    Deliver(bob);
    kitchen().LoadMultiplayerData();  // a second one would be reported as an error
    EXPECT_EQ(kitchen().trackingObjects.size(), 1u);
}

// ShowGesture ends by itself after a while, whereas StartGesture lasts until it is stopped. The
// end of an earlier short gesture must not stop whatever has begun since.
TEST_F(KitchenTest, AShortGestureDoesNotEndTheNextOne) {
    SceneObject& cook = gateway().gameController.As<RestaurantGameController>()->mainPlayer()->object();
    kitchen().ShowGesture("ann", &RestaurantGameController::SetAnimDeco);
    RunFrames(10, 0.1f);
    kitchen().StartGesture("ann", &RestaurantGameController::SetAnimChop);
    // Another second, in which the end of the first gesture falls due while the chopping goes on.
    RunFrames(10, 0.1f);
    const Ref<SceneObject> knife = cook.FindBelow("MYKNIFE");
    ASSERT_TRUE(knife);
    EXPECT_TRUE(knife->isActiveSelf()) << "they still chop";
    // A short gesture during the chopping does replace it, and two seconds later the knife has
    // been put away.
    kitchen().ShowGesture("ann", &RestaurantGameController::SetAnimDeco);
    RunFrames(20, 0.1f);
    EXPECT_FALSE(knife->isActiveSelf());
}

// A hold message names the extinguisher and also whom the sender believes to have it. That lets
// the others tell a deliberate handover from a hand that came too late.
TEST_F(KitchenTest, ALateHandTakesNoExtinguisherFromItsHolder) {
    Join(carl);
    const Ref<RestaurantGameController> game = gateway().gameController.As<RestaurantGameController>();
    // An empty p_holder means that the sender saw it on its stand.
    const auto take = [](const char* p_name, const char* p_extinguisher, const char* p_holder) {
        return Text("act][holdFireExtinguisher|", p_name, "|hold|0|", p_extinguisher, "|0|", p_holder, "|0");
    };
    // Gives both carriers in one text, with nothing where nobody carries: "carl " is the first
    // with carl and the second on its stand.
    const auto holders = [&game] {
        return Text(game->FindFireExtinguishers("FireExtinguisher1")->carrier(), " ", game->FindFireExtinguishers("FireExtinguisher2")->carrier());
    };
    Send(carl, take("carl", "FireExtinguisher1", ""));
    RunFrames(10, 1);
    Send(bob, take("bob", "FireExtinguisher1", ""));
    EXPECT_EQ(holders(), "carl ") << "it was no longer on its stand";
    // Now bob names the real holder, so it passes from carl to him.
    Send(bob, take("bob", "FireExtinguisher1", "carl"));
    // The named holder does not have it, but it stands free, and that is enough for carl to get
    // it.
    Send(carl, take("carl", "FireExtinguisher2", "bob"));  // who has just put it back
    // Names the right holder and is still refused, because bob already carries the first one.
    Send(bob, take("bob", "FireExtinguisher2", "carl"));
    EXPECT_EQ(holders(), "bob carl") << "nobody carries two";
    Send(carl, "act][holdFireExtinguisher|carl|drop|0||0||0");
    EXPECT_EQ(holders(), "bob ");

    // The user variable isHold alone also gives and takes an extinguisher, so the carrier is right
    // even if the action message was missed.
    for (const char* held : {"FireExtinguisher2", ""}) {
        carl.client.SetUserVariables({{"isHold", held}});
        Deliver(carl);
        EXPECT_EQ(holders(), *held ? "bob carl" : "bob ") << "the action came before the local player";
    }

    bob.client.LeaveRoom();
    // Puts bob's leaving ahead of carl's message on the server. Ann handles both in one delivery,
    // and the stand must be filled again before carl reaches for it.
    bob.Settle();
    carl.client.SendPublicMessage("sync::~~==" + take("carl", "FireExtinguisher1", ""));
    Deliver(carl);
    EXPECT_EQ(holders(), "carl ") << "both came in one frame";
}

// The extinguisher comes while bob's chopping gesture still runs. Ending that gesture must not
// make the game forget what he holds, or the drop that follows would find nothing to put back.
TEST_F(KitchenTest, AnExtinguisherThatArrivesDuringWorkCanBePutBack) {
    const Ref<RestaurantGameController> game = gateway().gameController.As<RestaurantGameController>();
    kitchen().StartGesture("bob", &RestaurantGameController::SetAnimChop);
    Send(bob, "act][holdFireExtinguisher|bob|hold|0|FireExtinguisher1|0||0");
    kitchen().StopGesture("bob");
    EXPECT_TRUE(game->CheckIfHoldingItem("bob"));
    Send(bob, "act][holdFireExtinguisher|bob|drop|0||0||0");
    EXPECT_EQ(game->FindFireExtinguishers("FireExtinguisher1")->carrier(), "");
}

TEST_F(KitchenTest, CooksAreSentToAnExtinguisherOnlyWhileOneIsFree) {
    Join(carl);
    const Ref<RestaurantGameController> game = gateway().gameController.As<RestaurantGameController>();
    game->professionController->AddPlayerStaff("ann", std::string(game->kind().cook));
    game->ChooseRoleStaff("");
    kitchen().ricePotSlot->StartBurning();
    // Runs a second of frames first, because the panel's text follows the state of the kitchen
    // only as time passes.
    const auto isSent = [&game] {
        RunFrames(10, 0.1f);
        return game->viewControl->mainHUD->object().GetInChildren<NextStepPanel>()->label->text.starts_with("Fire!");
    };
    // There are two extinguishers, so one is still free after bob's and none after carl's. His
    // drop then frees one again.
    Send(bob, "act][holdFireExtinguisher|bob|hold|0|FireExtinguisher1|0||0");
    EXPECT_TRUE(isSent());
    Send(carl, "act][holdFireExtinguisher|carl|hold|0|FireExtinguisher2|0||0");
    EXPECT_FALSE(isSent());
    Send(bob, "act][holdFireExtinguisher|bob|drop|0||0||0");
    EXPECT_TRUE(isSent());
}

// Another player may take or throw away a piece while it is being chopped.
TEST_F(KitchenTest, ABoardIsFreeOnceItsPieceHasGone) {
    // Boards are counted from 1 in messages and from 0 in the list, so this is the board 1 used
    // below.
    const Ref<ChoppingBoardSlot> board = kitchen().choppingBoardSlot.front();
    for (const bool isThrownAway : {false, true}) {
        const std::string id = isThrownAway ? "Salmon_bob_2" : "Salmon_bob_1";
        Spawn(bob, id);
        // The piece needs a record in the room, because the second round throws it away by
        // clearing just that.
        bob.client.SetRoomVariables({{"ingr:" + id, id + ",Salmon,bob,0,0,0,0,0,1,1,5"}});
        Send(bob, Text("act][foodOnChoppingBoard||", id, "|1||0||0"));
        Send(bob, Text("act][chop|bob|", id, "|1||0||0"));
        ASSERT_TRUE(board->isWorking);
        if (isThrownAway) bob.client.SetRoomVariables({{"ingr:" + id, {}}});
        else Drag(bob, id, true);
        Deliver(bob);
        // The slot is looked at after some frames, which give it time to notice that its piece has
        // gone.
        RunFrames(3, 0.02f);
        EXPECT_FALSE(board->isOccupied || board->isWorking);
    }
}

TEST_F(KitchenTest, CooksWhoChopAtOnceAreHeardAsOneUntilTheLastOneStops) {
    Join(carl);
    // Starts or stops one cook's chopping and returns how many chopping sounds play after it, over
    // the whole scene and not just for that cook.
    const auto chop = [](TestPlayer& p_cook, const std::string& p_id, bool p_isChopping) {
        Send(p_cook, Text("act][chop||", p_id, "|", int(p_isChopping), "||0||0"));
        RunFrames(2, 0.02f);
        const auto isHeard = [](const Ref<Sound>& p_sound) { return p_sound->isPlaying && p_sound->id == "sus_chopingredients"; };
        return std::ranges::count_if(Audio::sounds(), isHeard);
    };
    for (const auto& [cook, id, board] : {std::tuple(&bob, "Salmon_bob_1", 1), {&carl, "Salmon_carl_1", 2}}) {
        Spawn(*cook, id);
        Send(*cook, Text("act][foodOnChoppingBoard||", id, "|", board, "||0||0"));
        // Must be 1 in the second round too, when bob and carl chop on two boards.
        EXPECT_EQ(chop(*cook, id, true), 1) << id;
    }
    EXPECT_EQ(chop(bob, "Salmon_bob_1", false), 1) << "carl goes on";
    EXPECT_EQ(chop(carl, "Salmon_carl_1", false), 0);
}

// The records of all cooks are read together, ann's own and bob's alike. One that cannot be read
// is passed over and does not spoil the others.
TEST_F(KitchenTest, TheRoomKeepsTheRecordsOfAllCooks) {
    kitchen().syncGameItem->SpawnItem({1, 1, 5}, "Tofu", kitchen().GenId("Tofu"));
    bob.client.SetRoomVariables({{"ingr:Salmon_bob_1", "Salmon_bob_1,Salmon,bob,0,0,0,0,0,1,1,5"}, {"ingr:Beef_bob_2", "no record"}});
    Deliver(bob);
    std::set<std::string> kinds;
    {
        const Errors faults;
        for (const Ingredient& record : kitchen().LoadRecords<Ingredient>()) kinds.insert(record.voID);
    }
    EXPECT_EQ(kinds, (std::set<std::string>{"Salmon", "Tofu"}));

    // Clearing the variable removes even a piece that ann made herself. Hers has the number 1
    // because the room was empty when she asked for an id.
    bob.client.SetRoomVariables({{"ingr:Tofu_ann_1", {}}});
    Deliver(bob);
    EXPECT_FALSE(Find("Tofu_ann_1")) << "what has gone from the room is gone for everybody";
}

// While a cook works, the input counts as having an active object, and it must be released when
// the chopping ends by itself, not only when somebody stops it.
TEST_F(KitchenTest, AFingerTurnsTheViewAgainOnceItsWorkIsDone) {
    const InputController& input = *kitchen().gameController->inputController;
    const Ref<ChoppingBoardSlot> board = kitchen().choppingBoardSlot.front();
    const std::string id = kitchen().GenId("Salmon");
    kitchen().syncGameItem->SpawnItem({1, 1, 5}, "Salmon", id);
    kitchen().OffDrag();
    // The knife lies on a board only while the board is free, so its visibility tells whether food
    // has arrived.
    EXPECT_TRUE(board->knifeObj->isActiveSelf());
    kitchen().syncGameAction->FoodOnChoppingBoard(id, 1);
    Deliver(bob);
    RunFrames(2, 0.02f);
    EXPECT_FALSE(board->knifeObj->isActiveSelf()) << "the food lies there";
    EXPECT_FALSE(input.isHasActiveObject);
    kitchen().syncGameAction->ChopObject("ann", id, true);
    RunFrames(5, 0.1f);
    EXPECT_TRUE(input.isHasActiveObject);
    // Six seconds are enough to finish the piece, which frees the board without a message to stop.
    RunFrames(60, 0.1f);
    ASSERT_FALSE(board->isOccupied);
    EXPECT_FALSE(input.isHasActiveObject);
}

// Both rounds end with a free board and one piece in the tray. The second piece finds the tray
// full at its limit of 1 and is gone altogether, so a full tray never blocks a board.
TEST_F(KitchenTest, AChoppedPieceGoesToItsTrayUnlessThatIsFull) {
    kitchen().MaxFoodTray = 1;
    const Ref<TraySlot> tray = kitchen().FindTray("Salmon");
    for (const char* id : {"Salmon_bob_1", "Salmon_bob_2"}) {
        Spawn(bob, id);
        Send(bob, Text("act][foodOnChoppingBoard||", id, "|2||0||0"));
        EXPECT_TRUE(kitchen().choppingBoardSlot[1]->isOccupied);
        Send(bob, Text("act][chopComplete|Salmon|", id, "|0||0||0"));
        EXPECT_FALSE(kitchen().choppingBoardSlot[1]->isOccupied);
        EXPECT_EQ(tray->count(), 1);
    }
    EXPECT_FALSE(Find("Salmon_bob_2"));

    // Takes the first piece out again, so the checks that follow are about chopped food that lies
    // in no tray.
    Send(bob, "itm][getfromtray|0|1|5|Salmon_bob_1|1|0|0||");
    EXPECT_EQ(tray->count(), 0);
    // There is room again and the kind fits. The tray for Beef refuses the same piece because of
    // its kind.
    EXPECT_TRUE(tray->CanTake(*Find("Salmon_bob_1")));
    EXPECT_FALSE(kitchen().FindTray("Beef")->CanTake(*Find("Salmon_bob_1")));
    EXPECT_FALSE(kitchen().choppingBoardSlot[0]->CanTake(*Find("Salmon_bob_1"))) << "chopped food needs no board";
}

}  // namespace game::restaurant::kitchen_test
