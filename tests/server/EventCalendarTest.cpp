// The calendar of timed events.
#include "server/EventCalendar.h"

#include "engine/data/Json.h"
#include "support/Server.h"

namespace engine::event_calendar_test {

// The record counts in seconds from a first start at 1000, with a new run each 100 and two runs in
// all. A run is found from 10 seconds before its start until just before its 20 seconds are over:
// 989 finds nothing, 990 and 1019 find the run of 1000, 1020 again nothing. At 1200 a third run
// would begin, but the count of 2 is used up.
TEST(EventCalendarTest, RunsFollowFromTheClock) {
    const Table record = ParseJson(R"({ "scheduleRepeatType": "TIMER", "scheduleRepeatTimer": 100, "scheduleInitTriggerTime": 1000, "duration": 20,
                                        "scheduleNotifyDuration": 10, "scheduleRepeatCount": 2 })")
                             .As<Table>();
    constexpr int NONE = -1;
    const std::pair<int, int> START_AT[]{{0, NONE}, {989, NONE}, {990, 1000}, {1019, 1000}, {1020, NONE}, {1090, 1100}, {1119, 1100}, {1200, NONE}};
    for (const auto& [now, start] : START_AT) {
        // The function takes and returns milliseconds although the record holds seconds, hence the
        // factor of 1000 on both sides.
        const auto run = server::FindScheduledRun("Party", record, now * 1000);
        EXPECT_EQ(run ? run->start / 1000 : NONE, start) << now;
    }
}

// A server with one event that has been running since 1970.
class PartyTest : public testing::Test {
protected:
    // The first run lasts from second 1 to second 2000000001. The notice for the next one begins
    // 100000000 before 2100000001, which is that same second, so there is one run to list at a
    // time.
    PartyTest() {
        server.options.events = server.options.folder + "/Events.json";
        Files::Write(server.options.events,
                     R"({ "Party": { "GameEventVO": { "scheduleRepeatType": "TIMER", "scheduleInitTriggerTime": 1, "scheduleRepeatTimer": 2100000000,
                                                                             "duration": 2000000000, "scheduleNotifyDuration": 100000000 } } })");
        server.AddAccounts({"chief"}, server::Right::MODERATOR);
        server.Login(chief.client, "chief");
    }
    TestServer server;
    TestPlayer chief;
};

TEST_F(PartyTest, AModeratorEndsAScheduledRunForGood) {
    const auto countRuns = [&] { return chief.Ask("event.getEvents").Get<Value::List>("d").size(); };
    EXPECT_EQ(countRuns(), 1u);
    EXPECT_EQ(chief.Ask("event.endEvent", {{"id", "Party"}}).Get<int>("status"), 2);
    EXPECT_EQ(countRuns(), 0u);
    EXPECT_TRUE(chief.Ask("event.endEvent", {{"id", "Party"}}).Has("error"));
    // Starts a run of five seconds without notice and ends it at once. The scheduled run that was
    // ended before must stay ended.
    chief.Ask("event.triggerEvent", {{"id", "Party"}, {"nt", 0}, {"d", 5000}});
    chief.Ask("event.endEvent", {{"id", "Party"}});
    EXPECT_EQ(countRuns(), 0u) << "nor does it come back behind a run of the moderator's own";
}

TEST_F(PartyTest, AScheduledRunIsAnnouncedAgainAfterAModerators) {
    EXPECT_GT(chief.Ask("event.triggerEvent", {{"id", "Party"}, {"nt", 0}, {"d", 5000}}).Get<std::int64_t>("st"), 1000);
    // Eight steps of a second outlast the run of 5000 ms. The server gets a turn after each step,
    // so it can notice the end.
    for (int second = 0; second < 8; ++second) {
        Time::Advance(std::chrono::seconds(1));
        LoopRunner::RunSimulated();
    }
    // The scheduled run started at second 1, which is 1000 in milliseconds. This value tells it
    // from the moderator's run, whose start is later.
    EXPECT_EQ(Get<Table>(chief.Next(ServerEventType::EXTENSION_RESPONSE), "params").Get<std::int64_t>("st"), 1000);
}

TEST(PlannedEventTest, APlannedRunLeavesTheRunningOneAloneAndOutlastsItsEnd) {
    TestServer server;
    server.options.events = server.options.folder + "/Events.json";
    // A run of 3599 seconds nearly fills its hour, so one is going on when the test begins.
    Files::Write(server.options.events, R"({ "Hour": { "GameEventVO": { "scheduleRepeatType": "HOURLY", "duration": 3599 } } })");
    server.AddAccounts({"chief"}, server::Right::MODERATOR);
    TestPlayer chief(server, "chief");
    const auto nextStart = [&] { return chief.Ask("event.getEvents").Get<std::vector<Table>>("d").at(0).Get<std::int64_t>("st"); };
    const std::int64_t running = nextStart();
    // The notice of two hours puts the start behind the running one, which therefore stays first
    // in the list until it is ended.
    const auto planned = chief.Ask("event.triggerEvent", {{"id", "Hour"}, {"nt", 7'200'000}, {"d", 5000}}).Get<std::int64_t>("st");
    EXPECT_EQ(nextStart(), running);
    EXPECT_EQ(chief.Ask("event.endEvent", {{"id", "Hour"}}).Get<int>("status"), 2);
    EXPECT_EQ(nextStart(), planned);
}

}  // namespace engine::event_calendar_test
