#pragma once

#include <functional>
#include <string>

namespace engine {

// Writes whole files asynchronously, as Files::Write does, in the order in which they were queued. The queue is flushed when the program ends.
class FileWriter {
public:
    using Listener = std::function<void(bool p_isWritten)>;

    // The listener is called on the main thread, in a later frame. A failure is reported besides.
    static void Write(std::string p_path, std::string p_content, Listener p_listener = nullptr);
    static void Finish();  // waits until all queued files are written
};

}  // namespace engine
