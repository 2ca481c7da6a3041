#pragma once

#include <functional>
#include <stop_token>

namespace engine {

// Background jobs. Each runs on a worker thread and returns a completion, which the main thread runs in a later frame:
//     Background::Run([file](std::stop_token) {
//         return [picture = Decode(file)] { Show(picture); };
//     });
// What it throws is reported. Work that may take long looks at the token: it is asked to stop when the program ends.
class Background {
public:
    using Result = std::function<void()>;

    enum class Kind { JOB, STREAM };  // a stream goes on for as long as frames take what it brings, as a video does

    static void Run(std::function<Result(std::stop_token)> p_work, Kind p_kind = Kind::JOB);
    static void WaitForJobs();  // so that the next frame has their results
    static void Update();       // once a frame
    static void End();          // stops all work and waits for it
};

}  // namespace engine
