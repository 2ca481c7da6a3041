/*
 * Checks that password guessing is slowed down without keeping honest players out. The first
 * fixture runs a test server and looks at the answers clients get to wrong logins, room passwords
 * and repeated sign-ups. The second drives a PasswordQueue directly: its jobs append their short
 * names to one shared string, which therefore shows the order in which they ran. There, jobs are
 * added first, and the loop is then run until a given number of them have reported back.
 */
#include <gtest/gtest.h>

#include <list>

#include "server/PasswordQueue.h"
#include "support/Server.h"

namespace engine::brute_force_test {

using namespace std::chrono_literals;
using Type = ServerEventType;

class BruteForceTest : public testing::Test {
protected:
    BruteForceTest() { server.AddAccounts({"ann", "bob", "carl"}); }

    // Only sends the request, for ann, and does not wait, so many guesses can be pending at once;
    // the answer shows up in the player's events.
    static void TryLogin(TestPlayer& p_player, const char* p_password, const std::string& p_deviceKey = "") {
        p_player.client.SendExtension(
            "login",
            {{"name", "ann"}, {"password", p_password}, {"zone", "Default"}, {"params", Table{{"version", "1.10"}}}, {"deviceKey", p_deviceKey}});
    }

    TestServer server;
};

TEST_F(BruteForceTest, GuessesOverNewConnectionsAreDelayedAndTheOwnerStillGetsIn) {
    const auto deviceKey = Get<std::string>(TestPlayer(server, "ann").Next(Type::LOGIN), "deviceKey");
    std::list<TestPlayer> guessers(40);
    for (TestPlayer& guesser : guessers) server.Connect(guesser.client);
    // WaitUntil gets just the first guesser's client, so the count itself has to process the
    // events of all forty.
    const auto countAnswered = [&] {
        for (TestPlayer& guesser : guessers) guesser.client.ProcessEvents();
        return std::ranges::count_if(guessers, [](const TestPlayer& p_guesser) { return p_guesser.Count(Type::LOGIN_ERROR) > 0; });
    };
    const Time::time_point start = Time::now();
    for (TestPlayer& guesser : guessers) TryLogin(guesser, "wrong");
    WaitUntil(guessers.front().client, [&] { return countAnswered() >= 5; });

    const TestPlayer classmate(server, "bob");
    for (const std::string& key : {deviceKey, std::string()}) {
        TestPlayer owner;
        server.Connect(owner.client);
        TryLogin(owner, TestServer::PASSWORD, key);
        owner.Next(Type::LOGIN);
    }
    const auto answered = countAnswered();
    // The division yields whole steps: after 7 seconds it gives 2, so at most 8 answers are
    // allowed. The answers are counted before the clock is read, so a slow machine only loosens
    // the limit.
    EXPECT_LE(answered, 6 + (Time::now() - start) / 3s) << "five at once, and then one in three seconds";
}

TEST_F(BruteForceTest, RoomPasswordGuessesStopOnlyTheGuesser) {
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    ann.client.CreateRoom({.name = "Den", .password = "77"}, true);
    ann.Settle();
    // The guesses run from 0 to 99 and so include the right password, 77. A hundred errors
    // therefore mean that bob was already being refused by then.
    for (int guess = 0; guess < 100; ++guess) bob.client.JoinRoom("Den", ToText(guess));
    bob.Settle();
    EXPECT_EQ(bob.Count(Type::ROOM_JOIN_ERROR), 100);
    carl.client.JoinRoom("Den", "77");
    carl.Next(Type::ROOM_JOIN);
}

TEST_F(BruteForceTest, SignUpsAreLimitedPerAddress) {
    server.options.signUpsPerHour = 2;
    server.Stop();
    server.Start();
    // Each sign-up uses a new connection, so the limit of 2 has to hold across connections for the
    // third to get t001.
    for (const auto& [name, error] : {std::pair("newcomer1", ""), std::pair("newcomer2", ""), std::pair("newcomer3", "t001")}) {
        TestPlayer guest;
        server.Connect(guest.client);
        guest.client.Login("guest", "", "Register");
        const Table form{{"username", name}, {"password", "abcd-1234"}, {"email", "a@example.org"}, {"name", "New"}};
        EXPECT_EQ(guest.Ask("user.register", form).Get<std::string>("error"), error);
    }
}

class PasswordQueueTest : public testing::Test {
protected:
    // Adds a job, whose name is recorded when it runs.
    void Add(const std::string& p_name, server::PasswordQueue::Job p_job, bool p_isRight = true) {
        // A test may leave isWanted unset, and the job then counts as wanted. Any work or onDone
        // it sets is replaced below, since RunUntilDone relies on both.
        if (!p_job.isWanted) p_job.isWanted = [] { return true; };
        p_job.work = [this, p_name, p_isRight] {
            worked += p_name;
            return p_isRight;
        };
        p_job.onDone = [this](bool) { --expected; };
        queue.Add(std::move(p_job));
    }
    std::string RunUntilDone(int p_jobs) {
        // This overwrites the counter after the jobs were added, so no onDone may have run before;
        // its decrement would be lost and zero never reached.
        expected = p_jobs;
        LoopRunner(loop).WaitUntil([this] { return expected == 0; }, 60s);
        return worked;
    }

    // The jobs write to these two members through this, so they are declared before the queue and
    // outlive it.
    std::string worked;
    int expected = 0;
    Loop loop;
    server::PasswordQueue queue{loop, 1};
};

TEST_F(PasswordQueueTest, AddressesTakeTurnsAndJobsOfDepartedClientsAreDropped) {
    bool isConnected = true;
    Add("a", {.address = "attacker"});
    Add("P", {.address = "player"});
    for (int i = 0; i < 3; ++i) Add("a", {.address = "attacker"});
    // These jobs hold isConnected by reference, so clearing it after they were added makes them
    // unwanted. The 5 awaited jobs are P and the four named a.
    for (int i = 0; i < 3; ++i) Add("x", {.address = "attacker", .isWanted = [&] { return isConnected; }});
    isConnected = false;
    EXPECT_EQ(RunUntilDone(5), "aPaaa");
}

// Somebody signs up again and again from the same address as other players.
TEST_F(PasswordQueueTest, SignUpsDelayNoLoginFromTheirAddress) {
    const auto signUp = [&](int p_count) {
        for (int i = 0; i < p_count; ++i) Add("s", {.address = "school"});
    };
    signUp(1);
    Add("A", {.address = "school", .account = "ann"});
    Add("B", {.address = "school", .account = "bob", .isKnownDevice = true});
    signUp(4);
    EXPECT_EQ(RunUntilDone(7), "sBAssss");
}

TEST_F(PasswordQueueTest, LoginsFromEverNewAddressesKeepNobodyOut) {
    int addresses = 0;
    const auto flood = [&] {
        for (int i = 0; i < 5; ++i) Add("m", {.address = ToText(++addresses), .account = "mallory"});
    };
    flood();
    Add("A", {.address = "home", .account = "ann"});
    Add("B", {.address = "school", .account = "bob", .isKnownDevice = true});
    flood();
    // The ten m jobs have ten addresses but one account, so turns by address alone would not let B
    // and A in right after the first m.
    EXPECT_EQ(RunUntilDone(12), "mBAmmmmmmmmm");
}

// Each sign-up has an address of its own, while a player logs in for the second time.
TEST_F(PasswordQueueTest, SignUpsFromEverNewAddressesKeepNobodyOut) {
    int addresses = 0;
    const auto flood = [&] {
        for (int i = 0; i < 5; ++i) Add("s", {.address = ToText(++addresses)});
    };
    const auto logIn = [&] { Add("A", {.address = "home", .account = "ann", .isKnownDevice = true}); };
    flood();
    for (int i = 0; i < 2; ++i) logIn();
    flood();
    // After the first A nine sign-ups are left, yet the second A waits for only one of them.
    EXPECT_EQ(RunUntilDone(12), "sAsAssssssss");
}

TEST_F(PasswordQueueTest, GuesserDelaysNeitherAClassOfThirtyNorAKnownDeviceInRealTime) {
    Add("", {.address = "school"});
    Add("K", {.address = "school", .account = "ann", .isKnownDevice = true});
    for (int i = 0; i < 30 * 3; ++i) Add("", {.address = "school", .account = ToText(i % 30)}, false);
    for (int i = 0; i < 20; ++i) Add("g", {.address = "school", .account = "ann"}, false);
    // Nameless jobs leave no trace in the string. The 97 awaited jobs are the first one, five of
    // ann's twenty guesses, three wrong passwords for each of thirty accounts, and K; fifteen
    // guesses are still unfinished when the run ends.
    EXPECT_EQ(RunUntilDone(1 + 5 + 90 + 1), "Kggggg");
}

}  // namespace engine::brute_force_test
