// The pay for minigames, and which claims of clients the server accepts.
#include <gtest/gtest.h>

#include "server/Minigames.h"
#include "server/ShiftLedger.h"
#include "support/Server.h"

namespace server::minigame_pay_test {

using namespace std::chrono_literals;

// A command that returns what the room would pay for an hour.
static Table ClaimShift(Call& p_call) {
    // Claims 3600 seconds as if an hour had already passed, so a test sees what is owed without
    // waiting. The claim is made for the caller in the room that is named, which need not be the
    // one the caller is in.
    Room* room = p_call.zone.FindRoom(p_call.params.Get<std::string>("rm"));
    if (!room) throw Refusal(SFSErrorCode::GAME_ROOM_INVALID);
    return {{"tm", room->shifts.Claim(p_call.player.name, 3600, Time::now() + 1h)}};
}
COMMAND("test.claimShift", ClaimShift)

// A command that moves a player's arrival a quarter of an hour back.
static void ComeEarlier(Call& p_call) { p_call.InRoom().shifts.Enter(p_call.params.Get<std::string>("uu"), Time::now() - 15min); }
COMMAND("test.comeEarlier", ComeEarlier)

TEST(MinigamePayTest, PaysByTimeWithinLimits) {
    // Play under 3 seconds gives nothing, and from 3 seconds on it is counted once. Coins and exp
    // begin at 10 seconds: 20 seconds give 2 coins and 6 exp. An absurd 1e12 seconds stops at 180
    // coins and 600 exp. Where shifts are paid, the game itself gives exp but no coins.
    const struct {
        double seconds;
        bool isShiftPaid;
        int coins, exp, count;
    } cases[] = {{-5, false, 0, 0, 0}, {2.9, false, 0, 0, 0}, {3, false, 0, 0, 1},        {9.9, false, 0, 0, 1},
                 {10, false, 1, 3, 1}, {20, false, 2, 6, 1},  {1e12, false, 180, 600, 1}, {900, true, 0, 300, 1}};
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.seconds);
        std::map<Reward::Type, double> paid;
        // Amounts are summed by type, and a type without a reward reads as 0 from the map, so the
        // rows that expect nothing need no case of their own.
        for (const Reward& reward : Minigame{"Tag", expected.isShiftPaid}.RewardsFor(expected.seconds)) paid[reward.type] += reward.amount;
        EXPECT_EQ(paid[Reward::Type::COIN], expected.coins);
        EXPECT_EQ(paid[Reward::Type::EXP], expected.exp);
        EXPECT_EQ(paid[Reward::Type::TRACK], expected.count);
    }
}

TEST(MinigamePayTest, ShiftsArePaidOnceAndOnlyForTimeInTheRoom) {
    const Time::time_point start;
    ShiftLedger ledger;
    ledger.Enter("ann", start);
    EXPECT_EQ(ledger.Claim("ann", 900.5, start + 900s), 900.5) << "the host's clock may be a little ahead";
    // The same 900 seconds are claimed again at the same moment. All that can be left is the small
    // allowance for the host's clock, hence less than 2 and not exactly 0.
    EXPECT_LT(ledger.Claim("ann", 900, start + 900s), 2);
    EXPECT_EQ(ledger.Claim("ann", -900, start + 900s), 0);
    // Nobody entered bob, so there is no time to pay him for.
    EXPECT_EQ(ledger.Claim("bob", 900, start + 900s), 0);

    ledger.Leave("ann", start + 1300s);
    // Leaving a second time does not extend the stay. Time is paid up to 900 and ends at 1300, so
    // the claim below gets 400 and not 420.
    ledger.Leave("ann", start + 1320s);
    EXPECT_EQ(ledger.Claim("ann", 900, start + 1330s), 400);
    // The claim at 1330 still found the entry after ann had left. By 1400 it is gone.
    EXPECT_FALSE(ledger.Has("ann", start + 1400s));

    ledger.Enter("carl", start);
    ledger.BeginWork("carl", start + 7200s);
    // Work since 7200 makes 100 seconds. Of the two hours before it no more than 900 seconds
    // count, which gives 1000 and not 7300.
    EXPECT_EQ(ledger.Unpaid("carl", start + 7300s), 1000) << "he has been a guest for two hours";
}

TEST(MinigamePayTest, NobodyWorksShiftsInTwoRoomsAtOnce) {
    TestServer server;
    server.AddAccounts({"ann"});
    TestPlayer ann(server, "ann");
    // Creating the second room takes ann out of the first, so the hour that follows is owed by the
    // second room alone.
    for (const char* room : {"First", "Second"}) ann.client.CreateRoom({.name = room, .isGame = true}, true);
    const auto paidInAnHour = [&](const char* p_room) { return ann.Ask("test.claimShift", {{"rm", p_room}}).Get<double>("tm"); };
    EXPECT_EQ(paidInAnHour("First"), 0);
    EXPECT_EQ(paidInAnHour("Second"), 3600);
}

TEST(MinigamePayTest, RefusesReportsThatDoNotFitTheGameBeingPlayed) {
    TestServer server;
    server.AddAccounts({"ann", "bob", "carl"});
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.client.CreateRoom({.name = "GA_test", .isGame = true}, true);
    // Tells the room which game is being played. The reports below are checked against it.
    ann.client.SendExtension("game.initGame", {{"id", "SampleSquadGame"}});
    ann.Settle();
    bob.client.JoinRoom("GA_test");

    const auto report = [](const char* p_player, const char* p_game) { return Table{{"uu", p_player}, {"id", p_game}, {"tm", 900.0}}; };
    // The refusals differ in one thing at a time: bob is not the host, carl is not in the room,
    // this game has no shifts, another game is being played, and the last game does not exist.
    EXPECT_EQ(bob.Ask("game.rewardPlayTime", report("bob", "SampleSquadGame")).Get<std::string>("error"), SFSErrorCode::NO_PERMISSION);
    EXPECT_EQ(ann.Ask("game.rewardPlayTime", report("carl", "SampleSquadGame")).Get<std::string>("error"), SFSErrorCode::NO_PERMISSION);
    EXPECT_EQ(ann.Ask("game.rewardPlayTime", report("bob", "SampleSquadGame")).Get<std::string>("error"), SFSErrorCode::GAME_INVALID) << "no shifts";
    EXPECT_EQ(ann.Ask("game.completeGame", report("ann", "SampleMultiplayerGame")).Get<std::string>("error"), SFSErrorCode::GAME_INVALID);
    EXPECT_EQ(ann.Ask("game.initGame", report("ann", "MadeUp")).Get<std::string>("error"), SFSErrorCode::GAME_INVALID);

    // Drops the answers so far, so that the count below covers just the two messages that follow.
    // These are sent without Ask, since no answer is expected that it could return.
    ann.events.clear();
    ann.client.SendExtension("game.completeGame", report("ann", "SampleSquadGame"));
    ann.client.SendExtension("wp.trdt", {{"id", "Game|SampleSquadGame"}, {"a", 1}});
    ann.Settle();
    EXPECT_EQ(ann.Count(ServerEventType::EXTENSION_RESPONSE), 0) << "a moment's play earns nothing, whatever the client says";
}

TEST(MinigamePayTest, TheHostIsToldWhatAShiftHasEarned) {
    TestServer server;
    server.AddAccounts({"ann", "bob"});
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.client.CreateRoom({.name = "GA_pizza", .groupId = "pizza", .isGame = true}, true);
    ann.client.SendExtension("game.initGame", {{"id", "PizzaGame"}});
    ann.Settle();
    bob.client.JoinRoom("GA_pizza");
    bob.Settle();
    // The coins are compared with this amount at the end, so the test does not depend on what a
    // new player owns.
    const int before = bob.Ask("player.getData", {}).Get<Table>("gameData").Get<int>("cn");

    // Bob now seems to have come 900 seconds ago. The report below claims 900.02, which passes
    // because a host's clock may be slightly ahead.
    ann.client.SendExtension("test.comeEarlier", {{"uu", "bob"}});
    ann.Settle();
    // An empty value means that he has no job here, so the report is refused until he becomes a
    // waiter.
    bob.client.SetUserVariables({{"IsStaff", ""}});  // he worked in another restaurant
    bob.Settle();
    const Table report{{"uu", "bob"}, {"id", "PizzaGame"}, {"tm", 900.02}, {"sk", 1.0}};
    EXPECT_EQ(ann.Ask("game.rewardPlayTime", report).Get<std::string>("error"), SFSErrorCode::NO_PERMISSION) << "he is a guest";
    bob.client.SetUserVariables({{"IsStaff", "Waiter"}});
    bob.Settle();
    // Thirty reports of 35.9 seconds add up to 1077, more than the 900 he has been here. If a
    // report too short for a coin used up his time, nothing would be left for the real one below.
    for (int i = 0; i < 30; ++i)
        EXPECT_EQ(ann.Ask("game.rewardPlayTime", {{"uu", "bob"}, {"id", "PizzaGame"}, {"tm", 35.9}}).Get<int>("c"), 0) << "this costs him nothing";
    const Table paid = ann.Ask("game.rewardPlayTime", report);
    EXPECT_EQ(paid.Get<std::string>("uu"), "bob");
    EXPECT_EQ(paid.Get<int>("c"), 25);
    EXPECT_EQ(ann.Ask("game.rewardPlayTime", report).Get<int>("c"), 0) << "that time has been paid";
    // The host can switch the game, but the room belongs to the pizza group, and a shift in
    // another kind of restaurant is refused.
    ann.client.SendExtension("game.initGame", {{"id", "SushiGame"}});
    EXPECT_EQ(ann.Ask("game.rewardPlayTime", {{"uu", "bob"}, {"id", "SushiGame"}, {"tm", 900.0}}).Get<std::string>("error"),
              SFSErrorCode::GAME_INVALID)
        << "nobody makes sushi here";
    // The 25 coins have been saved, and once only, in spite of all the other reports.
    EXPECT_EQ(bob.Ask("player.getData", {}).Get<Table>("gameData").Get<int>("cn"), before + 25);
}

}  // namespace server::minigame_pay_test
