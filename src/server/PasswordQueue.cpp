/*
 * Runs password jobs on a few worker threads and shares these out fairly among addresses and
 * accounts. Add and Finish each call RunNext, which starts at most one job: the one whose address
 * and account have waited longest since their last turn. The work runs on the worker, but its
 * result is posted back to the main loop, where the queue, the limits and the turns are changed,
 * so they need no lock.
 */
#include "server/PasswordQueue.h"

#include <algorithm>
#include <memory>
#include <thread>
#include <utility>

#include "engine/data/Log.h"

namespace server {

std::size_t PasswordQueue::CountWorkers() {
    constexpr int MAX = 4;
    // hardware_concurrency may return 0, hence the signed subtraction: 0 cores give 1 worker, 4
    // give 3, and 8 give 4.
    return static_cast<std::size_t>(std::clamp(static_cast<int>(std::thread::hardware_concurrency()) - 1, 1, MAX));  // the server needs a core itself
}

PasswordQueue::PasswordQueue(Loop& p_loop, std::size_t p_workers) : loop(p_loop), workers(p_workers) {
    for (LoopThread& worker : workers) idle.push_back(&worker);
}

void PasswordQueue::Add(Job p_job) {
    jobs.push_front(std::move(p_job));
    RunNext();
}

// The keys of lastTurns.
static std::string AddressKey(const PasswordQueue::Job& p_job) { return "address " + p_job.address; }
static std::string AccountKey(const PasswordQueue::Job& p_job) { return Text(p_job.isKnownDevice ? "device " : "account ", p_job.account); }
static std::string AccountAtAddressKey(const PasswordQueue::Job& p_job) { return Text(p_job.address, " ", p_job.account); }

void PasswordQueue::RunNext() {
    constexpr std::size_t MAX_TURNS = 10'000;
    jobs.remove_if([](const Job& p_job) { return !p_job.isWanted(); });
    if (idle.empty()) return;
    if (jobs.empty() || lastTurns.size() > MAX_TURNS) lastTurns.clear();
    auto next = jobs.end();
    // Add puts new jobs in front and only a lower rank replaces the choice, so the newest of
    // equals wins.
    for (auto job = jobs.begin(); job != jobs.end(); ++job)
        if (MayRun(*job) && (next == jobs.end() || RankOf(*job) < RankOf(*next))) next = job;
    if (next == jobs.end()) return;

    const auto job = std::make_shared<Job>(std::move(*next));
    jobs.erase(next);
    ++turn;
    for (const std::string& key : {AddressKey(*job), AccountKey(*job), AccountAtAddressKey(*job)}) lastTurns[key] = turn;
    LoopThread* worker = idle.back();
    idle.pop_back();
    if (!job->account.empty()) tried.insert(AccountKey(*job));
    worker->loop.Post([this, job, worker] {
        bool isRight = false;
        try {
            // A job that throws counts as a wrong password.
            isRight = job->work();
        } catch (const std::exception& error) {
            WriteLog(LogLevel::ERROR, error.what());
        }
        loop.Post([this, job, worker, isRight] {
            // The worker has to be idle again before Finish, whose RunNext may need it.
            idle.push_back(worker);
            Finish(*job, isRight);
        });
    });
}

PasswordQueue::Rank PasswordQueue::RankOf(const Job& p_job) const {
    enum { KNOWN_DEVICE, LOGIN, OTHER };
    const auto lastTurn = [this](const std::string& p_key) {
        const auto last = lastTurns.find(p_key);
        return last == lastTurns.end() ? 0 : last->second;
    };
    if (p_job.isKnownDevice) return {lastTurn(AccountKey(p_job)), KNOWN_DEVICE, 0};
    // Jobs without an account share one account key, so they take turns as if they were a single
    // account.
    const std::int64_t last = std::max(lastTurn(AddressKey(p_job)), lastTurn(AccountKey(p_job)));
    return {last, p_job.account.empty() ? OTHER : LOGIN, lastTurn(AccountAtAddressKey(p_job))};
}

bool PasswordQueue::MayRun(const Job& p_job) const {
    if (p_job.account.empty()) return true;
    if (tried.contains(AccountKey(p_job))) return false;  // whether another attempt is allowed depends on the result
    return p_job.isKnownDevice ? byKnownDevice.Allows(p_job.account) : byAccount.Allows(p_job.account) && byAddress.Allows(p_job.address);
}

void PasswordQueue::Finish(const Job& p_job, bool p_isRight) {
    tried.erase(AccountKey(p_job));
    if (!p_isRight) {
        (p_job.isKnownDevice ? byKnownDevice : byAccount).Take(p_job.account);
        byAddress.Take(p_job.address);
    }
    // This comes after the limits are updated, since MayRun asks them about the next attempt.
    RunNext();
    if (p_job.isWanted()) p_job.onDone(p_isRight);
}

}  // namespace server
