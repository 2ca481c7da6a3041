/*
 * Works out which timed events are announced or running, from repeating schedules and from runs
 * that moderators have stored. FindScheduledRun computes the current or next run of a record, and
 * ListRuns merges these with the stored runs into at most one for each event. Override and End
 * change the stored side, so their effect shows in the next ListRuns. The announced starts are
 * kept in memory only, and TakeNewRuns compares against them.
 */
#include "server/EventCalendar.h"

#include <algorithm>
#include <utility>

#include "server/Command.h"
#include "server/JsonFiles.h"
#include "server/Keys.h"

namespace server {

// Returns the period in milliseconds, or 0 without a schedule. Months and years have fixed lengths.
static std::int64_t GetEventPeriod(const Table& p_record) {
    constexpr std::int64_t HOUR = 3'600'000, DAY = 24 * HOUR;
    static const std::map<std::string, std::int64_t> PERIODS{{"NONE", 0},         {"HOURLY", HOUR},      {"DAILY", DAY},
                                                             {"WEEKLY", 7 * DAY}, {"MONTHLY", 30 * DAY}, {"YEARLY", 365 * DAY}};
    const std::string repeat = p_record.Get("scheduleRepeatType", std::string("NONE"));
    return repeat == "TIMER" ? p_record.Get("scheduleRepeatTimer", 0) * std::int64_t{1000} : FindType(PERIODS, repeat);
}

std::optional<EventRun> FindScheduledRun(const std::string& p_id, const Table& p_record, std::int64_t p_now) {
    // The records count in seconds. The factor is 64 bits wide because a present-day time in
    // milliseconds does not fit into an int.
    const auto milliseconds = [&](const char* p_field) { return p_record.Get(p_field, 0) * std::int64_t{1000}; };
    const std::int64_t period = GetEventPeriod(p_record), first = milliseconds("scheduleInitTriggerTime"), duration = milliseconds("duration");
    // This also keeps a period of 0 out of the division below.
    if (period <= 0 || p_record.Get("isNotAvailable", false)) return std::nullopt;
    // Counts the runs that have ended; the end itself no longer belongs to a run. An hourly run of
    // 10 minutes that first starts at 0:00 gives 0 at 0:09, but 0 / 60 + 1 = 1 at 0:10, so the
    // next start is 1:00.
    const std::int64_t runsOver = p_now < first + duration ? 0 : (p_now - first - duration) / period + 1;
    const std::int64_t start = first + runsOver * period;
    const int count = p_record.Get("scheduleRepeatCount", -1);
    // A negative count repeats without end; a count of 3 allows the runs 0, 1 and 2.
    if ((count >= 0 && runsOver >= count) || p_now < start - milliseconds("scheduleNotifyDuration")) return std::nullopt;
    return EventRun{p_id, start, start + duration};
}

void EventCalendar::Load(const std::string& p_file) {
    if (p_file.empty()) return;
    ForEachRecord(p_file, [this](const std::string& p_id, const Table& p_record) {
        records[p_id] = p_record.Get<Table>("GameEventVO");
        GetEventPeriod(records[p_id]);  // reports an unknown one with its place
    });
}

// Returns whether a stored run replaces the scheduled one: a moderator's run does unless it begins later than that ends, and an ended run does if it
// has the same start.
static bool IsOverridden(const EventRun& p_scheduled, const EventRun& p_stored, std::int64_t p_now) {
    // For a scheduled run from 100 to 200 at time 120, a stored run from 150 to 300 replaces it,
    // but one from 200 to 300 does not. A stored run from 100 to 100 has been ended and still
    // replaces it through the equal start.
    const bool isNext = p_stored.end > std::max(p_now, p_stored.start) && p_stored.start < p_scheduled.end;
    return isNext || p_stored.start == p_scheduled.start;
}

std::vector<EventRun> EventCalendar::ListRuns(Storage& p_storage) const { return ListRuns(p_storage, Now()); }

std::vector<EventRun> EventCalendar::ListRuns(Storage& p_storage, std::int64_t p_now) const {
    std::map<std::string, EventRun> latest;
    for (const auto& [id, stored] : p_storage.List("event")) latest[id] = EventRun::FromTable(stored);
    // Only the start of an ended run is remembered, so the next repetition is listed again.
    for (const auto& [id, record] : records)
        if (const auto run = FindScheduledRun(id, record, p_now);
            run && p_storage.Read("endedEvent", id).Get(Key::START_TIMER, std::int64_t{-1}) != run->start &&
            !(latest.contains(id) && IsOverridden(*run, latest[id], p_now)))
            latest[id] = *run;
    std::vector<EventRun> runs;
    // Drops runs that are over and those of length 0, which mark an ended run.
    for (const auto& [id, run] : latest)
        if (run.end > std::max(p_now, run.start)) runs.push_back(run);
    return runs;
}

std::vector<EventRun> EventCalendar::TakeNewRuns(Storage& p_storage) {
    std::vector<EventRun> runs = ListRuns(p_storage);
    // The exchange notes the start while it compares, so each run is returned once. A run with a
    // new end but the same start does not count as new.
    std::erase_if(runs, [this](const EventRun& p_run) { return std::exchange(announcedStarts[p_run.id], p_run.start) == p_run.start; });
    return runs;
}

bool EventCalendar::Override(Storage& p_storage, const EventRun& p_run) {
    // Must come first, since ListRuns reads the stored run back.
    p_storage.Write("event", p_run.id, p_run.ToTable());
    const bool isNext = std::ranges::any_of(ListRuns(p_storage), [&](const EventRun& p_listed) { return p_listed == p_run; });
    // The caller announces this run, so TakeNewRuns must not return it again.
    if (isNext) announcedStarts[p_run.id] = p_run.start;
    return isNext;
}

void EventCalendar::End(Storage& p_storage, const EventRun& p_run) {
    const auto scheduled = records.contains(p_run.id) ? FindScheduledRun(p_run.id, records.at(p_run.id), Now()) : std::nullopt;
    // Without this mark, a replaced run could come back: if a moderator's run from 150 to 300 is
    // ended at 160, a scheduled one from 100 to 200 would be listed again.
    if (scheduled && (scheduled->start <= Now() || *scheduled == p_run))
        p_storage.Write("endedEvent", p_run.id, {{Key::START_TIMER, scheduled->start}});
    const Table stored = p_storage.Read("event", p_run.id);
    // The whole run is compared, so ending a scheduled run leaves a different stored run alone.
    if (stored.size() > 0 && EventRun::FromTable(stored) == p_run) Override(p_storage, {p_run.id, p_run.start, p_run.start});
}

// ---- Effects

std::vector<Table> EventCalendar::ListRunningRecords(Storage& p_storage) const {
    std::vector<Table> running;
    for (const EventRun& run : ListRuns(p_storage))
        if (run.start <= Now() && records.contains(run.id)) running.push_back(records.at(run.id));
    return running;
}

double EventCalendar::GetExpMultiplier(Storage& p_storage) const {
    // Multipliers of simultaneous events do not add up: the highest counts, and one below 1 has no
    // effect.
    double highest = 1;
    for (const Table& record : ListRunningRecords(p_storage))
        if (record.Get<std::string>("type") == "EXP") highest = std::max(highest, record.Get("expMultiplier", 1.0));
    return highest;
}

bool EventCalendar::IsScriptRunning(Storage& p_storage, const std::string& p_script) const {
    return std::ranges::any_of(ListRunningRecords(p_storage),
                               [&](const Table& p_record) { return p_record.Get<std::string>("eventScript") == p_script; });
}

}  // namespace server
