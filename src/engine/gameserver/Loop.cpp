/*
 * Runs Asio contexts either on threads of their own or, in simulated time, by polling every
 * registered runner from the calling thread. Work enters through Post and After, and LoopRunner
 * adds blocking calls on top. Simulated timers wait in a map until RunDue finds them due and posts
 * them to their loop.
 */
#include "engine/gameserver/Loop.h"

#include <algorithm>
#include <future>
#include <vector>

#include "engine/data/Log.h"
#include "engine/gameserver/LoopState.h"

namespace engine {

Loop::Loop() : state(new State) {}
Loop::~Loop() = default;

void Loop::Run() {
    while (!state->context.stopped()) {
        try {
            // An exception from a task leaves run without stopping the context, so entering it
            // again runs the remaining tasks.
            state->context.run();
        } catch (const std::exception& error) {
            WriteLog(LogLevel::ERROR, error.what());
        }
    }
}

void Loop::Stop() { state->context.stop(); }
void Loop::Post(Task p_task) { asio::post(state->context, std::move(p_task)); }

void Loop::After(std::chrono::microseconds p_time, Task p_task) {
    if (Time::isSimulated()) {
        state->simulatedTimers.emplace(Time::now() + p_time, std::move(p_task));
        return;
    }
    const auto timer = std::make_shared<asio::steady_timer>(state->context, p_time);
    // The handler holds the timer, which would otherwise be destroyed on return and cancel the
    // wait.
    timer->async_wait([timer, task = std::move(p_task)](const asio::error_code& p_error) {
        if (!p_error) task();
    });
}

static auto& simulatedRunners = *new std::vector<LoopRunner*>;

LoopRunner::LoopRunner(Loop& p_loop) : loop(p_loop) {
    if (Time::isSimulated()) simulatedRunners.push_back(this);
    else thread = std::thread([this] { loop.Run(); });
}

LoopRunner::~LoopRunner() {
    // Stop is posted instead of called, so that the tasks queued before it run first.
    loop.Post([this] { loop.Stop(); });
    if (thread.joinable()) {
        thread.join();
    } else {
        RunDue();
        std::erase(simulatedRunners, this);
    }
}

void LoopRunner::Call(const Loop::Task& p_task) {
    const auto task = std::make_shared<std::packaged_task<void()>>(p_task);
    std::future<void> end = task->get_future();
    loop.Post([task] { (*task)(); });
    if (!thread.joinable()) RunSimulated();
    // Rethrows the task's exception in the caller. On the loop's own thread this would wait
    // forever, because the task could not start.
    end.get();
}

void LoopRunner::WaitUntil(const std::function<bool()>& p_isDone, std::chrono::milliseconds p_timeout) {
    constexpr std::chrono::milliseconds PAUSE(5);
    // The timeout counts pauses, not the time spent in the calls: 12 ms allow three checks, with
    // 12, 7 and 2 ms left.
    for (bool isDone = false; p_timeout.count() > 0; p_timeout -= PAUSE) {
        Call([&] { isDone = p_isDone(); });
        if (isDone) return;
        if (letOthersRun) letOthersRun();
        else std::this_thread::sleep_for(PAUSE);
    }
}

void LoopRunner::RunSimulated() {
    while (std::ranges::count_if(simulatedRunners, &LoopRunner::RunDue) > 0) continue;
}

// Returns whether there was anything to do.
bool LoopRunner::RunDue() try {
    auto& timers = loop.state->simulatedTimers;
    while (!timers.empty() && timers.begin()->first <= Time::now()) loop.Post(std::move(timers.extract(timers.begin()).mapped()));
    return loop.state->context.poll() > 0;
} catch (const std::exception& error) {
    WriteLog(LogLevel::ERROR, error.what());
    return true;
}

}  // namespace engine
