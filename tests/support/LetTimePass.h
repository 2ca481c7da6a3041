#pragma once

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/data/Time.h"
#include "engine/gameserver/Loop.h"

namespace engine {

// Simulated time, even hours of it, passes at once: the server and the connections to it work until they have nothing left to do, and other threads
// get a few milliseconds. Time::SkipTimeOfDay moves only the date, so that no connection times out.
inline void LetTimePass(std::chrono::milliseconds p_time) {
    if (!Time::isSimulated()) return std::this_thread::sleep_for(p_time);
    std::this_thread::sleep_for(std::min(p_time, std::chrono::milliseconds(20)));
    Time::Advance(p_time);
    LoopRunner::RunSimulated();
}

}  // namespace engine
