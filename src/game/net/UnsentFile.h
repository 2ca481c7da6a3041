#pragma once

#include <set>
#include <string>

#include "game/Engine.h"

namespace game {

// Keeps what the server has not heard in a file for the next visit, since the line is down. If the line comes back in time, everything arrives after
// all, even if the player has left the realm, and the file is deleted.
class UnsentFile {
public:
    static void Write(const std::string& p_path, const std::string& p_text);

private:
    static void DeleteAll();
    static void StopWaiting();

    static inline std::set<std::string> unsettled;  // the files that wait for the line
};

}  // namespace game
