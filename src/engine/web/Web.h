#pragma once

#include <atomic>
#include <cstdint>
#include <string>

#include "engine/object/Routine.h"
#include "engine/object/Shared.h"

namespace engine {

// The pending result of an HTTP request. Dropping it cancels the download.
struct WebAnswer final : Record {
    std::string address;
    std::atomic<float> progress = 0;  // 0 to 1, when the server says how much it is
    bool isDone = false;
    std::string error;    // empty when all went well
    std::string content;  // text or bytes, only as a whole

    Until Done() const;  // co_await answer->Done();
};

struct WebLimits {
    std::int64_t bytes = 64 << 20;
    float seconds = 60;
};

// Asynchronous HTTP GET. Only http and https, and https only with a valid certificate or the pinned one of a known game server.
class Web {
public:
    static Shared<WebAnswer> Get(const std::string& p_address, const WebLimits& p_limits = {});
};

}  // namespace engine
