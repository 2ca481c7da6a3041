#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <thread>

namespace engine {

// A single-threaded event loop for network I/O, timers and tasks posted by other threads. An exception in a task is logged.
class Loop {
public:
    using Task = std::function<void()>;

    Loop();
    ~Loop();

    void Run();              // until Stop
    void Stop();             // from any thread
    void Post(Task p_task);  // from any thread; tasks run in the order in which they were posted
    void After(std::chrono::microseconds p_time, Task p_task);

    struct State;
    const std::unique_ptr<State> state;  // hides the network library
};

// Runs an event loop on its own thread; pending tasks are run before it is destroyed. In simulated time there is no thread: the loop
// runs only within RunSimulated, and its timers follow the simulated clock.
class LoopRunner {
public:
    explicit LoopRunner(Loop& p_loop);
    ~LoopRunner();

    // Both run a function on the loop and block until it is done. WaitUntil repeats that until the function returns true or the timeout is over.
    void Call(const Loop::Task& p_task);
    void WaitUntil(const std::function<bool()>& p_isDone, std::chrono::milliseconds p_timeout);

    static void RunSimulated();                        // runs all loops until nothing is due at the simulated time
    static inline std::function<void()> letOthersRun;  // called while waiting, if other processes share the simulated time

private:
    bool RunDue();

    Loop& loop;
    std::thread thread;
};

// An event loop together with its thread.
struct LoopThread {
    Loop loop;
    LoopRunner runner{loop};
};

}  // namespace engine
