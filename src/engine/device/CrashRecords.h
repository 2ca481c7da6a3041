#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

struct CrashRecord {
    std::int64_t time;  // in milliseconds since 1970, for FormatTime
    std::string text;   // the kind of crash, and the call stack
};

// The crash dumps that earlier runs have left in the data folder, apart for each game server that they were connected to: its host may read them.
class CrashRecords {
public:
    static void Watch(const std::string& p_server = "");  // installs the crash handler for the rest of this run

    static std::vector<CrashRecord> All(const std::string& p_server = "");  // the oldest first, without the paths of this machine
    static void DeleteAll(const std::string& p_server = "");
};

}  // namespace engine
