/*
 * Runs every job on a thread of its own and its completion on the thread that calls Update. Run
 * appends to a list because list elements keep their address, so the worker can hold a reference
 * to its Job. The worker writes result or error first and sets isDone last, and Update touches
 * neither before it has seen isDone.
 */
#include "engine/object/Background.h"

#include <atomic>
#include <list>
#include <thread>

#include "engine/object/Guard.h"

namespace engine {

namespace {

struct Job {
    Background::Kind kind;
    Background::Result result;
    std::exception_ptr error;
    std::atomic<bool> isDone = false;
    std::jthread thread;  // declared last, so that the thread ends before the members that it writes to
};

std::list<Job> jobs;

}  // namespace

void Background::Run(std::function<Result(std::stop_token)> p_work, Kind p_kind) {
    Job& job = jobs.emplace_back();
    job.kind = p_kind;
    job.thread = std::jthread([&job, work = std::move(p_work)](const std::stop_token& p_stop) {
        try {
            job.result = work(p_stop);
        } catch (...) {
            job.error = std::current_exception();
        }
        job.isDone = true;
    });
}

void Background::WaitForJobs(const std::function<void()>& p_letOthersRun) {
    for (Job& job : jobs) {
        while (p_letOthersRun && job.kind == Kind::REQUEST && !job.isDone) p_letOthersRun();
        if (job.kind != Kind::STREAM && job.thread.joinable()) job.thread.join();
    }
}

void Background::Update() {
    for (auto job = jobs.begin(); job != jobs.end();) {
        if (!job->isDone) {
            ++job;
            continue;
        }
        std::list<Job> done;
        // The iterator advances before the splice, as it would otherwise follow the job into
        // `done`, which then destroys the job after its completion.
        done.splice(done.begin(), jobs, job++);
        Guard("Background", [&done] {
            if (done.front().error) std::rethrow_exception(done.front().error);
            if (done.front().result) done.front().result();
        });
    }
}

void Background::End() {
    for (Job& job : jobs) job.thread.request_stop();
    jobs.clear();
}

}  // namespace engine
