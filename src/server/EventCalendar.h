#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "server/Keys.h"

namespace server {

using namespace engine;

class Storage;

// One run of a timed event. Times are in milliseconds since 1970.
struct EventRun {
    std::string id;
    std::int64_t start = 0, end = 0;

    bool operator==(const EventRun& p_other) const = default;

    static EventRun FromTable(const Table& p_run) {
        return {p_run.Get<std::string>(Key::ID), p_run.Get<std::int64_t>(Key::START_TIMER), p_run.Get<std::int64_t>(Key::END_TIMER)};
    }
    Table ToTable() const { return {{Key::ID, id}, {Key::START_TIMER, start}, {Key::END_TIMER, end}}; }
    Table ToAnnouncement() const {
        return {{Key::ID, id}, {Key::START_TIMER, start}, {Key::END_TIMER, end}, {Key::STATUS, SFSStatus::IS_EVENT_CHANGED}};
    }
};

// Finds the run of a GameEventVO record that is running at a time, or is close enough to be announced.
std::optional<EventRun> FindScheduledRun(const std::string& p_id, const Table& p_record, std::int64_t p_now);

// The timed events. Their runs are derived from the clock and the schedules of the game's GameEventVO records, so they need no storage. A run that a
// moderator has started is stored as a record "event"; one that a moderator has ended is stored with length 0.
class EventCalendar {
public:
    void Load(const std::string& p_file);  // the file of the records; empty: no schedule
    bool Has(const std::string& p_id) const { return records.contains(p_id); }

    std::vector<EventRun> ListRuns(Storage& p_storage) const;                      // announced or running; at most one for each event
    std::vector<EventRun> ListRuns(Storage& p_storage, std::int64_t p_now) const;  // the same for another time
    std::vector<EventRun> TakeNewRuns(Storage& p_storage);                         // those that have not been announced yet

    // Stores a run that a moderator has planned or ended. Clients know one run of each event, so a later one is announced once the others are over.
    // Returns whether this one is next, which its caller announces.
    bool Override(Storage& p_storage, const EventRun& p_run);
    void End(Storage& p_storage, const EventRun& p_run);  // also ends the scheduled run that it has replaced, if that has begun

    // ---- The effects of running events
    double GetExpMultiplier(Storage& p_storage) const;
    bool IsScriptRunning(Storage& p_storage, const std::string& p_script) const;

private:
    std::vector<Table> ListRunningRecords(Storage& p_storage) const;

    std::map<std::string, Table> records;
    std::map<std::string, std::int64_t> announcedStarts;
};

}  // namespace server
