#pragma once

#include <string>

namespace game::arcade::spacehunter {

// Times as hours, minutes and seconds, without leading zeros.
struct Utilities {
    static std::string SecondsToTimeFormat(double p_seconds);     // "1:2:5"
    static std::string SecondsToMinutesFormat(double p_seconds);  // "2:5", without the hours
};

}  // namespace game::arcade::spacehunter
