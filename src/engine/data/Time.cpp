/*
 * Serves a steady clock and a time of day, read from the machine until Simulate switches both to
 * stored values that move only through Advance and SkipTimeOfDay.
 */
#include "engine/data/Time.h"

#include <atomic>

namespace engine {

static std::atomic<bool> isTimeSimulated = false;
static std::atomic<Time::duration> simulatedSteadyTime, simulatedUnixTime;

Time::time_point Time::now() { return isTimeSimulated ? time_point(simulatedSteadyTime) : std::chrono::steady_clock::now(); }

std::int64_t Time::unixMilliseconds() {
    const duration time = isTimeSimulated ? simulatedUnixTime.load() : std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(time).count();
}

void Time::Simulate(std::int64_t p_unixMilliseconds) {
    simulatedSteadyTime = std::chrono::hours(1);  // so that a time_point that was never set lies long ago
    simulatedUnixTime = std::chrono::milliseconds(p_unixMilliseconds);
    // Set last, so that a thread which sees the flag also finds both times.
    isTimeSimulated = true;
}

bool Time::isSimulated() { return isTimeSimulated; }

// Before Simulate this has no lasting effect, since Simulate sets both times anew.
void Time::Advance(duration p_time) {
    simulatedSteadyTime = simulatedSteadyTime.load() + p_time;
    SkipTimeOfDay(p_time);
}

void Time::SkipTimeOfDay(duration p_time) { simulatedUnixTime = simulatedUnixTime.load() + p_time; }

}  // namespace engine
