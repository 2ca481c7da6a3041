/*
 * Checks how rewards are granted, saved and announced to the client, along with the limits on
 * loot, daily rewards and quests. Two commands that exist just for these tests let a client hand
 * over a list of rewards or discard an item, so the server's own code runs as it would for a real
 * request. The tests compare the messages sent back as literal text, including their order, and
 * then ask for the player's data to see what was saved. Expected coin totals build on the 500 that
 * a new player starts with.
 */
#include "server/Rewards.h"

#include <gmock/gmock.h>

#include "engine/data/Json.h"
#include "support/Server.h"

namespace server {

// Reads the rewards from "rw" and passes them on in the given order. Without "coins", the coins
// are reported in the returned list; the tests send 1 to have them pushed as "player.updateCoin"
// instead.
static Table GiveListedRewards(Call& p_call) {
    std::vector<Reward> rewards;
    for (const Table& reward : p_call.params.Get<std::vector<Table>>("rw")) rewards.push_back(Reward::FromTable(reward));
    Profile profile(p_call.storage, p_call.player.name);
    return {{"rw", GiveRewards(p_call, profile, rewards, p_call.params.Get("coins", CoinUpdate::IN_LIST))}};
}
// Registers the function under the name that the tests send as a command.
COMMAND("test.giveRewards", GiveListedRewards)

static Table DiscardUniqueItem(Call& p_call) {
    Profile profile(p_call.storage, p_call.player.name);
    profile.RemoveUniqueItem(p_call.params.Get<std::string>("ii"));
    // The removal changes the loaded profile, and Write puts the result into storage.
    profile.Write();
    return {};
}
COMMAND("test.discard", DiscardUniqueItem)

}  // namespace server

namespace engine::rewards_test {

class RewardsTest : public testing::Test {
protected:
    RewardsTest() {
        // Takes the default realms, so that the tests can enter rooms such as WorldDesert and
        // WorldForest.
        server.options.realms = server::ServerOptions().realms;
        server.AddAccounts({"ann"});
    }

    static void Enter(TestPlayer& p_player, const char* p_realm) {
        p_player.client.JoinRoom(p_realm);
        // Loot and quests depend on where the player is, so the join has to be finished before the
        // next request.
        p_player.Settle();
    }
    // Lets a moderator start one of the game's events.
    void StartEvent(const char* p_id) {
        // The events are read from a file written for the test: "Exp" doubles experience and
        // "Loot" carries the script for double loot.
        server.options.events = server.options.folder + "/Events.json";
        Files::Write(server.options.events, R"({ "Exp": { "GameEventVO": { "type": "EXP", "expMultiplier": 2 } },
                                                 "Loot": { "GameEventVO": { "type": "QUEST", "eventScript": "double_loot" } } })");
        server.AddAccounts({"chief"}, server::Right::MODERATOR);
        // The moderator is a temporary and leaves at the end of this statement, while the event
        // goes on for the players who log in later.
        TestPlayer(server, "chief").Ask("event.triggerEvent", {{"id", p_id}, {"d", 60'000}, {"nt", 0}});
    }

    // Returns everything that the server sends because of a request, as "command {json}".
    static std::vector<std::string> ResponsesTo(TestPlayer& p_player, const char* p_command, const char* p_json) {
        // Nothing is awaited before the list is cleared, so answers to earlier requests must have
        // arrived by then, or they would be counted here.
        p_player.events.clear();
        p_player.client.SendExtension(p_command, ParseJson(p_json).As<Table>());
        p_player.Settle();
        std::vector<std::string> responses;
        // Reads every event as the answer to a command, so this suits requests that cause no room
        // or user events.
        for (const ServerEvent& event : p_player.events)
            responses.push_back(Text(Get<std::string>(event, "cmd"), " ", ToJson(Get<Table>(event, "params"))));
        return responses;
    }
    static Table GameDataOf(TestPlayer& p_player) { return p_player.Ask("player.getData").Get<Table>("gameData"); }
    static std::vector<Table> EggsOf(TestPlayer& p_player) {
        auto entries = GameDataOf(p_player).Get<std::vector<Table>>("inventory");
        // Keeps the order of the inventory, on which the egg test relies when it picks entries by
        // index.
        std::erase_if(entries, [](const Table& p_entry) { return !p_entry.Get<std::string>("i").starts_with("Egg_"); });
        return entries;
    }

    TestServer server;
};

// The expected messages show what the numbers in "ty" lead to: 2, 4 and 5 are pushed as counters,
// 3 as the new total of experience, and 0 and 1 stay in the returned list.
TEST_F(RewardsTest, EveryTypeIsSavedAndReachesTheClientExactlyOnce) {
    TestPlayer ann(server, "ann");
    EXPECT_THAT(ResponsesTo(ann, "test.giveRewards", R"({ "rw": [
                    { "ty": 3, "a": 30 }, { "ty": 0, "a": 2, "i": "Food_Cake" }, { "ty": 1, "a": 7 }, { "ty": 2, "a": 1, "i": "Gold" },
                    { "ty": 4, "a": 1, "i": "WorldDesert" }, { "ty": 5, "a": 3, "i": "Collect|Shell" }] })"),
                testing::ElementsAre(R"(wp.trdt {"d":{"id":"Badge|Gold","a":1}})", R"(wp.trdt {"d":{"id":"Unlock|WorldDesert","a":1}})",
                                     R"(wp.trdt {"d":{"id":"Collect|Shell","a":3}})", R"(player.updateExp {"e":30})",
                                     R"(test.giveRewards {"rw":[{"ty":0,"a":2,"i":"Food_Cake"},{"ty":1,"a":7}]})"));
    // Now the coins are pushed too, so the list comes back empty. The pushed 10 is 7 + 3, the
    // coins gained so far without the starting 500, and the experience is 30 + 5 = 35.
    EXPECT_THAT(ResponsesTo(ann, "test.giveRewards", R"({ "coins": 1, "rw": [{ "ty": 3, "a": 5 }, { "ty": 1, "a": 3 }] })"),
                testing::ElementsAre(R"(player.updateCoin {"cn":10})", R"(player.updateExp {"e":35})", R"(test.giveRewards {"rw":[]})"));
    // The unknown type 9 makes the whole request fail. The valid reward before it must not be kept
    // either, so the shells stay at 3 instead of 4.
    EXPECT_THAT(ResponsesTo(ann, "test.giveRewards", R"({ "rw": [{ "ty": 5, "a": 1, "i": "Collect|Shell" }, { "ty": 9, "a": 1 }] })"),
                testing::ElementsAre(testing::HasSubstr("s003")));
    EXPECT_THAT(ToJson(GameDataOf(ann)), testing::AllOf(testing::HasSubstr(R"("cn":510,"e":35)"), testing::HasSubstr(R"({"i":"Food_Cake","a":2})"),
                                                        testing::HasSubstr(R"({"id":"Collect|Shell","a":3})")));
}

// The crate has id 1 and the two purchases get 2 and 3. After 3 is discarded, the next egg must
// get 4, because a client may still know the old one by its id.
TEST_F(RewardsTest, EachEggIsAnEntryOfItsOwnWhoseIdIsNeverReused) {
    TestPlayer ann(server, "ann");
    GameDataOf(ann);  // holds the drone crate, whose id is 1
    const char* purchase = R"({ "ri": "1", "i": "Egg_Speckled", "a": 1 })";
    EXPECT_THAT(ResponsesTo(ann, "player.purchaseItem", purchase),
                testing::ElementsAre(testing::StartsWith(R"(pet.collectEgg {"ow":"ann","ii":"2","i":{"i":"Egg_Speckled")"),
                                     testing::HasSubstr(R"("a":0,"cn":250)")));
    ResponsesTo(ann, "player.purchaseItem", purchase);
    EXPECT_FALSE(ann.Ask("test.discard", {{"ii", "3"}}).Has("error"));
    // The same id a second time is an error, which proves that the first discard took effect.
    EXPECT_EQ(ann.Ask("test.discard", {{"ii", "3"}}).Get<std::string>("error"), "i001");
    EXPECT_THAT(ResponsesTo(ann, "test.giveRewards", R"({ "rw": [{ "ty": 0, "a": 1, "i": "Egg_Speckled" }] })"),
                testing::ElementsAre(testing::StartsWith("pet.collectEgg"), R"(test.giveRewards {"rw":[{"ty":0,"a":1,"i":"Egg_Speckled"}]})"));

    const std::vector<Table> eggs = EggsOf(ann);
    // The crate is listed as an egg too, so it comes first and the eggs with ids 2 and 4 follow.
    ASSERT_EQ(eggs.size(), 3u);
    EXPECT_EQ(eggs[1].Get<std::string>("ii") + eggs[2].Get<std::string>("ii"), "24");
    const Table& incubation = eggs[1].Get<Table>("d");
    EXPECT_EQ(incubation.Get<std::int64_t>("et") - incubation.Get<std::int64_t>("st"), 300'000);
}

// Five requests in a row give one find, and a new login right afterwards gives none. The waiting
// time therefore belongs to the saved player and not to the connection.
TEST_F(RewardsTest, LootCooldownOutlastsALogin) {
    const auto countFinds = [&] {
        TestPlayer ann(server, "ann");
        Enter(ann, "WorldDesert");
        for (int i = 0; i < 5; ++i) ann.client.SendExtension("wp.lt", {{"ty", "area"}, {"d", "WorldDesert"}});
        ann.Settle();
        // The type is checked first, since joining the realm also brings events that are no
        // answers to commands.
        return std::ranges::count_if(ann.events, [](const ServerEvent& p_event) {
            return p_event.type == ServerEventType::EXTENSION_RESPONSE && Get<std::string>(p_event, "cmd") == "wp.rlt";
        });
    };
    EXPECT_EQ(countFinds(), 1);
    EXPECT_EQ(countFinds(), 0);
}

TEST_F(RewardsTest, AClockThatWasAheadHoldsUpNothing) {
    // Has 64 bits because 400 days are 34,560,000,000 milliseconds, more than a 32-bit integer can
    // hold.
    constexpr std::int64_t HOUR = 3'600'000;
    server.Store([](server::Storage& p_storage) {
        server::Profile ann(p_storage, "ann");
        // Leaves both waiting times as a clock running 400 days ahead would have saved them. Taken
        // at their word, they would block rewards for more than a year.
        for (const char* wait : {"nextDailyReward", "nextLoot"}) ann.gameData[wait] = server::Now() + 400 * 24 * HOUR;
        ann.Write();
    });
    TestPlayer ann(server, "ann");
    EXPECT_EQ(ann.Ask("wp.dlr").Get<int>("status"), 1);
    Enter(ann, "WorldDesert");
    EXPECT_THAT(ResponsesTo(ann, "wp.lt", R"({ "ty": "area", "d": "WorldDesert" })"), testing::Contains(testing::StartsWith("wp.rlt")));
}

// None of the first four areas gets an answer: another realm, the bare name of this realm, an
// invented part of it and an empty name. They must not start the waiting time either, since the
// valid request follows at once.
TEST_F(RewardsTest, LootIsOnlyFoundWhereThePlayerIsAndDoublesDuringItsEvent) {
    StartEvent("Loot");
    TestPlayer ann(server, "ann");
    Enter(ann, "WorldForest");
    for (const char* area : {"WorldDesert", "WorldForest", "WorldForest_moon", ""})
        EXPECT_THAT(ResponsesTo(ann, "wp.lt", Text(R"({ "ty": "area", "d": ")", area, "\" }").c_str()), testing::IsEmpty()) << area;
    ann.client.SendExtension("wp.lt", {{"ty", "area"}, {"d", "WorldForest_forest"}});
    ann.Settle();
    // The event doubles what is handed out but not the count of finds, which is 1 in the saved
    // data.
    EXPECT_EQ(Get<Table>(ann.events.back(), "params").Get<Value::List>("rw").size(), 2u);
    EXPECT_THAT(ToJson(GameDataOf(ann)), testing::HasSubstr(R"({"id":"Reward|loot_WorldForest","a":1})"));
}

// The event turns 125 into 250 experience, enough for level 3, which pays 50 coins. These are
// announced with the level, so the pushed total says 3, while the saved amount is 500 + 3 + 50 =
// 553.
TEST_F(RewardsTest, LevelsPayCoinsThatThePushedTotalLeavesOut) {
    StartEvent("Exp");
    TestPlayer ann(server, "ann");
    EXPECT_THAT(ResponsesTo(ann, "test.giveRewards", R"({ "coins": 1, "rw": [{ "ty": 3, "a": 125 }, { "ty": 1, "a": 3 }] })"),
                testing::ElementsAre(R"(player.updateCoin {"cn":3})", R"(player.updateExp {"e":250,"lv":3,"rw":[{"ty":1,"a":50}]})", testing::_));
    EXPECT_EQ(GameDataOf(ann).Get<int>("cn"), 553);
}

// The error "q003" answers both a quest asked for in the wrong place and one that is already
// completed. The coins are compared at the end, so a second payment for the repeated request would
// show.
TEST_F(RewardsTest, AQuestIsCheckedAndPaidOnce) {
    TestPlayer ann(server, "ann");
    const auto complete = [&](const char* p_id) { return ann.Ask("wp.questComplete", {{"id", p_id}}).Get<std::string>("error"); };
    const int coins = GameDataOf(ann).Get<int>("cn");
    EXPECT_EQ(complete("QuestNowhere"), "q001");
    EXPECT_EQ(complete("QuestForest"), "q002");
    EXPECT_EQ(complete("QuestPizza"), "q003");
    Enter(ann, "InteriorPizzaPlace");
    EXPECT_EQ(complete("QuestPizza"), "");
    EXPECT_EQ(complete("QuestPizza"), "q003");
    EXPECT_EQ(complete("QuestForest"), "q003");
    EXPECT_EQ(GameDataOf(ann).Get<int>("cn"), coins + 25);
}

}  // namespace engine::rewards_test
