#pragma once

#include <atomic>
#include <cstdint>
#include <string>

#include "engine/object/Routine.h"
#include "engine/object/Shared.h"

namespace engine {

// The result of an HTTP request, which may still be pending. Dropping it cancels the request.
struct WebAnswer final : Record {
    std::string address;
    std::atomic<float> progress = 0;  // 0 to 1, if the server sends the length
    bool isDone = false;
    std::string error;    // empty on success
    std::string content;  // text or bytes; empty until everything has arrived

    Until Done() const;  // co_await answer->Done();
};

struct WebLimits {
    std::int64_t bytes = 64 << 20;
    float seconds = 60;
};

// Asynchronous HTTP GET requests. Only http and https are allowed, and https only with a valid certificate or the pinned one of a known game server.
class Web {
public:
    static Shared<WebAnswer> Get(const std::string& p_address, const WebLimits& p_limits = {});
};

}  // namespace engine
