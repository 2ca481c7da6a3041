#include "game/ui/TimeLeft.h"

#include <cmath>

#include "engine/data/Text.h"
#include "game/Engine.h"

namespace game {

// The time is rounded to whole seconds first, so that no part of it becomes 60.
std::string FormatTimeLeft(float p_seconds, const TimeLeftUnits& p_units) {
    constexpr int MINUTE = 60, HOUR = 3600, DAY = 86400;
    const int left = static_cast<int>(std::lround(p_seconds));
    const auto pair = [](int p_high, int p_low, const char* p_unit) {
        return Text(FormatNumber(p_high, "00"), ":", FormatNumber(p_low, "00"), " ", p_unit);
    };
    if (left < MINUTE) return Text(left, " ", p_units.seconds);
    if (left < HOUR) return pair(left / MINUTE, left % MINUTE, p_units.minutes);
    if (left < DAY) return pair(left / HOUR, left % HOUR / MINUTE, p_units.hours);
    return Text((left + DAY - 1) / DAY, " d");
}

}  // namespace game
