#pragma once

// Shared by Loop.cpp and Network.cpp; only they see Asio.

#include <asio.hpp>
#include <map>

#include "engine/data/Time.h"
#include "engine/gameserver/Loop.h"

namespace engine {

struct Loop::State {
    asio::io_context context{1};  // one thread
    asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(context);
    std::multimap<Time::time_point, Task> simulatedTimers;
};

}  // namespace engine
