#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <map>
#include <string>
#include <tuple>

#include "engine/gameserver/Loop.h"
#include "server/RateLimiter.h"

namespace server {

// Runs slow jobs, above all password hashes, one at a time on a worker thread. Network addresses take turns, and so do accounts, of which all
// sign-ups together count as one. So nobody gains by many accounts at one address, nor by many addresses for one account or for sign-ups. A device
// that has logged in to its account before depends on nobody else at its address. Jobs of clients who have hung up are dropped. Brute force is
// throttled by delay, never by a lockout: after a few wrong passwords, attempts on that account or from that address wait for their next token.
class PasswordQueue {
public:
    struct Job {
        std::string address;
        std::string account;               // whose password is tried; empty for other jobs
        bool isKnownDevice = false;        // it has logged in to that account before, and has an allowance of its own
        std::function<bool()> isWanted;    // false once the client has gone
        std::function<bool()> work;        // on the worker thread; false for a wrong password
        std::function<void(bool)> onDone;  // with that result
    };

    explicit PasswordQueue(Loop& p_loop) : loop(p_loop) {}

    void Add(Job p_job);
    void RunNext();  // also to be called now and then, for the jobs that wait for a token

private:
    using Rank = std::tuple<std::int64_t, int, std::int64_t>;  // the last turn, the kind, and the last turn of that account at that address

    Rank RankOf(const Job& p_job) const;  // the lowest is next
    bool MayRun(const Job& p_job) const;
    void Finish(const Job& p_job, bool p_isRight);

    Loop& loop;
    std::list<Job> jobs;                            // newest first, so that a guesser's backlog does not hold up a login from the same address
    std::map<std::string, std::int64_t> lastTurns;  // of addresses, of accounts, and of accounts at an address
    std::int64_t turn = 0;
    bool isRunning = false;
    RateLimiter byAccount{5, 1 / 3.0}, byKnownDevice{5, 1 / 3.0};
    RateLimiter byAddress{150, 1};  // a class of thirty may mistype five times each
    LoopThread worker;
};

}  // namespace server
