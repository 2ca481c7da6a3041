#pragma once

#include <string>

namespace game {

struct TimeLeftUnits {
    const char *seconds, *minutes, *hours;
};

// The time until something begins or ends: "45 sec", "05:09 min", "07:30 hrs", and "2 d" for all that is longer.
std::string FormatTimeLeft(float p_seconds, const TimeLeftUnits& p_units);

}  // namespace game
