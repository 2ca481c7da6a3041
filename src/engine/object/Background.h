#pragma once

#include <functional>
#include <stop_token>

namespace engine {

// Background jobs. Each runs on a worker thread and returns a completion, which the main thread runs in a later frame:
//     Background::Run([file](std::stop_token) {
//         return [picture = Decode(file)] { Show(picture); };
//     });
// Exceptions are reported. Long work checks the stop token, which is set when the program ends.
class Background {
public:
    using Result = std::function<void()>;

    enum class Kind {
        JOB,
        REQUEST,  // waits for an answer of another program
        STREAM,   // runs for as long as frames consume its output, as a video does, so WaitForJobs skips it
    };

    static void Run(std::function<Result(std::stop_token)> p_work, Kind p_kind = Kind::JOB);
    // Waits for all jobs, so that the next frame has their results. The function is called repeatedly while a request waits for its answer.
    static void WaitForJobs(const std::function<void()>& p_letOthersRun = nullptr);
    static void Update();  // once a frame
    static void End();     // stops all work and waits for it
};

}  // namespace engine
