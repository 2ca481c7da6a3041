#include "server/ShiftLedger.h"

#include <algorithm>
#include <chrono>
#include <cmath>

namespace server {

void ShiftLedger::Enter(const std::string& p_player, Time::time_point p_now) {
    std::erase_if(shifts, [&](const auto& p_entry) { return p_entry.second.IsExpired(p_now); });
    shifts[p_player] = {.entered = p_now};
}

// Pays those who work at the end of a shift for the whole of it, but not for the shifts that they have spent as guests.
void ShiftLedger::BeginWork(const std::string& p_player, Time::time_point p_now) {
    constexpr double SHIFT = 900;  // seconds
    if (Has(p_player, p_now)) shifts.at(p_player).paidSeconds += std::max(0.0, Unpaid(p_player, p_now) - SHIFT);
}

void ShiftLedger::Leave(const std::string& p_player, Time::time_point p_now) {
    if (const auto shift = shifts.find(p_player); shift != shifts.end() && !shift->second.left) shift->second.left = p_now;
}

bool ShiftLedger::Has(const std::string& p_player, Time::time_point p_now) const {
    const auto shift = shifts.find(p_player);
    return shift != shifts.end() && !shift->second.IsExpired(p_now);
}

double ShiftLedger::Unpaid(const std::string& p_player, Time::time_point p_now) const {
    if (!Has(p_player, p_now)) return 0;
    const Shift& shift = shifts.at(p_player);
    return std::chrono::duration<double>(shift.left.value_or(p_now) - shift.entered).count() - shift.paidSeconds;
}

double ShiftLedger::Claim(const std::string& p_player, double p_seconds, Time::time_point p_now, double p_unit) {
    constexpr double CLOCK_TOLERANCE = 2;  // seconds by which the host's clock may be ahead of the server's
    if (!Has(p_player, p_now)) return 0;
    double seconds = std::max(0.0, std::min(p_seconds, Unpaid(p_player, p_now) + CLOCK_TOLERANCE));
    if (p_unit > 0) seconds = std::floor(seconds / p_unit) * p_unit;
    shifts.at(p_player).paidSeconds += seconds;
    return seconds;
}

}  // namespace server
