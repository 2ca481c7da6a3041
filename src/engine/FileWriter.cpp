/*
 * Lets one background job at a time write the queued files, so that callers need not wait for the
 * disk. The job takes orders in the sequence of the calls, so of two writes to one path the later
 * one wins. Its completion then tells the listeners, whether or not their file succeeded. The
 * mutex guards the queue and the flag that says whether a job is under way.
 */
#include "engine/FileWriter.h"

#include <condition_variable>
#include <deque>
#include <exception>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/Background.h"
#include "engine/data/Files.h"
#include "engine/object/Guard.h"

namespace engine {

namespace {

struct Order {
    std::string path, content;
    FileWriter::Listener listener;
    std::exception_ptr error;

    void Carry() {
        try {
            Files::Write(path, content);
        } catch (...) {
            error = std::current_exception();
        }
        content.clear();
    }
    void Notify() const {
        if (error) Guard(path, [this] { std::rethrow_exception(error); });
        if (listener) Guard(path, [this] { listener(!error); });
    }
};

// Never destroyed: the last files are written while the program ends.
auto& mutex = *new std::mutex;
auto& finished = *new std::condition_variable;
auto& waiting = *new std::deque<Order>;
bool isAtWork = false;

Background::Result WriteAll(const std::stop_token&) {
    std::vector<Order> done;
    std::unique_lock lock(mutex);
    while (!waiting.empty()) {
        Order order = std::move(waiting.front());
        waiting.pop_front();
        // Unlocked while the disk is busy, so that new orders can still be queued; the loop picks
        // them up.
        lock.unlock();
        order.Carry();
        done.push_back(std::move(order));
        lock.lock();
    }
    // Cleared under the lock that saw the queue empty, so an order that comes later starts a new
    // job.
    isAtWork = false;
    finished.notify_all();
    return [done = std::move(done)] {
        for (const Order& order : done) order.Notify();
    };
}

}  // namespace

void FileWriter::Write(std::string p_path, std::string p_content, Listener p_listener) {
    const std::scoped_lock lock(mutex);
    waiting.push_back({std::move(p_path), std::move(p_content), std::move(p_listener), nullptr});
    if (!std::exchange(isAtWork, true)) Background::Run(WriteAll);
}

// Returns once the files are written; their listeners may still be due.
void FileWriter::Finish() {
    std::unique_lock lock(mutex);
    finished.wait(lock, [] { return !isAtWork; });
}

}  // namespace engine
