#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/gameserver/Link.h"

namespace server {

using namespace engine;

// The unpaid time that each player has spent in a game room. Players who have left are kept for a minute, since the host reports their last shift
// only after they have gone.
class ShiftLedger {
public:
    void Enter(const std::string& p_player, Time::time_point p_now);
    void BeginWork(const std::string& p_player, Time::time_point p_now);  // the player has been a guest until now
    void Leave(const std::string& p_player, Time::time_point p_now);
    void Forget(const std::string& p_player) { shifts.erase(p_player); }
    bool Has(const std::string& p_player, Time::time_point p_now) const;

    double Unpaid(const std::string& p_player, Time::time_point p_now) const;  // in seconds

    // Marks up to p_seconds as paid, in multiples of p_unit if that is not 0. Returns the number of seconds.
    double Claim(const std::string& p_player, double p_seconds, Time::time_point p_now, double p_unit = 0);

private:
    struct Shift {
        Time::time_point entered;
        std::optional<Time::time_point> left;
        double paidSeconds = 0;

        bool IsExpired(Time::time_point p_now) const { return left && p_now - *left > std::chrono::minutes(1); }
    };
    std::map<std::string, Shift> shifts;
};

}  // namespace server
