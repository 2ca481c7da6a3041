#pragma once

#include <map>
#include <string>

#include "engine/gameserver/Link.h"

namespace server {

using namespace engine;

// Allows bursts up to a capacity, and a steady rate after that. It starts full.
class TokenBucket {
public:
    TokenBucket(double p_capacity, double p_perSecond) : capacity(p_capacity), perSecond(p_perSecond) {}

    double Take(double p_cost, Time::time_point p_now);  // returns the remaining tokens; below 0 when overdrawn
    double LevelAt(Time::time_point p_now) const;
    bool IsFullAt(Time::time_point p_now) const { return LevelAt(p_now) >= capacity; }

private:
    double capacity, perSecond;
    double used = 0;
    Time::time_point lastTaken;
};

// A token bucket for each key, such as an account or a network address. A new login does not reset it.
class RateLimiter {
public:
    RateLimiter(double p_capacity, double p_perSecond) : fullBucket(p_capacity, p_perSecond) {}

    bool Allows(const std::string& p_key) const;               // at least one token is left
    double Take(const std::string& p_key, double p_cost = 1);  // like TokenBucket::Take
    bool TryTake(const std::string& p_key);

private:
    const TokenBucket fullBucket;
    std::map<std::string, TokenBucket> buckets;
    std::size_t sizeAfterPruning = 0;
};

}  // namespace server
