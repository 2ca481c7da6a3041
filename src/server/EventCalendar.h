#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/Table.h"

namespace server {

using namespace engine;

class Storage;

// One run of a timed event, in milliseconds since 1970.
struct EventRun {
    static constexpr int DONE = 2;  // the "status" with which clients accept a start or an end

    std::string id;
    std::int64_t start = 0, end = 0;

    static EventRun FromTable(const Table& p_run) {
        return {p_run.Get<std::string>("id"), p_run.Get<std::int64_t>("st"), p_run.Get<std::int64_t>("et")};
    }
    Table ToTable() const { return {{"id", id}, {"st", start}, {"et", end}}; }
    Table ToAnnouncement() const { return {{"id", id}, {"st", start}, {"et", end}, {"status", DONE}}; }
};

// The run of a GameEventVO record that is under way at a time, or is near enough to be announced.
std::optional<EventRun> FindScheduledRun(const std::string& p_id, const Table& p_record, std::int64_t p_now);

// The timed events. Their runs follow from the clock and the schedules of the game's GameEventVO records, so nothing has to be saved for
// them. A run that a moderator has started is a record "event"; so is one that they have ended, with no length.
class EventCalendar {
public:
    void Load(const std::string& p_file);  // of the records; none for no schedule

    std::vector<EventRun> ListRuns(Storage& p_storage) const;  // announced or under way; at most one of each event
    std::vector<EventRun> TakeNewRuns(Storage& p_storage);     // the scheduled ones that no earlier call has returned

    // ---- The effects of those under way
    double GetExpMultiplier(Storage& p_storage) const;
    bool IsScriptRunning(Storage& p_storage, const std::string& p_script) const;

private:
    std::vector<Table> ListRunningRecords(Storage& p_storage) const;

    std::map<std::string, Table> records;
    std::map<std::string, std::int64_t> announcedStarts;
};

}  // namespace server
