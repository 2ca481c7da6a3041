#include "server/PasswordQueue.h"

#include <memory>
#include <utility>

#include "engine/data/Log.h"

namespace server {

void PasswordQueue::Add(Job p_job) {
    jobs.push_front(std::move(p_job));
    RunNext();
}

static std::string AccountAt(const std::string& p_address, const std::string& p_account) { return Text(p_address, " ", p_account); }

void PasswordQueue::RunNext() {
    constexpr std::size_t MAX_TURNS = 10'000;
    jobs.remove_if([](const Job& p_job) { return !p_job.isWanted(); });
    if (isRunning) return;
    if (jobs.empty() || lastTurns.size() > MAX_TURNS) lastTurns.clear();
    auto next = jobs.end();
    for (auto job = jobs.begin(); job != jobs.end(); ++job)
        if (MayRun(*job) && (next == jobs.end() || LastTurnsOf(*job) < LastTurnsOf(*next))) next = job;
    if (next == jobs.end()) return;

    const auto job = std::make_shared<Job>(std::move(*next));
    jobs.erase(next);
    lastTurns[job->address] = lastTurns[AccountAt(job->address, job->account)] = ++turn;
    isRunning = true;
    worker.loop.Post([this, job] {
        bool isRight = false;
        try {
            isRight = job->work();
        } catch (const std::exception& error) {
            WriteLog(LogLevel::ERROR, error.what());
        }
        loop.Post([this, job, isRight] { Finish(*job, isRight); });
    });
}

PasswordQueue::Turns PasswordQueue::LastTurnsOf(const Job& p_job) const {
    const auto find = [this](const std::string& p_key) {
        const auto last = lastTurns.find(p_key);
        return last == lastTurns.end() ? 0 : last->second;
    };
    return {find(p_job.address), find(AccountAt(p_job.address, p_job.account))};
}

bool PasswordQueue::MayRun(const Job& p_job) const {
    if (p_job.account.empty()) return true;
    return p_job.isKnownDevice ? byKnownDevice.Allows(p_job.account) : byAccount.Allows(p_job.account) && byAddress.Allows(p_job.address);
}

void PasswordQueue::Finish(const Job& p_job, bool p_isRight) {
    isRunning = false;
    if (!p_isRight) {
        (p_job.isKnownDevice ? byKnownDevice : byAccount).Take(p_job.account);
        byAddress.Take(p_job.address);
    }
    RunNext();
    if (p_job.isWanted()) p_job.onDone(p_isRight);
}

}  // namespace server
