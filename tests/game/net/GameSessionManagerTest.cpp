/*
 * Feeds the session statistics with simulated time and reads the resulting record back as JSON. A
 * login event starts the measuring, pairs of track and complete calls bracket a session, and the
 * frames run between them supply its length. Most tests need no server because they dispatch the
 * login event themselves; the last one connects to a test server and counts the records that are
 * sent. The manager and its record are static, so tests initialise it before they log in.
 */
#include "game/net/GameSessionManager.h"

#include <gtest/gtest.h>

#include "engine/data/Json.h"
#include "engine/object/Scheduler.h"
#include "game/core/EventManager.h"
#include "game/core/ServerConfig.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "support/GameLog.h"
#include "support/Make.h"
#include "support/Server.h"

namespace game::game_session_manager_test {

// The token is set before the event goes out, since its value decides whether this login counts:
// "notoken" stands for a registration, during which nothing is measured.
void LogIn(const char* p_token) {
    SFSManager::Initialise().token = p_token;
    const auto login = std::make_shared<ServerEvent>(ServerEventType::LOGIN);
    EventManager::DispatchEvent(SFSEventId::LOGIN, *login);
}

// A key that was never written comes back as "null", which is how the tests tell "not counted"
// from a count of zero.
std::string Recorded(const char* p_key) { return ToJson(GameSessionManager::record().Find(p_key)); }

class GameSessionManagerTest : public testing::Test {
protected:
    GameSessionManagerTest() {
        Clock::scale = 1;
        GameSessionManager::Initialise();
        LogIn("t1");
    }
};

TEST(GameSessionManagerWithoutLoginTest, MeasuresNothingDuringARegistration) {
    GameSessionManager::Initialise();
    LogIn("notoken");
    GameSessionManager::TrackBuilderSession();
    Frame::Run(20);
    GameSessionManager::CompleteBuilderSession();
    EXPECT_EQ(Recorded("bc"), "null");
}

TEST_F(GameSessionManagerTest, DropsSessionsThatAreTooShort) {
    const struct {
        void (*begin)();
        void (*end)();
        const char *counter, *total;
        float least;
    } cases[] = {
        {[] { GameSessionManager::TrackMinigameSession("Soccer"); }, &GameSessionManager::CompleteMinigameSession, "mc", "mt", 10},
        {&GameSessionManager::TrackBuilderSession, &GameSessionManager::CompleteBuilderSession, "bc", "bt", 10},
        {&GameSessionManager::TrackTerraformingSession, &GameSessionManager::CompleteTerraformingSession, "tc", "tt", 5},
    };
    // Each kind runs twice, once 0.1 s under its minimum and once exactly at it. For a minigame
    // that is 9.9 s and 10 s: the count must be 1 and the total 10, so the short run leaves
    // neither a count nor its seconds behind.
    for (const auto& [begin, end, counter, total, least] : cases) {
        begin();
        Frame::Run(least - 0.1f);
        end();
        EXPECT_EQ(Recorded(counter), "null") << counter;
        begin();
        Frame::Run(least);
        end();
        EXPECT_EQ(Recorded(counter), "1");
        EXPECT_EQ(Recorded(total), ToText(least));
    }
    EXPECT_EQ(Recorded("mg"), R"([{"i":"Soccer","c":1,"t":10}])");
}

TEST_F(GameSessionManagerTest, AddsUpTheTimeInEachKindOfRoom) {
    GameSessionManager::TrackRoomSession("WorldCommunity", false, "EXTERIOR");
    Frame::Run(100);
    Frame::Run(100);  // by now a record has gone out
    GameSessionManager::CompleteRoomSession();
    // No frame runs between these calls, so the expected entries have a count but no "t". Each
    // call also follows the previous one without completing it first.
    GameSessionManager::TrackRoomSession("House", false, "INTERIOR");
    GameSessionManager::TrackRoomSession("MyRealm", true, "EXTERIOR");
    GameSessionManager::TrackRoomSession("MyRealm", true, "EXTERIOR");
    GameSessionManager::TrackRoomSession("", true, "SPACE");
    EXPECT_EQ(Recorded("re"), R"([{"i":"WorldCommunity","c":1,"t":200}])");
    EXPECT_EQ(Recorded("rt"), "200");
    EXPECT_EQ(Recorded("ro"), R"([{"i":"House","c":1}])");
    EXPECT_EQ(Recorded("eb"), "1");
    EXPECT_EQ(Recorded("rp"), R"([{"i":"MyRealm","c":2}])");
    EXPECT_EQ(Recorded("sp"), "null");
}

TEST_F(GameSessionManagerTest, CountsWhatHappens) {
    GameSessionManager::TrackQuest("Intro", false);
    GameSessionManager::TrackQuest("Egg", false);
    GameSessionManager::TrackQuest("Intro", true);
    // The last argument picks the list for the action: "roll" lands in "pa" and "beep" in "da".
    // Only Rex is listed by name; Bot is not.
    GameSessionManager::TrackPetActions("roll", "Rex", false);
    GameSessionManager::TrackPetActions("beep", "Bot", true);
    GameSessionManager::UpdateChatData();
    GameSessionManager::UpdateChatData();
    EXPECT_EQ(Recorded("qs") + Recorded("qc"), R"(["Intro","Egg"]["Intro"])");
    EXPECT_EQ(Recorded("pa") + Recorded("ds") + Recorded("da"), R"([{"i":"roll","c":1}][{"i":"Rex","c":1}][{"i":"beep","c":1}])");
    EXPECT_EQ(Recorded("cc"), "2");
}

TEST(GameSessionManagerWithServerTest, ReportsEveryTwoMinutesAndBeforeDisconnecting) {
    const GameLog log;
    const TestServer server;
    ServerConfig::UseOwnServer(server.server->port());
    SFSManager::Initialise();
    GameSessionManager::Initialise();
    server.Connect(SFSManager::sfs());
    // These 150 seconds exceed the reporting interval but come before the login, so they must not
    // produce a record.
    Frame::Run(150);
    LogIn("t1");
    const auto countRecords = [] {
        const auto lines = GameLog::Lines();
        return std::ranges::count(lines, "[SFSManager] SendExtension: <color=green>tk.ts</color>");
    };
    // 300 seconds hold two full intervals of 120, hence two records; the quit step then sends the
    // third with what remains.
    for (int i = 0; i < 6; ++i) Frame::Run(50);
    EXPECT_EQ(countRecords(), 2);
    Scheduler::RunSteps(Step::QUIT);
    EXPECT_EQ(countRecords(), 3);
}

}  // namespace game::game_session_manager_test
