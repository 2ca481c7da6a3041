#pragma once

#include <chrono>
#include <cstdint>

namespace engine {

// The clock of the server and of the connections to it: steady time for timeouts, and the time of day. Both are those of the machine,
// unless a playthrough or a test simulates them; then they move only when told to.
class Time {
public:
    using duration = std::chrono::steady_clock::duration;
    using time_point = std::chrono::steady_clock::time_point;

    static time_point now();
    static std::int64_t unixMilliseconds();

    static void Simulate(std::int64_t p_unixMilliseconds);  // for the rest of the program; before any server or client exists
    static bool isSimulated();
    static void Advance(duration p_time);
    static void SkipTimeOfDay(duration p_time);  // steady time stays, so no connection times out
};

}  // namespace engine
