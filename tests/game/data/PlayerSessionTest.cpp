/*
 * Plays whole sessions against the real server: shop, crafting, buddies, experience and the change
 * of players. The fixture logs in as "ann", and TestPlayer adds further clients with their own
 * connections. A call on a manager sends a request, the frames run until its answer arrives, and
 * then the client's records are compared. Logging in again loads them from the server, which shows
 * what was really stored there. Some tests pass an answer to a handler by hand, to imitate one
 * that is late, foreign or repeated.
 */
#include <gmock/gmock.h>

#include <optional>

#include "engine/data/Json.h"
#include "game/data/BuddyManager.h"
#include "game/data/CraftingManager.h"
#include "game/data/MachineInventory.h"
#include "game/data/NotificationMessageManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/data/ShopManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/net/handlers/SFSHandlerGame.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/progression/chat/ChatManager.h"
#include "game/ui/StatusBanner.h"
#include "server/Command.h"
#include "support/GameSession.h"

namespace server {

// Lets a test change the offers while the server runs. The given table replaces the former one as
// a whole, so offers that are not named lose earlier changes.
static Table ChangeShop(Call& p_call) {
    p_call.zone.shop = p_call.params;
    return {};
}
COMMAND("test.changeShop", ChangeShop)

}  // namespace server

namespace game::player_session_test {

// The player's records with the real server.
class PlayerSessionTest : public GameSession {
protected:
    // The records are prepared before the login, since its answers are read into them. Recipes and
    // offers refer to items, so these come first.
    PlayerSessionTest() {
        ItemManager::Initialise();
        CraftingManager::Initialise();
        PlayerManager::Initialise();
        BuddyManager::Initialise();
        ShopManager::Initialise();
        Login();
    }

    // Buys one offer and returns its final status. The callback is called with WAIT before
    // Purchase returns, and again when the server has answered. While it waits, a second purchase
    // has to be refused, which is tried here every time.
    PurchaseStatus Buy(const std::string& p_item, const std::string& p_friend = "") {
        PurchaseStatus status{};
        EXPECT_TRUE(ShopManager::Purchase(ShopManager::GetItemShop(p_item), p_friend,
                                          [&](const Shared<PurchaseData>&, PurchaseStatus p_status) { status = p_status; }));
        EXPECT_EQ(status, PurchaseStatus::WAIT);
        EXPECT_FALSE(ShopManager::Purchase(ShopManager::GetItemShop(p_item), "", nullptr)) << "one at a time";
        EXPECT_TRUE(RunUntil([&] { return status != PurchaseStatus::WAIT; }));
        return status;
    }
    // Crafts and waits for the outcome. The optional tells "no answer yet" apart from a failed
    // attempt; if nothing arrives, the empty outcome is returned after the failed check.
    CraftingOutcome Craft(const CraftingRecipeVO::Ids& p_cells) {
        std::optional<CraftingOutcome> outcome;
        EXPECT_TRUE(CraftingManager::Craft(p_cells, [&](const CraftingOutcome& p_outcome) { outcome = p_outcome; }));
        EXPECT_TRUE(RunUntil([&] { return outcome.has_value(); }));
        return outcome.value_or(CraftingOutcome());
    }
    // Makes both sides buddies. The request has to reach the server before the other player can
    // accept it, hence Settle. The acceptance names "ann", so this works only while she is logged
    // in.
    void Befriend(TestPlayer& p_other, const std::string& p_name) {
        BuddyManager::AddBuddyRequest(p_name, "");
        Settle();
        p_other.Ask("buddy.acceptBuddy", {{"ur", "ann"}});
        EXPECT_TRUE(RunUntil([&] { return BuddyManager::IsBuddy(p_name); }));
    }
    static void Meet(const TestPlayer& p_other) {  // as a realm does when somebody enters
        const Shared<ServerUser> entry = std::make_shared<ServerUser>(*p_other.client.mySelf());
        // The entry is copied from the other client, where it marks that client's own player. Left
        // as it is, it would be taken for the player of this session.
        entry->isItMe = false;
        PlayerManager::AddUser(entry);
    }
    void LoginAs(const std::string& p_name) {
        SFSManager::Logout();
        // The next login has to wait until the logout is complete. The recorded events are cleared
        // afterwards, so that waiting for an event of the new login is not satisfied by an old
        // line.
        EXPECT_TRUE(RunUntilTold("SFS.LOGOUT"));
        told.clear();
        Login(p_name);
    }
    // Answers NONE for a user without a record, so it can be polled before the server has told
    // anything about him.
    static UserBuddyStatus StatusOf(const std::string& p_name) {
        const Shared<UserData> user = PlayerManager::GetUser(p_name);
        return user ? user->buddyStatus : UserBuddyStatus::NONE;
    }
    static int Coins() { return PlayerManager::playerData()->coins; }
    static int Amount(const std::string& p_item) { return PlayerManager::inventory().GetItemAmount(p_item); }
};

TEST_F(PlayerSessionTest, WhatIsPaidIsReceivedAndWhatIsRefusedCostsNothing) {
    EXPECT_EQ(Coins(), 500);
    const int before = Amount("Food_Cake");
    EXPECT_EQ(Buy("Food_Cake"), PurchaseStatus::SUCCESS);
    // The cake costs 30 of the 500 coins. The ship is refused, and neither coins nor items may
    // change for it.
    EXPECT_EQ(Amount("Food_Cake"), before + 1);
    EXPECT_EQ(Coins(), 470);
    EXPECT_EQ(Buy("Ship_Comet"), PurchaseStatus::FAIL);
    EXPECT_EQ(Coins(), 470);
    EXPECT_EQ(Amount("Ship_Comet"), 0);

    SFSManager::handlerExtension().SendUseItem("Food_Cake");
    RunUntilAnswered("player.useItem");
    // The only cake has just been eaten. The server counts by itself, so it refuses the second one
    // whatever the client sends.
    SFSManager::handlerExtension().SendUseItem("Food_Cake");
    EXPECT_EQ(RunUntilAnswered("player.useItem").Get<std::string>("error"), SFSErrorCode::NOT_ENOUGH_ITEM);
    // A new login loads everything from the server again, which shows that the results were stored
    // there too.
    LoginAs("ann");
    EXPECT_EQ(Amount("Food_Cake"), 0);
    EXPECT_EQ(Coins(), 470);
}

TEST_F(PlayerSessionTest, PermanentItemsAreNotSoldTwice) {
    TestPlayer bob(server, "bob");
    Befriend(bob, "bob");
    // The empty name buys for the player, the other for a buddy. A permanent gift must not be sold
    // again either, although the buyer does not own it.
    for (const char* receiver : {"", "bob"}) {
        EXPECT_EQ(Buy("Cap_Party", receiver), PurchaseStatus::SUCCESS);
        const int coins = Coins();
        EXPECT_EQ(Buy("Cap_Party", receiver), PurchaseStatus::FAIL);
        EXPECT_EQ(Coins(), coins);
    }
}

TEST_F(PlayerSessionTest, WhatIsUnlimitedIsNeverUsedUp) {
    const auto paints = ItemManager::GetItems<PaintMaterialVO>();
    // Looks for a suitable paint instead of naming one, so the test does not depend on the shipped
    // records. An amount of 1 makes a wrong subtraction visible, as it would leave 0.
    const auto paint = std::ranges::find_if(paints, [](const auto& p_paint) { return p_paint->isUnlimitedAmount && Amount(p_paint->id) == 1; });
    ASSERT_NE(paint, paints.end());
    SFSManager::handlerExtension().SendUseItem((*paint)->id);
    LoginAs("ann");
    EXPECT_EQ(Amount((*paint)->id), 1);
}

TEST_F(PlayerSessionTest, ChangedOffersApplyAndWithdrawnOnesAreRefused) {
    TestPlayer chief(server, "chief");
    chief.Ask("test.changeShop", ParseJson(R"({
        "Food_Cake": { "dc": 0.9 }, "Block_Wood": { "p": 4 }, "Food_Egg": { "p": 3, "rw": 2 }, "Food_Apple": { "pc": false },
    })")
                                     .As<Table>());
    // Fetched before the change, so that the purchase below can be tried with an offer that has
    // been withdrawn meanwhile.
    const Shared<ItemShopData> apple = ShopManager::GetItemShop("Food_Apple");
    SFSManager::handlerExtension().SendGetShopData();
    // The new offers are known only when this answer has been taken in; GetItemShop would give the
    // old ones before.
    RunUntilAnswered("player.getShopData");
    for (const char* id : {"Food_Cake", "Block_Wood", "Food_Egg"}) {
        const Shared<ItemShopData> offer = ShopManager::GetItemShop(id);
        const int coins = Coins(), amount = Amount(id);
        EXPECT_EQ(Buy(id), PurchaseStatus::SUCCESS);
        // The server takes whole coins, and the client shows the price that it calculates itself.
        // Both have to arrive at the same number, and at the same amount of items.
        EXPECT_EQ(static_cast<float>(coins - Coins()), offer->GetDiscountedPrice()) << id;
        EXPECT_EQ(Amount(id) - amount, offer->rewardItemAmount) << id;
    }
    EXPECT_FALSE(ShopManager::GetItemShop("Food_Apple"));
    const int coins = Coins();
    // The client no longer lists the offer but still sends the purchase, so here it is the server
    // that refuses it.
    ShopManager::Purchase(apple, "", nullptr);
    EXPECT_EQ(RunUntilAnswered("player.purchaseItem").Get<std::string>("error"), SFSErrorCode::ITEM_INVALID);
    EXPECT_EQ(Coins(), coins);
}

TEST_F(PlayerSessionTest, AnswersToOtherPurchasesLeaveTheOneUnderWayAlone) {
    PurchaseStatus status{};
    ShopManager::Purchase(ShopManager::GetItemShop("Food_Cake"), "", [&](const auto&, PurchaseStatus p_status) { status = p_status; });
    // An answer names its purchase in "ri". This one belongs to another, so even its error must
    // not end the purchase that is waiting.
    ShopManager::OnPurchaseItem({{"ri", "old_1"}, {"error", "v001"}}, "v001");
    EXPECT_EQ(status, PurchaseStatus::WAIT);
    const Table answer = RunUntilAnswered("player.purchaseItem");
    EXPECT_EQ(status, PurchaseStatus::SUCCESS);
    Buy("Food_Cake");
    // By now another purchase has been completed. If this answer counted again there would be a
    // third cake; instead there are two, for 500 - 2 * 30 = 440 coins.
    ShopManager::OnPurchaseItem(answer, "");  // the first response arrives a second time
    EXPECT_EQ(Amount("Food_Cake"), 2);
    EXPECT_EQ(Coins(), 440);
}

TEST_F(PlayerSessionTest, PurchasesTimeOutAndALateAnswerStillCounts) {
    // From here on nothing answers, so both requests have to run into their time limits.
    server.Stop();
    const int planks = Amount("Block_Plank");
    std::vector<PurchaseStatus> statuses;
    std::vector<std::string> errors;
    ShopManager::Purchase(ShopManager::GetItemShop("Food_Cake"), "", [&](const auto&, PurchaseStatus p_status) { statuses.push_back(p_status); });
    // Kept because the current purchase is gone after the time limit, but the late answer has to
    // name it.
    const std::string purchase = ShopManager::currentPurchase()->referenceId;
    // Captures what is sent for crafting. The request contains the reference that a matching
    // answer has to repeat, so the answer is made from it below.
    const std::string sent = Sent([&] {
        CraftingManager::Craft({"Material_Wood", "Material_Wood"}, [&](const auto& p_outcome) { errors.push_back(p_outcome.error); });
    });
    // Runs frames of 0.1 seconds until one second past the limit, instead of really waiting.
    for (float waited = 0; waited <= ShopManager::PATIENCE + 1; waited += 0.1f) Frame::Run(0.1f);
    EXPECT_FALSE(ShopManager::currentPurchase());
    EXPECT_EQ(Coins(), 500);

    ShopManager::OnPurchaseItem({{"ri", purchase}, {"i", "Food_Cake"}, {"a", 1}, {"cn", 470}}, "");
    Table made = ParseJson(sent.substr(sent.find('{'))).As<Table>();
    // The answer gives the new total of the planks, not the number added.
    made["d"] = Table{{"Block_Plank", planks + 1}};
    CraftingManager::OnCraftItem(made, "");
    EXPECT_EQ(Text(Coins(), " ", Amount("Food_Cake"), " ", Amount("Block_Plank") - planks), "470 1 1");
    // The failure was only the client's assumption. The server may have booked the purchase all
    // the same, so the late answer calls the callback once more and corrects coins and items.
    EXPECT_THAT(statuses, testing::ElementsAre(PurchaseStatus::WAIT, PurchaseStatus::FAIL, PurchaseStatus::SUCCESS));
    EXPECT_THAT(errors, testing::ElementsAre(SFSErrorCode::NO_CONNECTION, ""));
}

TEST_F(PlayerSessionTest, CraftingUsesUpWhatItTakesAndNothingWhenItIsRefused) {
    const int wood = Amount("Material_Wood"), planks = Amount("Block_Plank"), wheat = Amount("Material_Wheat");
    // The empty cell makes no difference. Two wood are used up and one plank is made.
    const CraftingOutcome made = Craft({"Material_Wood", "", "Material_Wood"});
    EXPECT_TRUE(made.isSuccess);
    EXPECT_THAT(made.items, testing::ElementsAre("Block_Plank"));
    EXPECT_EQ(Amount("Material_Wood"), wood - 2);
    EXPECT_EQ(Amount("Block_Plank"), planks + 1);

    // This is a known recipe, so it is sent, but the ingredients do not suffice. The wheat, of
    // which nothing may be taken, stands for all of them.
    EXPECT_EQ(Craft({"Material_Berry", "Material_Milk", "Food_Egg", "Material_Wheat"}).error, SFSErrorCode::NOT_ENOUGH_ITEM);
    EXPECT_EQ(Amount("Material_Wheat"), wheat);
    // Craft refuses this itself and sends nothing, so no callback is needed.
    EXPECT_FALSE(CraftingManager::Craft({"Material_Wood", "Food_Cake"}, nullptr)) << "nobody knows what that would be";
}

TEST_F(PlayerSessionTest, LateAndRepeatedAnswersOfCraftingDoNoHarm) {
    int count = 0;
    const auto onDone = [&](const CraftingOutcome&) { ++count; };
    const int planks = Amount("Block_Plank");
    EXPECT_TRUE(CraftingManager::Craft({"Material_Wood", "Material_Wood"}, onDone));
    EXPECT_FALSE(CraftingManager::Craft({"Material_Wood", "Material_Wood"}, onDone)) << "one at a time";
    // It names another attempt, so its error must not reach the callback of the current one.
    CraftingManager::OnCraftItem({{"ri", "old_1"}, {"error", "i002"}}, "i002");
    EXPECT_EQ(count, 0);
    const Table answer = RunUntilAnswered("player.craftingItem");
    Craft({"Material_Wood", "Material_Wood"});
    // The second attempt has its own callback inside Craft. The repeated first answer must neither
    // raise the count again nor add a third plank.
    CraftingManager::OnCraftItem(answer, "");
    EXPECT_EQ(count, 1);
    EXPECT_EQ(Amount("Block_Plank"), planks + 2);
}

// The server accepts every recipe that the game knows, in each of its layouts.
TEST_F(PlayerSessionTest, EveryRecipeCanBeMade) {
    TestPlayer chief(server, "chief");
    for (const auto& recipe : CraftingManager::GetAllRecipes()) {
        // A copy, because the default layout is appended for the loop and must not end up in the
        // recipe.
        std::vector<Shared<CraftingRecipePattern>> ways = recipe->patterns;
        ways.push_back(recipe->defaultPattern);
        for (const auto& way : ways) {
            if (const std::string& made = recipe->resultSuccess.mainItem; Amount(made) > 0) {  // one of it may be enough
                SFSManager::handlerExtension().SendUseItem(made);
                RunUntilAnswered("player.useItem");
            }
            // Gives the player each ingredient as often as the recipe names it, so that every
            // round can pay for itself, whatever the earlier ones have used up.
            for (const std::string& id : recipe->fullItems) chief.Ask("mod.modRewardItem", {{"uu", "ann"}, {"i", id}, {"a", 1}});
            const CraftingOutcome outcome = Craft(way->patterns);
            EXPECT_EQ(outcome.error, "") << recipe->id;
            // Success depends on chance, so both outcomes are accepted. A failure gives the
            // recipe's consolation; a success gives the layout's own result if it has one, and
            // otherwise that of the recipe.
            const auto& result = outcome.isSuccess ? (way->isHasResultSuccess() ? way->resultSuccess : recipe->resultSuccess) : recipe->resultFail;
            EXPECT_EQ(outcome.items.empty() ? "" : outcome.items[0], result.mainItem) << recipe->id;
            // A special layout is unlocked by succeeding with it, while the default one is known
            // from the start.
            EXPECT_EQ(way->isUnlocked, outcome.isSuccess || way == recipe->defaultPattern);
        }
    }
}

TEST_F(PlayerSessionTest, GiftsReachBuddies) {
    TestPlayer bob(server, "bob");
    EXPECT_EQ(Buy("Food_Cake", "bob"), PurchaseStatus::FAIL) << "they do not know each other";
    Befriend(bob, "bob");
    EXPECT_EQ(Buy("Food_Cake", "bob"), PurchaseStatus::SUCCESS);
    // The buyer pays the 30 coins, but the cake goes to the receiver and does not show up here.
    EXPECT_EQ(Amount("Food_Cake"), 0);
    EXPECT_EQ(Coins(), 470);

    bob.Ask("player.getData");
    bob.Ask("player.giftPurchaseItem", {{"ri", "r"}, {"i", "Food_Pizza"}, {"a", 1}, {"fe", "ann"}});
    // The same gift arrives once from the server and once by hand. It must not be announced a
    // second time.
    ShopManager::OnPurchaseItem(RunUntilAnswered("player.giftPurchaseItem"), "");  // the gift is reported twice
    ASSERT_EQ(NotificationMessageManager::counter(), 1);
    EXPECT_EQ(NotificationMessageManager::GetFirstNotification()->ToString(), "i.rec|Food_Pizza");
    EXPECT_EQ(Amount("Food_Pizza"), 2);
}

TEST_F(PlayerSessionTest, BuddiesAskAcceptBlockAndPart) {
    TestPlayer bob(server, "bob");
    bob.Ask("buddy.addBuddy", {{"ur", "ann"}});
    EXPECT_TRUE(RunUntil([] { return NotificationMessageManager::hasNotification(); }));
    EXPECT_EQ(StatusOf("bob"), UserBuddyStatus::WAITING);
    // The request has to outlast the record of the user, since people may come and go before they
    // are answered.
    PlayerManager::RemoveUser(PlayerManager::GetUser("bob"));  // he has left the realm
    BuddyManager::AcceptBuddyRequest("bob");
    // Checked without waiting: the message disappears on the click, not with the server's answer.
    EXPECT_FALSE(NotificationMessageManager::hasNotification());
    EXPECT_TRUE(RunUntil([] { return BuddyManager::GetOnlineCounter() == 1; }));
    EXPECT_TRUE(PlayerManager::GetAllowPermission(WorldPermission::FRIENDS, "bob"));

    bob.Ask("buddy.removeBuddy", {{"ur", "ann"}});
    EXPECT_TRUE(RunUntil([] { return BuddyManager::GetTotalBuddies() == 0; }));
    BuddyManager::AddBuddyRequest("bob", "");
    // The client sets this status itself; the server has not answered yet.
    EXPECT_EQ(PlayerManager::GetUser("bob")->buddyStatus, UserBuddyStatus::REQUEST);
    // Without this, the refusal could reach the server before the request that it refuses.
    Settle();
    bob.Ask("buddy.rejectBuddy", {{"ur", "ann"}});
    EXPECT_TRUE(RunUntil([] { return BuddyManager::listRequestBuddies.empty(); }));
    EXPECT_EQ(PlayerManager::GetUser("bob")->buddyStatus, UserBuddyStatus::NEUTRAL) << "he may be asked again";

    BuddyManager::BlockUser("bob", true);
    RunUntilAnswered("buddy.blockBuddy");
    // Fetches the list anew, since the block has to be contained in the server's list as well and
    // not be undone by it.
    SFSManager::handlerUser().SendExtPlayerGetBuddies();
    RunUntilAnswered("buddy.getBuddy");
    EXPECT_TRUE(BuddyManager::IsBlocked("bob"));
    // A blocked user has to be found even when he is nowhere near; otherwise nobody could unblock
    // him.
    PlayerManager::RemoveUser(PlayerManager::GetUser("bob"));
    EXPECT_EQ(StatusOf("bob"), UserBuddyStatus::BLOCKED) << "he can be let in again";
    EXPECT_TRUE(BuddyManager::listWaitingBuddies.empty());
}

TEST_F(PlayerSessionTest, OneLineOfNewsNamesAllWhoHaveJustSaidYes) {
    // The newest name comes first. Up to three are written out, and the rest become a number: with
    // four, "and 1 more".
    for (const auto& [name, news] :
         {std::pair("anna", "anna said yes. You are friends now!"), std::pair("ben", "You have new friends: ben, anna"),
          std::pair("cleo", "You have new friends: cleo, ben, anna"), std::pair("dora", "You have new friends: dora, cleo, ben and 1 more")}) {
        BuddyManager::ReceiveBuddyAccept(name);
        Frame::Run(0.1f);
        EXPECT_EQ(SceneObject::FindFirst<StatusBanner>()->label->text, news);
    }
    // Ten seconds are enough for the line to end, so the next name starts a new one instead of
    // joining the old names.
    Frame::Run(10);
    BuddyManager::ReceiveBuddyAccept("emil");
    EXPECT_EQ(SceneObject::FindFirst<StatusBanner>()->label->text, "emil said yes. You are friends now!");
    LoginAs("bob");
    EXPECT_FALSE(SceneObject::FindFirst<StatusBanner>()) << "it was no news for the next player";
}

TEST_F(PlayerSessionTest, BuddiesWithInvalidVariablesStillLoad) {
    TestPlayer bob(server, "bob");
    Befriend(bob, "bob");
    // Makes sure that the wait below sees a change and not something that was there before.
    ASSERT_FALSE(PlayerManager::GetUser("bob")->avatarData);
    // One value is broken JSON and the other is no number. Other clients set these, so the record
    // has to be created regardless, both now and when the list is loaded at the next login.
    bob.client.SetBuddyVariables({{"~av", "{"}, {"~lv", "high"}});
    EXPECT_TRUE(RunUntil([] { return PlayerManager::GetUser("bob")->avatarData != nullptr; }));
    LoginAs("ann");
    EXPECT_TRUE(RunUntil([] { return BuddyManager::GetOnlineCounter() == 1; }));
}

TEST_F(PlayerSessionTest, BuddiesNeedNotBeThereAtTheSameTime) {
    // Bob is not logged in. The server has to keep the request until he is, and also keep his
    // acceptance for her.
    BuddyManager::AddBuddyRequest("bob", "");
    LoginAs("bob");
    EXPECT_EQ(StatusOf("ann"), UserBuddyStatus::WAITING);
    BuddyManager::AcceptBuddyRequest("ann");
    LoginAs("ann");
    EXPECT_EQ(StatusOf("bob"), UserBuddyStatus::OFFLINE);
    {
        // Bob's connection lasts as long as this block, so leaving it makes him go offline.
        TestPlayer bob(server, "bob");
        EXPECT_TRUE(RunUntil([] { return StatusOf("bob") == UserBuddyStatus::ONLINE; }));
    }
    EXPECT_TRUE(RunUntil([] { return StatusOf("bob") == UserBuddyStatus::OFFLINE; }));
}

TEST_F(PlayerSessionTest, WhoeverAsksIsFollowedButNoBuddyYet) {
    // The temporary player is gone at the end of this statement. The new login of "ann" therefore
    // learns of the request from the list and not from an event.
    TestPlayer(server, "bob").Ask("buddy.addBuddy", {{"ur", "ann"}});
    LoginAs("ann");
    TestPlayer bob(server, "bob");
    bob.client.SetBuddyVariables({{"~av", "{"}});
    // Whoever waits for an answer is shown with an avatar, so his variables have to arrive
    // although he is no buddy yet.
    EXPECT_TRUE(RunUntil([] { return PlayerManager::GetUser("bob")->avatarData != nullptr; }));
    EXPECT_EQ(StatusOf("bob"), UserBuddyStatus::WAITING);
}

TEST_F(PlayerSessionTest, BuddiesCanBeInvitedWhereverTheyAre) {
    // The second round has a new connection with a new id, while the friendship is still stored on
    // the server.
    for (const bool isFirstLogin : {true, false}) {
        TestPlayer bob(server, "bob");
        if (isFirstLogin) Befriend(bob, "bob");
        // Being online is not enough: the invitation goes to an id, and the record may still hold
        // that of the former login.
        EXPECT_TRUE(RunUntil([&] { return BuddyManager::GetOnlineCounter() == 1 && PlayerManager::GetUser("bob")->id == bob.client.mySelf()->id; }));
        SFSManager::handlerGame().SendInviteGame(BuddyManager::GetOnlineBuddies(), "Tag");
        bob.Next(ServerEventType::INVITATION);
        Meet(bob);  // the id changes with his next login
    }
}

// The server's buddy list also contains users who sent a request before the login.
TEST_F(PlayerSessionTest, RefusedAndBlockedUsersStaySoWhenTheyLogIn) {
    for (const char* name : {"bob", "carl"}) TestPlayer(server, name).Ask("buddy.addBuddy", {{"ur", "ann"}});
    LoginAs("ann");
    // Both requests have to be there before they are answered, or the checks below would prove
    // nothing.
    EXPECT_EQ(BuddyManager::listWaitingBuddies.size(), 2u);
    BuddyManager::RefuseBuddyRequest("bob");
    BuddyManager::BlockUser("carl", true);
    RunUntilAnswered("buddy.blockBuddy");
    TestPlayer bob(server, "bob"), carl(server, "carl"), chief(server, "chief");
    Befriend(chief, "chief");  // by then the server has also sent everything about the others
    // Entering a realm adds them again as ordinary users. The status has to survive this and not
    // be reset by the fresh entry.
    Meet(bob);
    Meet(carl);
    EXPECT_EQ(StatusOf("bob"), UserBuddyStatus::NEUTRAL);
    EXPECT_EQ(StatusOf("carl"), UserBuddyStatus::BLOCKED);

    // The block has to be lifted before a new request can succeed.
    BuddyManager::BlockUser("carl", false);
    Befriend(carl, "carl");
    EXPECT_TRUE(RunUntil([] { return StatusOf("carl") == UserBuddyStatus::ONLINE; }));
}

TEST_F(PlayerSessionTest, ARequestThatWasTakenBackMakesNoBuddies) {
    TestPlayer bob(server, "bob"), carl(server, "carl");
    for (TestPlayer* player : {&bob, &carl}) player->Ask("buddy.addBuddy", {{"ur", "ann"}});
    EXPECT_TRUE(RunUntil([] { return NotificationMessageManager::counter() == 2; }));
    // The one who asked withdraws with the same command that refuses a request. The message has to
    // vanish here, since accepting it would lead nowhere.
    bob.Ask("buddy.rejectBuddy", {{"ur", "ann"}});
    EXPECT_TRUE(RunUntil([] { return NotificationMessageManager::counter() == 1; }));
    EXPECT_EQ(StatusOf("bob"), UserBuddyStatus::NEUTRAL);

    // The block reaches the server first, but this client still offers the request. It shows a
    // buddy at once and has to take that back when the server's events arrive.
    carl.Ask("buddy.blockBuddy", {{"ur", "ann"}});
    BuddyManager::AcceptBuddyRequest("carl");  // the server's event has not arrived yet
    EXPECT_TRUE(BuddyManager::IsBuddy("carl"));
    EXPECT_TRUE(RunUntil([] { return !BuddyManager::IsBuddy("carl"); }));

    bob.Ask("buddy.addBuddy", {{"ur", "ann"}});
    EXPECT_TRUE(RunUntil([] { return StatusOf("bob") == UserBuddyStatus::WAITING; }));
    BuddyManager::AcceptBuddyRequest("bob");
    // The report that he is online is still on its way and must not bring the buddy back after the
    // removal.
    BuddyManager::RemoveBuddy("bob", true);  // before the server has reported that he is online
    RunUntilAnswered("buddy.removeBuddy");
    EXPECT_EQ(StatusOf("bob"), UserBuddyStatus::NEUTRAL);
}

TEST_F(PlayerSessionTest, ExperienceRaisesTheLevel) {
    TestPlayer chief(server, "chief");
    const PlayerData& player = *PlayerManager::playerData();
    chief.Ask("mod.modAddExp", {{"uu", "ann"}, {"e", 99.0}});
    // The reward arrives as an event on the player's own connection, so it has to be awaited here.
    EXPECT_TRUE(RunUntil([&] { return player.exp == 99; }));
    EXPECT_EQ(player.level, 1);
    chief.Ask("mod.modAddExp", {{"uu", "ann"}, {"e", 71.0}});
    EXPECT_TRUE(RunUntil([&] { return player.exp == 170; }));
    EXPECT_EQ(player.level, 2);
    // With 170 points the player is halfway through level 2, as progress counts from the start of
    // the level and not from zero.
    EXPECT_EQ(player.levelProgress(), 0.5);
    chief.Ask("mod.modSetLevel", {{"uu", "ann"}, {"lv", 4}});
    EXPECT_TRUE(RunUntil([&] { return player.level == 4; }));
    // Setting a level also sets the experience to its beginning.
    EXPECT_EQ(player.levelProgress(), 0);
    // A huge amount must end at the highest level, 300, with the experience limited as well
    // instead of growing beyond what can be shown.
    chief.Ask("mod.modAddExp", {{"uu", "ann"}, {"e", 1e308}});
    EXPECT_TRUE(RunUntil([&] { return player.level == 300; }));
    EXPECT_LT(player.exp, 1e8) << "the client reads it as a float";
}

TEST_F(PlayerSessionTest, WhatTheLoginSaysOfThePlayerStays) {
    // Repeats the login event with an additional entry. The event also renews the player's
    // records, so what it says has to be read into the new ones and not be lost with the old.
    ServerEvent login;
    login.params["user"] = SFSManager::sfs().mySelf();
    login.params["data"] = Table{{"linked", true}};
    EventManager::DispatchEvent(SFSEventId::LOGIN, login);
    EXPECT_TRUE(PlayerManager::playerData()->isParentLinked);
}

// Leaves something of the first player in every store that the tests know of, then logs in as
// somebody else. The managers are static and outlive a login, so each has to clear itself. A new
// store with data of the player belongs in both halves of this test.
TEST_F(PlayerSessionTest, TheNextPlayerFindsNothingOfTheLastOne) {
    TestPlayer carl(server, "carl");
    Befriend(carl, "carl");
    Buy("Food_Cake");
    // The pointers are kept because recipes are shared objects that stay the same for the next
    // player, including their marks.
    const Shared<CraftingRecipeVO> bought = CraftingManager::GetRecipe("Recipe_Propeller"), found = CraftingManager::GetRecipe("Recipe_Telescope");
    EXPECT_FALSE(bought->isUnlocked());
    // A recipe is unlocked either by owning its item or by finding it. These are separate records,
    // so both have to be cleared.
    PlayerManager::inventory().SetTotal(bought->id, 1);
    CraftingManager::UnlockRecipe(found);
    EXPECT_TRUE(bought->isUnlocked() && found->isUnlocked());
    PlayerManager::trackData().SendExtTrackData("Game|Test", 1);
    RunUntilAnswered("wp.trdt");
    EXPECT_TRUE(PlayerManager::trackData().HasGame("Test", 1));
    PlayerManager::machineInventory().Load({Table{{"i", "m"}, {"d", "x"}}});
    WorldRoomManager::Initialise();
    // The realm of the player who is about to leave.
    WorldRoomManager::currentRoom = WorldRoomManager::GetRoom("PW_ann_1");
    SFSManager::handlerGame().squad = std::make_shared<UserSquad>();
    ChatManager::Initialise();
    EXPECT_TRUE(ChatManager::SendChat("Where is my cake?"));

    LoginAs("bob");
    EXPECT_EQ(PlayerManager::userName(), "bob");
    EXPECT_EQ(Coins(), 500);
    EXPECT_EQ(Amount("Food_Cake"), 0);
    EXPECT_FALSE(bought->isUnlocked() || found->isUnlocked());
    EXPECT_EQ(BuddyManager::GetTotalBuddies(), 0);
    // Asking for at least 0 would also find an entry with nothing in it, so the entry itself has
    // to be gone.
    EXPECT_FALSE(PlayerManager::trackData().HasGame("Test", 0));
    EXPECT_TRUE(PlayerManager::machineInventory().GetAllMachines().empty());
    EXPECT_FALSE(WorldRoomManager::currentRoom) << "he would come in where the other one has left";
    EXPECT_FALSE(WorldRoomManager::GetPlayerRealmRoom()->worldDAO);
    EXPECT_FALSE(SFSManager::handlerGame().squad) << "its leader could send him somewhere";
    EXPECT_TRUE(ChatManager::history().empty());
    // Only the new player is left; the buddy of the former one must not remain in the list.
    EXPECT_THAT(PlayerManager::listUsers(), testing::ElementsAre(PlayerManager::playerData()));
}

}  // namespace game::player_session_test
