/*
 * Turns seconds into text, by filling the letters of a pattern or by choosing a unit that suits
 * the size of the time.
 */
#include "game/ui/TimeLeft.h"

#include <cmath>
#include <utility>

#include "engine/data/Text.h"
#include "game/Engine.h"

namespace game {

std::string FormatDuration(int p_seconds, std::string_view p_pattern) {
    std::string text(p_pattern);
    for (const auto& [letter, seconds] : {std::pair('h', 3600), {'m', 60}, {'s', 1}}) {
        const std::size_t start = text.find(letter);
        if (start == text.npos) continue;
        const std::size_t length = text.rfind(letter) + 1 - start;
        text.replace(start, length, FormatNumber(p_seconds / seconds, std::string(length, '0')));
        // Only a unit found in the pattern takes its share away, so 3700 seconds give 61:40 with
        // "mm:ss" but 1:01:40 with "h:mm:ss".
        p_seconds %= seconds;
    }
    return text;
}

// The time is rounded to whole seconds first, so that no part of it becomes 60.
std::string FormatTimeLeft(float p_seconds, const TimeLeftUnits& p_units) {
    constexpr int MINUTE = 60, HOUR = 3600, DAY = 86400;
    const int left = static_cast<int>(std::lround(p_seconds));
    if (left < MINUTE) return Text(left, " ", p_units.seconds);
    if (left < HOUR) return Text(FormatDuration(left, "mm:ss"), " ", p_units.minutes);
    if (left < DAY) return Text(FormatDuration(left, "hh:mm"), " ", p_units.hours);
    // Rounds up: 86400 seconds are 1 day, 86401 are 2.
    return Text((left + DAY - 1) / DAY, " d");
}

}  // namespace game
