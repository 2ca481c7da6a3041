#pragma once

#include <utility>

#include "game/core/DbLog.h"

namespace game {

// A step of the start-up that has no work of its own: it only writes its banner into the log.
class GameSteamManager {
public:
    static void Initialise() {
        if (!std::exchange(isInited, true)) DbLog::Log("===== INITIALISE GameSteamManager =====");
    }

private:
    static inline bool isInited = false;
};

}  // namespace game
