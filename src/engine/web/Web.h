#pragma once

#include <atomic>
#include <cstdint>
#include <string>

#include "engine/object/Routine.h"
#include "engine/object/Shared.h"

namespace engine {

// What comes back for an address, as soon as it is there. Whoever lets go of it before stops the download.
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

// Fetches pages beside the game. Only http and https, and of https only from servers that prove who they are, or that are known
// as game servers.
class Web {
public:
    static Shared<WebAnswer> Get(const std::string& p_address, const WebLimits& p_limits = {});
};

}  // namespace engine
