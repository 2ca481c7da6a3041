#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <map>
#include <set>
#include <string>
#include <tuple>
#include <vector>

#include "engine/gameserver/Loop.h"
#include "server/RateLimiter.h"

namespace server {

// Runs slow jobs, mainly password hashes, on a few worker threads. Network addresses take turns, and so do accounts; all sign-ups together
// count as one account. So there is no advantage in using many accounts at one address, or many addresses for one account or for sign-ups. A device
// that has logged in to its account before does not have to wait for others at its address. Jobs of clients who have disconnected are dropped. Brute
// force is slowed down, but never leads to a lockout: after a few wrong passwords, attempts on that account or from that address have to wait for
// their next token.
class PasswordQueue {
public:
    struct Job {
        std::string address;
        std::string account;               // the account whose password is checked; empty for other jobs
        bool isKnownDevice = false;        // the device has logged in to that account before, and has its own limit
        std::function<bool()> isWanted;    // returns false once the client has disconnected
        std::function<bool()> work;        // runs on the worker thread; returns false for a wrong password
        std::function<void(bool)> onDone;  // receives the result
    };

    explicit PasswordQueue(Loop& p_loop, std::size_t p_workers = CountWorkers());

    void Add(Job p_job);
    void RunNext();  // has to be called regularly, for jobs that wait for a token

private:
    static std::size_t CountWorkers();  // as many as the machine has cores to spare

    using Rank = std::tuple<std::int64_t, int, std::int64_t>;  // the last turn, the kind of job, and the last turn of that account at that address

    Rank RankOf(const Job& p_job) const;  // the lowest rank is next
    bool MayRun(const Job& p_job) const;
    void Finish(const Job& p_job, bool p_isRight);

    Loop& loop;
    std::list<Job> jobs;  // newest first, so that the backlog of a password guesser does not delay a login from the same address
    std::map<std::string, std::int64_t> lastTurns;  // of addresses, of accounts, and of accounts at an address
    std::int64_t turn = 0;
    RateLimiter byAccount{5, 1 / 3.0}, byKnownDevice{5, 1 / 3.0};
    RateLimiter byAddress{150, 1};  // so that a class of thirty pupils can mistype five times each
    std::set<std::string> tried;    // the keys of the accounts whose passwords are being checked
    std::list<LoopThread> workers;
    std::vector<LoopThread*> idle;  // workers without a job
};

}  // namespace server
