/*
 * Limits how often something may happen per key, with token buckets that are refilled by
 * calculation when they are looked at, without a timer.
 */
#include "server/RateLimiter.h"

#include <algorithm>
#include <chrono>

namespace server {

double TokenBucket::LevelAt(Time::time_point p_now) const {
    // With a capacity of 5 and a third of a token per second, 5 used tokens are 3 after six
    // seconds, which leaves 2.
    return capacity - std::max(0.0, used - perSecond * std::chrono::duration<double>(p_now - lastTaken).count());
}

double TokenBucket::Take(double p_cost, Time::time_point p_now) {
    // Settles the refill so far before the time is reset. The level may become negative, as Take
    // does not refuse.
    used = capacity - LevelAt(p_now) + p_cost;
    lastTaken = p_now;
    return capacity - used;
}

bool RateLimiter::Allows(const std::string& p_key) const {
    const auto bucket = buckets.find(p_key);
    return bucket == buckets.end() || bucket->second.LevelAt(Time::now()) >= 1;
}

double RateLimiter::Take(const std::string& p_key, double p_cost) {
    const auto now = Time::now();
    // Full buckets behave like missing ones, so they can go. Waiting until the map has more than
    // doubled keeps this rare.
    if (buckets.size() > 2 * sizeAfterPruning) {
        std::erase_if(buckets, [now](const auto& p_entry) { return p_entry.second.IsFullAt(now); });
        sizeAfterPruning = buckets.size();
    }
    return buckets.try_emplace(p_key, fullBucket).first->second.Take(p_cost, now);
}

bool RateLimiter::TryTake(const std::string& p_key) {
    if (!Allows(p_key)) return false;
    Take(p_key);
    return true;
}

}  // namespace server
