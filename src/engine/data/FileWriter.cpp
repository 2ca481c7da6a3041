/*
 * Queues files and writes them one after another in a background task. Write starts WriteAll only
 * if none is running; WriteAll empties the queue and returns a function that reports the results.
 * The mutex guards the queue and isWriting, and Finish waits for that flag to fall.
 */
#include "engine/data/FileWriter.h"

#include <condition_variable>
#include <deque>
#include <exception>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/data/Files.h"
#include "engine/object/Background.h"
#include "engine/object/Guard.h"

namespace engine {

namespace {

struct PendingFile {
    std::string path, content;
    FileWriter::Listener listener;
    std::exception_ptr error;

    void Write() {
        try {
            Files::Write(path, content);
        } catch (...) {
            // Kept for Notify, which throws it again within Guard.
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
auto& waiting = *new std::deque<PendingFile>;
bool isWriting = false;

Background::Result WriteAll(const std::stop_token&) {
    std::vector<PendingFile> done;
    std::unique_lock lock(mutex);
    while (!waiting.empty()) {
        PendingFile file = std::move(waiting.front());
        waiting.pop_front();
        // Writing goes on without the lock, so that Write does not wait for the disk. Files queued
        // meanwhile are taken by this same loop.
        lock.unlock();
        file.Write();
        done.push_back(std::move(file));
        lock.lock();
    }
    // Cleared under the lock that saw the queue empty; otherwise a file could be queued in between
    // and start no new task.
    isWriting = false;
    finished.notify_all();
    return [done = std::move(done)] {
        for (const PendingFile& file : done) file.Notify();
    };
}

}  // namespace

void FileWriter::Write(std::string p_path, std::string p_content, Listener p_listener) {
    const std::scoped_lock lock(mutex);
    waiting.push_back({std::move(p_path), std::move(p_content), std::move(p_listener), nullptr});
    if (!std::exchange(isWriting, true)) Background::Run(WriteAll);
}

void FileWriter::Finish() {
    std::unique_lock lock(mutex);
    finished.wait(lock, [] { return !isWriting; });
}

}  // namespace engine
