#pragma once

#include <chrono>
#include <coroutine>
#include <exception>
#include <utility>

namespace playthrough {

// A coroutine that its owner resumes once a tick. It waits with "co_await NextTick()", and runs another task to its end by awaiting it. Unlike a
// Routine it needs no scene object, and its exceptions reach the code that awaits or resumes it.
class Task {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    struct promise_type {
        Task* awaited = nullptr;
        std::exception_ptr error;

        Task get_return_object() { return Task(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }
    };

    Task() = default;  // a completed task
    Task(Task&& p_other) noexcept : handle(std::exchange(p_other.handle, nullptr)) {}
    Task& operator=(Task p_other) noexcept {
        std::swap(handle, p_other.handle);
        return *this;
    }
    ~Task() {
        if (handle) handle.destroy();
    }

    // Runs the task until it waits again. Returns whether it is complete.
    bool Resume() {
        if (!RunToWait()) return false;
        await_resume();
        return true;
    }

    bool await_ready() { return RunToWait(); }
    void await_suspend(Handle p_waiting) { p_waiting.promise().awaited = this; }
    void await_resume() const {
        if (handle && handle.promise().error) std::rethrow_exception(handle.promise().error);
    }

private:
    explicit Task(Handle p_handle) : handle(p_handle) {}

    bool RunToWait() {
        if (!handle || handle.done()) return true;
        Task*& awaited = handle.promise().awaited;
        if (awaited && !awaited->RunToWait()) return false;
        awaited = nullptr;
        handle.resume();
        return handle.done();
    }

    Handle handle;
};

constexpr int TICKS_PER_SECOND = 30;
constexpr std::chrono::nanoseconds TICK = std::chrono::nanoseconds(std::chrono::seconds(1)) / TICKS_PER_SECOND;

inline std::suspend_always NextTick() { return {}; }
inline int TicksOf(float p_seconds) { return static_cast<int>(p_seconds * TICKS_PER_SECOND + 0.5f); }

inline Task WaitTicks(int p_count) {
    for (int i = 0; i < p_count; ++i) co_await NextTick();
}

}  // namespace playthrough
