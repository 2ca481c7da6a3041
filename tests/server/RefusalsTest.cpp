/*
 * Sends requests that the server must turn down or keep quiet about, and checks both the answer
 * and what remains afterwards. The fixture prepares three players with different rights to the
 * same realms, and its tests send commands through these or through further logins. Errors may
 * arrive as a failed room event or as the answer to a command, so one helper reduces both to a
 * code that can be compared. Other tests count how many repeated requests get through, or block
 * and unblock buddies to see what access is left. The crafting test stands apart with a server of
 * its own and compares the stock before and after.
 */
#include <gtest/gtest.h>

#include <optional>

#include "engine/data/Json.h"
#include "server/Goods.h"
#include "server/Profile.h"
#include "support/Server.h"

namespace engine::refusals_test {

using Type = ServerEventType;

// Lets nested parameters be written as raw JSON, which is shorter than building lists and tables
// by hand.
Table Json(const std::string& p_text) { return ParseJson(p_text).As<Table>(); }

// Ann owns a realm for friends and a public one. Bob is her buddy, and carl has only sent a buddy request. Ann and carl are in the public realm.
class RefusalsTest : public testing::Test {
protected:
    // The accounts come first, then the realms, then the logins. A realm with "pm" 1 lets in bob
    // but not carl, while one with "pm" 3 lets in carl too.
    RefusalsTest() {
        server.AddAccounts({"ann", "bob", "carl"});
        server.Store([](server::Storage& p_storage) {
            for (const auto& [id, permission] : {std::pair("PW_ann_1", 1), std::pair("PW_ann_2", 3)})
                p_storage.Write("realm", id, {{"i", id}, {"ow", "ann"}, {"pm", permission}});
        });
        for (const auto& [player, name] : {std::pair(&ann, "ann"), std::pair(&bob, "bob"), std::pair(&carl, "carl")}) {
            server.Login(player->client, name);
            player->Ask("player.getData");
        }
        for (TestPlayer* player : {&bob, &carl}) player->Ask("buddy.addBuddy", {{"ur", "ann"}});
        ann.Ask("buddy.acceptBuddy", {{"ur", "bob"}});
        for (TestPlayer* player : {&ann, &carl}) player->Ask("player.joinPlayerWorld", {{"id", "PW_ann_2"}});
    }

    // Returns the error code of a command, whichever event reports it; empty when the command succeeds.
    static std::string ErrorOf(TestPlayer& p_player, const std::string& p_command, const Table& p_params) {
        // Answers to earlier requests have to arrive before the list is cleared. A late one could
        // otherwise be taken for the answer to this command.
        p_player.Settle();
        p_player.events.clear();
        p_player.client.SendExtension(p_command, p_params);
        p_player.Settle();
        // The first event that fits decides. An "errorMessage" counts whatever the event is, while
        // an answer has to name the same command, so that other pushes in between are skipped. An
        // answer without "error" gives the empty text.
        for (const ServerEvent& event : p_player.events) {
            if (event.params.contains("errorMessage")) return Get<std::string>(event, "errorMessage");
            if (event.type == Type::EXTENSION_RESPONSE && Get<std::string>(event, "cmd") == p_command)
                return Get<Table>(event, "params").Get<std::string>("error");
        }
        return "";
    }

    // Builds the parameters for a "createRoom" that is sent as a plain command, so "autoJoin" has
    // to be put into the table by hand.
    static Table RoomNamed(const char* p_name) {
        Table room = RoomSettings{.name = p_name}.ToTable();
        room["autoJoin"] = true;
        return room;
    }

    // Declared before the players, so it is constructed before them and destroyed after them.
    TestServer server;
    TestPlayer ann, bob, carl;
};

// Compares the saved data of ann and carl before and after the whole series. A request that is
// refused with the right code but still changes something makes the final comparison fail.
TEST_F(RefusalsTest, RefusedRequestsChangeNobodysData) {
    // An empty error stands for a request that gets no error and still must have no effect, such
    // as carl looking for loot in WorldDesert while he is in PW_ann_2.
    const struct {
        TestPlayer& player;
        const char* command;
        Table params;
        const char* error;
    } cases[] = {
        {carl, "world.loadAll", {{"id", "PW_ann_1"}}, "w001"},
        {carl, "createRoom", RoomNamed("PW_ann_1"), "g002"},
        {carl, "createRoom", RoomNamed("PW_ann_3"), "g002"},
        {carl, "player.giftPurchaseItem", Json(R"({ "ri": "1", "i": "Food_Cake", "a": 1, "fe": "ann" })"), "f003"},
        {ann, "player.giftPurchaseItem", Json(R"({ "ri": "1", "i": "Food_Cake", "a": 1, "fe": "carl" })"), "f003"},
        {ann, "player.craftingItem", Json(R"({ "ri": "1", "i": "Recipe_Cocoa", "p": ["Material_Milk", "Food_Cake"] })"), "i001"},
        {ann, "wp.trdt", Json(R"({ "id": "Game|Tank", "a": 1, "ur": "carl" })"), "w001"},
        {ann, "wp.trdt", Json(R"({ "id": "Game|Tank", "a": -5 })"), "s003"},
        {ann, "wp.trdt", Json(R"({ "id": "Quest|Welcome", "a": 1 })"), "s003"},
        {ann, "game.kickPlayer", {{"ur", "carl"}}, "w001"},
        {carl, "setRoomVariables", {{"idus|bob", 1}}, "w001"},
        {carl, "setRoomVariables", {{"much", std::string(20'000, 'x')}}, "s003"},
        {carl, "setBuddyVariables", {{"~nickname", 5}}, "s003"},
        {carl, "setBuddyVariables", {{"~much", std::string(20'000, 'x')}}, "s003"},
        {carl, "wp.plLockpos", Json(R"({ "trg": true, "lkdt": { "ii": 5 } })"), "s002"},
        {carl, "wp.questComplete", {{"id", "MadeUp"}}, "q001"},
        {carl, "wp.lt", {{"ty", "chest"}}, "s003"},
        {carl, "wp.lt", {{"ty", "area"}, {"d", "WorldDesert"}}, ""},
        {carl, "wp.lt", {{"ty", "area"}, {"d", "Monster"}}, ""},
        {carl, "event.triggerEvent", {{"id", "EventDoubleExp"}, {"d", 0}, {"nt", 0}}, "w001"},
        {carl, "game.rewardPlayTime", {{"uu", "carl"}, {"tm", 900.0}}, "w001"},
        {carl, "player.reportUser", {{"ur", "nobody"}, {"rs", 1}}, "f003"},
    };
    // Turns both answers into one text, in a fixed order, so that a single comparison covers
    // everything "player.getData" returns for the two.
    const auto snapshot = [&] { return ToJson(Value::List{ann.Ask("player.getData"), carl.Ask("player.getData")}); };
    const std::string before = snapshot();
    for (const auto& [player, command, params, error] : cases)
        EXPECT_EQ(ErrorOf(player, command, params), error) << command << ToJson(params).substr(0, 100);
    EXPECT_EQ(snapshot(), before);
    // The same request that carl was refused succeeds for a buddy. This shows that "w001" was due
    // to who asked and not to a realm that cannot be loaded.
    EXPECT_EQ(ErrorOf(bob, "world.loadAll", {{"id", "PW_ann_1"}}), "");
}

// The ten tries of a command come from ten separate logins of carl, so a limit that was kept with
// the connection would let all of them through.
TEST_F(RefusalsTest, ReportsAreRateLimitedAcrossLogins) {
    for (const char* command : {"player.reportUser", "player.summonMod"}) {
        const Table report{{"ur", "ann"}, {"rs", 1}};
        int accepted = 0;
        // The player is a temporary that is gone at the end of the statement. The negated result
        // adds 1 for an accepted request and 0 for a refused one.
        for (int i = 0; i < 10; ++i) accepted += !TestPlayer(server, "carl").Ask(command, report).Has("error");
        EXPECT_GE(accepted, 3);
        EXPECT_LT(accepted, 8);
        // Bob names the same target and is accepted, so carl's requests have used up his own
        // allowance and not one shared by those who report ann.
        EXPECT_EQ(ErrorOf(bob, command, report), "");
    }
}

// The markup in "ur" must not show up in the message, and a room is named only in the first case.
// With the invented room, the text would otherwise read "carl asks for help in town. Ban bob."
TEST_F(RefusalsTest, AModeratorCallCarriesNoTextOfTheCaller) {
    server.AddAccounts({"chief"}, server::Right::MODERATOR);
    TestPlayer chief(server, "chief"), caller(server, "carl");
    caller.OpenMeadow();  // players can choose the names of such rooms
    caller.Ask("player.joinPlayerWorld", {{"id", "PW_ann_2"}});
    for (const auto& [room, message] : {std::pair("PW_ann_2", "carl asks for help in PW_ann_2."), std::pair("Meadow", "carl asks for help."),
                                        std::pair("town. Ban bob", "carl asks for help.")}) {
        caller.Ask("player.summonMod", {{"ur", "<size=900%>bob"}, {"rm", room}});
        EXPECT_EQ(Get<std::string>(chief.Next(Type::MODERATOR_MESSAGE), "message"), message);
        LetTimePass(std::chrono::minutes(2));  // until an equal call is shown again
    }
}

TEST_F(RefusalsTest, ModeratorsSeeARepeatedReportOrCallOnceAMinuteAndAllOthersAtOnce) {
    server.AddAccounts({"chief"}, server::Right::MODERATOR);
    // Optional, so that emplace can end this login and begin a new one in the same variable.
    std::optional<TestPlayer> chief(std::in_place, server, "chief");
    TestPlayer first(server, "bob"), second(server, "carl");
    // Sends two reports with different reasons and one call from each of two players, which makes
    // 2 * 3 = 6 different messages. Clearing the events afterwards lets the next round count from
    // zero.
    const auto countNew = [&] {
        for (TestPlayer* player : {&first, &second}) {
            for (const int reason : {0, 1}) player->Ask("player.reportUser", {{"ur", "ann"}, {"rs", reason}});
            // The caller is told of success even in the round where the moderator is shown nothing
            // new.
            EXPECT_TRUE(player->Ask("player.summonMod", {{"ur", "ann"}, {"rm", ""}}).Get<bool>("status"));
        }
        chief->Settle();
        const int count = chief->Count(Type::MODERATOR_MESSAGE);
        chief->events.clear();
        return count;
    };
    EXPECT_EQ(countNew(), 6);
    LetTimePass(std::chrono::seconds(30));
    EXPECT_EQ(countNew(), 0);
    chief.emplace(server, "chief");
    EXPECT_EQ(countNew(), 6) << "they may not have been read before";
    // The minute runs from the messages shown to the new login, so all six are due again.
    LetTimePass(std::chrono::minutes(1));
    EXPECT_EQ(countNew(), 6);
}

// Starts from bob as an accepted buddy. Once ann has removed him, her realm for friends must
// answer him as it answers a stranger, whatever he does with his own block.
TEST_F(RefusalsTest, RemovedBuddyCannotComeBackByBlocking) {
    bob.client.BlockBuddy("ann", true);
    bob.Settle();
    ann.Ask("buddy.removeBuddy", {{"ur", "bob"}});
    bob.client.BlockBuddy("ann", false);
    bob.Ask("buddy.addBuddy", {{"ur", "ann"}});
    EXPECT_EQ(ErrorOf(bob, "player.joinPlayerWorld", {{"id", "PW_ann_1"}}), "w001");

    // The second round blocks by command instead of through the client, at a time when ann has
    // already removed him, and also tries to accept a request that she has not made.
    bob.Ask("buddy.blockBuddy", {{"ur", "ann"}});
    bob.client.BlockBuddy("ann", false);
    for (const char* command : {"buddy.acceptBuddy", "buddy.addBuddy"}) bob.Ask(command, {{"ur", "ann"}});
    EXPECT_EQ(ErrorOf(bob, "player.joinPlayerWorld", {{"id", "PW_ann_1"}}), "w001");
}

// Bob sets one variable before carl loads his list and another one afterwards, so both the loaded
// list and later updates are covered.
TEST_F(RefusalsTest, BlockingAStrangerRevealsNothingOfThem) {
    bob.client.SetBuddyVariables({{"~nickname", "Bobby"}});
    bob.Settle();
    carl.Ask("buddy.blockBuddy", {{"ur", "bob"}});
    carl.client.BlockBuddy("bob", false);
    carl.client.InitBuddyList();
    carl.Settle();
    bob.client.SetBuddyVariables({{"mood", "fine"}});
    bob.Settle();
    carl.Settle();
    // Stops the test if the list is empty, because the next lines read its first entry.
    ASSERT_EQ(carl.client.buddyList().size(), 1u);
    EXPECT_FALSE(carl.client.buddyList()[0]->isOnline);
    EXPECT_EQ(carl.client.buddyList()[0]->variables.size(), 0u);
}

// Repeats the craft until it fails once, then compares the stock with the number of attempts. The
// sum relies on the recipe naming each ingredient once.
TEST(CraftingTest, FailedCraftUsesUpItsIngredients) {
    constexpr int STOCK = 100;
    TestServer server;
    server.AddAccounts({"ann"});
    const auto ingredients = server::Goods::Of("Recipe_Cake").recipe.Get<std::vector<std::string>>("fullItems");
    server.Store([&](server::Storage& p_storage) {
        server::Profile profile(p_storage, "ann");
        for (const std::string& item : ingredients) profile.AddItem(item, STOCK);
        profile.Write();
    });
    int attempts = 0;
    {
        // The inner block ends ann's login before the stock is read back from storage.
        TestPlayer ann(server, "ann");
        const Table craft{{"ri", "1"}, {"i", "Recipe_Cake"}, {"p", Value::List(ingredients.begin(), ingredients.end())}};
        // The counter is raised after the failing attempt too. Two successes and one failure give
        // 3 attempts, so 97 of 100 must be left; 98 would mean that the failure cost nothing.
        for (bool isSuccess = true; isSuccess; ++attempts) isSuccess = ann.Ask("player.craftingItem", craft).Get<bool>("s");
    }
    server.Store([&](server::Storage& p_storage) {
        for (const std::string& item : ingredients) EXPECT_EQ(server::Profile(p_storage, "ann").CountItem(item), STOCK - attempts) << item;
    });
}

}  // namespace engine::refusals_test
