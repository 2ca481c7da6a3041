#pragma once

#include <string>
#include <string_view>

namespace game {

// A duration by a pattern such as "h:mm:ss". Its largest unit counts on: "m:ss" gives 75:00.
std::string FormatDuration(int p_seconds, std::string_view p_pattern);

struct TimeLeftUnits {
    const char *seconds, *minutes, *hours;
};

// The time until something begins or ends: "45 sec", "05:09 min", "07:30 hrs", and "2 d" for all that is longer.
std::string FormatTimeLeft(float p_seconds, const TimeLeftUnits& p_units);

}  // namespace game
