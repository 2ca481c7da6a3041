// The stations that heat and mix food. Playthroughs cook each dish by hand.
#include <gmock/gmock.h>

#include "engine/object/Clock.h"
#include "game/minigames/restaurant/kitchen/AssemblyMatSlot.h"
#include "game/minigames/restaurant/kitchen/ChoppingBoardSlot.h"
#include "game/minigames/restaurant/kitchen/CookingGuide.h"
#include "game/minigames/restaurant/kitchen/DoughSlot.h"
#include "game/minigames/restaurant/kitchen/GrillSlot.h"
#include "game/minigames/restaurant/kitchen/IngredientsItem.h"
#include "game/minigames/restaurant/kitchen/MixerControl.h"
#include "game/minigames/restaurant/kitchen/OvenSlot.h"
#include "game/minigames/restaurant/kitchen/PotSlot.h"
#include "game/minigames/restaurant/kitchen/TraySlot.h"
#include "game/minigames/restaurant/kitchen/WorkSlot.h"
#include "game/minigames/restaurant/orders/FoodMenuController.h"
#include "game/minigames/restaurant/orders/ServingStations.h"
#include "game/net/SFSManager.h"
#include "support/Errors.h"
#include "support/KitchenSession.h"

namespace game::restaurant::stations_test {

// Drives the stations of the sushi and pizza kitchens through the actions of up to three players
// and checks what becomes of the food. The local player ann acts through syncGameItem and
// syncGameAction, while bob and carl act through text records whose fields are separated by bars.
// Deliver stands between an action and the checks that depend on it. Timed stations work towards
// an end time from FindEndTime, so a test picks a moment of the cooking by its seconds and then
// runs frames. The results are read from the stations, from objects found by id, and from the room
// variables that later arrivals load.
TEST(StationsTest, OneLookIsSeenAtEachStageOfTheWork) {
    std::vector<Ref<SceneObject>> stages;
    // The list runs from the finished look back to the raw one, against the course of the work.
    // ShowStage depends on this order: a part of 0.3 has to show "Half", the third entry.
    for (const char* name : {"Done", "Nearly", "Half", "Raw"}) stages.push_back(&SceneObject::Make(name));
    // The values lie inside the stages as well as at both ends. Work that has run past its end, as
    // at 1.2, keeps the finished look instead of showing nothing.
    const std::pair<float, const char*> cases[] = {{0, "Raw"},     {0.1f, "Raw"}, {0.3f, "Half"}, {0.6f, "Nearly"},
                                                   {0.8f, "Done"}, {1, "Done"},   {1.2f, "Done"}};
    for (const auto& [part, name] : cases) {
        ShowStage(stages, part);
        for (const Ref<SceneObject>& stage : stages) EXPECT_EQ(stage->isActiveSelf(), stage->name == name) << stage->name << " at " << part;
    }
    // There is no fixture here to clear the scene, so the test destroys the objects that it has
    // made.
    for (const Ref<SceneObject>& stage : stages) stage->DestroyNow();
}

class SushiStationsTest : public KitchenSession {
protected:
    SushiStationsTest() : KitchenSession("SushiGame") {}

    static void Tap(KitchenObject& p_station) {
        // The player is put on the spot first, so that the distance to the station plays no part
        // in what the tap does.
        kitchen().gameController->mainPlayer()->object().SetPosition(p_station.object().position());
        p_station.Tap({1, 1, 5});
    }

    // Returns the id of a cooked portion that ann has taken out of the pot and let go.
    std::string CookRice() {
        const std::string id = kitchen().GenId("RiceCooked");
        // An end zero seconds away makes the rice ready without a wait. The short frames after the
        // delivery let the pot notice this before it is tapped.
        kitchen().syncGameItem->SpawnRice(id, kitchen().ricePotSlot->FindEndTime(0));
        Deliver(bob);
        RunFrames(3, 0.1f);
        Tap(*kitchen().ricePotSlot);
        kitchen().OffDrag();
        return id;
    }
};

// The progress is computed from the time of the action.
TEST_F(SushiStationsTest, WhoComesInLateFindsAPotAsItIs) {
    const Ref<RicePotSlot> pot = kitchen().ricePotSlot;
    // Negative seconds mean that the rice is still cooking. The sign is turned for FindEndTime: -5
    // gives an end five seconds ahead, and 60 gives one that passed a minute ago, by which time
    // the pot burns.
    const struct {
        float secondsSinceDone;
        bool isCooking, isFinished, isBurning;
    } cases[] = {{-5, true, false, false}, {5, false, true, false}, {60, false, false, true}};
    int number = 0;
    for (const auto& [seconds, isCooking, isFinished, isBurning] : cases) {
        // Each pass uses a new id, from RiceCooked_bob_1 to RiceCooked_bob_3, so nothing left from
        // the pass before can be taken for the new portion.
        const std::string id = Text("RiceCooked_bob_", ++number);
        const std::string variable = Text(Rice::LIST, ":", id);
        // The portion and the pot have separate room variables, and the pot's record refers to the
        // portion by its id. Both must be there for the pot to be found occupied.
        bob.client.SetRoomVariables({{variable, Text(id, ",RiceCooked,bob,0,0,0,0,0,0,0,1,1,5")},
                                     {"ricePotState", Table{{"RiceObjectId", id}, {"complete", pot->FindEndTime(-seconds)}}}});
        Deliver(bob);
        // Loading the room's data stands for a late arrival, who has heard none of the actions and
        // knows just what the variables say.
        kitchen().LoadMultiplayerData();
        RunFrames(5, 0.02f);
        EXPECT_TRUE(pot->isOccupied);
        EXPECT_EQ(pot->isCooking, isCooking) << seconds;
        EXPECT_EQ(pot->isFinished, isFinished) << seconds;
        EXPECT_EQ(pot->isBurning, isBurning) << seconds;
        // The pot is put out and emptied by hand, because the next pass has to start with a free
        // one.
        pot->SyncBurningOff();
        pot->TakeOut();
        // An empty value withdraws the portion's record. The test does not touch ricePotState
        // itself, so the load after the loop checks that a pot is not filled on the strength of a
        // portion that no longer exists.
        bob.client.SetRoomVariables({{variable, {}}});
        Deliver(bob);
    }
    kitchen().LoadMultiplayerData();
    EXPECT_TRUE(pot->isFree()) << "what was in it has gone";
}

TEST_F(SushiStationsTest, StationsAreInStepAfterADeviceHasSlept) {
    // With the longest frame at 0.3 seconds, a station that added up frame times would fall behind
    // during the single frame of 8 seconds below. Rice that is due after 5 seconds is then
    // finished only if the pot goes by its end time.
    const float longest = std::exchange(Clock::longestFrame, 0.3f);
    kitchen().syncGameItem->SpawnRice(kitchen().GenId("RiceCooked"), kitchen().ricePotSlot->FindEndTime(5));
    kitchen().syncGameAction->Mixer(true, true, true);
    Deliver(bob);
    RunFrames(1, 8);
    RunFrames(2, 0.02f);
    // The field is static and would carry over into other tests, so the old value goes back before
    // the checks.
    Clock::longestFrame = longest;
    EXPECT_TRUE(kitchen().ricePotSlot->isFinished);
    EXPECT_FALSE(kitchen().mixer->isProgressing);
}

TEST_F(SushiStationsTest, TwoWhoFillAStationAtOnceAgreeOnWhoseItIs) {
    Join(carl);
    const Ref<RicePotSlot> pot = kitchen().ricePotSlot;
    const Ref<ChoppingBoardSlot> board = kitchen().choppingBoardSlot.front();
    // The second pass swaps the order of arrival. The winner must change with it, which shows that
    // neither the name nor the id decides.
    for (const bool isCarlFirst : {true, false}) {
        for (TestPlayer* player : {isCarlFirst ? &carl : &bob, isCarlFirst ? &bob : &carl}) {
            const std::string name = player == &bob ? "bob" : "carl";
            // The numbers differ between the passes, 1 and 3 in the first and 2 and 4 in the
            // second, so no id is used twice.
            const std::string rice = Text("RiceCooked_", name, isCarlFirst ? "_1" : "_2"), salmon = Text("Salmon_", name, isCarlFirst ? "_3" : "_4");
            Send(*player, Text("itm][spawnrice|1|1|5||", rice, "|0|", pot->FindEndTime(8), "||"));
            Spawn(*player, salmon);
            Send(*player, Text("act][foodOnChoppingBoard||", salmon, "|1||0||0"));
        }
        // Whoever's record arrives first keeps the station, and the later record leaves it as it
        // is. Pot and board have to follow the same rule.
        EXPECT_EQ(pot->food->owner, isCarlFirst ? "carl" : "bob");
        EXPECT_EQ(board->item->owner, pot->food->owner);
        // Both stations are emptied here, since food left from the first pass would win against
        // both players in the second.
        kitchen().RemoveObject(*pot->food, false);
        pot->TakeOut();
        board->Clear();
    }
}

// The news of bob's rice is still on its way to ann, as after a lost connection.
TEST_F(SushiStationsTest, WhoFillsAPotThatIsFullChangesNothing) {
    const Ref<RicePotSlot> pot = kitchen().ricePotSlot;
    bob.client.SendPublicMessage(Text("sync::~~==itm][spawnrice|1|1|5||RiceCooked_bob_2|0|", pot->FindEndTime(8), "||"));
    // Settle is used instead of Deliver: bob's message has to be on its way before ann acts, but
    // she must not have handled it when she fills the pot.
    bob.Settle();
    const std::string id = kitchen().GenId("RiceCooked");
    // To ann the pot still looks empty, so her own rice goes in first. When bob's earlier message
    // is delivered, her portion has to give way to his.
    kitchen().syncGameItem->SpawnRice(id, pot->FindEndTime(8));
    Deliver(bob);
    EXPECT_EQ(pot->food->owner, "bob");
    EXPECT_FALSE(Find(id));
    // The record of bob's rice came as a bare message that sets no variable. One found here could
    // therefore only be ann's, pointing to a portion that has been dropped.
    EXPECT_FALSE(variables().Has("ricePotState")) << "what later arrivals find is up to bob";
}

TEST_F(SushiStationsTest, TwoWhoEmptyAPotAtOnceAgreeOnWhoHasIt) {
    Join(carl);
    for (const bool isCarlFirst : {true, false}) {
        const std::string id = kitchen().GenId("RiceCooked");
        // The rice is done at once, so both players may take it as soon as the few frames have
        // passed.
        kitchen().syncGameItem->SpawnRice(id, kitchen().ricePotSlot->FindEndTime(0));
        Deliver(bob);
        RunFrames(3, 0.1f);
        for (TestPlayer* player : {isCarlFirst ? &carl : &bob, isCarlFirst ? &bob : &carl})
            Send(*player, Text("itm][getricefrompot|1|1|5||", id, "|0|0||"));
        // The first record empties the pot and decides the holder. The second one names the same
        // portion but finds it gone from the pot, and must not move it to another hand.
        EXPECT_EQ(Find(id)->holder, isCarlFirst ? "carl" : "bob");
        EXPECT_TRUE(kitchen().ricePotSlot->isFree());
    }
}

TEST_F(SushiStationsTest, FoodThatTwoPlayersTapAtOnceFalls) {
    const std::string id = kitchen().GenId("Salmon");
    kitchen().syncGameItem->SpawnItem({1, 1, 5}, "Salmon", id);
    // Letting go of the new salmon gives both players loose food to start from.
    kitchen().OffDrag();
    Deliver(bob);
    // Both messages, taking and letting go, are sent before ann acts but reach her after she has
    // taken the salmon and dropped it. The food must not stay in either hand, or nobody could pick
    // it up.
    for (const char* isHeld : {"1", "0"}) bob.client.SendPublicMessage(Text("sync::~~==act][drag||", id, "|", isHeld, "||0||0"));
    kitchen().StartDragObject(*Find(id));
    kitchen().OffDrag();
    Deliver(bob);
    EXPECT_TRUE(Find(id)->isLoose()) << "bob's client leaves it to the one who has let it go last";
}

TEST_F(SushiStationsTest, RolledRiceStaysOnItsTrayForLaterArrivals) {
    const std::string id = CookRice();
    // Calling the contact directly stands for dragging the rice onto the mat.
    Find(id)->OnContactBegin(kitchen().assemblyMatSlot.front()->object());
    Deliver(bob);
    kitchen().syncGameAction->RiceRollingComplete("ann", id, 0);
    const Ref<TraySlot> tray = kitchen().FindTray("RiceCooked");
    ASSERT_EQ(tray->count(), 1);
    Deliver(bob);
    // With false as the second argument the room keeps its record of the rice. The load can
    // therefore put the portion back on the tray, as it would for a late arrival.
    kitchen().RemoveObject(*Find(id), false);
    kitchen().LoadMultiplayerData();
    EXPECT_EQ(tray->count(), 1);
}

// The tray takes rice that nobody has rolled yet, too.
TEST_F(SushiStationsTest, LooseRiceFromTheTrayStillHasToBeRolled) {
    const std::string id = CookRice();
    const Ref<TraySlot> tray = kitchen().FindTray("RiceCooked");
    Find(id)->OnContactBegin(tray->object());
    Deliver(bob);
    ASSERT_EQ(tray->count(), 1);
    // Lying on the tray is not enough for the guide: as long as the rice is not rolled, the next
    // step is the mat.
    EXPECT_EQ(CookingGuide(kitchen()).FindNext(*kitchen().foodMenuController().GetMenuData("Salmon Sushi")).text, "drag the rice onto a bamboo mat");
    Tap(*tray);
    EXPECT_TRUE(kitchen().assemblyMatSlot.front()->CanTake(*Find(id)));
    EXPECT_EQ(Find(id)->mixName(), "");
}

TEST_F(SushiStationsTest, AGrillThrowsAwayWhatBurnsUnlessSomebodyHasJustTakenIt) {
    const Ref<GrillSlot> grill = kitchen().grillSlot.front();
    for (const bool isTaken : {false, true}) {
        Send(bob, "itm][spawn|1|1|5|Beef|Beef_bob_1|0|0||");
        // The flag is set directly to save the work at the chopping board, which has tests of its
        // own.
        Find("Beef_bob_1").As<IngredientsItem>()->isAlreadyChop = true;
        // The record uses up the beef and puts a skewer in its place. Its end lies zero seconds
        // away, so the burning time starts to run almost at once.
        Send(bob, Text("itm][grillfood|1|1|5|Beef_bob_1|BeefSkewers_bob_2|1|", grill->FindEndTime(0), "|Beef|"));
        ASSERT_TRUE(grill->isOccupied);
        RunFrames(3, 0.02f);
        // One long frame carries the skewer past its burning time. The short frames around it let
        // the grill first notice that the food is done and then that it has burnt.
        RunFrames(1, grill->MaxBurnTime);
        RunFrames(3, 0.02f);
        EXPECT_TRUE(grill->isFree());
        // The taking is reported after the grill has already let go of the skewer, as when bob was
        // in time on his own client. The skewer must then survive with its ingredients.
        if (isTaken) {
            Send(bob, "act][getFromGrill|bob|BeefSkewers_bob_2|0||0||0");
            Drag(bob, "BeefSkewers_bob_2", true);
        }
        // A second and a half is enough for a skewer that nobody claims to disappear, so the check
        // tells a rescued one from one that has just not been removed yet.
        RunFrames(15, 0.1f);
        const Ref<KitchenItem> skewer = Find("BeefSkewers_bob_2");
        EXPECT_EQ(skewer ? skewer->mixName() : "", isTaken ? "Beef" : "");
        EXPECT_EQ(bool(skewer), isTaken);
    }
}

TEST_F(SushiStationsTest, NobodyUsesUpWhatAnotherCarries) {
    Join(carl);
    const std::int64_t end = kitchen().grillSlot.front()->FindEndTime(8);
    Send(bob, "itm][spawnsushiplate|1|1|5||Plates_bob_1|0|0||");
    // Each pair holds a food and a record that would use it up, on a plate or on a grill. The same
    // record is sent twice, so the only thing that changes between the two results is whether carl
    // still holds the food.
    for (const auto& [name, use] : {std::pair<std::string, std::string>{"Salmon", "act][makeSushi||Plates_bob_1|0|Salmon_carl_2|0||0"},
                                    {"Beef", Text("itm][grillfood|1|1|5|Beef_carl_2|BeefSkewers_bob_3|1|", end, "|Beef|")}}) {
        const std::string id = name + "_carl_2";
        Send(carl, Text("itm][spawn|1|1|5|", name, "|", id, "|0|0||"));
        Find(id).As<IngredientsItem>()->isAlreadyChop = true;
        Send(bob, use);
        ASSERT_TRUE(Find(id)) << name;
        EXPECT_EQ(Find(id)->holder, "carl");
        Drag(carl, id, false);
        Send(bob, use);
        EXPECT_FALSE(Find(id)) << name << " is free again";
    }

    const std::string id = kitchen().GenId("Salmon");
    kitchen().syncGameItem->SpawnItem({1, 1, 5}, "Salmon", id);
    kitchen().OffDrag();
    // The first pass has carl as the holder confirmed by the server, and the bin must refuse the
    // salmon. The assertion at the start of the second pass proves that it did. Without a
    // confirmed holder the same contact throws it away.
    for (const char* first : {"carl", ""}) {
        ASSERT_TRUE(Find(id));
        Find(id)->confirmedHolder = first;  // and the server has not answered ann yet
        Find(id)->OnContactBegin(kitchen().object().GetInChildren<TrashItem>()->object());
    }
    EXPECT_FALSE(Find(id));
}

TEST_F(SushiStationsTest, CooksAreNotLedToADishThatTheyWouldSpoil) {
    Send(bob, "itm][spawnsushiplate|1|1|5||Plates_bob_1|0|0||");
    Send(bob, Text("itm][spawnrice|1|1|5||RiceCooked_bob_2|0|", kitchen().ricePotSlot->FindEndTime(8), "||"));
    const Ref<SushiPlateItem> plate = Find("Plates_bob_1").As<SushiPlateItem>();
    const Ref<RiceItem> rice = Find("RiceCooked_bob_2").As<RiceItem>();
    ASSERT_TRUE(plate && rice);
    // The rice is marked as rolled by hand, because this test is about the plate and not about the
    // mat.
    rice->isRolled = true;
    for (const auto& [present, isHinted] : {std::pair{"Salmon", true}, {"Beef", false}}) {
        plate->SetIngredients({present});
        // Taking and hinting are separate rules. The plate accepts the rice beside either
        // ingredient, but it invites the cook only where rice goes with what is already there, as
        // it does with salmon.
        EXPECT_TRUE(plate->CanTake(*rice)) << present;
        EXPECT_EQ(plate->IsHinted(*rice), isHinted) << present;
    }
}

TEST_F(SushiStationsTest, TheGuideLeadsFromTheCratesToTheDish) {
    const CookingGuide guide(kitchen());
    const auto next = [&](const std::string& p_dish) { return guide.FindNext(*kitchen().foodMenuController().GetMenuData(p_dish)).text; };
    // Fills a record of the given type from its stored text and restores it as if it came from the
    // room. The objects add up from call to call, so each expectation below depends on the records
    // restored before it.
    const auto restore = [](auto p_record, const char* p_text) {
        p_record.LoadData(p_text);
        kitchen().Restore(p_record);
    };
    EXPECT_EQ(next("Salmon Sushi"), "tap the rice box");
    restore(Rice(), "RiceCooked_bob_1,RiceCooked,bob,1,0,1,0,0,0,0,0,0,0");
    EXPECT_EQ(next("Salmon Sushi"), "drag salmon to a board") << "rolled rice beside its tray will do";
    restore(Ingredient(), "Salmon_bob_2,Salmon,bob,1,1,0,0,0,0,0,0");
    EXPECT_EQ(next("Salmon Sushi"), "drag a plate onto the counter");
    // Nobody has named a dish here. The rice and the chopped salmon lying about are enough to tell
    // which one has been begun.
    EXPECT_EQ(guide.FindBegunDish()->foodName, "Salmon Sushi");
    restore(FoodPlate(), "Plates_bob_3,,bob,0,1,5,RiceCooked");
    EXPECT_EQ(next("Salmon Sushi"), "drag the salmon onto the plate");

    // The guide is asked about one dish at a time, so the half-made sushi does not get in the way
    // of the skewers.
    EXPECT_EQ(next("Beef Skewers"), "drag beef to a board");
    restore(Ingredient(), "Beef_bob_4,Beef,bob,1,1,0,0,0,0,0,0");
    EXPECT_EQ(next("Beef Skewers"), "drag the beef onto a grill");
    restore(GrilledFood(), "BeefSkewers_bob_5,Beef,bob,1,0,0,0,1,5,Beef");
    EXPECT_EQ(next("Beef Skewers"), "drag a plate onto the counter") << "the other one has rice on it";

    EXPECT_EQ(next("Tofu Ramen"), "tap water, flour and salt");
    restore(Noodles(), "Noodles_bob_6,Noodles,bob,0,0,0,1,5");
    EXPECT_EQ(next("Tofu Ramen"), "drag the noodles into the blue pot");
}

TEST_F(SushiStationsTest, TheMixerStartsOnceWithTheThirdIngredient) {
    MixerControl& mixer = *kitchen().mixer;
    // The three flags say what has been poured. After the first two, water is refused while salt
    // is still welcome, so the third flag is the salt.
    Send(bob, "act][mixer||1_1_0|0||0||0");
    // This record has two flags instead of three. It must neither start the mixer nor change what
    // is in it.
    Send(bob, "act][mixer||1_1|0||0||0");
    EXPECT_FALSE(mixer.isActivated);
    EXPECT_FALSE(mixer.CanPour("WaterBox"));
    EXPECT_TRUE(mixer.CanPour("SaltBox"));
    // Flags add up over several records: 0_0_1 completes the earlier 1_1_0, and the mixer starts.
    Send(bob, "act][mixer||0_0_1|0||0||0");
    ASSERT_TRUE(mixer.isProgressing);
    RunFrames(20, 0.1f);
    const float time = mixer.ActiveTime;
    Send(bob, "act][mixer||1_1_1|0||0||0");
    EXPECT_GE(mixer.ActiveTime, time) << "a second report does not begin anew";
}

// Neither player has received the other's action yet.
TEST_F(SushiStationsTest, TwoWhoPourAtOnceGetOnePortion) {
    for (const bool isBobFirst : {true, false}) {
        if (isBobFirst) Send(bob, "act][mixer||1_1_0|0||0||0");
        // Ann's pour overlaps with bob's in one ingredient, and neither is complete alone. In both
        // orders the two together make up all three.
        kitchen().syncGameAction->Mixer(true, false, true);
        if (!isBobFirst) Send(bob, "act][mixer||1_1_0|0||0||0");
        Deliver(bob);
        ASSERT_TRUE(kitchen().mixer->isProgressing);
        RunFrames(100, 0.1f);
        Deliver(bob);
        // The number counts the ids that ann has generated. It is 1 after the first pass and 2
        // after the second, so each pass has used up one id and not two.
        EXPECT_TRUE(Find(Text("Noodles_ann_", isBobFirst ? 1 : 2)));
    }
}

TEST_F(SushiStationsTest, WhoPoursAndLeavesStillGetsOnePortion) {
    for (const bool isReported : {true, false}) {
        Send(bob, "act][mixer||1_1_1|0||0||0");
        ASSERT_TRUE(kitchen().mixer->isProgressing);
        const std::size_t before = kitchen().trackingObjects.size();
        // In one pass bob reports his noodles before he goes, in the other he leaves the mixer
        // running. Ann's client has to add a portion in the second case but not in the first.
        if (isReported) Send(bob, "itm][mixercomplete|1|1|5|Noodles|Noodles_bob_1|1|0||");
        bob.client.LeaveRoom();
        ASSERT_TRUE(RunUntilPlayers(1));
        RunFrames(100, 0.1f);
        Deliver(bob);
        EXPECT_EQ(kitchen().trackingObjects.size(), before + 1) << isReported;
        // The next pass sends as bob again, so he has to be back in the room.
        if (isReported) Join(bob);
    }
}

TEST_F(SushiStationsTest, TheMixerWorksOnWhileNobodyTakesItsNoodles) {
    for (std::size_t portion = 1; portion <= 3; ++portion) {
        // The noodles of the earlier rounds are still lying there, and they must not keep the
        // mixer from taking new ingredients.
        ASSERT_TRUE(kitchen().mixer->CanPour("WaterBox"));
        kitchen().syncGameAction->Mixer(true, true, true);
        Deliver(bob);
        RunFrames(100, 0.1f);
        Deliver(bob);
        EXPECT_EQ(kitchen().trackingObjects.size(), portion);
    }
}

class PizzaStationsTest : public KitchenSession {
protected:
    PizzaStationsTest() : KitchenSession("PizzaGame") {}

    static int CountFires() {
        int fires = 0;
        for (const Ref<OvenSlot>& oven : kitchen().ovenSlot) fires += oven->isBurning;
        return fires;
    }

    void MakeDough() {
        // A dough takes two records, the mixer's result and the end of the work on it. Both name
        // Dough_bob_1, the id on which Bake and the tests rely.
        Send(bob, "itm][mixercomplete|1|1|5|Dough|Dough_bob_1|1|0||");
        Send(bob, "act][doughComplete|bob|Dough_bob_1|0||0||0");
    }
    void Bake(int p_oven, float p_seconds) {
        // Ovens are counted from 1 here, so p_oven 2 is ovenSlot[1]. The pizza appears as
        // CheesePizza_bob_2 in place of the dough, provided that the dough has its toppings.
        const std::int64_t end = kitchen().ovenSlot.front()->FindEndTime(p_seconds);
        Send(bob, Text("itm][cookedpizzainoven|1|1|5|Dough_bob_1|CheesePizza_bob_2|", p_oven, "|", end, "|Cheese Pizza|"));
    }
};

TEST_F(PizzaStationsTest, LaterArrivalsFindWhatTwoHavePutOnADoughAtOnce) {
    MakeDough();
    for (const char* name : {"Tomato", "Cheese"}) {
        Send(bob, Text("itm][spawn|1|1|5|", name, "|", name, "_bob_7|0|0||"));
        Find(Text(name, "_bob_7")).As<IngredientsItem>()->isAlreadyChop = true;
    }
    kitchen().syncGameAction->PizzaFood("Dough_bob_1", "Tomato_bob_7", true);
    Deliver(bob);
    const std::string variable = Text(Dough::LIST, ":Dough_bob_1");
    // Bob's client has written its list before hearing of the tomato, so Dough+Cheese replaces
    // what ann had stored. When his action reaches her, her client has to store the full list
    // again, or later arrivals would lose the tomato.
    bob.client.SetRoomVariables({{variable, "Dough_bob_1,Dough,bob,0,1,0,0,1,1,5,Dough+Cheese"}});
    Send(bob, "act][pizzaMaking||Dough_bob_1|1|Cheese_bob_7|0||0");
    Deliver(bob);
    EXPECT_THAT(variables().Get<std::string>(variable), testing::EndsWith("Dough+Tomato+Cheese"));
}

TEST_F(PizzaStationsTest, WhatTheRoomKeepsOfToppingsAndBoxesGoesWithThem) {
    MakeDough();
    Send(bob, "itm][spawn|1|1|5|Tomato|Tomato_bob_7|0|0||");
    Find("Tomato_bob_7").As<IngredientsItem>()->isAlreadyChop = true;
    Drag(bob, "Tomato_bob_7", false);
    kitchen().syncGameAction->PizzaFood("Dough_bob_1", "Tomato_bob_7", true);
    const std::string box = kitchen().GenId("PizzaBoxes");
    kitchen().syncGameItem->SpawnPizzaBox(box, {1, 1, 5});
    Deliver(bob);
    Deliver(bob);
    const std::string toppings = "foodPizzaState_Dough_bob_1";
    // The toppings have a variable of their own beside the dough's record, and its list begins
    // with the dough itself.
    EXPECT_EQ(variables().Get<Table>(toppings).Get<std::vector<std::string>>("ingredientsOn"), (std::vector<std::string>{"Dough", "Tomato"}));
    EXPECT_EQ(variables().Get<std::vector<std::string>>("pbx"), std::vector{box});
    // With true as the second argument the objects leave the room's records too. The variable of
    // the toppings disappears, whereas the shared list of boxes stays and becomes empty.
    for (const std::string& id : {std::string("Dough_bob_1"), box}) kitchen().RemoveObject(*Find(id), true);
    Deliver(bob);
    EXPECT_FALSE(variables().Has(toppings));
    EXPECT_TRUE(variables().Get<std::vector<std::string>>("pbx").empty());
}

// Bob has lost the connection, and ann reports the dough in his place.
TEST_F(PizzaStationsTest, ADoughThatTwoHaveReportedIsThereOnce) {
    Send(bob, "act][mixer||1_1_1|0||0||0");
    // Fifteen seconds pass without a report from bob, after which ann's client makes the dough
    // under an id of its own. His late report must then be ignored, though it names an id that
    // nobody has used.
    RunFrames(150, 0.1f);
    Deliver(bob);
    Send(bob, "itm][mixercomplete|1|1|5|Dough|Dough_bob_1|1|0||");
    EXPECT_EQ(kitchen().trackingObjects.size(), 1u);
    EXPECT_FALSE(Find("Dough_bob_1"));
}

TEST_F(PizzaStationsTest, AFireSpreadsOvenByOvenAndTheHostAloneSaysSo) {
    {
        const Errors faults;
        Send(bob, "act][ovenBurning|||1||0||0");
    }
    EXPECT_EQ(CountFires(), 0);
    const Ref<OvenSlot> first = kitchen().ovenSlot.front();
    first->StartBurning();
    // Each round lasts a little longer than the time a fire needs to spread. One more oven burns
    // after the first and the second round, and the third adds none.
    for (const int fires : {2, 3, 3}) {
        // The cast cuts off a fraction of a frame; the five extra frames make up for it.
        RunFrames(static_cast<int>(first->MaxNextBurnTime / 0.1f) + 5, 0.1f);
        Deliver(bob);
        EXPECT_EQ(CountFires(), fires);
    }
    kitchen().syncGameAction->OvenBurningOff(1);
    // There is no oven 99, so this call must change nothing and one fire goes out: 3 - 1 = 2.
    kitchen().syncGameAction->OvenBurningOff(99);
    Deliver(bob);
    EXPECT_EQ(CountFires(), 2);
}

TEST_F(PizzaStationsTest, LaterArrivalsFindAFireWhereAPizzaWasBaking) {
    MakeDough();
    Find("Dough_bob_1").As<DoughItem>()->SetIngredients({"Dough", "Tomato", "Cheese"});
    // A minute is left on this pizza, so it cannot have caught fire by its own burning time.
    Bake(2, 60);
    kitchen().ovenSlot[0]->StartBurning();
    // After this call it is ovenSlot[1] that burns. Bake and OvenBurningOff call the same oven 2,
    // while its room variable is ovenState1.
    kitchen().syncGameAction->OvenBurning(1);
    Deliver(bob);
    const Ref<OvenSlot> oven = kitchen().ovenSlot[1];
    ASSERT_TRUE(oven->isBurning && oven->food);
    Deliver(bob);
    // The oven is cleared on this client and then loaded from the room's variables, which is how a
    // late arrival gets to know of the fire.
    oven->SyncBurningOff();
    oven->TakeOut();
    oven->LoadState(variables());
    RunFrames(5, 0.02f);
    EXPECT_TRUE(oven->isBurning);

    kitchen().syncGameAction->OvenBurningOff(2);
    Deliver(bob);
    EXPECT_TRUE(oven->isFree());
    EXPECT_FALSE(variables().Has("ovenState1"));
    const Ref<FoodItem> pizza = Find("CheesePizza_bob_2").As<FoodItem>();
    EXPECT_TRUE(pizza->isBurned && pizza->CanPickUp()) << "it still lies in the oven";
    // The burnt state has to be in the room's record of the pizza as well, or later arrivals would
    // find a good one.
    Food stored;
    stored.LoadData(variables().Get<std::string>("food:CheesePizza_bob_2"));
    EXPECT_TRUE(stored.isBurned);
    Send(bob, "act][getFromOven|bob|CheesePizza_bob_2|1||0||0");
    EXPECT_FALSE(pizza->station);
}

// Their action arrives when the oven has already caught fire on this client.
TEST_F(PizzaStationsTest, AllAgreeWhetherAPizzaWasTakenOutInTime) {
    const Ref<OvenSlot> oven = kitchen().ovenSlot.front();
    // The seconds tell how long the oven has burned here when the record arrives, or how long
    // before the fire if negative. The taker's word counts even against 12 seconds of fire. A
    // burnt pizza is believed 0.2 seconds early, but not 3 seconds early.
    const struct {
        float secondsOfFire;
        bool isBurntForTaker, isBurnt;
    } cases[] = {{0.2f, false, false}, {0.2f, true, true}, {12, false, false}, {-0.2f, true, true}, {-3, true, false}};
    for (const auto& [seconds, isBurntForTaker, isBurnt] : cases) {
        MakeDough();
        Find("Dough_bob_1").As<DoughItem>()->SetIngredients({"Dough", "Tomato", "Cheese"});
        Bake(1, 0);
        RunFrames(5, 0.02f);
        // The five frames before have already used 0.1 seconds, which is taken off here. Together
        // they reach the burning time plus the seconds of the case.
        RunFrames(1, oven->MaxBurnTime + seconds - 0.1f);
        RunFrames(3, 0.001f);
        EXPECT_EQ(oven->isBurning, seconds > 0);
        const Ref<KitchenItem> pizza = Find("CheesePizza_bob_2");
        Send(bob, Text("act][getFromOven|bob|CheesePizza_bob_2|", int(isBurntForTaker), "||0||0"));
        EXPECT_EQ(pizza.As<FoodItem>()->isBurned, isBurnt) << seconds;
        EXPECT_EQ(oven->isBurning, isBurnt) << seconds;
        // Both the fire and the pizza have to go, because the next case bakes in the same oven
        // under the same ids.
        oven->SyncBurningOff();
        kitchen().RemoveObject(*pizza, false);
    }
}

TEST_F(PizzaStationsTest, APizzaThatHasBeenTakenOutDoesNotBurn) {
    const Ref<OvenSlot> oven = kitchen().ovenSlot.front();
    MakeDough();
    Bake(1, 1);
    EXPECT_TRUE(oven->isFree()) << "bare dough makes no pizza";
    Find("Dough_bob_1").As<DoughItem>()->SetIngredients({"Dough", "Tomato", "Cheese"});
    Bake(1, 1);
    const Ref<FoodItem> pizza = Find("CheesePizza_bob_2").As<FoodItem>();
    ASSERT_TRUE(pizza);
    EXPECT_FALSE(Find("Dough_bob_1"));
    EXPECT_FALSE(pizza->CanPickUp());
    // The pizza needs one second and gets one and a half. Until it is done it cannot be picked up.
    RunFrames(15, 0.1f);
    ASSERT_TRUE(pizza->CanPickUp());
    Send(bob, "act][getFromOven|bob|CheesePizza_bob_2|0||0||0");
    EXPECT_TRUE(oven->isFree());
    // The fire starts in the oven that the pizza has just left. It must no longer reach the pizza,
    // which would otherwise burn in bob's hand.
    oven->StartBurning();
    RunFrames(5, 0.1f);
    EXPECT_FALSE(pizza->isBurned);
    EXPECT_EQ(pizza->dishName(), "Cheese Pizza");
}

}  // namespace game::restaurant::stations_test
