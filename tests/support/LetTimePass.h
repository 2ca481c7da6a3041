#pragma once

#include <chrono>
#include <thread>

#include "engine/data/Time.h"
#include "engine/gameserver/Loop.h"

namespace engine {

// Lets other threads work, and in simulated time also the server and the connections to it, until they have nothing left to do.
inline void LetTimePass(std::chrono::milliseconds p_time) {
    std::this_thread::sleep_for(p_time);
    if (!Time::isSimulated()) return;
    Time::Advance(p_time);
    LoopRunner::RunSimulated();
}

}  // namespace engine
